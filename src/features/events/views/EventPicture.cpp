/*
 * Puts the current event's own picture on the widget it sits on, chosen by the kind set there.
 * Enabling runs Tick once, and Tick goes on asking, so an event that arrives later still gets its
 * picture. Where the event has none, the widget keeps what it shows.
 */
#include "features/events/views/EventPicture.h"

#include "assets/PrefabDB.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Picture.h"
#include "features/events/VGEventManager.h"

namespace game {

REGISTER_COMPONENT(EventPicture)

static engine::SpritePtr OwnSpriteOf(const VGEventCustomData& event, EventPictureKind kind) {
    switch (kind) {
    case EventPictureKind::Points:
        return engine::SpriteLibrary::Find(event.eventResourceIconSpriteName);
    case EventPictureKind::Offers:
        return engine::SpriteLibrary::Find(event.eventTimedOfferIconSpriteName);
    case EventPictureKind::Missions: // what there is to win
        return PrefabDB::GetSpriteFromPrefab(event.finalMissionRewardIcon);
    default:
        return nullptr;
    }
}

// An event in the camp has nothing else there but its clock.
static engine::TexturePtr IconOf(const VGEventDefinition& event) {
    return event.IsInCamp() && event.countdownIconTexture ? event.countdownIconTexture : event.iconTexture;
}

void EventPicture::OnEnabled() {
    Tick();
}
void EventPicture::Tick() {
    const EventPtr event = VGEventManager::GetCurrentEvent();
    if (!event) return;
    auto* picture = Get<engine::Picture>();
    // Only the Event kind uses a texture; the other kinds get a sprite from the next line, which
    // finds none for Event.
    if (const auto icon = IconOf(*event); icon && kind == EventPictureKind::Event) picture->texture = icon;
    if (const engine::SpritePtr own = OwnSpriteOf(event->Custom(), kind)) picture->sprite = own;
}

} // namespace game
