/*
 * Keeps the lists through which a level's objects are found by role, category and kind, and the
 * level's dragon power. AddToLists enters an object by its definition and state, Remove takes it
 * out again, and in between the two dead land calls take it out of livingDragonBreakables and put
 * it back.
 */
#include "board/objects/BoardObjects.h"

#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/switches/DebugSwitches.h"
#include "data/Globals.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/goals/GoalManager.h"

#include <fmt/format.h>

namespace game {

BoardObjects& BoardObjects::Here() {
    // Used when there is no level, so callers get a reference either way.
    static BoardObjects none;
    const Level* level = Game::CurrentLevel();
    return level ? *level->Objects : none;
}

static void TellHarvestables(const char* change, const DrawnObject& object) {
    if (DebugSwitches::PrintHarvestableCount)
        Globals::LogEngineMessage(fmt::format("{}Harvestable [{}] ({}). >> Total: {}", change, object.GUID(),
                                              object.ToString(), DrawnObject::Harvestables().size()));
}

void BoardObjects::AddToLists(DrawnObject& object) {
    const MatchObjectDefinition& kind = *object.Definition;
    if (kind.HarvestLoot()) {
        harvestables.push_back(&object);
        TellHarvestables("+", object);
    }
    if (object.NeedsBuilding()) buildables.push_back(&object);
    if (kind.Stealable) stealables.push_back(&object);
    if (kind.EnemyBreakable) enemyBreakables.push_back(&object);
    // Only living objects enter livingDragonBreakables; a dead one waits for a later call of
    // FreedFromDeadLand.
    if (!object.Dead()) FreedFromDeadLand(object);
    if (!kind.RequiresCellPlacement) offGrid.push_back(&object);
    for (const CategoryID category : kind.Categories) byCategory[category].push_back(&object);
    byKind[&kind].push_back(&object);
}

void BoardObjects::CoveredByDeadLand(DrawnObject& object) {
    std::erase(livingDragonBreakables, &object);
}
void BoardObjects::FreedFromDeadLand(DrawnObject& object) {
    // Appends without looking for the object, so calling this twice with no CoveredByDeadLand
    // between lists it twice.
    if (object.Definition->DragonBreakable) livingDragonBreakables.push_back(&object);
}

bool BoardObjects::Remove(DrawnObject& object) {
    if (std::erase(harvestables, &object)) TellHarvestables("---", object);
    // Tries each list without asking the conditions of AddToLists, as the object's state, such as
    // NeedsBuilding, can have changed since; erasing what isn't there does nothing.
    for (List* list : {&offGrid, &buildables, &stealables, &enemyBreakables, &livingDragonBreakables})
        std::erase(*list, &object);
    for (const CategoryID category : object.Definition->Categories)
        if (List* list = byCategory.Find(category)) std::erase(*list, &object);
    if (List* list = byKind.Find(object.Definition)) std::erase(*list, &object);

    // If another object is registered under the same GUID, its entry stays and the result is
    // false.
    const DrawnObject* const* known = byGuid.Find(object.GUID());
    if (!known || *known != &object) return false;
    byGuid.Erase(object.GUID());
    return true;
}

void BoardObjects::AddDragonPower(int amount) {
    // Stored before anyone is told, so listeners read the new total: a power of 10 and an amount
    // of 5 send (10, 15).
    const int previous = std::exchange(dragonPower, dragonPower + amount);
    BoardHooks::DragonPowerChanged()(previous, dragonPower);
    GoalManager::DragonPowerChanged();
    SystemEventManager::Instance().RaiseEvent(SystemEventType::DragonPowerIncreased);
}

} // namespace game
