/*
 * Turns the raw offer texts of the experiment into two tables, one keyed by tag and one by save
 * id, and answers from them which offers run at this moment. RunningOffer is the gate for those
 * answers: the feature must be enabled and the present must lie inside the offer's window. When a
 * level loads or the experiment data changes, the saved season is compared with the configured
 * one, and offers that have ended are told to analytics. Bought gem packs are noted in the same
 * saved record, which also holds when the badged shop tabs were last seen.
 */
#include "features/shop/season/SeasonalOffersManager.h"

#include "analytics/VGAnalyticsHelper.h"
#include "config/VGExperimentState.h"
#include "data/time/VGDate.h"
#include "engine/base/IsRecent.h"
#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Text.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "features/shop/items/BaseShopItemData.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/PlayerSection.h"

#include <algorithm>

namespace game {

using Tab = ShopV2Manager::ShopV2_Tab_Behavior;

static const PlayerSection s_seasonSection("seasonal offers", &SaveData_PlayerData::SeasonalOffersSaveData,
                                           SeasonalOffersManager::Saved);

static std::int64_t SeasonNow() {
    return VGDate::UtcNow().UnixSeconds();
}
// Both ends are exclusive. At EndTime itself the offer is already expired, and before its start it
// is neither active nor expired, so the two methods aren't opposites.
bool SeasonalOffer::IsActive() const {
    return StartTime < SeasonNow() && SeasonNow() < EndTime;
}
bool SeasonalOffer::IsExpired() const {
    return SeasonNow() >= EndTime;
}
std::int64_t SeasonalOffer::SecondsLeft() const {
    return EndTime - SeasonNow();
}

// --- What the experiment says ---

using Offers = engine::OrderedMap<std::string, SeasonalOffer>;

static void ReportOffer(const std::string& text) {
    engine::Log::Error("Found bad AXO data for " + text);
}

// An entry such as "tag;6/1/2030 00:00-7/1/2030 00:00" is cut at ';' into key and window, then at
// '-' into start and end. Both cuts must give exactly two parts, so a date written with hyphens is
// refused. A bad entry is logged and left out, while the others still count.
static Offers ReadOffers(const std::string& text) {
    Offers offers;
    if (text.empty()) return offers;
    for (const std::string& entry : engine::Split(text, ',')) {
        const auto parts = engine::Split(entry, ';');
        const auto window = parts.size() == 2 ? engine::Split(parts[1], '-') : std::vector<std::string>();
        const auto start = window.size() == 2 ? engine::DateTime::Parse(window[0]) : std::nullopt;
        const auto end = window.size() == 2 ? engine::DateTime::Parse(window[1]) : std::nullopt;
        if (start && end && !parts[0].empty())
            offers.Add(parts[0], {parts[0], VGDate::ToUnixTime(*start), VGDate::ToUnixTime(*end)});
        else
            ReportOffer("Seasonal Offer " + entry);
    }
    return offers;
}

// Discounts are applied in the constructor's body because they need both tables to be filled
// already.
struct SeasonTables {
    Offers byTag, bySaveId;

    SeasonTables(const SeasonalOffersExperimentData& data)
        : byTag(ReadOffers(data.activeSeasonalOffers_Raw)),
          bySaveId(ReadOffers(data.activeSeasonalOffersSaveIds_Raw)) {
        if (!data.activeDiscounts_Raw.empty())
            for (const std::string& entry : engine::Split(data.activeDiscounts_Raw, ',')) AddDiscount(entry);
    }

private:
    // "tag:20" sets 20 percent on the offer with that key. Tags are tried first and save ids only
    // when no tag matches, so a key found in both tables changes the tag's offer alone. The log
    // tells a percentage that can't be read from a key that nobody has.
    void AddDiscount(const std::string& entry) {
        const auto parts = engine::Split(entry, ':');
        const auto percent = parts.size() == 2 ? engine::ParseNumber<int>(parts[1]) : std::nullopt;
        SeasonalOffer* offer = percent ? byTag.Find(parts[0]) : nullptr;
        if (percent && !offer) offer = bySaveId.Find(parts[0]);
        if (offer)
            offer->DiscountPercent = *percent;
        else
            ReportOffer("Discount Offer " + entry +
                        (percent ? ": no matching offer found in Active Seasonal Offers" : ""));
    }
};

// Read anew when the experiment has said something else.
static const SeasonTables& SeasonsOffers() {
    // The line breaks keep the three texts apart, so that moving an entry from the end of one list
    // to the start of the next still counts as a change.
    const SeasonalOffersExperimentData& data = *k_seasonalOffers;
    const std::string text = data.activeSeasonalOffers_Raw + "\n" + data.activeSeasonalOffersSaveIds_Raw +
                             "\n" + data.activeDiscounts_Raw;
    static std::string s_readText = text;
    static SeasonTables s_tables(data);
    if (text != s_readText) {
        s_readText = text;
        // This replaces the offers inside the tables, so a SeasonalOffer pointer from an earlier
        // lookup must not be kept across a change of the experiment.
        s_tables = SeasonTables(data);
    }
    return s_tables;
}

// --- What is offered ---

bool SeasonalOffersManager::AreSeasonalOffersEnabled() {
    // An entry in the tag table is required: save ids alone don't turn the offers on, and
    // RunningOffer then finds nothing in either table.
    return k_seasonalOffers->SeasonalOffersEnabled && !SeasonsOffers().byTag.IsEmpty();
}

bool SeasonalOffersManager::IsSeasonalOffer(const std::vector<std::string>& tags) {
    return std::ranges::find(tags, "Seasonal_Offer") != tags.end();
}
// The marker may stand anywhere in the id, not just at its start.
bool SeasonalOffersManager::IsSeasonalOffer(const std::string& saveId) {
    return saveId.find("Seasonal_") != std::string::npos;
}

static const SeasonalOffer* RunningOffer(const Offers& offers, const std::string& key) {
    const SeasonalOffer* offer =
        SeasonalOffersManager::AreSeasonalOffersEnabled() ? offers.Find(key) : nullptr;
    return offer && offer->IsActive() ? offer : nullptr;
}
const SeasonalOffer* SeasonalOffersManager::GetActiveSeasonalOffer(const std::vector<std::string>& tags) {
    // The order of the caller's tags decides when several of them have a running offer.
    for (const std::string& tag : tags)
        if (const SeasonalOffer* offer = RunningOffer(SeasonsOffers().byTag, tag)) return offer;
    return nullptr;
}
const SeasonalOffer* SeasonalOffersManager::GetActiveSeasonalOffer(const std::string& saveId) {
    return RunningOffer(SeasonsOffers().bySaveId, saveId);
}

std::vector<std::string> SeasonalOffersManager::GetActiveOfferTags() {
    std::vector<std::string> tags;
    for (const auto& [tag, offer] : SeasonsOffers().byTag)
        if (RunningOffer(SeasonsOffers().byTag, tag)) tags.push_back(tag);
    return tags;
}

const SeasonalOffer* SeasonalOffersManager::GetOfferForPromo() {
    const SeasonalOffer* first = nullptr;
    for (const std::string& tag : GetActiveOfferTags()) {
        const SeasonalOffer* offer = SeasonsOffers().byTag.Find(tag);
        // Find gives an offer here because the tag was just read from the same table. With equal
        // end times the earlier entry of the table stays, as only a strictly sooner end replaces
        // it.
        if (!first || offer->EndTime < first->EndTime) first = offer;
    }
    return first;
}

bool SeasonalOffersManager::HasSomethingOn(Tab tab) {
    return std::ranges::any_of(ShopV2Manager::GetVisibleItems(tab),
                               [](const ShopV2Manager::Item& item) { return item->Offer.has_value(); });
}

static bool Lists(const std::vector<std::string>& ids, const std::string& id) {
    return std::ranges::find(ids, id) != ids.end();
}

// Tells of those that have ended since the last look.
static void FollowOffers() {
    if (!SeasonalOffersManager::AreSeasonalOffersEnabled()) return;
    std::vector<std::string>& known = SeasonalOffersManager::Saved.KnownActiveOffers;
    // Whatever no longer runs under either key is dropped, so its end is told just once. If it was
    // bought, it goes silently.
    std::erase_if(known, [](const std::string& id) {
        if (RunningOffer(SeasonsOffers().byTag, id) || RunningOffer(SeasonsOffers().bySaveId, id))
            return false;
        if (!Lists(SeasonalOffersManager::Saved.PurchasedOffers, id))
            SeasonalOffersManager::TellOfOffer("expired", id, 0);
        return true;
    });
    // Running offers are remembered so that a later look can notice their end. An id in both
    // tables is added once, because the second pass already finds it among the known ones.
    for (const Offers* offers : {&SeasonsOffers().byTag, &SeasonsOffers().bySaveId})
        for (const auto& [id, offer] : *offers)
            if (offer.IsActive() && !Lists(known, id) &&
                !Lists(SeasonalOffersManager::Saved.PurchasedOffers, id))
                known.push_back(id);
}

// A new one begins afresh.
static void FollowSeason() {
    SaveData_SeasonalOffers& saved = SeasonalOffersManager::Saved;
    const std::string& season = k_seasonalOffers->SeasonId;
    if (!Game::CurrentLevel()) return; // the player may not be loaded yet
    if (k_seasonalOffers->SeasonalOffersEnabled && season.empty())
        engine::Log::Error("Seasonal offers are enabled, but SeasonId is null");
    // The same season keeps its popup flag and its purchases; only the offers are looked over.
    if (season == saved.SeasonId) return FollowOffers();
    if (!k_seasonalOffers->SeasonalOffersEnabled || season.empty()) return;
    saved.SeasonId = season;
    saved.ShouldShowIntroPopup = true;
    // Clearing comes before FollowOffers. Otherwise the old season's offers would be told as
    // expired, and an id bought back then would never be followed in the new one.
    saved.KnownActiveOffers.clear();
    saved.PurchasedOffers.clear();
    FollowOffers();
    VGSaveLoad::SavePlayerData();
}
// Either signal may come first. FollowSeason returns while there is no level, and the LevelLoaded
// event then gives it another chance.
static const bool s_followsSeason =
    (SystemEventManager::Instance().Subscribe(SystemEventType::LevelLoaded,
                                              [](const SystemEvent&) { FollowSeason(); }),
     VGExperimentState::DataRegenerated += FollowSeason, true);

// An id in this list is no longer followed, so its end isn't told as "expired".
void SeasonalOffersManager::OnSeasonalOfferPurchased(const std::string& offerId) {
    if (!Lists(Saved.PurchasedOffers, offerId)) Saved.PurchasedOffers.push_back(offerId);
}

static void HearOfPack(const SystemEvent& event) {
    const auto* pack = event.DataAs<PremiumCurrencyPackDefinition>();
    if (!pack || !pack->IsSeasonalOffer()) return;
    // A pack whose window has closed by the time the purchase completes is neither noted nor told.
    const SeasonalOffer* offer = SeasonalOffersManager::GetActiveSeasonalOffer(pack->Tags);
    if (!offer) return;
    SeasonalOffersManager::OnSeasonalOfferPurchased(offer->OfferId);
    SeasonalOffersManager::TellOfOffer("success", offer->OfferId, offer->SecondsLeft());
}
static const bool s_seasonPacks =
    (SystemEventManager::Instance().Subscribe(SystemEventType::PurchaseCompleted, HearOfPack), true);

void SeasonalOffersManager::TellOfSeason(const char* type, const char* step, std::int64_t secondsLeft) {
    if (!AreSeasonalOffersEnabled()) return;
    VGAnalyticsHelper::SendEvent(
        "seasonal_offers", {{"offer_type", type}, {"step", step}, {"timer", std::to_string(secondsLeft)}});
}
void SeasonalOffersManager::TellOfOffer(const char* step, const std::string& offerId,
                                        std::int64_t secondsLeft) {
    // An id that is the tag of some gem pack counts as sold for money; any other id is told as a
    // bundle.
    const bool isForMoney = std::ranges::any_of(
        PremiumCurrencyPackDefinition::Definitions,
        [&](const PremiumCurrencyPackDefinition& pack) { return Lists(pack.Tags, offerId); });
    TellOfSeason(isForMoney ? "seasonal_offer_iap" : "seasonal_offer_bundle", step, secondsLeft);
}

// --- Badges ---

static std::int64_t* WhenTabWasSeen(Tab tab) {
    // The pointer leads into the saved record, so reading and marking use the same field. Tabs
    // without such a field give null: they get no badge here, and marking them does nothing.
    SaveData_SeasonalOffers& saved = SeasonalOffersManager::Saved;
    return tab == Tab::Treasure ? &saved.LastOpenedShopTab_Chest
           : tab == Tab::Build  ? &saved.LastOpenedShopTab_Build
           : tab == Tab::Gems   ? &saved.LastOpenedShopTab_Gem
                                : nullptr;
}
// A time of 0 or less means never seen, which badges at once. With a retrigger time of 3600, a tab
// seen at 10000 stays quiet at 12000 and is badged again at 14000.
bool SeasonalOffersManager::ShouldBadge(Tab tab) {
    const std::int64_t* seen = WhenTabWasSeen(tab);
    return seen && (*seen <= 0 || !engine::IsRecent(*seen, k_seasonalOffers->StoreBadgeRetriggerSeconds,
                                                    VGDate::CurrentUnixTimeInS_Synced()));
}
void SeasonalOffersManager::MarkTabSeen(Tab tab) {
    if (std::int64_t* seen = WhenTabWasSeen(tab)) *seen = VGDate::CurrentUnixTimeInS_Synced();
}

} // namespace game
