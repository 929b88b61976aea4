/*
 * Settles events that are over: it counts points that were never told, sells the next missed
 * prize, and sells spins that pick won prizes to be given once more. The Find functions search the
 * event records for one with an offer and mark those without as settled; buying, spinning and
 * taking then work by event id. Spins live in s_spins, which holds one event at a time. Prizes go
 * out through Goods::Give, and the payment and record changes belong to the callback passed to it.
 */
#include "features/events/offers/EventEnd.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HCConsts.h"
#include "data/Globals.h"
#include "data/time/ITimerService.h"
#include "features/events/EventAnalytics.h"
#include "features/events/VGEventManager.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/VGServices.h"
#include "levels/Goods.h"
#include "save/engine/PlayerFile.h"
#include "save/engine/VGSaveLoad.h"

#include <algorithm>
#include <cmath>

namespace game {

using Reward = EventPrizes::Reward;

struct SaveData_EventSpins {
    static constexpr const char* FileID = "EventSpins";

    std::string EventId;
    int Spins = 0;
    std::vector<int> Doubled; // prizes, by their places

    FIELDS_NAMED(SaveData_EventSpins, (EventId, "0"), (Spins, "1"), (Doubled, "2"))
};
static SaveData_EventSpins s_spins;
// Must stay below s_spins, because statics of one source file are built in the order they are
// written.
static const PlayerFile s_spinsFile(s_spins);

// Spins kept for another event count as none. The kept ones are not overwritten here, only once a
// new spin is paid for.
static SaveData_EventSpins KeptSpins(const std::string& eventId) {
    return s_spins.EventId == eventId ? s_spins : SaveData_EventSpins{.EventId = eventId};
}

SaveData_Event* EventEnd::Find(const std::string& eventId) {
    // The pointer is good only while the list stays unchanged, so callbacks below search again by
    // id.
    auto& records = VGEventManager::userEventData;
    const auto record = std::ranges::find(records, eventId, &SaveData_Event::m_eventId);
    return record == records.end() ? nullptr : &*record;
}

static Reward PrizeOf(const SaveData_Event& record, int tier) {
    // at() throws for a tier without a prize, so callers first limit tiers to the size of the map.
    const SaveData_RewardCount& prize = record.m_rewardMap->at(std::size_t(tier));
    return {prize.Name, prize.Count};
}
static Goods GoodsOfPastEvent(const SaveData_Event& record, const std::vector<int>& tiers) {
    Goods goods{.source = ItemSource::FromLiveEvent(record.m_eventId),
                .bubbleLabel = "Script/Event_OrbRewardsLabel",
                .bubbleSource = LootOrbSource::EventOffer};
    for (int tier : tiers) {
        const Reward prize = PrizeOf(record, tier);
        goods.AddEarned(prize.kind, prize.count);
    }
    return goods;
}

void EventEnd::CountUntoldPoints() {
    const ITimerService* timers = VGServices::GetTimerService();
    if (!timers || timers->IsRemoteTimeDirty()) return; // the event may go on
    for (const SaveData_Event& record : VGEventManager::userEventData) {
        if (record.m_pointsToTell == 0 || !record.IsEventOver()) continue;
        // Points and prizes are worked out on a copy. The real record is replaced only in the
        // callback, so if that does not run, the points stay untold and the next call tries again.
        SaveData_Event counted = record;
        counted.m_eventProgress += std::exchange(counted.m_pointsToTell, 0);
        std::vector<int> won;
        // Only the tiers gained by the late points are given. With 2 tiers reached before and 4
        // after, these are tiers 2 and 3.
        for (int tier = EventPrizes::TiersReached(record); tier < EventPrizes::TiersReached(counted); ++tier)
            if (record.m_rewardMap && tier < int(record.m_rewardMap->size())) won.push_back(tier);
        const auto count = [&] {
            *Find(counted.m_eventId) = counted;
            return true;
        };
        won.empty() ? count() : GoodsOfPastEvent(record, won).Give(count);
        // One event is settled per call. Its m_pointsToTell is then 0, so the next call passes
        // over it.
        return; // the others come next
    }
}

// Offers come only to who has won more than the first prizes. The small event has fewer.
static int LeastPrizes(const SaveData_Event& record) {
    return 1 + (record.m_mainEventUnlocked ? HCConsts::NUMBER_OF_REWARDS_TO_UNLOCK_EVENT_OVER_OFFER
                                           : HCConsts::NUMBER_OF_REWARDS_TO_UNLOCK_QUICK_EVENT_OVER_OFFER);
}

// The member pointer names the flag of the offer in question, so both offers share this search but
// are settled apart. The checks come before hasOffer because the tests read the prize map and
// thresholds. A record that fails its test is marked and not judged again; the one returned is
// left for its popup to mark.
template <class Test> static const SaveData_Event* FindPast(bool SaveData_Event::* isSettled, Test hasOffer) {
    for (SaveData_Event& record : VGEventManager::userEventData) {
        if (!record.m_rewardMap || !record.m_rewardProgressThresholds || record.*isSettled ||
            !record.IsEventOver())
            continue;
        if (hasOffer(record)) return &record;
        record.*isSettled = true;
    }
    return nullptr;
}

// --- The next prize ---

std::optional<EventEnd::NextPrize> EventEnd::NextPrizeOf(const SaveData_Event& record) {
    const int tier = EventPrizes::TiersReached(record);
    const auto& thresholds = *record.m_rewardProgressThresholds;
    if (tier >= int(thresholds.size()) || tier >= int(record.m_rewardMap->size())) return std::nullopt;
    const int missing = thresholds[std::size_t(tier)] - record.m_eventProgress;
    // With thresholds 100 and 300 and a progress of 250, one tier is reached, 50 points are
    // missing on a way of 200, and the share is 1 - 50 / 200 = 0.75. Equal thresholds give a way
    // of 0, which is caught below.
    const int way = thresholds[std::size_t(tier)] - (tier > 0 ? thresholds[std::size_t(tier) - 1] : 0);
    // Rounded up, so a fraction of a gem costs a whole one.
    const int cost = int(std::ceil(float(missing) * HCConsts::GEM_COST_PER_EVENT_CURRENCY_EVENT_OVER_OFFER));
    const EventPrizes::Reward prize = PrizeOf(record, tier);
    if (!MatchObjectDefinition::Find(prize.kind)) return std::nullopt;
    if (prize.kind == "Premium_1_Root" && prize.count <= cost) return std::nullopt; // gems for more gems
    return NextPrize{prize, missing, way > 0 ? 1 - float(missing) / float(way) : 0, cost};
}

const SaveData_Event* EventEnd::FindForNextPrize() {
    return FindPast(&SaveData_Event::m_hasUserSeenEventUpSellPopup, [](const SaveData_Event& record) {
        EventAnalytics::SendEndInfo(record, "ShouldShowUpSellPopup:Not enough rewards");
        return EventPrizes::TiersReached(record) >= LeastPrizes(record) && NextPrizeOf(record);
    });
}

bool EventEnd::BuyNextPrize(const std::string& eventId) {
    const SaveData_Event* record = Find(eventId);
    const auto next = record ? NextPrizeOf(*record) : std::nullopt;
    if (!next) return false;
    const Price price{.currency = CurrencyID::Premium,
                      .amount = next->cost,
                      .type = EnumEconSpendType::EVENT_FINAL_ITEM,
                      .kind = MatchObjectDefinition::Find(next->reward.kind),
                      .levelID = eventId};
    // The tier is read before payment, since adding the missing points raises progress exactly to
    // the threshold and makes the following tier the next. Points are added only after TryPay has
    // succeeded.
    return GoodsOfPastEvent(*record, {EventPrizes::TiersReached(*record)}).Give([&] {
        if (!price.TryPay()) return false;
        Find(eventId)->m_eventProgress += next->missingPoints;
        return true;
    });
}

// --- Prizes once more ---

int EventEnd::PrizesPerSpin(const SaveData_Event& record) {
    return record.m_mainEventUnlocked ? 3 : 2;
}

const SaveData_Event* EventEnd::FindForDoubling() {
    return FindPast(&SaveData_Event::m_hasUserSeenDoubleOffer, [](const SaveData_Event& record) {
        return EventPrizes::TiersReached(record) >= LeastPrizes(record);
    });
}

int EventEnd::SpinsOf(const std::string& eventId) {
    return KeptSpins(eventId).Spins;
}
int EventEnd::SpinCost(const SaveData_Event& record) {
    const bool hasOwn = record.m_DoubleSpinCosts && !record.m_DoubleSpinCosts->empty();
    const std::span<const int> costs =
        hasOwn ? std::span<const int>(*record.m_DoubleSpinCosts) : HCConsts::EVENT_DOUBLE_SPIN_COSTS;
    // Past the end of the list the last cost stays: with costs 10, 20 and 30, the sixth spin still
    // costs 30. An empty list of the event's own was replaced above, for size() - 1 would wrap
    // around.
    return costs[std::min(std::size_t(KeptSpins(record.m_eventId).Spins), costs.size() - 1)];
}

std::vector<int> EventEnd::Doubled(const std::string& eventId) {
    const SaveData_Event* record = Find(eventId);
    const int prizes = record && record->m_rewardMap ? int(record->m_rewardMap->size()) : 0;
    std::vector<int> doubled = KeptSpins(eventId).Doubled;
    // Without a record the prize count is 0, so the result is empty.
    std::erase_if(doubled, [&](int tier) { return tier < 0 || tier >= prizes; }); // a damaged file
    return doubled;
}

bool EventEnd::Spin(const std::string& eventId) {
    const SaveData_Event* record = Find(eventId);
    if (!record) return false;
    // Everything is prepared on this copy, so a spin that is not paid for leaves the kept one as
    // it was.
    SaveData_EventSpins spins = KeptSpins(eventId);
    const Price price{.currency = CurrencyID::Premium,
                      .amount = SpinCost(*record),
                      .type = spins.Spins == 0 ? EnumEconSpendType::SPIN : EnumEconSpendType::RESPIN,
                      .levelID = eventId};
    std::vector<int> tiers;
    for (int tier = 0; tier < std::min(EventPrizes::TiersReached(*record), int(record->m_rewardMap->size()));
         ++tier)
        tiers.push_back(tier);
    const std::vector<int> before = spins.Doubled;
    const std::vector<int> mixed = Globals::RandomizedListCopy(tiers);
    // Taking the front of a shuffled list gives different prizes each. From 3 0 4 1 2 with three
    // per spin come 3, 0 and 4, sorted to 0, 3, 4. They replace those of the spin before and are
    // not added to them.
    spins.Doubled.assign(mixed.begin(), mixed.begin() + std::min(PrizesPerSpin(*record), int(mixed.size())));
    std::ranges::sort(spins.Doubled);
    const int spin = spins.Spins++;
    // Payment and result change within one step, payment first.
    const bool isDone = VGSaveLoad::InOneStep([&] {
        if (!price.TryPay()) return false;
        s_spins = spins;
        return true;
    });
    if (isDone)
        EventAnalytics::SendDouble(spin == 0 ? "spin" : "respin", spin, price.amount, int(tiers.size()),
                                   before);
    return isDone;
}

bool EventEnd::TakeDoubled(const std::string& eventId) {
    const SaveData_Event* record = Find(eventId);
    const std::vector<int> doubled = Doubled(eventId);
    if (!record || doubled.empty()) return false;
    // Sent before Give, whose callback clears the spins that are read here. Doubled was not empty,
    // so s_spins belongs to this event.
    EventAnalytics::SendDouble("collect", s_spins.Spins, SpinCost(*record),
                               EventPrizes::TiersReached(*record), doubled);
    return GoodsOfPastEvent(*record, doubled).Give([&] {
        // Cleared and marked together, so the prizes cannot be taken twice and the event is not
        // offered again.
        s_spins = {};
        Find(eventId)->m_hasUserSeenDoubleOffer = true;
        return true;
    });
}

} // namespace game
