/*
 * Decides whether the current event offers chests, which tier a level stands for and when the
 * small one is free, and carries out a purchase. Purchase finds the tier, draws the content into a
 * new chest, and then gives that chest for its price or, when it is free, for a new waiting time.
 * The only state kept here is the time of the last free chest, in the event's save record. The
 * tiers come from the event's document and are checked by Find before anyone uses them.
 */
#include "features/events/offers/VGGachaManager.h"

#include "board/grid/Board.h"
#include "board/objects/DrawnObjectCreation.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "data/currencies/EconomyEvents.h"
#include "data/time/VGDate.h"
#include "features/events/VGEventManager.h"
#include "levels/Goods.h"
#include "save/records/board/SaveData_DrawnObject.h"

#include <algorithm>
#include <map>

namespace game {

using Gacha = VGGachaManager;

bool Gacha::IsGachaUnlocked() {
    const EventPtr event = VGEventManager::GetCurrentEvent();
    const Board* board = Board::Instance();
    if (!VGEventManager::IsPlayerInEventLevelAndEventIsPlayable() || !board || !event->Document().GachaData)
        return false;
    const VGEventCustomData& custom = event->Custom();
    // The land threshold goes first, and the points count only where it isn't set. Both are
    // strict: a threshold of 50 needs 51 living cells. With neither set the chests stay locked.
    if (custom.gachaUnlockThreshold > 0)
        return int(board->LivingCells().size()) > custom.gachaUnlockThreshold;
    return custom.gachaProgressUnlockThreshold > 0 &&
           VGEventManager::GetCurrentEventCurrency() > custom.gachaProgressUnlockThreshold;
}

const LiveEventGachaTierRO* Gacha::Find(GachaLevel level) {
    // In the order of GachaLevel, whose value is the index: Large is 2 and gives "large". A new
    // level needs its name at the same place.
    static constexpr const char* k_names[] = {"small", "medium", "large", "extra_large"};
    const EventPtr event = VGEventManager::GetCurrentEvent();
    if (!event || !event->Document().GachaData) return nullptr;
    const auto* tier = event->Document().GachaData->GachaTierMap.Find(k_names[int(level)]);
    const auto isKind = [](const std::string& name) { return MatchObjectDefinition::Find(name) != nullptr; };
    // The document may name kinds that aren't defined here, so the chest and each of its items
    // must be found. A tier whose MaxRewards promises draws must also list something to draw.
    const bool isGood = tier && isKind(tier->PrefabName) && (tier->MaxRewards <= 0 || !tier->Items.empty()) &&
                        std::ranges::all_of(tier->Items, isKind, &LiveEventGachaEntryRO::RewardId);
    return isGood ? tier : nullptr;
}

engine::TimeSpan Gacha::TimeUntilFree() {
    SaveData_Event* record = VGEventManager::GetEventSaveDataForCurrentEvent();
    constexpr int k_hours = 3;
    const engine::TimeSpan period = engine::TimeSpan::FromHours(k_hours);
    // Without a record nothing can remember the last free chest, so the full wait is reported and
    // the chest isn't free.
    if (!record) return period;
    const auto now = VGDate::ServerUtcNow().FileTime();
    // A reference, so that the correction goes into the save record. On a copy, a time in the
    // future would be cut to now at each call, and the wait would stand still at three hours until
    // the clock caught up.
    auto& last = record->m_timeOfLastFreeGacha;
    last = std::min(last, now); // the clock was set back: three hours from now
    // An hour after the last free chest two hours are left; after four hours the result would be
    // minus one and is raised to zero.
    return std::max(period - engine::TimeSpan(now - last), engine::TimeSpan());
}
bool Gacha::IsFree(GachaLevel level) {
    return level == GachaLevel::Small && TimeUntilFree() == engine::TimeSpan();
}

static const LiveEventGachaEntryRO& Draw(const std::vector<LiveEventGachaEntryRO>& items) {
    // A negative weight counts as 0. The list must hold something to pick.
    return *Globals::PickWeighted(items, [](const auto& item) { return float(std::max(item.Weight, 0)); });
}

// Points, as objects that stand for them, and what was drawn.
static std::vector<std::string> FillChest(const VGEventDefinition& event, const LiveEventGachaTierRO& tier) {
    const auto& worth = event.Document().CurrencyToPrefabNameDict;
    // The upper limit is raised to the lower one where it is smaller: 5 and 0 become 5 and 5.
    const int points = Globals::RandomInt(tier.MinResource, std::max(tier.MinResource, tier.MaxResource));
    std::vector<std::string> loot =
        Currencies::GetCurrencyRewards(std::map<int, std::string>(worth.begin(), worth.end()), points);
    const int draws = Globals::RandomInt(tier.MinRewards, std::max(tier.MinRewards, tier.MaxRewards));
    for (int i = 0; i < draws; ++i) {
        const LiveEventGachaEntryRO& drawn = Draw(tier.Items);
        // Items aren't taken out of the list, so one may be drawn repeatedly. A quantity of 3 adds
        // its id three times, a negative one adds nothing.
        loot.insert(loot.end(), std::size_t(std::max(drawn.Quantity, 0)), drawn.RewardId);
    }
    return loot;
}

bool Gacha::Purchase(GachaLevel level) {
    const EventPtr event = VGEventManager::GetCurrentEvent();
    const LiveEventGachaTierRO* tier = Find(level);
    if (!tier || !VGEventManager::IsPlayerInEventLevelAndEventIsPlayable()) return false;
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(tier->PrefabName);
    SaveData_DrawnObject chest =
        DrawnObjectCreation::Create_SaveData(*kind, ItemSource::Custom(ItemSource::CustomSourceGacha));
    // The content is drawn here, at the purchase, and stored in the chest's own save data.
    chest.m_customLootData = {FillChest(*event, *tier), {}};
    const Goods goods{.instances = {chest}, .levelID = event->GetLevelId()};
    const auto guid = std::int64_t(chest.m_guid);
    if (!IsFree(level))
        return goods.GiveFor({CurrencyID::Premium, tier->Cost, EnumEconSpendType::BUY_GACHA, kind, guid});
    const bool isGiven = goods.Give([] {
        SaveData_Event* record = VGEventManager::GetEventSaveDataForCurrentEvent();
        if (!record) return false;
        // The next wait counts from this purchase, so free chests don't pile up while the player
        // is away.
        record->m_timeOfLastFreeGacha = VGDate::ServerUtcNow().FileTime();
        return true;
    });
    // A free chest is reported like a bought one, at a cost of 0, and only once it has been given.
    if (isGiven)
        VGAnalyticsHelper::SendEconSpendEvent(CurrencyID::Premium, EnumEconSpendType::BUY_GACHA,
                                              event->GetLevelId(), {kind, guid}, 0);
    return isGiven;
}

} // namespace game
