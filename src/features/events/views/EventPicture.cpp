#include "features/events/views/EventPicture.h"

#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Picture.h"
#include "features/events/VGEventManager.h"

namespace game {

REGISTER_COMPONENT(EventPicture)

void EventPicture::OnEnabled() {
    Tick();
}
void EventPicture::Tick() {
    const EventPtr event = VGEventManager::GetCurrentEvent();
    auto* picture = Get<engine::Picture>();
    if (event && event->iconTexture && picture->texture != event->iconTexture)
        picture->texture = event->iconTexture;
}

} // namespace game
