/*
 * Works out which camp gifts the house's mood has earned and hands them over. The queries build on
 * each other: all configured gifts, then those within a mood limit, then those not yet claimed
 * according to the save. Claim gives one gift and records its RewardID, which is what later
 * queries check.
 */
#include "features/dragon_house/HouseGifts.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "features/dragon_house/DragonHouseEvents.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "levels/Goods.h"
#include "ui/hud/HudFrame.h"

#include <algorithm>

namespace game {

using HouseGifts::Gifts;

bool HouseGifts::IsCCRewardsActive() {
    const DragonHouseConfig* config = DragonHouseManager::Config();
    return config && config->CCRewards.Enabled;
}

// Returns a copy, so the callers below can erase from it without touching the config.
Gifts HouseGifts::GetAllCCRewards() {
    if (!IsCCRewardsActive()) return {};
    return DragonHouseManager::Config()->CCRewards.Items;
}
Gifts HouseGifts::GetAllCCRewardsForMP(int moodPoints) {
    Gifts gifts = GetAllCCRewards();
    // A gift exactly at the limit stays: with gifts at 10, 20 and 30 and a mood of 20, those at 10
    // and 20 remain.
    std::erase_if(gifts, [=](const auto& gift) { return gift.Moodpoints > moodPoints; });
    return gifts;
}
Gifts HouseGifts::GetUnclaimedCCRewards() {
    // Goes by the maximum mood rather than the active one, so a gift once reached stays claimable
    // when the mood drops.
    Gifts gifts = GetAllCCRewardsForMP(DragonHouseManager::MaximumMoodPoints());
    std::erase_if(gifts, HasClaimedCCReward);
    return gifts;
}

bool HouseGifts::HasClaimedCCReward(const DragonHouseCCRewardsEntryR0& gift) {
    return DragonHouseManager::SaveData.CCRewards.Contains(gift.RewardID);
}
int HouseGifts::GetClaimedCount() {
    // Counts only gifts in the present config. Saved ids that are no longer there don't count, and
    // while the feature is off the result is 0.
    return int(std::ranges::count_if(GetAllCCRewards(), HasClaimedCCReward));
}

void HouseGifts::Claim(const DragonHouseCCRewardsEntryR0& gift) {
    Goods goods{.source = ItemSource::Custom("dh_camp_connection"),
                .bubbleLabel = "Dialogs/DH_Locked_Header",
                .bubbleSource = LootOrbSource::DragonHouseBeacon};
    // An amount of 0 or less in the config still gives one.
    goods.AddEarned(gift.PrefabName, std::max(gift.Amount, 1));
    // The claim is recorded by the callback passed to Give. If Give fails, neither the event nor
    // the refresh follows.
    const bool isGiven =
        goods.Give([&] { return DragonHouseManager::SaveData.CCRewards.Add(gift.RewardID); });
    if (!isGiven) return;
    const Gifts all = GetAllCCRewards();
    const auto place = std::ranges::find(all, gift.RewardID, &DragonHouseCCRewardsEntryR0::RewardID);
    // The event counts places from 1, so the third gift in the config is sent as 3.
    VGAnalyticsHelper::SendDragonHouseCCEvent("collect", int(place - all.begin()) + 1, gift.RewardID);
    HudFrame::Refresh();
}

} // namespace game
