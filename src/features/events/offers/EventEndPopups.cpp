/*
 * Shows the two offers for past events: buying the next prize, and spinning to get some prizes
 * once more. The arrival entries call TryOffer, which asks EventEnd for a fitting event and shows
 * a popup that carries only its id. Fill and the button handlers look the record up by that id
 * each time and give up when it is gone. EventEnd pays and changes the records; the popups draw,
 * confirm and celebrate. A spin is decided and kept before its lights run, so Tick only plays out
 * a known result.
 */
#include "features/events/offers/EventEndPopups.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "data/time/ITimerService.h"
#include "engine/base/TextFormat.h"
#include "engine/base/Time.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "features/events/EventAnalytics.h"
#include "features/events/offers/EventEnd.h"
#include "features/events/views/EventBar.h"
#include "features/events/views/ModalEventEntryPortalReward.h"
#include "framework/services/VGServices.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/ArrivalPopup.h"
#include "ui/popups/CloseWithBackButton.h"
#include "ui/popups/ModalGeneric2ButtonDefinition.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/MilestoneBurst.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Component_NGUI_ModalLiveEvent_Upsell)
REGISTER_COMPONENT(Component_NGUI_ModalLiveEvent_DoubleItems)

// Past events may only be judged by a clock that the server has set.
template <auto find> static bool TryOffer(const char* popup) {
    // This must come before find(), which does more than search: it marks events without an offer
    // as settled, and a wrong clock could settle them too early.
    if (VGServices::GetTimerService()->IsRemoteTimeDirty()) return false;
    const SaveData_Event* record = find();
    if (record) PopupManager::Show(std::make_shared<PastEventDefinition>(popup, record->m_eventId));
    return record != nullptr;
}
static const ArrivalPopup s_nextPrize(
    {.turn = ArrivalTurn::ForYou,
     .order = 4,
     .places = {HudButtonInfo::InHomeCampLevel},
     .isForSale = true,
     .tryShow = [] { return TryOffer<EventEnd::FindForNextPrize>("ModalDialog_LiveEvent_Upsell"); }});
static const ArrivalPopup s_prizesOnceMore(
    {.turn = ArrivalTurn::ForYou,
     .order = 5,
     .places = {HudButtonInfo::InHomeCampLevel},
     .isForSale = true,
     .tryShow = [] { return TryOffer<EventEnd::FindForDoubling>("ModalDialog_LiveEvent_DoubleItems"); }});

// There may be several.
static std::string TitleOf(const std::string& eventId) {
    const SaveData_Event* record = EventEnd::Find(eventId);
    const std::string name = record ? record->m_eventLocalizedName : "";
    return Localization::Translate("Script/Thanksgiving_End_of_Event_Title",
                                   name.empty() ? Localization::Translate("Script/Pets_Event_Rerelease_Name")
                                                : name); // older versions kept none
}

static void AskBeforeClosing(const std::string& eventId, Action close) {
    // The question is stacked on the offer, which stays below it until the close action takes it
    // out of the queue.
    PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
                           TitleOf(eventId), "Script/Thanksgiving_End_of_Event_Offer2_Confirm_Exit",
                           "Script/Button_Okay", true, std::move(close)),
                       PopupAdditionMode::STACK);
}

// --- The next prize ---

static void TellOfNextPrize(bool isTaken, const EventEnd::NextPrize& next) {
    EventAnalytics::SendOver(isTaken, MatchObjectDefinition::Find(next.reward.kind), next.share, next.cost);
}

void Component_NGUI_ModalLiveEvent_Upsell::Fill(const PastEventDefinition& definition) {
    SaveData_Event* record = EventEnd::Find(definition.EventId);
    const auto next = record ? EventEnd::NextPrizeOf(*record) : std::nullopt;
    const auto* kind = next ? MatchObjectDefinition::Find(next->reward.kind) : nullptr;
    // The prize may have gone between the offer and the moment the popup is filled, so it is
    // checked once more.
    if (!kind) return Refuse();
    // Marked as soon as it is shown, so this offer comes once per event whatever the player does.
    // Buying still works, for NextPrizeOf does not look at the flag.
    record->m_hasUserSeenEventUpSellPopup = true;
    // The back button takes the same way as the close button, so it asks first too.
    Get<CloseWithBackButton>()->HideCallback = {this, &Component_NGUI_ModalLiveEvent_Upsell::OnCloseClicked};
    if (Reward) Reward->CreateLayeredObject(kind->PrefabName, true);
    UIUtils::SafeSetText(Title, TitleOf(definition.EventId));
    // A single prize gets no number and the singular name; three show "x3" and the plural.
    const bool isOne = next->reward.count <= 1;
    UIUtils::SafeSetText(Count, isOne ? "" : "x" + std::to_string(next->reward.count));
    UIUtils::SafeSetText(EventOverItemDescription,
                         Localization::Translate("Script/Thanksgiving_End_of_Event_Offer1",
                                                 isOne ? kind->Name() : kind->NamePlural()));
    UIUtils::SafeSetSlider(Bar, next->share);
    UIUtils::SafeSetText(ButtonDescription, std::to_string(next->cost));
}

void Component_NGUI_ModalLiveEvent_Upsell::OnPurchaseClicked() {
    const SaveData_Event* record = EventEnd::Find(EventId());
    // Kept from before the purchase, because afterwards NextPrizeOf would describe the following
    // prize. The analytics and the celebration need the one that was bought.
    const auto next = record ? EventEnd::NextPrizeOf(*record) : std::nullopt;
    if (!next) return Hide();
    // Without enough gems, or if the purchase fails below, the popup stays open and the player can
    // try again.
    if (!Currencies::EnsureGems(next->cost)) return;
    if (!EventEnd::BuyNextPrize(EventId())) return;
    TellOfNextPrize(true, *next);
    Hide();
    EventBar::Celebrate(next->reward.kind, next->reward.count);
}
void Component_NGUI_ModalLiveEvent_Upsell::OnCloseClicked() {
    // The answer comes later, so the action holds a copy of the id and not the popup. The prize is
    // worked out anew at that time.
    AskBeforeClosing(EventId(), [id = EventId()] {
        const SaveData_Event* record = EventEnd::Find(id);
        if (const auto next = record ? EventEnd::NextPrizeOf(*record) : std::nullopt)
            TellOfNextPrize(false, *next);
        PopupManager::RemoveFromQueue("ModalDialog_LiveEvent_Upsell");
    });
}

// --- Prizes once more ---

void Component_NGUI_ModalLiveEvent_DoubleItems::Fill(const PastEventDefinition& definition) {
    const SaveData_Event* record = EventEnd::Find(definition.EventId);
    if (!record) return Refuse();
    Get<CloseWithBackButton>()->HideCallback = {this,
                                                &Component_NGUI_ModalLiveEvent_DoubleItems::OnCloseClicked};
    // One number fills both texts, so what they promise agrees with what Spin picks.
    const int doubled = EventEnd::PrizesPerSpin(*record);
    const auto text = [&](const char* term) { return Localization::Translate(term, doubled); };
    UIUtils::SafeSetText(Title, text("Dialogs/QuickEvents_DoubleUp_Popup_Title"));
    UIUtils::SafeSetText(Description, text("Script/QuickEvents_DoubleUp_Popup_Desc"));
    ShowRewards();
}

void Component_NGUI_ModalLiveEvent_DoubleItems::ShowRewards() {
    const SaveData_Event* record = EventEnd::Find(EventId());
    if (!record) return Hide();
    const std::vector<int> doubled = EventEnd::Doubled(EventId());
    // Thresholds may outnumber prizes, and the rows below index the prize map, so the smaller
    // count limits them.
    const int reached = std::min(EventPrizes::TiersReached(*record), int(record->m_rewardMap->size()));
    Rewards->SetCount(reached);
    for (int i = 0; i < reached; ++i) {
        const SaveData_RewardCount& prize = (*record->m_rewardMap)[std::size_t(i)];
        const bool isDoubled = std::ranges::count(doubled, i) > 0;
        // A prize of 50 that the last spin picked shows as 100. The amount is for display; taking
        // it gives the 50 once more.
        Rewards->RowAs<ModalEventEntryPortalReward>(i)->SetData(
            {prize.Name, isDoubled ? 2 * prize.Count : prize.Count}, {.isNext = isDoubled});
    }
    // The cost is that of the next spin, so this must be drawn again after each one.
    UIUtils::SafeSetText(ButtonDescription, std::to_string(EventEnd::SpinCost(*record)));
    UIUtils::SafeSetState(Stage, doubled.empty() ? "First" : "Again");
    UIUtils::SafeSetSprite(
        SpinButton, engine::SpriteLibrary::Get(doubled.empty() ? "ui_button_green" : "ui_button_blue"));
    UIUtils::SafeSetActive(SpinAgain.Get(), !doubled.empty());
}

// The light runs over the prizes that are still open. One after the other comes to rest.
void Component_NGUI_ModalLiveEvent_DoubleItems::Tick() {
    if (!IsShowing() || !IsSpinning()) return;
    constexpr double k_first = 1.2, k_next = 0.2, k_lightsPerSecond = 14;
    const double since = engine::Time::RealNow() - m_spunAt;
    const std::vector<int> doubled = EventEnd::Doubled(EventId());
    for (int i = m_settled; i < Rewards->Count(); ++i) {
        auto& cell = *Rewards->RowAs<ModalEventEntryPortalReward>(i);
        // Cells come to rest from first to last: cell 0 after 1.2 seconds, cell 3 after 1.2 + 3 *
        // 0.2 = 1.8.
        const bool isStill = since >= k_first + k_next * i, isDoubled = std::ranges::count(doubled, i) > 0;
        // Every third cell is lit while the light runs. After 0.5 seconds the step is 7, so cells
        // 2, 5 and 8 are lit; at step 8 it is 1, 4 and 7. A cell at rest stays lit only if its
        // prize was picked.
        UIUtils::SafeSetActive(cell.CurrentLight.Get(),
                               isStill ? isDoubled : (int(since * k_lightsPerSecond) + i) % 3 == 0);
        if (!isStill) continue;
        // The next tick starts behind this cell, so its burst plays once. No cell is skipped,
        // since later ones rest later. After a slow frame several may settle in one tick.
        m_settled = i + 1;
        if (isDoubled) PlayMilestoneBurst(*Rewards->Row(i), false);
    }
}

void Component_NGUI_ModalLiveEvent_DoubleItems::OnPurchaseClicked() {
    const SaveData_Event* record = EventEnd::Find(EventId());
    if (!record) return Hide();
    if (IsSpinning()) return; // a double tap pays for one
    if (!Currencies::EnsureGems(EventEnd::SpinCost(*record))) return;
    if (!EventEnd::Spin(EventId())) return;
    // Spin has already stored the new prizes, so the amounts and the next cost are redrawn before
    // the light starts.
    ShowRewards();
    m_spunAt = engine::Time::RealNow();
    // Back to the first cell, so that Tick runs over all of them again after a further spin.
    m_settled = 0;
}
void Component_NGUI_ModalLiveEvent_DoubleItems::Collect() {
    // Copied before TakeDoubled, which clears the list of picked prizes. The tiers are valid
    // places in the map, as Doubled drops the others.
    std::vector<SaveData_RewardCount> won;
    if (const SaveData_Event* record = EventEnd::Find(EventId()))
        for (int tier : EventEnd::Doubled(EventId()))
            won.push_back((*record->m_rewardMap)[std::size_t(tier)]);
    const bool isTaken = EventEnd::TakeDoubled(EventId());
    Hide();
    // The popup closes either way, but only prizes that were really given are celebrated.
    if (!isTaken) return;
    for (const SaveData_RewardCount& prize : won) EventBar::Celebrate(prize.Name, prize.Count);
}
void Component_NGUI_ModalLiveEvent_DoubleItems::OnCollectClicked() {
    // The button waits for the lights to come to rest; closing does not.
    if (!IsSpinning()) Collect();
}
// What a spin has won is never left behind, even while the wheels turn.
void Component_NGUI_ModalLiveEvent_DoubleItems::OnCloseClicked() {
    if (!EventEnd::Doubled(EventId()).empty()) return Collect();
    AskBeforeClosing(EventId(), [id = EventId()] {
        if (SaveData_Event* record = EventEnd::Find(id)) {
            // Here the flag is set only when the player confirms leaving, not when the popup is
            // shown, so an offer that was never answered can come again.
            record->m_hasUserSeenDoubleOffer = true;
            EventAnalytics::SendDouble("reject", EventEnd::SpinsOf(id), EventEnd::SpinCost(*record),
                                       EventPrizes::TiersReached(*record), {});
        }
        PopupManager::RemoveFromQueue("ModalDialog_LiveEvent_DoubleItems");
    });
}

} // namespace game
