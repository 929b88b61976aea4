// The lists of all objects of a level.

#include "board/objects/DrawnObject.h"

#include "board/objects/MatchObjectDefinition.h"
#include "board/objects/merge/ChainMatchInfo.h"
#include "engine/object/Object.h"
#include "framework/logging/ErrorReporting.h"
#include "ui/GuiManager.h"

namespace game {

using Objects = std::vector<DrawnObject*>;

DrawnObject::Handler DrawnObject::OnMergeStart("a merge began"),
    DrawnObject::OnBecomeAlive("dead land set an object free"), DrawnObject::OnObjectSpawn("an object came"),
    DrawnObject::OnObjectDestroy("an object goes");
Objects DrawnObject::Harvestables, DrawnObject::OffGridObjects, DrawnObject::Buildables,
    DrawnObject::Stealables, DrawnObject::EnemyBreakables, DrawnObject::LivingDragonBreakables;

namespace {

engine::OrderedMap<const MatchObjectDefinition*, Objects> s_byKind;
engine::OrderedMap<CategoryID, Objects> s_byCategory;
engine::OrderedMap<std::uint64_t, DrawnObject*> s_byGuid;
// Numbers grow for the whole run, and stay above every restored one.
std::uint64_t s_guidCounter = 1;

// Whether it was there.
bool Take(Objects& list, DrawnObject* object) {
    return std::erase(list, object) > 0;
}

} // namespace

const Objects& DrawnObject::ObjectsOfKind(const MatchObjectDefinition& kind) {
    static const Objects none;
    const Objects* found = s_byKind.Find(&kind);
    return found ? *found : none;
}
const Objects& DrawnObject::ObjectsOfCategory(CategoryID category) {
    static const Objects none;
    const Objects* found = s_byCategory.Find(category);
    return found ? *found : none;
}

Objects DrawnObject::All() {
    Objects all;
    for (const auto& [guid, object] : s_byGuid) all.push_back(object);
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
    return s_byGuid.Contains(guid);
}
DrawnObject* DrawnObject::TryGetFromGuidMap(std::uint64_t guid) {
    if (DrawnObject** found = s_byGuid.Find(guid)) return *found;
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
    while (s_byGuid.Contains(m_guid)) {
        const std::uint64_t taken = m_guid;
        ResetToNewGuid();
        ErrorReporting::RecordLog("Trying to add dupe GUID to GUID map: " + Name() + ", resetting guid " +
                                  std::to_string(taken) + " -> " + std::to_string(m_guid));
    }
    ReserveGuid(m_guid);
    s_byGuid.Set(m_guid, this);
}

void DrawnObject::AddToCategoryLists() {
    if (!LoadedFromSave) AddToGuidMap(); // restored ones came with their record
    if (m_matchState == MatchStateID::Keyhole) return; // the player has no such thing yet
    if (Definition->HarvestLoot()) Harvestables.push_back(this);
    if (Definition->Stealable) Stealables.push_back(this);
    if (Definition->EnemyBreakable) EnemyBreakables.push_back(this);
    if (Definition->DragonBreakable && !Dead()) LivingDragonBreakables.push_back(this);
    if (!Definition->RequiresCellPlacement) OffGridObjects.push_back(this);
    for (const CategoryID category : Definition->Categories) s_byCategory[category].push_back(this);
    s_byKind[Definition].push_back(this);
}

void DrawnObject::RemoveFromCategoryLists() {
    if (!Definition || IsIcon) return;
    const DrawnObject* const* known = s_byGuid.Find(m_guid);
    if (known && *known == this)
        s_byGuid.Erase(m_guid);
    else if (!m_destroyedImmediately)
        GuiManager::ErrorMessage("Object wasn't found in the GUID Map: " + ToString());
    for (Objects* list : {&Harvestables, &Stealables, &EnemyBreakables, &LivingDragonBreakables,
                          &OffGridObjects, &Buildables})
        Take(*list, this);
    for (const CategoryID category : Definition->Categories)
        if (Objects* list = s_byCategory.Find(category)) Take(*list, this);
    if (Objects* list = s_byKind.Find(Definition)) Take(*list, this);
}

void DrawnObject::SceneChangeCleanup() {
    for (Objects* list : {&Harvestables, &Stealables, &EnemyBreakables, &LivingDragonBreakables,
                          &OffGridObjects, &Buildables})
        list->clear();
    s_byCategory.Clear();
    s_byKind.Clear();
    s_byGuid.Clear();
    TotalDragonPower = 0;
    ChainMatchInfo::SceneChangeCleanup();
}

} // namespace game
