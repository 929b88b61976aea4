#include "board/behaviours/OnTapBehaviorDefinition.h"

#include "board/behaviours/CustomCalls.h"
#include "board/behaviours/LootBundle.h"
#include "board/behaviours/LootOrb.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/Data_Object_Definitions.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/ExcelTextDataObject.h"
#include "data/Globals.h"
#include "data/loot/LootListDefinition.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "framework/logging/ErrorReporting.h"
#include "levels/GameActionHandler.h"
#include "levels/PlaceRules.h"
#include "presentation/AudioManager.h"
#include "presentation/Flasher.h"
#include "presentation/FloatingText.h"
#include "presentation/Localization.h"
#include "presentation/TomeTipManager.h"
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
        return Rolls{LootTableRef(row[table].String()), row[count].RangeI().value_or(RangeI{1, 1})};
    };
    m_loot = rolls(Column::On_Tap__Create, Column::On_Tap__Creation_Count);
    if (row.HasValue(Column::OT__Bonus_Loot))
        m_bonusLoot.push_back(rolls(Column::OT__Bonus_Loot, Column::OT__Bonus_Loot_Count));
    if (row.HasValue(Column::OT__BL2)) {
        m_bonusLoot.push_back(rolls(Column::OT__BL2, Column::OT__BL2_Count));
        if (row.HasValue(Column::OT__BL2_Chance))
            m_bonusLoot.back().chance = row[Column::OT__BL2_Chance].Float();
    }
    if (row.HasValue(Column::OT__Bonus_List))
        m_bonusList = LootListDefinition::Definitions.Find(row[Column::OT__Bonus_List].String());
}

void OnTapBehaviorDefinition::ActivateTapBehavior(DrawnObject& object) const {
    if (object.OnTapRequiresPayment()) return TryCollectTapPayment(object);
    if (!object.HasTapsAvailable()) return;
    const bool finite = !object.Definition->InfiniteTaps;
    if (finite) {
        --object.m_tapsLeft;
        object.RefreshShrinkScaleFromTapOrHarvest();
    }
    Tap(object);
    if (finite && object.m_tapsLeft < 1 && DieOnTap) object.TrySetToSetToDying(DeathReasonID::Tapped);
}

void OnTapBehaviorDefinition::TryCollectTapPayment(DrawnObject& object) const {
    const std::string body = engine::FormatText(Localization::Translate("Script/Dialog_ConfirmUnlock_Body"),
                                                object.Definition->Name());
    const auto unlock = [locked = engine::Ref<DrawnObject>(&object)] {
        if (locked) locked->TapPaymentConfirmed(); // it may be gone while the question is open
    };
    PopupManager::Show(ModalDialogDefinition::Presets::PurchaseConfirmation(
                           Localization::Translate("Script/UnlockAsk"), body, CurrencyID::Premium,
                           object.Definition->OnTapGemCost(), true, object.Definition, true, unlock),
                       PopupAdditionMode::STACK);
}

void OnTapBehaviorDefinition::Tap(DrawnObject& object) const {
    const char* onlyKind = PlaceRules::Here().onlyTappedKind;
    if (onlyKind && object.GetOriginalPrefabName() != onlyKind) return;
    if (m_loot.table.LootTable()) { // what others carry isn't for taps
        if (object.LootLeftToDrop < 1) object.LootLeftToDrop = m_loot.count.Random();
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
    if (m_customCall) m_customCall(&object);
    if (object.LootLeftToDrop > 0) return; // the rest comes with later taps
    GameActionHandler::RegisterAction(GameActionTypeID::Activate, &object, 1);
    if (object.m_tapsLeft > 0) ObjectAnim::PlayTapBehaviorJitter(object);
}

void OnTapBehaviorDefinition::DropIntoOrbs(DrawnObject& object) const {
    constexpr RangeI k_lootOrbCapacity{1, 5};
    const ItemSource source = ItemSource::FromLoot(object.GetOriginalPrefabName());
    DrawnObject* orb = nullptr;
    const auto place = [&] {
        if (!orb) return;
        orb->SetRootPosition(object.Position2D());
        Globals::MoveDropToFreeMetaCell(*orb, ObjectPlacementMoveTypeID::Swoop);
    };
    if (LootBundle& carried = object.CustomLootBundle(); carried.HasLoot()) {
        orb = LootOrb::Create(std::vector<std::string>{}, source, LootOrbSource::OnTapInteraction);
        if (orb) orb->CustomLootBundle() = std::exchange(carried, {});
        place();
    } else {
        while (object.LootLeftToDrop > 0) {
            const int count = std::min(k_lootOrbCapacity.Random(), object.LootLeftToDrop);
            std::vector<std::string> inside;
            for (int i = 0; i < count; ++i) inside.push_back(m_loot.table.LootTable()->DropPrefab());
            orb = LootOrb::Create(inside, source, LootOrbSource::OnTapInteraction);
            place();
            object.LootLeftToDrop -= count;
        }
    }
    object.LootLeftToDrop = 0;
    if (orb)
        for (const std::string& bonus : RollBonuses()) orb->CustomLootBundle().AddLoot(bonus, source);
}

void OnTapBehaviorDefinition::DropIntoFreeCells(DrawnObject& object) const {
    const ItemSource source = ItemSource::FromLoot(object.GetOriginalPrefabName());
    while (object.LootLeftToDrop > 0) {
        LootBundle& carried = object.CustomLootBundle();
        const LootTable::LootDrop drop = carried.HasLoot()
                                             ? carried.TryDrop_CheckFreeCells(object.Source())
                                             : m_loot.table.LootTable()->TryDrop_CheckFreeCells(source);
        if (!drop.droppedObject) { // the tap is given back, and the rest waits
            object.Deselect();
            if (!object.Definition->InfiniteTaps) ++object.m_tapsLeft;
            object.RefreshShrinkScaleFromTapOrHarvest();
            if (drop.result != DropLootResult::BoardTooFull)
                return ErrorReporting::RecordException(
                    "DropLoot_NotInOrbs", "Failed to drop loot",
                    {{"lootorb_error", engine::EnumName(drop.result)}, {"lootorb_obj", drop.lootObjectName}});
            FloatingText::CreateInfoText(Localization::Translate("Script/Info_NotEnoughSpace"),
                                         InfoTextColorID::Red, object);
            TomeTipManager::ShowGameTip(GameTipTypeID::Tip_LandFull);
            return;
        }
        object.HasBeenTapped = true;
        Flasher::FlashWhite(object.Root());
        DrawnObject& item = *drop.droppedObject;
        item.SetRootPosition(item.Definition->SpawnAtSpawnersRoot ? object.Position2D()
                                                                  : object.DrawnObjectPosition2D());
        ObjectAnim::PlayNewObjectAppear(item);
        Globals::MoveDropToFreeMetaCell_OrShoveIntoOrb(item, true, ObjectPlacementMoveTypeID::Swoop);
        --object.LootLeftToDrop;
    }
    for (const std::string& bonus : RollBonuses())
        DrawnObject::CreateAtPointAndSwoopToFreeCell(bonus, object.Position2D(), source);
}

std::vector<std::string> OnTapBehaviorDefinition::RollBonuses() const {
    std::vector<std::string> bonuses;
    for (const Rolls& rolls : m_bonusLoot)
        if (LootTable* table = rolls.table.LootTable(); table && Globals::Chance(rolls.chance))
            for (int left = rolls.count.Random(); left > 0; --left) bonuses.push_back(table->DropPrefab());
    if (m_bonusList)
        for (const auto& item : m_bonusList->Items)
            bonuses.insert(bonuses.end(), std::size_t(item.Count), item.ItemID);
    return bonuses;
}

} // namespace game
