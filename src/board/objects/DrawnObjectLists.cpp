/*
 * Answers which objects are on the board, by role, kind, category or GUID, and how much dragon
 * power they have together. The answers come from the store behind BoardObjects::Here(); nothing
 * is counted or cached here. Most queries hand out references to the store's own lists, while
 * All() and GetCanBringHomeList() build new ones. The camp's dragon power falls back on the stored
 * home stats when the live total can't serve.
 */
#include "board/objects/DrawnObjectLists.h"

#include "board/objects/BoardObjects.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/Lifetime.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/object/Object.h"
#include "game/Game.h"
#include "levels/data/LevelDataManager.h"
#include "ui/GuiManager.h"

namespace game {

using Objects = DrawnObjectLists::Objects;

DrawnObjectLists::Handler DrawnObjectLists::OnMergeStart("a merge began"),
    DrawnObjectLists::OnBecomeAlive("dead land set an object free"),
    DrawnObjectLists::OnObjectSpawn("an object came"), DrawnObjectLists::OnObjectDestroy("an object goes");

// This and the lists below are the store's own vectors. A loop whose body may add or remove
// objects needs a copy, or its iterators can become invalid.
const Objects& DrawnObjectLists::Harvestables() {
    return BoardObjects::Here().harvestables;
}
const Objects& DrawnObjectLists::OffGridObjects() {
    return BoardObjects::Here().offGrid;
}
const Objects& DrawnObjectLists::Buildables() {
    return BoardObjects::Here().buildables;
}
const Objects& DrawnObjectLists::Stealables() {
    return BoardObjects::Here().stealables;
}
const Objects& DrawnObjectLists::EnemyBreakables() {
    return BoardObjects::Here().enemyBreakables;
}
const Objects& DrawnObjectLists::LivingDragonBreakables() {
    return BoardObjects::Here().livingDragonBreakables;
}

const Objects& DrawnObjectLists::ObjectsOfKind(const MatchObjectDefinition& kind) {
    // The shared empty list lets a reference be returned for a kind without an entry. Kinds are
    // found by address, so a copy of a definition finds nothing.
    static const Objects none;
    const Objects* found = BoardObjects::Here().byKind.Find(&kind);
    return found ? *found : none;
}
const Objects& DrawnObjectLists::ObjectsOfCategory(CategoryID category) {
    static const Objects none;
    const Objects* found = BoardObjects::Here().byCategory.Find(category);
    return found ? *found : none;
}

Objects DrawnObjectLists::All() {
    // The vector belongs to the caller and stays as it is when objects come or go, but its
    // pointers keep no object alive.
    Objects all;
    for (const auto& [guid, object] : BoardObjects::Here().byGuid) all.push_back(object);
    return all;
}

Objects DrawnObjectLists::GetCanBringHomeList() {
    Objects list = All();
    std::erase_if(list, [](const DrawnObject* object) { return !object->CanBringHome(); });
    // False sorts before true, so monsters lead, and the negated score puts high ones first. A
    // monster scoring 10 gives (false, -10) and precedes a thing scoring 500 with (true, -500).
    // Equal pairs keep the order of All().
    std::ranges::stable_sort(list, {}, [](const DrawnObject* object) {
        return std::pair(!object->IsAMonster(), -object->Definition->CreationScore);
    });
    return list;
}

bool DrawnObjectLists::GuidExists(std::uint64_t guid) {
    return BoardObjects::Here().byGuid.Contains(guid);
}
DrawnObject* DrawnObjectLists::TryGetFromGuidMap(std::uint64_t guid) {
    // A missing GUID raises an error message, so ask GuidExists first where absence is normal.
    if (DrawnObject** found = BoardObjects::Here().byGuid.Find(guid)) return *found;
    GuiManager::ErrorMessage("There is no board object with the GUID " + std::to_string(guid));
    return nullptr;
}

void DrawnObject::ReserveGuid(std::uint64_t guid) {
    Lifetime::ReserveGuid(guid);
}

// --- Dragon power ---

int DrawnObjectLists::TotalDragonPower() {
    return BoardObjects::Here().dragonPower;
}
bool DrawnObject::ShouldCountDragonPower() const {
    return HasSavablePosition() && Definition && Definition->HasDragonPower();
}

int DrawnObjectLists::GetCampDragonPower() {
    // The live total counts only in a home area, once loading is over, and when it is above zero.
    // With a live total of 0 and 1200 stored, the answer is 1200.
    if (Game::InAHomeArea() && Game::GameState() != GameStateID::LoadingLevel && TotalDragonPower() > 0)
        return TotalDragonPower();
    return LevelDataManager::HomeStats.m_dragonPower;
}

} // namespace game
