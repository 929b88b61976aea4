#pragma once

#include "engine/base/Enum.h"
#include "engine/object/Component.h"

namespace game {

ENUM(EventPictureKind, int, Event = 0, Points, Offers, Missions)

// On a picture that stands for whichever live event there is, its points, offers or missions: shows the
// event's own, once it has arrived.
class EventPicture : public engine::Component {
    COMPONENT(EventPicture, engine::Component)
public:
    EventPictureKind kind = EventPictureKind::Event;
    FIELDS(EventPicture, kind)

    void OnEnabled() override;
    void Tick() override;
};

} // namespace game
