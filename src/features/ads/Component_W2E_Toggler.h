#pragma once

#include "engine/anim/StateSwitch.h"
#include "engine/object/Component.h"
#include "save/records/shop/W2EFeature.h"

#include <functional>

namespace game {

struct SystemEvent;

// Shows its object's state "Available" while a feature offers a video, else "Unavailable".
class Component_W2E_Toggler : public engine::Component {
    COMPONENT(Component_W2E_Toggler, engine::Component)
public:
    W2EFeature Feature = W2EFeature::Undefined;
    engine::Ref<engine::StateSwitch> StateSwitch;
    FIELDS(Component_W2E_Toggler, Feature, StateSwitch)

    // The cost is what the player would pay without the video; without a function, nothing. Only one of the
    // places that show an offer tells that it was seen.
    void Init(std::function<int()> getGemCost, bool sendVisibleStat);
    void Withdraw(); // until the next Init

    void OnDestroyed() override;

private:
    void OnStateChanged(const SystemEvent& event);
    void Render();

    std::function<int()> m_getGemCost;
    bool m_sendVisibleStat = false, m_available = false;
};

} // namespace game
