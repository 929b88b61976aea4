/*
 * Draws the daily deals, keeps them in the save and joins them with the config for whoever shows
 * or sells them. CheckRefreshItems decides which places need a new draw, DrawDeal picks one entry
 * for each by weight, and All turns what was saved back into deals with their config row and
 * object. The save of DragonHouseManager is the shared state here, so a deal survives a restart
 * while its price is looked up afresh. CheckRefreshItems and All ask IsLoaded before they reach
 * for the config.
 */
#include "features/dragon_house/DragonHouseDailyDeals.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "data/currencies/EconomyEvents.h"
#include "data/loot/DrawThing.h"
#include "engine/base/Clock.h"
#include "features/dragon_house/DragonHouseConfig.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "framework/events/SystemEventManager.h"
#include "save/engine/VGSaveLoad.h"

#include <algorithm>

namespace game {

using Deals = DragonHouseDailyDeals;
using Tier = Deals::Tier;

static constexpr Tier k_paidTiers[]{Tier::One, Tier::Two, Tier::Three};

static SaveData_DragonHouse_DailyDeals& SavedDeals() {
    return DragonHouseManager::SaveData.DailyDeals;
}
static std::optional<SaveData_TimedShopEntry>& SavedDeal(Tier tier) {
    SaveData_DragonHouse_DailyDeals& saved = SavedDeals();
    return tier == Tier::One     ? saved.Item1
           : tier == Tier::Two   ? saved.Item2
           : tier == Tier::Three ? saved.Item3
                                 : saved.ItemX;
}

// --- Drawing them ---

static bool MayBeOffered(const DragonHouseDailyDealEntryR0& entry) {
    // An id with no match object definition can still be offered: only a kind that is found and
    // still undiscovered is held back by RequiredDiscovery.
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(entry.LootOrPrefabId);
    return entry.Tag == TimedShopManager::DragonHouseShopTag && entry.Weight > 0 &&
           !(entry.RequiredDiscovery && kind && kind->DiscoveryState() == DiscoveryItemStateID::Undiscovered);
}

// None when there is nothing to draw: the place then stays empty until the next deals.
static std::optional<SaveData_TimedShopEntry> DrawDeal(Tier tier) {
    std::vector<const DragonHouseDailyDealEntryR0*> candidates;
    for (const auto& entry : DragonHouseManager::Config()->DailyDeals.Items)
        if (entry.PriceTier == tier && MayBeOffered(entry)) candidates.push_back(&entry);
    const auto drawn =
        Globals::PickWeighted(candidates, [](const auto* entry) { return float(entry->Weight); });
    // With no candidate the pick is end(), and the place is left empty.
    if (drawn == candidates.end()) return {};
    const DragonHouseDailyDealEntryR0& deal = **drawn;
    const std::string object = DrawThing(deal.LootOrPrefabId);
    if (object.empty()) return {};
    // The limit is at least 1: a range of 0 to 0 would otherwise give a deal that is sold out
    // before anyone saw it.
    const int limit = RangeI{deal.SaleLimitRangeMin, deal.SaleLimitRangeMax}.Random();
    return SaveData_TimedShopEntry{deal.TimedShopId, object, std::max(limit, 1), 0};
}

// Below 0 they are over. So are those of a clock that was set back.
std::int64_t Deals::GetSecondsRemaining() {
    const DragonHouseConfig* config = DragonHouseManager::Config();
    const std::int64_t now = engine::Clock::UnixSeconds(), last = SavedDeals().LastRefreshTime;
    // With a last refresh at 1000, a reset after 500 seconds and a clock at 1200, 300 seconds are
    // left. At exactly 0 the deals still run, as CheckRefreshItems waits for less than 0. No
    // config, or a refresh time that was never set, gives -1 as well.
    return !config || now < last || last <= 0 ? -1 : last + std::int64_t(config->DailyResetSeconds) - now;
}

// The document or the tables may no longer know one that was drawn. Nobody could buy it, nor get the gift
// behind it. One that is sold out stays: another would take that gift away again, or bring it twice.
static bool IsGone(Tier tier) {
    // An empty place doesn't count as gone, so it isn't drawn again before the time is over.
    return SavedDeal(tier) && !SavedDeal(tier)->HasPurchasedAll() &&
           std::ranges::none_of(Deals::All(), [=](const Deals::Deal& deal) { return deal.tier == tier; });
}

void Deals::CheckRefreshItems() {
    if (!DragonHouseManager::IsLoaded()) return;
    // Read once, before the step below sets a new refresh time that would change the answer.
    const bool areOver = GetSecondsRemaining() < 0;
    std::vector<Tier> places = engine::EnumValues<Tier>();
    // While the time runs, the places that are still good keep their deal and the purchases
    // counted in it.
    if (!areOver) std::erase_if(places, [](Tier tier) { return !IsGone(tier); });
    if (places.empty()) return;
    VGSaveLoad::InOneStep([&] {
        for (const Tier tier : places) {
            // A draw that finds nothing empties the place, so an old deal never outlasts the
            // refresh.
            SavedDeal(tier) = DrawDeal(tier);
            // Reveals are remembered by shop id. If the same id is drawn again, the mark from last
            // time would show it as revealed at once.
            if (SavedDeal(tier))
                DragonHouseManager::SaveData.PlayerSeenShopItems.Erase(SavedDeal(tier)->m_timedShopId);
        }
        // Replacing a single lost deal leaves the time alone, or the other deals would run longer
        // than they should.
        if (areOver) SavedDeals().SetResfreshTimeNow();
        DragonHouseManager::SaveData.SeenDailyDeals = false;
        return true;
    });
    // Raised after the step, so that listeners find all the places already filled.
    SystemEventManager::Instance().RaiseEvent(SystemEventType::DragonHouseDailyDealsUpdated);
}

// --- As they are ---

std::vector<Deals::Deal> Deals::All() {
    std::vector<Deal> deals;
    if (!DragonHouseManager::IsLoaded()) return deals;
    const auto& entries = DragonHouseManager::Config()->DailyDeals.Items;
    for (const Tier tier : {Tier::Mystery, Tier::One, Tier::Two, Tier::Three}) {
        auto& saved = SavedDeal(tier);
        if (!saved) continue;
        const auto entry =
            std::ranges::find(entries, saved->m_timedShopId, &DragonHouseDailyDealEntryR0::TimedShopId);
        const MatchObjectDefinition* object = MatchObjectDefinition::Find(saved->m_prefabId);
        // A Deal points into the config and into the save. It mustn't be kept past a refresh or a
        // new house document, which replace what it points to.
        if (entry != entries.end() && object) deals.push_back({tier, &*entry, object, &*saved});
    }
    return deals;
}

int Deals::Deal::Cost() const {
    return tier == Tier::Mystery ? 0 : entry->BaseCost;
}
bool Deals::Deal::IsRevealed() const {
    return DragonHouseManager::SaveData.PlayerSeenShopItems.Contains(entry->TimedShopId);
}
void Deals::Deal::Reveal() {
    DragonHouseManager::SaveData.PlayerSeenShopItems.Add(entry->TimedShopId);
}

int Deals::GetMoodPointsUnlockThreshold(Tier tier) {
    const std::vector<int>& moods = DragonHouseManager::Config()->DailyDeals.MoodPointsUnlock;
    constexpr int k_never = 10'000;
    // A tier past the end of the list gets a bound of its own: with two thresholds, the third paid
    // tier needs 10'000 points and stays shut in practice, while the gift needs none.
    return std::size_t(tier) < moods.size() ? moods[std::size_t(tier)] : tier == Tier::Mystery ? 0 : k_never;
}

int Deals::CountSoldOut() {
    // A place where nothing could be drawn counts as sold out, since it would otherwise keep the
    // gift locked until the next deals.
    return int(std::ranges::count_if(
        k_paidTiers, [](Tier tier) { return !SavedDeal(tier) || SavedDeal(tier)->HasPurchasedAll(); }));
}
bool Deals::IsItemUnlocked(Tier tier) {
    // The gift doesn't look at the mood at all: it opens when the three paid places are sold out
    // or empty.
    return tier == Tier::Mystery
               ? CountSoldOut() == 3
               : DragonHouseManager::ActiveMoodPoints() >= GetMoodPointsUnlockThreshold(tier);
}
bool Deals::HasPurchasedAll() {
    const auto& gift = SavedDeal(Tier::Mystery);
    return CountSoldOut() == 3 && (!gift || gift->HasPurchasedAll());
}

std::vector<VGAnalyticsHelper::DragonHouseShopItem> Deals::GetDailyDealsItemsForAnalytics() {
    // The tier is the index, so a deal that All leaves out keeps its place as a default item and
    // the others don't move up.
    std::vector<VGAnalyticsHelper::DragonHouseShopItem> items(4);
    for (const Deal& deal : All())
        items[std::size_t(deal.tier)] = {deal.object->PrefabName, deal.Cost(),
                                         deal.saved->m_saleLimit - deal.saved->m_timesPurchased,
                                         VGAnalyticsHelper::NameOf(deal.entry->Currency)};
    return items;
}

} // namespace game
