/*
 * Shows how many bunnies a thing holds, reading the count from the saved list of the place where
 * the player is. AttachTo hangs the display on the thing, and the display removes itself.
 */
#include "features/dragon_house/DragonHouse_TapsLeft_Visualizer.h"

#include "board/objects/DrawnObject.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "features/dragon_house/DustBunnySpawnHandler.h"

namespace game {

REGISTER_COMPONENT(DragonHouse_TapsLeft_Visualizer)

void DragonHouse_TapsLeft_Visualizer::AttachTo(const DrawnObject& thing) {
    engine::Object* display = engine::Template::Create("DragonHouseBunnySpawner", thing.Owner());
    if (display) display->Add<DragonHouse_TapsLeft_Visualizer>();
}

int DragonHouse_TapsLeft_Visualizer::Count() const {
    return DustBunnySpawnHandler::Here().GetBunniesCountForGUID(Thing()->GUID());
}
void DragonHouse_TapsLeft_Visualizer::Tick() {
    CountOfPictures::Tick();
    // Looked up anew each tick, because the thing itself may be gone.
    if (const DrawnObject* thing = Thing(); !thing || !DustBunnySpawnHandler::HasBunnies(thing->GUID()))
        engine::Destroy(Owner());
}

} // namespace game
