#include "board/behaviours/LootOrb.h"

#include "board/behaviours/LootBundle.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/MatchObjectDefinition.h"
#include "board/objects/anim/ObjectAnim.h"
#include "data/Globals.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "presentation/AudioManager.h"

namespace game {

REGISTER_COMPONENT(LootOrb)

static constexpr const char* k_prefab = "Loot_Orb_1_Root";

static DrawnObject* CreateEmpty(const ItemSource& source, LootOrbSource orbSource) {
    DrawnObject* orb = DrawnObject::Create(k_prefab, source);
    if (orb) orb->m_lootOrbSource = orbSource;
    return orb;
}

DrawnObject* LootOrb::Create(const std::vector<std::string>& kindsInside, const ItemSource& source,
                             LootOrbSource orbSource) {
    DrawnObject* orb = CreateEmpty(source, orbSource);
    if (orb)
        for (const std::string& kind : kindsInside) orb->CustomLootBundle().AddLoot(kind, source);
    return orb;
}

DrawnObject* LootOrb::Create(const std::vector<SaveData_DrawnObject>& objectsInside,
                             LootOrbSource orbSource) {
    DrawnObject* orb = CreateEmpty(ItemSource::Untracked, orbSource);
    if (orb)
        for (const SaveData_DrawnObject& saved : objectsInside) orb->CustomLootBundle().AddLoot(saved);
    return orb;
}

SaveData_DrawnObject LootOrb::Create_SaveData(std::vector<SaveData_DrawnObject> objectsInside,
                                              LootOrbSource orbSource) {
    SaveData_DrawnObject orb =
        DrawnObject::Create_SaveData(*MatchObjectDefinition::Find(k_prefab), ItemSource::Untracked);
    orb.m_customLootData = SaveData_LootBundle{{}, std::move(objectsInside)};
    orb.m_lootOrbSource = orbSource;
    return orb;
}

DrawnObject* LootOrb::CreateFromInstance(const DrawnObject& object, bool playSound) {
    DrawnObject* orb = Create({object.GetSaveDataObject()}, LootOrbSource::Player);
    if (!orb) return nullptr;
    orb->SetRootPosition(object.Position2D());
    ObjectAnim::PlayNewObjectAppear(*orb);
    if (playSound)
        AudioManager::PlayAt(SoundClipId::SFX_ObjectGrowsOrMiscAppears, orb->Owner(),
                             orb->DrawnObjectPosition());
    return orb;
}

void LootOrb::SetUpOnCreate() {
    Get<DrawnObject>()->MakeImmuneToDeathOnCreation = true;
}

void LootOrb::AddTreasure(const std::string& kind) {
    auto* orb = Get<DrawnObject>();
    orb->CustomLootBundle().AddLoot(kind, orb->Source());
}

std::vector<std::string> LootOrb::Inside() const {
    return Get<DrawnObject>()->CustomLootBundle().PeekAllPrefabIds();
}

} // namespace game
