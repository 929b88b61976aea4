#include "features/events/offers/EventOffers.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/grid/Board.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Register.h"
#include "features/events/VGEventManager.h"
#include "features/events/offers/EventEnd.h"
#include "features/events/offers/EventItems.h"
#include "features/shop/ShopEvents.h"
#include "features/shop/ShopSaveManager.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/gems/PackKind.h"
#include "framework/infra/VGJson.h"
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

// Each round has its own, also for the small event, which is the same in all of them.
static std::string MarkOf(const std::string& offerKey) {
    return "event_timed_offer_" + VGEventManager::GetCurrentMainEvent()->EventId() + "_" + offerKey;
}

// --- What is in them ---

// An offer as the player saw it. He may have paid days before the store says so, and the event is gone then.
struct TriedOffer {
    std::string Mark, EventId;
    std::vector<std::string> ForCamp, ForLevel; // kinds of objects
    int Gems = 0;
    FIELDS(TriedOffer, Mark, EventId, ForCamp, ForLevel, Gems)
};
static TriedOffer SeenNow(const VGEventDefinition& event, const VGEventOffer& offer) {
    TriedOffer seen{.Mark = MarkOf(offer.Key), .EventId = VGEventManager::GetCurrentMainEvent()->EventId()};
    for (const VGEventRewardItem& item : offer.Items) {
        if (item.isInCamp) EventItems::AddThings(event, item, seen.ForCamp);
        if (item.isInEventLevel) EventItems::AddThings(event, item, seen.ForLevel);
        if (item.IsPremiumCurrency()) seen.Gems += item.Amount;
    }
    return seen;
}
static std::optional<TriedOffer> OfferNow(const std::string& key) {
    const EventPtr event = VGEventManager::GetCurrentEvent();
    if (!event) return std::nullopt;
    const auto& offers = event->GetEventOffers();
    const auto offer = std::ranges::find(offers, key, &VGEventOffer::Key);
    return offer == offers.end() ? std::nullopt : std::optional(SeenNow(*event, *offer));
}

static constexpr const char* k_triedOffers = "event_offers_tried";
static std::vector<TriedOffer> TriedOffers() {
    return VGJson::DeserializeEach<TriedOffer>(VGServices::GetDB()->GetString(k_triedOffers));
}
static void KeepTried(const TriedOffer& offer) {
    constexpr std::size_t k_most = 20;
    std::vector<TriedOffer> tried = TriedOffers();
    std::erase_if(tried, [&](const TriedOffer& other) { return other.Mark == offer.Mark; });
    if (tried.size() == k_most) tried.erase(tried.begin());
    tried.push_back(offer);
    VGServices::GetDB()->SetString(k_triedOffers, engine::JsonText(engine::ToJson(tried)), true);
}
static std::optional<TriedOffer> FindTried(const std::string& mark) {
    const std::vector<TriedOffer> tried = TriedOffers();
    const auto offer = std::ranges::find(tried, mark, &TriedOffer::Mark);
    return offer == tried.end() ? std::nullopt : std::optional(*offer);
}

// Where the things for the event's level go. None: the event isn't known yet.
static std::optional<std::string> LevelFor(const TriedOffer& offer) {
    const EventPtr main = VGEventManager::GetCurrentMainEvent();
    if (main && main->EventId() == offer.EventId && main->GetEventState() != EventState::Finished)
        return VGEventManager::GetCurrentEvent()->GetLevelId();
    const SaveData_Event* record = EventEnd::Find(offer.EventId);
    if (record && !record->IsEventOver()) return std::nullopt;
    return Globals::k_homeLevelID; // its land is closed
}

static Goods GoodsOf(const TriedOffer& offer, const std::vector<std::string>& things,
                     const std::string& levelID) {
    Goods goods{.source = ItemSource::FromLiveEvent(offer.EventId),
                .earned = EnumEconEarnType::EVENT_OFFER,
                .bubbleLabel = "Script/Offer_OrbLootLabel",
                .bubbleSource = LootOrbSource::EventOffer,
                .levelID = levelID};
    for (const std::string& kind : things) goods.AddEarned(kind, 1);
    return goods;
}

// Nothing while the event isn't known: what was paid for waits in the store.
static PackContents ContentsOfOffer(const Pack& pack, const std::string& mark) {
    const std::optional<TriedOffer> tried = FindTried(mark), offer = tried ? tried : OfferNow(pack.PackID);
    const auto level = offer ? LevelFor(*offer) : std::nullopt;
    if (!level) return {};
    PackContents contents{.goods = GoodsOf(*offer, offer->ForCamp, Globals::k_homeLevelID)};
    if (offer->Gems > 0) contents.goods.currencies = {{CurrencyID::Premium, offer->Gems}};
    contents.claim = [offer = *offer, level = *level] {
        GoodsOf(offer, offer.ForLevel, level).Give([] { return true; });
        ShopSaveManager::CountLimitedPurchase(offer.Mark);
    };
    contents.given = [] {
        AudioManager::Play(SoundClipId::SFX_BuyFromShop);
        PopupManager::RemoveFromQueue(k_offerPopup);
    };
    return contents;
}
static const PackKind s_eventOfferPacks({.applies = &Pack::IsEventOffer,
                                         .storeType = "event_offer",
                                         .contentsFor = ContentsOfOffer});

// --- When they are there ---

std::vector<VGEventOffer> VGEventOfferManager::GetOffers() {
    const EventPtr event = VGEventManager::GetCurrentEvent();
    if (!event || event->GetEventState() != EventState::Live || !VGEventManager::AreEventsUnlockedForPlayer())
        return {};
    std::vector<VGEventOffer> offers = event->GetEventOffers();
    std::erase_if(offers, [&](const VGEventOffer& offer) {
        const Pack* pack = Pack::GetDefinitionById(offer.Key);
        return !pack || !pack->IsOffered || ShopSaveManager::TimesPurchased(MarkOf(offer.Key)) > 0;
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
    if (!pack || Billing::TransactionInProgress()) return;
    const std::optional<TriedOffer> offer = OfferNow(m_key);
    if (offer) KeepTried(*offer);
    Billing::TryMakePurchase(*pack, offer ? offer->Mark : "");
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
