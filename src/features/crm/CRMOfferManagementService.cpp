/*
 * Keeps the server's offers from their arrival to their end. MakeNewOffer lets in what IsWanted
 * accepts, the offer waits in m_active until ShowOffer finds its turn, and then it runs until it
 * is bought up, over or no longer valid. ExpireOffer is where offers leave m_active; purchases,
 * the one-second Watch and arrivals lead to it. History, seen groups and purchases outlive the
 * offers and decide what may come again. Changes to these lists are followed by Save, while
 * pending purchases have a key of their own and are read from the store at each use.
 */
#include "features/crm/CRMOfferManagementService.h"

#include "data/time/TimeStamp.h"
#include "data/time/VGDate.h"
#include "engine/base/IsRecent.h"
#include "engine/base/Log.h"
#include "engine/base/TextFormat.h"
#include "features/crm/CRMEvents.h"
#include "features/crm/CRMOfferManager.h"
#include "features/crm/Modal_CRMOffer.h"
#include "framework/infra/VGJson.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/VGServices.h"
#include "levels/GivenOnce.h"
#include "net/ImageDownloader.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "ui/hud/HudFrame.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

// Players' saved data lies under these names. Renaming one loses that data unless it is carried
// over, as TakeOverOldHistory does.
constexpr const char* k_activeOffers = "crm_offers";
constexpr const char* k_offerHistory = "historic_crm_offers_v2";
constexpr const char* k_seenOfferGroups = "historic_crm_seen_offer_groups";
constexpr const char* k_purchasedOffers = "purchased_crm_offers";
constexpr const char* k_pendingOffers = "pending_crm_purchase_offers";
// By the store's packs; the last counts.
using PendingOffers = engine::OrderedMap<std::string, std::vector<HCCRMOffer>>;

// What is missing or damaged is left as it was made. A damaged entry costs no other: what was bought or seen
// once must not come back.
template <class T> static T LoadStored(const char* key) {
    IPersistencyService* store = VGServices::GetDB();
    const std::string text = store ? store->GetString(key) : "";
    if constexpr (engine::MapLike<T>) {
        using Entries = engine::OrderedMap<std::string, engine::Json>;
        // Values are first read as plain Json and then converted one at a time, each as a list of
        // one. If the second of three is damaged, the first and third still arrive.
        T read;
        for (const auto& [key, entry] :
             VGJson::Deserialize<Entries>(text.empty() ? "{}" : text).value_or(Entries()))
            for (auto& value : VGJson::ReadEach<typename T::mapped_type>({entry}))
                read.Set(key, std::move(value));
        return read;
    } else if constexpr (engine::ListLike<T>) {
        return VGJson::DeserializeEach<typename T::value_type>(text);
    } else {
        return text.empty() ? T() : VGJson::Deserialize<T>(text).value_or(T());
    }
}
template <class T> static void Store(const char* key, const T& value) {
    if (IPersistencyService* store = VGServices::GetDB())
        store->SetString(key, VGJson::Serialize(value).value_or(""), true);
}

// Older versions kept no more of past offers than their ids.
static void TakeOverOldHistory(engine::OrderedMap<std::string, HistoricOffer>& history) {
    constexpr const char* k_oldHistory = "historic_crm_offers";
    if (!VGServices::GetDB()->HasKey(k_oldHistory)) return;
    // Entries in the new history win over old ids. The old list had no dates, so a cooldown counts
    // from this moment.
    for (const std::string& id : LoadStored<std::vector<std::string>>(k_oldHistory))
        if (!history.Contains(id)) history.Set(id, {.showCounter = 1, .expireDate = VGDate::ServerUtcNow()});
    // Stored before the old key is removed: if the game ends in between, the old list is still
    // there and the next start takes it over again.
    Store(k_offerHistory, history);
    VGServices::GetDB()->Remove(k_oldHistory);
    engine::Log::Info("Migrated historic offers list.");
}

CRMOfferManagementService& CRMOfferManagementService::Instance() {
    static CRMOfferManagementService s_service;
    // Until there is a database, callers get an empty service, and each call tries the loading
    // again.
    if (!s_service.m_isLoaded && VGServices::GetDB()) s_service.LoadOffers();
    return s_service;
}

void CRMOfferManagementService::LoadOffers() {
    // Set at the end instead, a call to Instance from in here would start the loading anew.
    m_isLoaded = true; // what follows may ask for this service
    m_active = VGJson::DeserializeEach<HCCRMOffer>(VGServices::GetDB()->GetString(k_activeOffers));
    m_history = LoadStored<History>(k_offerHistory);
    TakeOverOldHistory(m_history);
    m_seenGroups = LoadStored<decltype(m_seenGroups)>(k_seenOfferGroups);
    m_purchased = LoadStored<decltype(m_purchased)>(k_purchasedOffers);
    // Must come after the history, whose counters number the marks, and before the two steps
    // below: they can take an offer out of m_active, and only offers in there are checked for
    // forgotten purchases.
    CountForgottenPurchases();
    EndWhatWasSeenOnce();
    EndWhatIsOver();
    engine::Routines::StartPersistent(Watch());
}

void CRMOfferManagementService::Save() const {
    Store(k_activeOffers, m_active);
    Store(k_offerHistory, m_history);
    Store(k_seenOfferGroups, m_seenGroups);
    Store(k_purchasedOffers, m_purchased);
}

// --- New offers ---

bool CRMOfferManagementService::IsWanted(const HCCRMOffer& offer) const {
    if (!offer.IsOneTime && offer.Duration.TotalSeconds() <= 0) return false; // it came too late
    const HistoricOffer* before = m_history.Find(offer.Id);
    const bool wasBought = std::ranges::find(m_purchased, offer.Id) != m_purchased.end();
    // With no history entry, having been bought is enough to decline. With one, the count decides:
    // bought once with a PurchaseCount of 2, it may come again.
    if (wasBought && (!before || before->purchaseCounter >= offer.PurchaseCount)) return false;
    // showCounter grows when an offer ends, so with a ShowCount of 1 a single ending closes it for
    // good.
    if (before && before->showCounter >= offer.ShowCount) return false;
    const auto pause = engine::TimeSpan::FromSeconds(offer.CooldownAfterPrevious);
    // The pause runs from the last ending, not from the last showing: with a cooldown of 3600
    // seconds, an offer that ended ten minutes ago is declined.
    if (before && engine::IsRecent(before->expireDate, pause, VGDate::ServerUtcNow())) return false;
    // An offer without an experiment is declined, and so is one whose experiment was seen before,
    // even under another offer id.
    return !offer.ExperimentId.empty() && !m_seenGroups.Contains(offer.ExperimentId) &&
           !GetOfferWithID(offer.Id) && CRMOfferManager::IsValidOffer(offer);
}

void CRMOfferManagementService::MakeNewOffer(HCCRMOffer offer) {
    if (offer.OfferedItems.empty()) { // for those with whom the others are compared
        // The history entry set below makes this event go out once for each offer id, however
        // often the server sends it.
        if (m_history.Contains(offer.Id)) return;
        CRMEvents::SendCRMOfferEvent("control", &offer);
        m_history.Set(offer.Id, {.showCounter = 1, .expireDate = VGDate::ServerUtcNow()});
        return Save();
    }
    if (!IsWanted(offer)) return;
    if (!offer.HasImage()) return Keep(offer);
    // The offer is captured by copy, as the download ends after this call has returned. IsWanted
    // is asked again then, because the same offer may have been kept or its experiment seen in the
    // meantime.
    ImageDownloader::Instance()
        .GetImage(offer.ImageLink)
        .Then([this, offer](const engine::TexturePtr& picture) {
            if (picture && IsWanted(offer)) Keep(offer); // else the server may make it again
        });
}

void CRMOfferManagementService::Keep(const HCCRMOffer& offer) {
    m_active.push_back(offer); // it shows when its turn has come
    Save();
}

// --- Showing ---

bool CRMOfferManagementService::ShowOffer() {
    // Takes offers in the order of their arrival, but one whose type can't show now doesn't hold
    // up those behind it.
    const auto next = std::ranges::find_if(m_active, [](const HCCRMOffer& offer) {
        return !offer.IsShowed && CRMOfferManager::CanShowPopup(offer.OfferType);
    });
    if (next == m_active.end()) return false;
    Show(*next);
    return true;
}

void CRMOfferManagementService::Show(HCCRMOffer& offer) {
    // The start is set at the showing, not at the arrival, and EndWhatIsOver looks at the time
    // left only from then on.
    offer.StartDate = VGDate::ServerUtcNow();
    offer.IsShowed = true;
    // Keeps the time of the first showing. From here on IsWanted declines new offers of this
    // experiment.
    if (!m_seenGroups.Contains(offer.ExperimentId))
        m_seenGroups.Set(offer.ExperimentId, std::to_string(TimeStamp::GetUnixEpochSeconds()));
    // Saved before the popup opens, so that the offer counts as seen even if the game is ended
    // while it is up.
    Save();
    HudFrame::Refresh();
    TellWhatIsSeen();
    ShowPopup(offer, true);
}

void CRMOfferManagementService::OnArrived() {
    EndWhatWasSeenOnce();
    TellWhatIsSeen();
}
void CRMOfferManagementService::TellWhatIsSeen() const {
    // Left out are offers that still wait for their turn and one-time offers, which have no
    // button.
    for (const HCCRMOffer& offer : m_active)
        if (offer.IsShowed && !offer.IsOneTime) CRMEvents::SendCRMOfferEvent("visible", &offer);
}

void CRMOfferManagementService::ShowPopup(const HCCRMOffer& offer, bool isFirstTime) {
    PopupManager::Show(std::make_shared<ModalCRMOfferBundleDefinition>(offer, isFirstTime),
                       PopupAdditionMode::STACK);
}

std::vector<HCCRMOffer> CRMOfferManagementService::GetOffers() const {
    std::vector<HCCRMOffer> shown;
    std::ranges::copy_if(m_active, std::back_inserter(shown), &HCCRMOffer::IsShowed);
    return shown;
}

// The pointer leads into m_active and is good only until that list changes: Keep may move the
// elements and ExpireOffer erases them.
HCCRMOffer* CRMOfferManagementService::Find(const std::string& id) {
    const auto found = std::ranges::find(m_active, id, &HCCRMOffer::Id);
    return found == m_active.end() ? nullptr : &*found;
}
const HCCRMOffer* CRMOfferManagementService::GetOfferWithID(const std::string& id) const {
    return const_cast<CRMOfferManagementService*>(this)->Find(id);
}

int CRMOfferManagementService::GetShowCount(const std::string& id) const {
    // The history counts endings, so the present run is added: 1 for an offer that never ended, 3
    // for one that ended twice.
    return m_history.GetOr(id, {}).showCounter + 1;
}

// --- Buying ---

static std::string PurchaseMark(const HCCRMOffer& offer, int number) {
    return "offer:" + offer.Id + "#" + std::to_string(number);
}

bool CRMOfferManagementService::ClaimPurchase(const HCCRMOffer& offer) const {
    // The mark bears the number of the next purchase: with one counted, it ends in "#2". Until
    // OnOfferPurchased raises the counter, a second call builds the same mark and gets false.
    return GivenOnce::Claim(PurchaseMark(offer, m_history.GetOr(offer.Id, {}).purchaseCounter + 1));
}

// The game was ended between saving the goods and counting the purchase here.
void CRMOfferManagementService::CountForgottenPurchases() {
    // Walks a copy, since OnOfferPurchased may erase from m_active. Each round raises the counter,
    // so the next mark is asked for: with one counted, "#2" set and "#3" not, it runs once.
    for (const HCCRMOffer& offer : std::vector(m_active))
        while (GivenOnce::Has(PurchaseMark(offer, m_history.GetOr(offer.Id, {}).purchaseCounter + 1)))
            OnOfferPurchased(offer.Id);
}

void CRMOfferManagementService::OnOfferPurchased(const std::string& id) {
    if (std::ranges::find(m_purchased, id) == m_purchased.end()) m_purchased.push_back(id);
    // Must be raised before ExpireOffer, which reads it to decide whether the offer can be bought
    // once more.
    ++m_history[id].purchaseCounter;
    engine::Log::Info("Purchased offer " + id + " increasing purchase counter");
    Save();
    ExpireOffer(id);
}

void CRMOfferManagementService::OnOfferNotPurchased(const std::string& id) {
    HCCRMOffer* offer = Find(id);
    if (!offer || !offer->IsOneTime) return;
    // Unseen again, the offer can be picked by ShowOffer, and EndWhatWasSeenOnce passes it over.
    // Other offers need none of this, as their button is still there.
    offer->IsShowed = false;
    Save();
}

// Older versions kept one offer for each pack.
static PendingOffers LoadPendingOffers() {
    // Only if the present shape yields nothing are the older ones tried. Nothing is written here;
    // the new shape is stored with the next SetPendingPurchaseOffer.
    PendingOffers pending = LoadStored<PendingOffers>(k_pendingOffers);
    if (!pending.IsEmpty()) return pending;
    for (const auto& [pack, offer] : LoadStored<engine::OrderedMap<std::string, HCCRMOffer>>(k_pendingOffers))
        if (!offer.Id.empty()) pending.Set(pack, {offer});
    if (const auto last = LoadStored<HCCRMOffer>("pending_crm_purchase_offer"); !last.Id.empty())
        pending.Set(last.BundleId, {last}); // and before that only the last
    return pending;
}

void CRMOfferManagementService::SetPendingPurchaseOffer(const HCCRMOffer& offer) {
    constexpr std::size_t k_most = 20;
    PendingOffers pending = LoadPendingOffers();
    std::vector<HCCRMOffer>& tried = pending[offer.BundleId];
    // An offer tried again moves to the end instead of standing there twice, which keeps the list
    // ordered from oldest to latest try. With 20 in it, a new offer pushes out the first, while a
    // repeated one leaves 19 and pushes out none.
    std::erase_if(tried, [&](const HCCRMOffer& other) { return other.Id == offer.Id; });
    if (tried.size() == k_most) tried.erase(tried.begin());
    tried.push_back(offer);
    Store(k_pendingOffers, pending);
}
std::optional<HCCRMOffer>
CRMOfferManagementService::GetPendingPurchaseOffer(const std::string& bundleId,
                                                   const std::string& offerId) const {
    const std::vector<HCCRMOffer> tried = LoadPendingOffers().GetOr(bundleId, {});
    const auto isMeant = [&](const HCCRMOffer& offer) { return offerId.empty() || offer.Id == offerId; };
    // Searches from the end, so without an offer id the latest try is found. The entry stays in
    // the store, and the same question can be asked again.
    const auto meant = std::ranges::find_if(tried.rbegin(), tried.rend(), isMeant);
    return meant == tried.rend() ? std::nullopt : std::optional(*meant);
}

// --- Ending ---

void CRMOfferManagementService::ExpireOffer(const std::string& id) {
    const HCCRMOffer* offer = Find(id);
    // An offer that has ended already isn't counted a second time.
    if (!offer) return;
    engine::Log::Info(
        engine::FormatText("offer {0} remaining time {1}", offer->Name, offer->RemainingTime()));
    HistoricOffer& before = m_history[id];
    // The counter and the date change even if the offer goes on after a purchase.
    ++before.showCounter;
    before.expireDate = VGDate::ServerUtcNow();
    // Only a purchase lets an offer go on: bought once of three times, with time left and still
    // valid, it stays. With no purchase, or with the third, it ends.
    const bool goesOn = !offer->IsOneTime && offer->RemainingTime() > 0 && before.purchaseCounter > 0 &&
                        before.purchaseCounter < offer->PurchaseCount &&
                        CRMOfferManager::IsValidOffer(*offer);
    if (goesOn)
        engine::Log::Info(engine::FormatText("Offer purchased {0} times, can be purchased total of {1}.",
                                             before.purchaseCounter, offer->PurchaseCount));
    // Must come before the erase, because offer points into m_active.
    if (!goesOn && offer->HasImage()) ImageDownloader::Instance().RemoveFromCache(offer->ImageLink);
    if (!goesOn) std::erase_if(m_active, [&](const HCCRMOffer& other) { return other.Id == id; });
    Save();
    HudFrame::Refresh();
}

// These have no button to come back to.
void CRMOfferManagementService::EndWhatWasSeenOnce() {
    // Walks a copy, as ExpireOffer erases from m_active, and the id handed to it has to last
    // through that.
    for (const HCCRMOffer& offer : std::vector(m_active)) {
        if (!offer.IsOneTime || !offer.IsShowed) continue;
        CRMEvents::SendCRMOfferEvent("expired", &offer);
        ExpireOffer(offer.Id);
    }
}

void CRMOfferManagementService::EndWhatIsOver() {
    const engine::DateTime now = VGDate::ServerUtcNow();
    for (HCCRMOffer& offer : m_active)
        if (offer.IsShowed && offer.StartDate > now) { // the clock was ahead then
            offer.StartDate = now;
            Save();
        }
    for (const HCCRMOffer& offer : std::vector(m_active)) {
        // Time ends only offers that were shown and have a button. A waiting offer goes only when
        // it is no longer valid, and a seen one-time offer may also be ended by
        // EndWhatWasSeenOnce.
        const bool isOver = offer.IsShowed && !offer.IsOneTime && offer.RemainingTime() <= 0;
        if (!isOver && CRMOfferManager::IsValidOffer(offer)) continue;
        CRMEvents::SendCRMOfferEvent("expired", &offer);
        ExpireOffer(offer.Id);
    }
}

engine::Routine CRMOfferManagementService::Watch() {
    while (true) {
        // An offer can therefore outlast its time by about a second. The loop has no end of its
        // own, which suits a service that is a static object.
        co_await engine::RealSeconds{1};
        if (!m_active.empty()) EndWhatIsOver();
    }
}

} // namespace game
