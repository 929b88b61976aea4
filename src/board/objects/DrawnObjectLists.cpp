// How others find the objects of the level, and the dragon power of all of them.

#include "board/objects/BoardObjects.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/MatchObjectDefinition.h"
#include "engine/object/Object.h"
#include "framework/logging/ErrorReporting.h"
#include "game/Game.h"
#include "game/SystemEventManager.h"
#include "game/SystemEventsDataModels.h"
#include "levels/data/LevelDataManager.h"
#include "ui/GuiManager.h"

namespace game {

using Objects = BoardObjects::List;

DrawnObject::Handler DrawnObject::OnMergeStart("a merge began"),
    DrawnObject::OnBecomeAlive("dead land set an object free"), DrawnObject::OnObjectSpawn("an object came"),
    DrawnObject::OnObjectDestroy("an object goes");

// Numbers grow for the whole run, and stay above every restored one.
static std::uint64_t s_guidCounter = 1;

const Objects& DrawnObject::Harvestables() {
    return BoardObjects::Here().harvestables;
}
const Objects& DrawnObject::OffGridObjects() {
    return BoardObjects::Here().offGrid;
}
const Objects& DrawnObject::Buildables() {
    return BoardObjects::Here().buildables;
}
const Objects& DrawnObject::Stealables() {
    return BoardObjects::Here().stealables;
}
const Objects& DrawnObject::EnemyBreakables() {
    return BoardObjects::Here().enemyBreakables;
}
const Objects& DrawnObject::LivingDragonBreakables() {
    return BoardObjects::Here().livingDragonBreakables;
}

const Objects& DrawnObject::ObjectsOfKind(const MatchObjectDefinition& kind) {
    static const Objects none;
    const Objects* found = BoardObjects::Here().byKind.Find(&kind);
    return found ? *found : none;
}
const Objects& DrawnObject::ObjectsOfCategory(CategoryID category) {
    static const Objects none;
    const Objects* found = BoardObjects::Here().byCategory.Find(category);
    return found ? *found : none;
}

Objects DrawnObject::All() {
    Objects all;
    for (const auto& [guid, object] : BoardObjects::Here().byGuid) all.push_back(object);
    return all;
}

Objects DrawnObject::GetCanBringHomeList() {
    Objects list = All();
    std::erase_if(list, [](const DrawnObject* object) { return !object->CanBringHome(); });
    std::ranges::stable_sort(list, {}, [](const DrawnObject* object) {
        return std::pair(!object->IsAMonster(), -object->Definition->CreationScore);
    });
    return list;
}

bool DrawnObject::GuidExists(std::uint64_t guid) {
    return BoardObjects::Here().byGuid.Contains(guid);
}
DrawnObject* DrawnObject::TryGetFromGuidMap(std::uint64_t guid) {
    if (DrawnObject** found = BoardObjects::Here().byGuid.Find(guid)) return *found;
    GuiManager::ErrorMessage("There is no board object with the GUID " + std::to_string(guid));
    return nullptr;
}

void DrawnObject::ResetToNewGuid() {
    m_guid = s_guidCounter++;
}

void DrawnObject::ReserveGuid(std::uint64_t guid) {
    s_guidCounter = std::max(s_guidCounter, guid + 1);
}

void DrawnObject::AddToGuidMap() {
    while (GuidExists(m_guid)) {
        const std::uint64_t taken = m_guid;
        ResetToNewGuid();
        ErrorReporting::RecordLog("Trying to add dupe GUID to GUID map: " + Name() + ", resetting guid " +
                                  std::to_string(taken) + " -> " + std::to_string(m_guid));
    }
    ReserveGuid(m_guid);
    BoardObjects::Here().byGuid.Set(m_guid, this);
}

void DrawnObject::AddToCategoryLists() {
    if (!LoadedFromSave) AddToGuidMap(); // restored ones came with their record
    if (m_matchState != MatchStateID::Keyhole)
        BoardObjects::Here().AddToLists(*this); // the player has no such thing yet
}

void DrawnObject::RemoveFromCategoryLists() {
    if (!Definition || IsIcon) return;
    if (!BoardObjects::Here().Remove(*this) && !m_destroyedImmediately)
        GuiManager::ErrorMessage("Object wasn't found in the GUID Map: " + ToString());
}

// --- Dragon power ---

int DrawnObject::TotalDragonPower() {
    return BoardObjects::Here().dragonPower;
}
bool DrawnObject::ShouldCountDragonPower() const {
    return HasSavablePosition() && Definition && Definition->HasDragonPower();
}

void DrawnObject::TryTrackNewDragonPower() {
    if (std::exchange(m_dragonPowerTallied, true) || !ShouldCountDragonPower()) return;
    BoardObjects::Here().AddDragonPower(Definition->DragonPower);
    SystemEventManager::Instance().RaiseEvent(SystemEventType::OnDragonCreated,
                                              OnDragonCreatedData{Definition->DragonPower, this});
}

int DrawnObject::GetCampDragonPower() {
    if (Game::InAHomeArea() && Game::GameState() != GameStateID::LoadingLevel && TotalDragonPower() > 0)
        return TotalDragonPower();
    return LevelDataManager::HomeStats.m_dragonPower;
}

} // namespace game
