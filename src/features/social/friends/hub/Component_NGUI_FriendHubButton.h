#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

namespace engine {
class Object;
}

namespace game {

// The way to the friends. A small clock says that no gift is left to send.
class Component_NGUI_FriendHubButton : public engine::Component {
    COMPONENT(Component_NGUI_FriendHubButton, engine::Component)
public:
    engine::Ref<engine::Object> FriendNoGiftCooldownPipContainer;
    FIELDS(Component_NGUI_FriendHubButton, FriendNoGiftCooldownPipContainer)

    void BeginOnFirstFrame() override;
    void Tick() override;

private:
    double m_nextUpdate = 0, m_nextPoll = 0;
};

} // namespace game
