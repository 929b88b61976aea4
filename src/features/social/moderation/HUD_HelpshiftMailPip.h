#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

namespace engine {
class Badge;
}

namespace game {

// How many answers of the support team are unread.
class HUD_HelpshiftMailPip : public engine::Component {
    COMPONENT(HUD_HelpshiftMailPip, engine::Component)
public:
    engine::Ref<engine::Badge> Count;
    FIELDS(HUD_HelpshiftMailPip, Count)

    void BeginOnFirstFrame() override;
    void OnDestroyed() override;

private:
    void ShowCount(int unread);
};

} // namespace game
