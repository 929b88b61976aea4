// What the dragon house takes part in on the board.
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "features/dragon_house/DragonHouseEvents.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "features/dragon_house/DustBunnySpawnHandler.h"
#include "features/dragon_house/HouseStorage.h"
#include "game/Game.h"

namespace game {

// A place outside every zone counts as "", so moving a thing into or out of the rooms is reported
// too, while a move within one room is not.
static void TellOfMoveBetweenRooms(const DrawnObject& object, engine::Vec2 from) {
    const std::string before = VGAnalyticsHelper::GetDragonHomesZone(from).value_or("");
    const std::string now = VGAnalyticsHelper::GetDragonHomesZone(object.m_metaCell.Center()).value_or("");
    if (now != before)
        VGAnalyticsHelper::SendMoodPointsChange("move_item", object.Definition->PrefabName, before, now);
}

// The constant exists only so that this runs at program start. Hooks filled with += are shared
// with other listeners; those set with = hold a single answer, and a later assignment would
// replace it.
static const bool s_houseBoard = [] {
    BoardHooks::Moved() += TellOfMoveBetweenRooms;
    BoardHooks::MergeBegan() += [](const DrawnObject& leader, int inputs) {
        VGAnalyticsHelper::SendMoodPointsGain("merge",
                                              leader.Definition->PrefabName + ": " + std::to_string(inputs));
    };
    BoardHooks::MayBePutAway = HouseStorage::CanPutAway;
    BoardHooks::PutAway = HouseStorage::PutAway;
    BoardHooks::Flipped() += VGAnalyticsHelper::SendItemRotateEvent;
    BoardHooks::GaveLoot() += [](const DrawnObject& crate, const std::vector<std::string>& loot) {
        if (crate.Source().Type == SourceType::BunnyMayhem)
            VGAnalyticsHelper::SendMayhemCrateEvent("tap", crate.GetOriginalPrefabName(), loot);
    };
    // Asked anew each time, so a change of the setting or of the place takes effect at once.
    BoardHooks::MergesNeedOverlap = [] {
        return Game::InADragonHouseArea() && DragonHouseManager::MergeRequiresOverlap();
    };
    BoardHooks::ZoneOf = [](engine::Vec2 place) {
        return Game::InADragonHouseArea() ? VGAnalyticsHelper::GetDragonHomesLevelZone(place) : "";
    };
    // Dust bunnies come out before anything else happens to their object, and are never lost with it.
    const auto letBunniesOut = [](DrawnObject* object) {
        // Needed because outside the house the handler reads the camp's list, whatever level is
        // being played.
        if (Game::InAHomeArea() || Game::InADragonHouseArea())
            DustBunnySpawnHandler::DoesReleaseBunnyOnTap(*object);
    };
    DrawnObject::OnMergeStart += letBunniesOut;
    DrawnObject::OnObjectDestroy += letBunniesOut;
    // A thing with mood points cannot be selected while bunnies are in it; one without can.
    BoardHooks::MayBeSelected = [](const DrawnObject& object) {
        return !object.Definition->HasMoodPoints() || !DustBunnySpawnHandler::HasBunnies(object.GUID());
    };
    // Asking has an effect: the bunnies come out. The tap is used up only if there were some,
    // otherwise the object gets it as usual.
    BoardHooks::TakesTap = [](DrawnObject& object) {
        return (Game::InAHomeArea() || Game::InADragonHouseArea()) &&
               DustBunnySpawnHandler::DoesReleaseBunnyOnTap(object);
    };
    return true;
}();

} // namespace game
