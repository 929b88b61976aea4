#pragma once

#include "engine/object/Component.h"

namespace game {

// On a picture that stands for whichever live event there is: shows the event's own, once it has arrived.
class EventPicture : public engine::Component {
    COMPONENT(EventPicture, engine::Component)
public:
    void OnEnabled() override;
    void Tick() override;
};

} // namespace game
