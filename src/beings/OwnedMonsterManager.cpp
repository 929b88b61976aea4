/*
 * Holds the saved records of the player's dragons by GUID. Init must come first: before it,
 * questions get null, 0 or an empty list, and updates are dropped. A level that loads restores
 * from here those whose current level it is, and living dragons write their state back through
 * UpdateMonsterData. A record is a snapshot, so later changes to a dragon aren't in it until the
 * next update.
 */
#include "beings/OwnedMonsterManager.h"

#include "beings/Monster.h"
#include "board/objects/MatchObjectDefinition.h"
#include "engine/base/Errors.h"
#include "save/records/SaveData_OwnedMonsters.h"
#include "ui/GuiManager.h"

namespace game {

static std::optional<SaveData_OwnedMonsters> s_owned;

void OwnedMonsterManager::Init(SaveData_OwnedMonsters owned) {
    s_owned = std::move(owned);
    // Dragons that are born elsewhere must not take their place.
    for (const auto& [guid, dragon] : s_owned->OwnedMonsters) DrawnObject::ReserveGuid(guid);
}
const SaveData_OwnedMonsters* OwnedMonsterManager::GetSaveData() {
    return s_owned ? &*s_owned : nullptr;
}

int OwnedMonsterManager::GetOwnedMonstersCount() {
    return s_owned ? int(s_owned->OwnedMonsters.Size()) : 0;
}

const SaveData_DrawnObject* OwnedMonsterManager::GetMonsterSaveDataWithGUID(std::uint64_t guid) {
    return s_owned ? s_owned->OwnedMonsters.Find(guid) : nullptr;
}

// Gives copies, so the caller may change the owned list while it goes through them. Records
// without monster data are passed over.
std::vector<SaveData_DrawnObject>
OwnedMonsterManager::GetMonstersWithCurrentLevel(const std::string& levelID) {
    std::vector<SaveData_DrawnObject> there;
    if (s_owned)
        for (const auto& [guid, dragon] : s_owned->OwnedMonsters)
            if (dragon.m_monsterData && dragon.m_monsterData->m_currentLevelID == levelID)
                there.push_back(dragon);
    return there;
}

void OwnedMonsterManager::RestoreMonstersOf(const std::string& levelID) {
    for (const SaveData_DrawnObject& saved : GetMonstersWithCurrentLevel(levelID)) {
        if (!MatchObjectDefinition::Find(saved.m_prefabName)) continue; // it waits for a version that has it
        // One dragon that fails doesn't keep the others from being restored, and its record stays.
        try {
            DrawnObject* dragon = DrawnObject::LoadFromSave_Entity(saved, false);
            if (!dragon) continue;
            dragon->MoveOffGridObjInBoundsIfNeeded();
            // It got another GUID, and the record under the old one would bring it back a second
            // time. s_owned is set here, as the list would be empty otherwise.
            if (dragon->GUID() != saved.m_guid) s_owned->OwnedMonsters.Erase(saved.m_guid); // it was taken
        } catch (const engine::Error& error) {
            GuiManager::ErrorMessage("A dragon can't be restored: " + saved.m_prefabName + ": " +
                                     error.what());
        }
    }
}

bool OwnedMonsterManager::MonsterBelongsInOwnedList(const Monster& dragon) {
    return dragon.ShouldSave() && !dragon.m_homeLevelID.empty();
}

void OwnedMonsterManager::UpdateMonsterData(const Monster& dragon) {
    // This takes out a dragon that has a home but shall no longer be saved. For one without a home
    // the removal does nothing.
    if (!MonsterBelongsInOwnedList(dragon)) return TryRemoveMonster(dragon);
    if (s_owned) s_owned->OwnedMonsters.Set(dragon.GUID(), dragon.GetSaveDataObject());
}

void OwnedMonsterManager::TryRemoveMonster(const Monster& dragon) {
    // Another level's own dragon may have the GUID of one of theirs.
    if (s_owned && !dragon.m_homeLevelID.empty()) s_owned->OwnedMonsters.Erase(dragon.GUID());
}

void OwnedMonsterManager::UpdateAllOwnedMonsterDataFromCurrentLevel() {
    // Brings the snapshots of all dragons among the living objects up to date in one go.
    for (const DrawnObject* object : DrawnObject::All())
        if (const auto* dragon = dynamic_cast<const Monster*>(object)) UpdateMonsterData(*dragon);
}

} // namespace game
