#include "features/events/offers/EventOffers.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/grid/Board.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Register.h"
#include "features/events/VGEventManager.h"
#include "features/events/offers/EventItems.h"
#include "features/shop/ShopEvents.h"
#include "features/shop/ShopSaveManager.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/gems/PackKind.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/PopupFactory.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/TimeLeft.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Component_NGUI_ModalDoubleEventOffer)
REGISTER_COMPONENT(Component_EventOffer_Item)
REGISTER_COMPONENT(Modal_FinalEventMissionReward_Item)

using Pack = PremiumCurrencyPackDefinition;

static constexpr const char* k_offerPopup = "ModalEventDoubleOffer";

static std::string MarkOf(const VGEventDefinition& event, const std::string& offerKey) {
    return "event_timed_offer_" + event.EventId() + "_" + offerKey;
}

// --- What is in them ---

static Goods GoodsFor(const VGEventDefinition& event, const VGEventOffer& offer,
                      bool VGEventRewardItem::* isMeant, const std::string& levelID) {
    Goods goods{.source = ItemSource::FromLiveEvent(event.EventId()),
                .earned = EnumEconEarnType::EVENT_OFFER,
                .bubbleLabel = "Script/Offer_OrbLootLabel",
                .bubbleSource = LootOrbSource::EventOffer,
                .levelID = levelID};
    for (const VGEventRewardItem& item : offer.Items)
        if (item.*isMeant) EventItems::AddThings(event, item, goods.objects);
    return goods;
}

// Nothing while the event isn't known: what was paid for waits in the store.
static PackContents ContentsOfOffer(const Pack& pack) {
    const EventPtr event = VGEventManager::GetCurrentEvent();
    if (!event) return {};
    const auto& offers = event->GetEventOffers();
    const auto offer = std::ranges::find(offers, pack.PackID, &VGEventOffer::Key);
    if (offer == offers.end()) return {};
    PackContents contents{.goods =
                              GoodsFor(*event, *offer, &VGEventRewardItem::isInCamp, Globals::k_homeLevelID)};
    for (const VGEventRewardItem& item : offer->Items) EventItems::AddGems(item, contents.goods);
    contents.claim = [event, offer = *offer] {
        const bool isOver = event->GetEventState() == EventState::Finished; // its land is closed
        GoodsFor(*event, offer, &VGEventRewardItem::isInEventLevel,
                 isOver ? Globals::k_homeLevelID : event->GetLevelId())
            .Give([] { return true; });
        ShopSaveManager::CountLimitedPurchase(MarkOf(*event, offer.Key));
    };
    contents.given = [] {
        AudioManager::Play(SoundClipId::SFX_BuyFromShop);
        PopupManager::RemoveFromQueue(k_offerPopup);
    };
    return contents;
}
static const PackKind s_eventOfferPacks({.applies = &Pack::IsEventOffer,
                                         .storeType = "event_offer",
                                         .contents = ContentsOfOffer});

// --- When they are there ---

std::vector<VGEventOffer> VGEventOfferManager::GetOffers() {
    const EventPtr event = VGEventManager::GetCurrentEvent();
    if (!event || event->GetEventState() != EventState::Live || !VGEventManager::AreEventsUnlockedForPlayer())
        return {};
    std::vector<VGEventOffer> offers = event->GetEventOffers();
    std::erase_if(offers, [&](const VGEventOffer& offer) {
        return !Pack::GetDefinitionById(offer.Key) ||
               ShopSaveManager::TimesPurchased(MarkOf(*event, offer.Key)) > 0;
    });
    return offers;
}

static bool HasOfferButton() {
    const SaveData_Event* record = VGEventManager::GetEventSaveDataForCurrentEvent();
    const bool isAtHome = Game::InHomeCampArea() && record && record->m_hasUserStartedEvent;
    return (isAtHome || VGEventManager::IsPlayerInEventLevelAndEventIsPlayable()) &&
           !Game::NoPurchaseModeOn && !VGEventOfferManager::GetOffers().empty();
}
static double SecondsOfOffers() {
    const EventPtr event = VGEventManager::GetCurrentEvent();
    return event ? event->GetTimeUntilEventEnds().TotalSeconds() : 0;
}
static const HudButton s_eventOfferButton(
    {.look = "hud/EventOffers",
     .group = HudGroup::Now,
     .order = 2,
     .places = {HudButtonInfo::InHomeCampLevel, HudButtonInfo::InEventLevel},
     .applies = HasOfferButton,
     .caption = []() -> HudCaption {
         return {Timer::GetDisplayString(engine::TimeSpan::FromSeconds(SecondsOfOffers()), 2)};
     },
     .secondsLeft = SecondsOfOffers,
     .clicked =
         [] {
             VGAnalyticsHelper::SendUIEvent_Revised("EventOffer");
             ShopEvents::SendStoreFunnelEvent("event_offer", "storeOpen");
             VGEventOfferManager::ShowOffers();
         }});

static std::string WasShown(const VGEventDefinition& event) {
    return "EVENT_OFFER_SHOWN_FOR_" + event.GetEventName();
}
void VGEventOfferManager::ShowOffers() {
    if (const EventPtr event = VGEventManager::GetCurrentEvent())
        VGServices::GetDB()->SetBool(WasShown(*event), true, true);
    PopupManager::Show(ModalDialogDefinition::Create(k_offerPopup)->SetExternalTapClose(false),
                       PopupAdditionMode::STACK);
}

void VGEventOfferManager::Update() {
    static engine::Ref<Board> s_board; // each visit has its own
    static int s_healedBefore = 0;
    if (!VGEventManager::IsPlayerInEventLevelAndEventIsPlayable()) return;
    Board* board = Board::Instance();
    if (!board) return;
    const int healed = int(board->LivingCells().size());
    if (s_board != board) s_healedBefore = healed;
    s_board = board;
    if (healed == s_healedBefore) return;
    const auto isDue = [&](const VGEventOffer& offer) {
        return healed - s_healedBefore >= offer.NotificationThreshold;
    };
    const EventPtr event = VGEventManager::GetCurrentEvent();
    if (std::ranges::none_of(event->GetEventOffers(), isDue)) return;
    if (!VGServices::GetDB()->GetBool(WasShown(*event)) && !GetOffers().empty()) ShowOffers();
}

// --- Their window ---

void Component_NGUI_ModalDoubleEventOffer::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    NGUI_ModalDialog::InitFromDefinition(definition);
    const std::vector<VGEventOffer> offers = VGEventOfferManager::GetOffers();
    if (offers.empty()) return Refuse();
    UIUtils::SafeSetText(Title, VGEventManager::GetCurrentEvent()->EventName());
    if (Time) Time->Show(SecondsOfOffers, true);
    Offers->SetCount(int(offers.size()));
    for (std::size_t i = 0; i < offers.size(); ++i)
        Offers->RowAs<Component_EventOffer_Item>(int(i))->SetItem(offers[i], int(i));
}
void Component_NGUI_ModalDoubleEventOffer::Tick() {
    if (IsShowing() && SecondsOfOffers() <= 0) Hide();
}

void Component_EventOffer_Item::SetItem(const VGEventOffer& offer, int index) {
    m_key = offer.Key;
    const Pack* pack = Pack::GetDefinitionById(offer.Key);
    const auto text = [](const char* term, const auto& value) {
        return Localization::Translate(term, value);
    };
    UIUtils::SafeSetText(PackLabel, text("Script/Event_Offer_Pack_Index", index + 1));
    UIUtils::SafeSetText(PriceLabel, pack ? pack->LocalizedCost : "");
    UIUtils::SafeSetActive(DiscountLabel, !offer.DiscountLabel.empty());
    UIUtils::SafeSetText(DiscountLabel, text("Script/Discount_Off", offer.DiscountLabel));
    if (!Rewards) return;
    Rewards->SetCount(int(offer.Items.size()));
    for (std::size_t i = 0; i < offer.Items.size(); ++i)
        Rewards->RowAs<Modal_FinalEventMissionReward_Item>(int(i))->SetItem(offer.Items[i]);
}
void Component_EventOffer_Item::Purchase() {
    if (!Game::CanMakePurchase())
        return PopupFactory::ShowGenericPurchaseDisabled(true, PopupAdditionMode::STACK);
    const Pack* pack = Pack::GetDefinitionById(m_key);
    if (pack && !Billing::TransactionInProgress()) Billing::TryMakePurchase(*pack);
}

void Modal_FinalEventMissionReward_Item::SetItem(const VGEventRewardItem& item) {
    const EventPtr event = VGEventManager::GetCurrentEvent();
    const std::string shown = item.IsSoftCurrency()             ? "Category_Coins_Root"
                              : item.IsPremiumCurrency()        ? "Premium_1_Root"
                              : item.IsEventCurrency() && event ? event->Custom().eventResourceId
                                                                : item.PrefabName;
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(shown);
    if (DrawnObjectIcon && kind) DrawnObjectIcon->CreateLayeredObject(shown, true);
    UIUtils::SafeSetText(ItemName, kind ? kind->Name() : "");
    UIUtils::SafeSetText(ItemAmount, item.Amount > 1 ? "x" + std::to_string(item.Amount) : "");
    UIUtils::SafeSetText(Level, item.ShowLevel && kind ? kind->GetVisibleLevelText() : "");
    UIUtils::SafeSetActive(UniqueBadge.Get(), item.IsUnique);
    UIUtils::SafeSetActive(CampBadge.Get(), item.isInCamp);
    UIUtils::SafeSetActive(EventLevelBadge.Get(), item.isInEventLevel && !item.isInCamp);
}

} // namespace game
