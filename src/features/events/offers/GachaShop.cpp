/*
 * Lets the player buy the chests of a live event: a HUD button opens the dialog, the dialog fills
 * a card for each level that can be sold, and a tap on a card comes back to the dialog's Buy. Buy
 * looks the tier up again, closes the dialog, and then either takes the chest at once when it is
 * free or asks for a confirmation. Once a second Tick refreshes the countdown and the cards, and
 * it closes the dialog when the event is over. Prices, free times and the purchase itself are left
 * to VGGachaManager, which is asked anew at each step.
 */
#include "features/events/offers/GachaShop.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "features/events/VGEventManager.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/PopupManager.h"
#include "ui/tooltips/Component_UGUI_LootInfoButton.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Component_NGUI_Gacha)
REGISTER_COMPONENT(GachaChestCard)

using Gacha = VGGachaManager;
using ChestSize = Gacha::GachaLevel;

// IsFree knows only the level and the clock, so Find must agree too. Without it the badge would
// light up for an event that has no small chest to sell.
static bool HasFreeChest() {
    return Gacha::Find(ChestSize::Small) && Gacha::IsFree(ChestSize::Small);
}
static void OpenShop() {
    VGAnalyticsHelper::SendUIEvent_Revised("Gacha");
    PopupManager::Show("ModalGachaShop", PopupAdditionMode::STACK);
}

static const HudButton s_gachaButton({.look = "hud/EventChests",
                                      .group = HudGroup::Main,
                                      .order = 2,
                                      .places = {HudButtonInfo::InEventLevel},
                                      .applies = Gacha::IsGachaUnlocked,
                                      .badge = []() -> HudBadge { return {.isNew = HasFreeChest()}; },
                                      .clicked = OpenShop});

void Component_NGUI_Gacha::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    NGUI_ModalDialog::InitFromDefinition(definition);
    const EventPtr event = VGEventManager::GetCurrentEvent();
    // The title below needs the event's name, so this has to come before the event is read.
    if (!event) return Refuse();
    UIUtils::SafeSetText(
        TitlePopup, Localization::Translate("Script/Thanksgiving_Event_Gacha_Title", event->EventName()));
    ShowChests();
}

void Component_NGUI_Gacha::ShowChests() {
    // Rows follow the position in this list, not the level: without a medium chest the large one
    // moves up to row 1. Each card is told its level, so the shift doesn't change what it buys.
    std::vector<ChestSize> sold;
    for (const ChestSize level :
         {ChestSize::Small, ChestSize::Medium, ChestSize::Large, ChestSize::ExtraLarge})
        if (Gacha::Find(level)) sold.push_back(level);
    Chests->SetCount(int(sold.size()));
    for (std::size_t i = 0; i < sold.size(); ++i)
        Chests->RowAs<GachaChestCard>(int(i))->SetData(*this, sold[i]);
}

void Component_NGUI_Gacha::Tick() {
    if (!IsShowing() || engine::Time::RealNow() < m_nextUpdate) return;
    // The dialog works once a second. The field starts at 0, so the first tick of an open dialog
    // isn't held back.
    m_nextUpdate = engine::Time::RealNow() + 1;
    if (!VGEventManager::IsPlayerInEventLevelAndEventIsPlayable()) return Hide(); // it is over
    // A zero span means that the chest is free now, and the countdown then stays empty.
    const engine::TimeSpan left = Gacha::TimeUntilFree();
    UIUtils::SafeSetText(
        CountdownText,
        left == engine::TimeSpan()
            ? ""
            : Localization::Translate("Script/Event_Gacha_Free_In", VGEventDefinition::FormatTimeSpan(left)));
    // Filled again each second, so that the small chest changes from its price to the free label
    // while the dialog is open.
    ShowChests();
}

static void TakeChest(ChestSize level) {
    // The sound belongs to a purchase that went through; a refused one stays silent.
    if (Gacha::Purchase(level)) AudioManager::Play(SoundClipId::SFX_Moon_GachaHit);
}

void Component_NGUI_Gacha::Buy(ChestSize level) {
    const LiveEventGachaTierRO* tier = Gacha::Find(level);
    // Asked before Hide, so a chest that can't be sold any more leaves the dialog open.
    if (!tier) return;
    Hide();
    if (Gacha::IsFree(level)) return TakeChest(level);
    // Find returns only tiers whose PrefabName is a known kind, which is why the result is used
    // without a check.
    const MatchObjectDefinition& kind = *MatchObjectDefinition::Find(tier->PrefabName);
    const std::string body = engine::ReplaceAll(Localization::Translate("Script/Dialog_ConfirmPurchase_Body"),
                                                "{NAME}", kind.Name());
    // The callback keeps the level and not the tier, because the tier belongs to the event's
    // document. Purchase finds it again when the player confirms.
    PopupManager::Show(ModalDialogDefinition::Presets::PurchaseConfirmation(
                           "Script/Dialog_ConfirmPurchase_Header", body, CurrencyID::Premium, tier->Cost,
                           true, &kind, true, [level] { TakeChest(level); }),
                       PopupAdditionMode::STACK);
}

// Nothing where the chest adds none.
static std::string PointsOf(const LiveEventGachaTierRO& tier, ChestSize size) {
    if (tier.MaxResource <= 0) return "";
    const std::string least = std::to_string(tier.MinResource);
    // The two smaller chests name only their least: 20 to 30 points read "20+" there and "20-30"
    // on a larger one. The comparison relies on the levels being declared from small to large.
    return size <= ChestSize::Medium ? least + "+" : least + "-" + std::to_string(tier.MaxResource);
}

// A chest may hold points alone. An empty one gives what its kind gives.
static LootInfo OddsOf(const LiveEventGachaTierRO& tier) {
    const bool holdsPoints = std::max(tier.MinResource, tier.MaxResource) > 0;
    if (tier.Items.empty())
        return holdsPoints ? LootInfo() : LootInfo::Of(*MatchObjectDefinition::Find(tier.PrefabName));
    std::vector<LootInfo::WeightedReward> rewards;
    for (const LiveEventGachaEntryRO& item : tier.Items)
        rewards.push_back({item.RewardId, float(item.Weight)});
    // Equal limits give one number: 2 and 2 read "2", 2 and 4 read "2-4".
    const std::string least = std::to_string(tier.MinRewards), most = std::to_string(tier.MaxRewards);
    return {.ItemCount = least == most ? least : least + "-" + most,
            .Items = LootInfo::OfDraws(rewards, tier.MinRewards, tier.MaxRewards)};
}

void GachaChestCard::SetData(Component_NGUI_Gacha& shop, ChestSize level) {
    m_shop = &shop;
    m_level = level;
    // ShowChests asks Find for this level just before, so there is a tier here. Another caller
    // must check that first.
    const LiveEventGachaTierRO& tier = *Gacha::Find(level);
    if (Chest) Chest->CreateLayeredObject(tier.PrefabName, true);
    // The two icons show the first entries in the order of the tier's list, whatever their
    // weights.
    if (FirstReward && !tier.Items.empty()) FirstReward->CreateLayeredObject(tier.Items[0].RewardId, true);
    if (SecondReward && tier.Items.size() > 1)
        SecondReward->CreateLayeredObject(tier.Items[1].RewardId, true);
    LootInfo odds = OddsOf(tier);
    const std::string points = PointsOf(tier, level);
    if (!points.empty())
        odds.GuaranteedReward = Localization::Translate("Script/LootDropRates_GachaEventPoints", points);
    const bool tellsChances = level == ChestSize::ExtraLarge && !tier.Items.empty();
    // This reads the item count from the odds, so it must stay before the line that moves them
    // away.
    UIUtils::SafeSetText(Chances,
                         tellsChances ? Localization::Translate("Script/XChances", odds.ItemCount) : "");
    if (Odds) Odds->Explain(std::move(odds));
    UIUtils::SafeSetText(Points, points);
    const bool isFree = Gacha::IsFree(level);
    UIUtils::SafeSetActive(Gem.Get(), !isFree);
    UIUtils::SafeSetText(Cost, isFree ? Localization::Translate("Script/Event_Gacha_Free_Label")
                                      : std::to_string(tier.Cost));
}
void GachaChestCard::BuyPressed() {
    // A card that SetData hasn't filled yet has no shop, and its button does nothing.
    if (m_shop) m_shop->Buy(m_level);
}

} // namespace game
