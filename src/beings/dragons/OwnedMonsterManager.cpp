#include "beings/dragons/OwnedMonsterManager.h"

#include "beings/BeingClips.h"
#include "beings/VGWanderer.h"
#include "beings/dragons/DragonBreed.h"
#include "beings/dragons/Monster.h"
#include "beings/dragons/MonsterDefinition.h"
#include "board/objects/anim/VGRotator.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "levels/data/LevelDataManager.h"
#include "presentation/FloatingText.h"
#include "save/records/SaveData_OwnedMonsters.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"

#include <algorithm>

namespace game {

static std::optional<SaveData_OwnedMonsters> s_owned;

void OwnedMonsterManager::Init(SaveData_OwnedMonsters owned) {
    s_owned = std::move(owned);
    for (auto& [guid, dragon] : s_owned->OwnedMonsters) {
        DrawnObject::ReserveGuid(guid); // dragons that are born elsewhere must not take their place
        dragon.m_isBeingCarried = false;
    }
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

std::vector<SaveData_DrawnObject>
OwnedMonsterManager::GetMonstersWithCurrentLevel(const std::string& levelID) {
    std::vector<SaveData_DrawnObject> there;
    if (s_owned)
        for (const auto& [guid, dragon] : s_owned->OwnedMonsters)
            if (dragon.m_monsterData && dragon.m_monsterData->m_currentLevelID == levelID)
                there.push_back(dragon);
    return there;
}

// Who is said to be nowhere, or in a place that is no more, would never be seen again.
static void BringLostOnesToCamp() {
    if (!s_owned) return;
    for (auto& [guid, dragon] : s_owned->OwnedMonsters) {
        if (!dragon.m_monsterData) dragon.m_monsterData.emplace();
        SaveData_Monster& data = *dragon.m_monsterData;
        if (!LevelDataManager::Find(data.m_currentLevelID))
            data.m_homeLevelID = data.m_currentLevelID = Globals::k_homeLevelID;
    }
}

void OwnedMonsterManager::RestoreMonstersOf(const std::string& levelID) {
    if (levelID == Globals::k_homeLevelID) BringLostOnesToCamp();
    for (const SaveData_DrawnObject& saved : GetMonstersWithCurrentLevel(levelID)) {
        if (!MatchObjectDefinition::Find(saved.m_prefabName)) continue; // it waits for a version that has it
        try {
            DrawnObject* dragon = DrawnObject::LoadFromSave_Entity(saved, false);
            if (!dragon) continue;
            dragon->MoveOffGridObjInBoundsIfNeeded();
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
    if (!MonsterBelongsInOwnedList(dragon)) return TryRemoveMonster(dragon);
    if (!s_owned)
        return engine::Log::Error("[OwnedMonsters] Tried to update monster before initializing: " +
                                  dragon.Definition->PrefabName);
    s_owned->OwnedMonsters.Set(dragon.GUID(), dragon.GetSaveDataObject());
}

void OwnedMonsterManager::TryRemoveMonster(const Monster& dragon) {
    // Another level's own dragon may have the GUID of one of theirs.
    if (s_owned && !dragon.m_homeLevelID.empty()) s_owned->OwnedMonsters.Erase(dragon.GUID());
}

// --- Choosing some ---

static bool HasAttribute(const MatchObjectDefinition& kind, DragonMissionDragonAttribute attribute) {
    using enum DragonMissionDragonAttribute;
    const auto breed = GameData::ChainIdToBreed.find(kind.m_locKey_Chain);
    if (breed == GameData::ChainIdToBreed.end()) return false;
    return std::ranges::any_of(breed->second.attributes, [&](DragonMissionDragonAttribute own) {
        return own != Unset && (own == attribute || attribute == Any);
    });
}

std::vector<SaveData_DrawnObject>
OwnedMonsterManager::GetDragonsByAttribute(DragonMissionDragonAttribute attribute, int numberToGet,
                                           const Suits& suits) {
    std::vector<const SaveData_DrawnObject*> dragons;
    const auto power = [](const SaveData_DrawnObject* dragon) {
        return std::max(MatchObjectDefinition::Find(dragon->m_prefabName)->DragonPower, 0);
    };
    if (s_owned)
        for (const auto& [guid, dragon] : s_owned->OwnedMonsters) {
            const auto* kind = MatchObjectDefinition::Find(dragon.m_prefabName);
            if (kind && HasAttribute(*kind, attribute)) dragons.push_back(&dragon);
        }
    std::ranges::stable_sort(dragons, std::greater(), power);
    dragons.resize(std::min(dragons.size(), std::size_t(std::max(numberToGet, 0))));
    std::vector<SaveData_DrawnObject> found;
    for (const SaveData_DrawnObject* dragon : dragons)
        if (MatchObjectDefinition::Find(dragon->m_prefabName)->IsADragon() && (!suits || suits(*dragon)))
            found.push_back(*dragon);
    return found;
}

static bool IsAtHomeAndOfType(const SaveData_DrawnObject& dragon, MonsterTypeID type) {
    const auto* kind =
        dynamic_cast<const MonsterDefinition*>(MatchObjectDefinition::Find(dragon.m_prefabName));
    return kind && dragon.m_monsterData && dragon.m_monsterData->IsAtHome() &&
           (type == MonsterTypeID::RANDOM || type == kind->MonsterType);
}

std::vector<SaveData_DrawnObject> OwnedMonsterManager::GetRandomMonstersOfTypeFromHomeArea(
    MonsterTypeID type, bool allowMonstersThatAreCarryingSomething, int limit,
    const std::vector<std::uint64_t>& exclude) {
    std::vector<SaveData_DrawnObject> found;
    if (s_owned)
        for (const auto& [guid, dragon] : s_owned->OwnedMonsters)
            if (IsAtHomeAndOfType(dragon, type) && !IsAway(guid) &&
                std::ranges::find(exclude, guid) == exclude.end() &&
                (allowMonstersThatAreCarryingSomething || !dragon.m_monsterData->m_carryObject))
                found.push_back(dragon);
    found = Globals::RandomizedListCopy(std::move(found));
    found.resize(std::min(found.size(), std::size_t(std::max(limit, 0))));
    return found;
}

// --- Going home ---

void OwnedMonsterManager::EndVisit(Monster& dragon) {
    dragon.SetToIdle(); // what it carries stays here
    dragon.m_currentLevelID = dragon.m_homeLevelID;
    UpdateMonsterData(dragon);
}
void OwnedMonsterManager::UnSummon(Monster& dragon) {
    constexpr float k_unSummonTime = 5;
    EndVisit(dragon);
    const engine::Vec3 place = dragon.DrawnObjectPosition();
    engine::Template::CreateAt("ParticleRoot_UnSummon", place);
    AudioManager::PlayAt(SoundClipId::SFX_UnSummonDragon, nullptr, place);
    FloatingText::CreateInfoText(Localization::Translate("Script/Info_ReturningToCamp"),
                                 InfoTextColorID::Green, dragon);
    dragon.CreateMatchParticlesFor();
    if (!dragon.TrySetToSetToDying(DeathReasonID::UnSummoned, false, k_unSummonTime))
        dragon.DestroyDrawnObject(DeathReasonID::UnSummoned);
}
void OwnedMonsterManager::UnSummonAll() {
    for (Monster* dragon : std::vector(Monster::Monsters))
        if (dragon->AwayFromHome()) UnSummon(*dragon);
}

// --- Scenery ---

engine::Object* OwnedMonsterManager::SpawnHeadlessDragon(const std::string& prefabName, engine::Vec2 place,
                                                         engine::Object* parent,
                                                         std::function<engine::Vec2(int zone)> getDestination,
                                                         int zoneId) {
    if (!engine::Template::Exists(prefabName) || !DrawnObject::CanCreateObjectPrefab(prefabName))
        return nullptr;
    engine::Object* dragon = engine::Template::Create(prefabName, parent);
    if (!dragon) return nullptr;
    dragon->SetPosition(engine::Vec3(place, place.y));
    const auto* kind = dynamic_cast<const MonsterDefinition*>(MatchObjectDefinition::Find(prefabName));
    auto* wanderer = dragon->Add<VGWanderer>();
    wanderer->Init(kind ? kind->WalkSpeed() : 2, BeingDefinition::k_WanderSpeedFactor, {2.5f, 5.5f},
                   std::move(getDestination), zoneId);
    wanderer->StartWandering();
    dragon->Add<VGRotator>();
    dragon->Add<BeingClips>();
    return dragon;
}

void OwnedMonsterManager::UpdateAllOwnedMonsterDataFromCurrentLevel() {
    for (const DrawnObject* object : DrawnObject::All())
        if (const auto* dragon = dynamic_cast<const Monster*>(object)) UpdateMonsterData(*dragon);
}

} // namespace game
