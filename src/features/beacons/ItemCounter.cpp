/*
 * Tells whether a mission's task could move forward with what the camp holds at this moment.
 * CanBeDoneNow settles finished tasks and tasks of giving itself; for the others it has Allows
 * test the target, or the kinds of the target's category, by counting living objects.
 */
#include "features/beacons/ItemCounter.h"

#include "board/GameActionHandler.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "features/beacons/BeaconMissionManager.h"

#include <algorithm>

namespace game {

using Kind = MatchObjectDefinition;

static constexpr int k_neededToMerge = 3;

static int CountLiving(const Kind& kind) {
    return int(std::ranges::count_if(DrawnObject::ObjectsOfKind(kind),
                                     [](const DrawnObject* object) { return !object->Dead(); }));
}
// The one from which it is merged.
static const Kind* OneStepLower(const Kind& kind) {
    // Kinds without a chain all have a null ChainObj, so the first test keeps them from passing
    // for relatives. The lowest of a chain gets null.
    for (const auto& [name, other] : Kind::Definitions())
        if (kind.ChainObj && other->ChainObj == kind.ChainObj &&
            other->ChainPosition == kind.ChainPosition - 1)
            return other.get();
    return nullptr;
}

static bool Allows(GameActionTypeID action, const Kind& kind) {
    switch (action) {
    case GameActionTypeID::Activate:
        return kind.TapBehavior && CountLiving(kind) > 0;
    case GameActionTypeID::Match:
        return kind.Matchable() && CountLiving(kind) >= k_neededToMerge;
    case GameActionTypeID::HarvestFrom:
        return kind.HarvestLoot() && CountLiving(kind) > 0;
    // Counts the kind below: three at position 2 allow one at position 3.
    case GameActionTypeID::Create: {
        const Kind* lower = OneStepLower(kind);
        return lower && CountLiving(*lower) >= k_neededToMerge;
    }
    default:
        return false;
    }
}

bool ItemCounter::CanBeDoneNow(const SaveData_BeaconMissionTask& task) {
    if (task.IsComplete()) return false;
    if (BeaconTaskType(task.Type) == BeaconTaskType::Give)
        return !BeaconMissionManager::AvailableInCamp(task).empty();
    const auto action = GameActionTypeID(task.Action);
    // The target is a kind or a category; a kind of that name goes first.
    if (const Kind* kind = Kind::Find(task.Target)) return Allows(action, *kind);
    return std::ranges::any_of(Kind::GetDefinitionsForCategories({task.Target}),
                               [&](const Kind* kind) { return Allows(action, *kind); });
}

} // namespace game
