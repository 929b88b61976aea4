#pragma once

#include "engine/object/Component.h"

namespace game {

class Component_MonsterHome;

// On the bar above a home in which dragons sleep. When all are asleep, the bar of the one that can do most
// offers to wake it for a video.
class Component_SleepingBar : public engine::Component {
    COMPONENT(Component_SleepingBar, engine::Component)

public:
    engine::Ref<engine::Object> rewardedVideoButton;
    FIELDS(Component_SleepingBar, rewardedVideoButton)

    void OnRewardedButtonClicked();
    METHODS(Component_SleepingBar, OnRewardedButtonClicked)

    void Tick() override;

private:
    engine::Ref<Component_MonsterHome> m_showingForHome; // none: no offer
};

} // namespace game
