/*
 * Makes loot orbs and shows what is in them. The contents lie in the loot bundle of the
 * DrawnObject on the same object, so this component asks for them anew each time instead of
 * keeping a list. The Create functions fill the bundle before they report the orb. On its first
 * frame an orb gets default loot if it needs some, shows its first treasure and, with two or more
 * inside, may start a routine that changes the picture. A static count limits how many orbs do so
 * at once.
 */
#include "board/behaviours/LootOrb.h"

#include "assets/PrefabDB.h"
#include "board/behaviours/LootBundle.h"
#include "board/behaviours/LootEvents.h"
#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "engine/anim/Tween.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Routine.h"
#include "engine/object/Template.h"
#include "sound/AudioManager.h"

namespace game {

REGISTER_COMPONENT(LootOrb)

static constexpr const char* k_prefab = "Loot_Orb_1_Root";
static constexpr const char* k_treasureCycle = "LootOrbTreasureCycle";
// Raised in BeginOnFirstFrame and lowered in OnDestroyed; m_isCycling remembers whether this orb
// was counted.
static int s_updatedOrbCount = 0; // of those that cycle

static DrawnObject* CreateEmpty(const ItemSource& source, LootOrbSource orbSource) {
    DrawnObject* orb = DrawnObject::Create(k_prefab, source);
    if (orb) orb->m_lootOrbSource = orbSource;
    return orb;
}

DrawnObject* LootOrb::Create(const std::vector<std::string>& kindsInside, const ItemSource& source,
                             LootOrbSource orbSource) {
    // Player is also the default argument, so the item source decides more exactly here. A source
    // that the caller chose otherwise is left alone.
    if (orbSource == LootOrbSource::Player && source.Type == SourceType::Shop)
        orbSource = LootOrbSource::Shop;
    if (orbSource == LootOrbSource::Player && source.Type == SourceType::Goal)
        orbSource = LootOrbSource::StarQuest;
    DrawnObject* orb = CreateEmpty(source, orbSource);
    if (orb)
        for (const std::string& kind : kindsInside) orb->CustomLootBundle().AddLoot(kind, source);
    // An orb made empty sends nothing yet. MoveLootIntoOrb makes one that way, fills it and then
    // sends the event itself; sending here too would report the orb twice.
    if (orb && !kindsInside.empty()) VGAnalyticsHelper::SendBubbleCreateFunnelEvent(*orb);
    return orb;
}

DrawnObject* LootOrb::Create(const std::vector<SaveData_DrawnObject>& objectsInside,
                             LootOrbSource orbSource) {
    DrawnObject* orb = CreateEmpty(ItemSource::Untracked, orbSource);
    if (orb)
        for (const SaveData_DrawnObject& saved : objectsInside) orb->CustomLootBundle().AddLoot(saved);
    if (orb) VGAnalyticsHelper::SendBubbleCreateFunnelEvent(*orb);
    return orb;
}

// Makes no object and sends no event. The definition of k_prefab must be loaded, as it is used
// without a check.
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
    // The position must be set before the effects, since the particles and the sound are placed
    // where the orb is then.
    orb->SetRootPosition(object.Position2D());
    ObjectAnim::PlayNewObjectAppear(*orb);
    engine::Template::CreateAt("ParticleRoot_OpenChest1", orb->DrawnObjectPosition());
    if (playSound)
        AudioManager::PlayAt(SoundClipId::SFX_OpenLootOrb, orb->Owner(), orb->DrawnObjectPosition());
    return orb;
}

void LootOrb::Enlarge() {
    auto* orb = Get<DrawnObject>();
    orb->ScaleRestingScale(1.5f);
    // The resting scale is changed first and then applied, so the new size shows at once.
    Owner()->SetLocalScale(orb->RestingScale());
}
void LootOrb::RestoreFrom(const SaveData_DrawnObject& saved) {
    // The larger size is derived from the label again on loading.
    if (saved.m_objectLabelComponent) Enlarge();
}

void LootOrb::SetUpOnCreate() {
    Get<DrawnObject>()->MakeImmuneToDeathOnCreation = true;
    // Has to be read before ShowTreasure first moves the renderer. Later pictures are placed from
    // this point; from the current position, their offsets would add up.
    if (treasureRenderer) m_center = treasureRenderer->Owner()->LocalPosition();
}

void LootOrb::BeginOnFirstFrame() {
    constexpr int k_maxUpdatedOrbCount = 10;
    // Must come before Inside(), or an orb that has just got its default loot would show nothing.
    SetDefaultLootIfNeeded();
    const std::vector<std::string> inside = Inside();
    if (inside.empty() || !treasureRenderer) return;
    ShowTreasure(inside.front());
    // A single treasure needs no cycle. While ten orbs cycle, an eleventh keeps showing its first
    // treasure.
    if (inside.size() < 2 || s_updatedOrbCount >= k_maxUpdatedOrbCount) return;
    ++s_updatedOrbCount;
    m_isCycling = true;
    StartRoutine(CycleTreasures());
}
void LootOrb::OnDestroyed() {
    // The exchange makes a second call do nothing, and an orb that never cycled doesn't lower the
    // count.
    if (std::exchange(m_isCycling, false)) --s_updatedOrbCount;
}

// One that stands on a map holds what a tap would give.
void LootOrb::SetDefaultLootIfNeeded() {
    auto* orb = Get<DrawnObject>();
    // Loot that was put in earlier is never added to, and icons get none.
    if (orb->IsIcon || !Inside().empty() || !orb->Definition->TapBehavior) return;
    for (const std::string& kind : orb->Definition->TapBehavior->RollLoot())
        orb->CustomLootBundle().AddLoot(kind, ItemSource::FromLoot(orb->GetOriginalPrefabName()));
}

engine::Routine LootOrb::CycleTreasures() {
    constexpr float k_iconUpdateDelay = 6;
    co_await engine::Seconds{Globals::Random(k_iconUpdateDelay)}; // orbs don't keep step
    // Starts at 1 because place 0 is already shown. With 3 inside, the places go 1, 2, 0, 1.
    for (std::size_t next = 1;; ++next) {
        co_await engine::Seconds{k_iconUpdateDelay};
        const std::vector<std::string> inside = Inside();
        // Waits on instead of ending, so an orb that AddTreasure fills up again goes on cycling.
        if (inside.size() < 2) continue;
        ShowTreasure(inside[next % inside.size()]);
        ShowWorth();
    }
}

void LootOrb::ShowTreasure(const std::string& kind) {
    constexpr float k_treasureSize = 0.38f;
    engine::Object* treasure = treasureRenderer->Owner();
    treasureRenderer->sprite = PrefabDB::GetSpriteFromPrefab(kind);
    if (!treasureRenderer->sprite) return;
    // The old punch has to stop before the new scale is set, as it works on the same scale.
    engine::Tween::StopNamed(treasure, k_treasureCycle);
    const engine::Rect area = treasureRenderer->sprite->Area();
    // Fits the longer side to 0.38: a sprite of 2 by 1 gets scale 0.19 and appears as 0.38 by
    // 0.19.
    const float scale = k_treasureSize / std::max(area.width, area.height);
    treasure->SetLocalScale({scale, scale, 1});
    // Moves the sprite back by its scaled centre, so that one with an off-centre pivot still sits
    // in the middle.
    treasure->SetLocalPosition(m_center - engine::Vec3(area.Center() * scale));
    engine::Tween::PunchScale(treasure, {scale * 0.1f, scale * 0.1f}, 1).Named(k_treasureCycle);
}

void LootOrb::ShowWorth() {
    static constexpr std::array k_itemLevelMaxes{2, 4, 7, 12, 16}; // of the looks but the last
    auto* orb = Get<DrawnObject>();
    const int levels = orb->CustomLootBundle().GetItemLevelSumOfLoot();
    // Finds the first maximum that isn't below the sum. A sum of 2 gives look 0 and
    // "Loot_Orb_1_Root", 3 gives look 1, and 17 is past the end and gives look 5,
    // "Loot_Orb_6_Root".
    const auto look = std::ranges::lower_bound(k_itemLevelMaxes, levels) - k_itemLevelMaxes.begin();
    Get<engine::SpriteRenderer>()->sprite =
        PrefabDB::GetSpriteFromPrefab("Loot_Orb_" + std::to_string(look + 1) + "_Root");
    // Look 2 begins at a level sum of 5.
    if (look >= 2) orb->OnTapAudioOverride = SoundClipId::SFX_PopHighLevelLootOrb;
}

void LootOrb::AddTreasure(const std::string& kind) {
    auto* orb = Get<DrawnObject>();
    orb->CustomLootBundle().AddLoot(kind, orb->Source());
}

std::vector<std::string> LootOrb::Inside() const {
    return Get<DrawnObject>()->CustomLootBundle().PeekAllPrefabIds();
}
std::optional<int> LootOrb::SellValue() const {
    // An empty orb yields 0, not an empty optional.
    return Get<DrawnObject>()->CustomLootBundle().GetSellValueOfLoot();
}

} // namespace game
