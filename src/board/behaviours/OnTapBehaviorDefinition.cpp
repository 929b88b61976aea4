/*
 * Reads from a row of the object table what a tap does, and carries it out. ActivateTapBehavior
 * checks the object, asks for payment or takes one tap off, and lets Tap drop the loot into free
 * cells or into orbs. The definition stays unchanged by this: taps left and loot left to drop are
 * kept in the object, so a drop that ran out of room can go on with a later tap. The functions at
 * the end tell what could come out, without rolling.
 */
#include "board/behaviours/OnTapBehaviorDefinition.h"

#include "board/GameActionHandler.h"
#include "board/PlaceRules.h"
#include "board/behaviours/CustomCalls.h"
#include "board/behaviours/LootBundle.h"
#include "board/behaviours/LootEvents.h"
#include "board/behaviours/LootOrb.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/PlayEvents.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/Data_Object_Definitions.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HalcyraAppConfig.h"
#include "data/ExcelTextDataObject.h"
#include "data/Globals.h"
#include "data/Rarity.h"
#include "data/loot/LootListDefinition.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "framework/logging/ErrorReporting.h"
#include "presentation/Flasher.h"
#include "presentation/FloatingText.h"
#include "presentation/TomeTipManager.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/popups/ModalDialogDefinition.h"
#include "ui/popups/PopupManager.h"

namespace game {

using Column = Data_Object_Definitions;

OnTapBehaviorDefinition::OnTapBehaviorDefinition(const ExcelRowData& row)
    : OnTapGemCost(row[Column::On_Tap__Gem_Cost].Int32()),
      OnTapRechargeEveryNSeconds(row[Column::On_Tap__Recharge_Every_N_Seconds].Float()),
      AutoTap_Seconds(row[Column::Auto_Tap_After_Num_Seconds].Float()),
      ShrinkOnTap(row[Column::On_Tap__Shrink].Bool()),
      DieOnTap(row[Column::On_Tap__Die].Bool()),
      UseLootOrb(row[Column::On_Tap__Use_Loot_Orb].Bool()),
      m_customCall(CustomCalls::FindObjectCall(row[Column::On_Tap__Custom_Script].String())),
      m_particles(row[Column::On_Tap__Particles].String()),
      m_sound(row[Column::On_Tap__Audio].String()) {
    const auto rolls = [&](Column table, Column count) {
        // An empty count means exactly one roll.
        return Rolls{LootTableRef(row[table].String()), row[count].RangeI().value_or(RangeI{1, 1})};
    };
    m_loot = rolls(Column::On_Tap__Create, Column::On_Tap__Creation_Count);
    if (row.HasValue(Column::OT__Bonus_Loot))
        m_bonusLoot.push_back(rolls(Column::OT__Bonus_Loot, Column::OT__Bonus_Loot_Count));
    if (row.HasValue(Column::OT__BL2)) {
        m_bonusLoot.push_back(rolls(Column::OT__BL2, Column::OT__BL2_Count));
        // The chance belongs to the second bonus table, so that must already be the last in the
        // list.
        if (row.HasValue(Column::OT__BL2_Chance))
            m_bonusLoot.back().chance = row[Column::OT__BL2_Chance].Float();
    }
    if (row.HasValue(Column::OT__Bonus_List))
        m_bonusList = LootListDefinition::Definitions.Find(row[Column::OT__Bonus_List].String());
}

// What is on its way into a merge would give its loot and go into the merge as well. Between the player's tap
// and this one a dragon may have taken it, too. Where only one kind can be tapped, the others aren't used up.
static bool CanBeUsed(const DrawnObject& object) {
    const char* onlyKind = PlaceRules::Here().onlyTappedKind;
    // Without an onlyTappedKind, kinds aren't restricted.
    return (!onlyKind || object.GetOriginalPrefabName() == onlyKind) && object.InTappableState() &&
           object.State() != MatchStateID::Matching && object.State() != MatchStateID::ReservedForMatch;
}

void OnTapBehaviorDefinition::ActivateTapBehavior(DrawnObject& object) const {
    if (!CanBeUsed(object)) return;
    // Comes before the taps are counted, so asking for payment uses up none.
    if (object.OnTapRequiresPayment()) return TryCollectTapPayment(object);
    if (!object.HasTapsAvailable()) return;
    const bool finite = !object.Definition->InfiniteTaps;
    if (finite) {
        // Taken off before Tap, which looks at what is left, and given back by TellThatDropFailed.
        // With one tap left and a full board it goes from 1 to 0 and back to 1, so the check after
        // Tap keeps the object alive.
        --object.m_tapsLeft;
        object.RefreshShrinkScaleFromTapOrHarvest();
    }
    Tap(object);
    // Objects with infinite taps never die here, even with DieOnTap set.
    if (!finite || object.m_tapsLeft > 0 || !DieOnTap) return;
    object.UnclaimByEnemy(); // it comes too late
    object.TrySetToSetToDying(DeathReasonID::Tapped);
}

// Just opens the question and returns; no loot drops in this call. The unlock callback runs later
// and tells the object that it is paid for.
void OnTapBehaviorDefinition::TryCollectTapPayment(DrawnObject& object) const {
    const std::string body =
        Localization::Translate("Script/Dialog_ConfirmUnlock_Body", object.Definition->Name());
    const auto unlock = [locked = engine::Ref<DrawnObject>(&object)] {
        if (locked) locked->TapPaymentConfirmed(); // it may be gone while the question is open
    };
    object.Deselect(); // so that the first tap after the purchase opens it
    PopupManager::Show(ModalDialogDefinition::Presets::PurchaseConfirmation(
                           Localization::Translate("Script/UnlockAsk"), body, CurrencyID::Premium,
                           object.Definition->OnTapGemCost(), true, object.Definition, true, unlock),
                       PopupAdditionMode::STACK);
}

static void TellAnalyticsOfUse(const DrawnObject& object) {
    const Rarity* rarity = object.Definition->ItemRarity;
    // An object without a rarity doesn't count as common, and neither does a nest, whatever its
    // rarity. Both are reported even when reports of common items are switched off.
    const bool isCommon =
        rarity && rarity->Rareness == RarityID::Common && !object.HasCategory(CategoryID::Nests);
    if (isCommon && !HalcyraAppConfig::Settings.CommonItemReportingEnabled) return;
    const std::string zone = VGAnalyticsHelper::ZoneOf(object);
    VGAnalyticsHelper::SendUseEvent(zone, object);
    VGAnalyticsHelper::SendUseEvent_OLD(zone, object);
}

void OnTapBehaviorDefinition::Tap(DrawnObject& object) const {
    if (m_loot.table.LootTable()) { // what others carry isn't for taps
        // Rolls a new count just when nothing is left over. If 5 were rolled and 2 found room, the
        // next tap goes on with 3.
        if (object.LootLeftToDrop < 1) object.LootLeftToDrop = m_loot.count.Random();
        // Carried loot replaces the rolled count, so exactly what is inside comes out, however
        // many items that is.
        if (object.CustomLootBundle().HasLoot()) object.LootLeftToDrop = object.CustomLootBundle().Count();
        if (UseLootOrb)
            DropIntoOrbs(object);
        else
            DropIntoFreeCells(object);
    }
    if (object.OnTapAudioOverride != SoundClipId::Undefined)
        AudioManager::PlayAt(object.OnTapAudioOverride, object.Owner(), object.DrawnObjectPosition());
    else
        AudioManager::PlayByName(m_sound, object.Owner(), object.DrawnObjectPosition());
    if (!m_particles.empty()) engine::Template::CreateAt(m_particles, object.DrawnObjectPosition());
    // Has to run before the check below, because a custom call may change LootLeftToDrop.
    // PourAgain sets it to 0, and the tap then counts as finished although not everything came
    // out.
    if (m_customCall) m_customCall(&object);
    if (object.LootLeftToDrop > 0) return; // the rest comes with later taps
    // Reached when nothing is left to drop, so loot that needs several taps for lack of room is
    // registered as one activation.
    GameActionHandler::RegisterAction(GameActionTypeID::Activate, &object, 1);
    if (object.m_tapsLeft > 0) ObjectAnim::PlayTapBehaviorJitter(object);
    TellAnalyticsOfUse(object);
}

// --- What comes out ---

// It is something special when a dragon's egg lies in a chest.
static void TryAttachDropParticles(const DrawnObject& giver, DrawnObject& item) {
    const auto isOneOf = [](const DrawnObject& object, std::initializer_list<CategoryID> categories) {
        return std::ranges::any_of(categories, [&](CategoryID id) { return object.HasCategory(id); });
    };
    // Both must fit: the giver a chest or an orb, and the item an egg, a nest or a dragon.
    if (isOneOf(giver, {CategoryID::TreasureChests, CategoryID::LootOrbs}) &&
        isOneOf(item, {CategoryID::Eggs, CategoryID::Nests, CategoryID::Dragons}))
        engine::Template::CreateAt("ParticleRoot_ShopBuyImpact", item.DrawnCenter(), item.Root());
}

static DrawnObject* PlaceOrb(const DrawnObject& giver, DrawnObject* orb) {
    // Passes a failed creation through, so callers can hand over the result of LootOrb::Create
    // unchecked.
    if (!orb) return nullptr;
    // Put at the giver first, so that the swoop starts there.
    orb->SetRootPosition(giver.Position2D());
    Globals::MoveDropToFreeMetaCell(*orb, ObjectPlacementMoveTypeID::Swoop);
    return orb;
}

DrawnObject* OnTapBehaviorDefinition::MoveLootIntoOrb(DrawnObject& object) {
    DrawnObject* orb =
        LootOrb::Create(std::vector<std::string>{}, ItemSource::FromLoot(object.GetOriginalPrefabName()),
                        LootOrbSource::OnTapInteraction);
    // Checked before the bundle is moved: if no orb can be made, the loot stays in the object and
    // null tells the caller.
    if (!orb) return nullptr;
    // Moves the whole bundle, with its reward flags and saved objects, and leaves an empty one
    // behind. The event below must come after this, since it lists what the orb holds.
    orb->CustomLootBundle() = std::exchange(object.CustomLootBundle(), {});
    VGAnalyticsHelper::SendBubbleCreateFunnelEvent(*orb);
    return PlaceOrb(object, orb);
}

void OnTapBehaviorDefinition::DropIntoOrbs(DrawnObject& object) const {
    constexpr RangeI k_lootOrbCapacity{1, 5};
    const ItemSource source = ItemSource::FromLoot(object.GetOriginalPrefabName());
    // Has to be read before MoveLootIntoOrb empties the bundle.
    std::vector<std::string> given = object.CustomLootBundle().PeekAllPrefabIds();
    DrawnObject* orb = nullptr;
    if (!given.empty()) {
        // Carried loot goes into a single orb, however much it is; the capacity applies to rolled
        // loot. Setting the rest to 0 then skips the loop.
        orb = MoveLootIntoOrb(object);
        object.LootLeftToDrop = 0;
    }
    while (object.LootLeftToDrop > 0) {
        // With 7 left, draws of 4 and 5 make orbs of 4 and 3. The smallest draw is 1, so each
        // round brings the loop nearer to its end.
        const int count = std::min(k_lootOrbCapacity.Random(), object.LootLeftToDrop);
        std::vector<std::string> inside;
        for (int i = 0; i < count; ++i) inside.push_back(m_loot.table.LootTable()->DropPrefab());
        orb = PlaceOrb(object, LootOrb::Create(inside, source, LootOrbSource::OnTapInteraction));
        object.LootLeftToDrop -= count;
        given.insert(given.end(), inside.begin(), inside.end());
    }
    // Bonuses are added to the last orb made; without one, none are rolled.
    if (orb)
        for (const std::string& bonus : RollBonuses()) {
            orb->CustomLootBundle().AddLoot(bonus, source);
            given.push_back(bonus);
        }
    BoardHooks::GaveLoot()(object, given);
    Flasher::FlashWhite(object.Root());
}

// Places an item that has been made but has no position yet. It must stand at the giver before it
// appears and moves, as both start from there. SpawnAtSpawnersRoot in the item's definition
// chooses the giver's root instead of its drawn position.
void OnTapBehaviorDefinition::PlaceTapSpawn(const DrawnObject& giver, DrawnObject& item) {
    item.SetRootPosition(item.Definition->SpawnAtSpawnersRoot ? giver.Position2D()
                                                              : giver.DrawnObjectPosition2D());
    ObjectAnim::PlayNewObjectAppear(item);
    TryAttachDropParticles(giver, item);
    Globals::MoveDropToFreeMetaCell_OrShoveIntoOrb(item, true, ObjectPlacementMoveTypeID::Swoop);
}

// The tap is given back, and the rest waits.
static void TellThatDropFailed(DrawnObject& object, const LootTable::LootDrop& drop, bool gaveSome) {
    object.Deselect();
    // Undoes the decrement in ActivateTapBehavior. Infinite taps weren't taken off there, so they
    // aren't given back. The shrink scale is refreshed afterwards because it was set for the lower
    // count.
    if (!object.Definition->InfiniteTaps) ++object.m_tapsLeft;
    object.RefreshShrinkScaleFromTapOrHarvest();
    // Other failures are recorded for the developers, and the player gets no message about space.
    if (drop.result != DropLootResult::BoardTooFull)
        return ErrorReporting::RecordException(
            "DropLoot_NotInOrbs", "Failed to drop loot",
            {{"lootorb_error", engine::EnumName(drop.result)},
             {"lootorb_obj", drop.lootObjectName.empty() ? "null" : drop.lootObjectName}});
    if (gaveSome && PlaceRules::Here().tilesKeptFree == 0) return; // it filled the land, as it should
    FloatingText::CreateInfoText(Localization::Translate("Script/Info_NotEnoughSpace"), InfoTextColorID::Red,
                                 object);
    TomeTipManager::ShowGameTip(GameTipTypeID::Tip_LandFull);
}

void OnTapBehaviorDefinition::DropIntoFreeCells(DrawnObject& object) const {
    const ItemSource source = ItemSource::FromLoot(object.GetOriginalPrefabName());
    std::vector<std::string> dropped;
    while (object.LootLeftToDrop > 0) {
        // Looked at again in each round, since each carried item that drops leaves the bundle.
        LootBundle& carried = object.CustomLootBundle();
        const LootTable::LootDrop drop = carried.HasLoot()
                                             ? carried.TryDrop_CheckFreeCells(object.Source())
                                             : m_loot.table.LootTable()->TryDrop_CheckFreeCells(source);
        // Leaves before the bonuses, which come with the tap that finishes the loot. With 3 to
        // drop and room for 2, this tap reports 2 and keeps 1; the next drops that one and then
        // rolls the bonuses.
        if (!drop.droppedObject) {
            VGAnalyticsHelper::SendLootDropEvents(object, dropped, true);
            return TellThatDropFailed(object, drop, !dropped.empty());
        }
        dropped.push_back(drop.droppedObject->GetOriginalPrefabName());
        // Set once something has really come out, so a tap that fails at once doesn't mark the
        // object.
        object.HasBeenTapped = true;
        Flasher::FlashWhite(object.Root());
        PlaceTapSpawn(object, *drop.droppedObject);
        --object.LootLeftToDrop;
    }
    // Bonuses aren't part of LootLeftToDrop. One that can't be made is left out of the report and
    // isn't tried again.
    for (const std::string& bonus : RollBonuses())
        if (DrawnObject* item =
                DrawnObject::CreateAtPointAndSwoopToFreeCell(bonus, object.Position2D(), source)) {
            dropped.push_back(bonus);
            TryAttachDropParticles(object, *item);
        }
    VGAnalyticsHelper::SendLootDropEvents(object, dropped, false);
}

// Rolls the main table alone and changes no object. LootOrb fills its default loot with this; the
// bonuses are still rolled at the tap.
std::vector<std::string> OnTapBehaviorDefinition::RollLoot() const {
    std::vector<std::string> loot;
    if (LootTable* table = m_loot.table.LootTable())
        for (int left = m_loot.count.Random(); left > 0; --left) loot.push_back(table->DropPrefab());
    return loot;
}

std::vector<std::string> OnTapBehaviorDefinition::RollBonuses() const {
    std::vector<std::string> bonuses;
    // The chance is drawn once for a table, not for each item: with chance 0.25 and count 2, both
    // come or neither does.
    for (const Rolls& rolls : m_bonusLoot)
        if (LootTable* table = rolls.table.LootTable(); table && Globals::Chance(rolls.chance))
            for (int left = rolls.count.Random(); left > 0; --left) bonuses.push_back(table->DropPrefab());
    if (m_bonusList)
        for (const auto& item : m_bonusList->Items)
            bonuses.insert(bonuses.end(), std::size_t(item.Count), item.ItemID);
    return bonuses;
}

// --- What could come out ---

std::vector<LootInfoItem> OnTapBehaviorDefinition::GetLootInfo() const {
    std::vector<LootInfoItem> all;
    // Names without a definition are left out, so Reward is never null in the result.
    const auto add = [&](const std::string& name, float chance) {
        if (const MatchObjectDefinition* reward = DrawnObject::GetDefinition(name))
            all.push_back({chance, reward});
    };
    if (m_bonusList)
        for (const auto& item : m_bonusList->Items) add(item.ItemID, 1);
    std::vector<Rolls> rolled = {m_loot};
    rolled.insert(rolled.end(), m_bonusLoot.begin(), m_bonusLoot.end());
    for (const Rolls& rolls : rolled)
        if (LootTable* table = rolls.table.LootTable())
            for (const LootItemChancePair& entry : table->GetOdds())
                add(entry.m_objectDefinitionID, rolls.chance * entry.m_dropChance);
    return all;
}

std::string OnTapBehaviorDefinition::DefaultLoot() const {
    const LootTable* loot = m_loot.table.LootTable();
    return loot ? loot->GetDefaultLootPrefab() : "";
}
// Gives the fewest and the most items, counting a bonus that may fail just in the upper end. Loot
// of 2 to 3, a bonus of 1 to 2 at chance 0.5 and a list with one item make 3 to 6.
RangeI OnTapBehaviorDefinition::LootCount() const {
    // The name is checked because the count is 1 to 1 even when the row names no table.
    RangeI sum = m_loot.table.Name().empty() ? RangeI{} : m_loot.count;
    for (const Rolls& rolls : m_bonusLoot) {
        if (rolls.chance >= 1) sum.Min += rolls.count.Min;
        sum.Max += rolls.count.Max;
    }
    if (m_bonusList)
        for (const auto& item : m_bonusList->Items) sum = {sum.Min + item.Count, sum.Max + item.Count};
    return sum;
}

// Follows the order of GetLootInfo, with the bonus list first, and keeps repeated names.
std::vector<std::string> OnTapBehaviorDefinition::ScrapePrefabNames() const {
    std::vector<std::string> names;
    for (const LootInfoItem& item : GetLootInfo()) names.push_back(item.Reward->PrefabName);
    return names;
}

} // namespace game
