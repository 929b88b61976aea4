#pragma once

#include "features/dragon_house/DragonHouseConfig.h"

namespace game {

// A cosier house brings gifts to the camp, each once.
namespace HouseGifts {

using Gifts = std::vector<DragonHouseCCRewardsEntryR0>;

bool IsCCRewardsActive();
Gifts GetAllCCRewards(); // none while the feature is off
Gifts GetAllCCRewardsForMP(int moodPoints);
Gifts GetUnclaimedCCRewards(); // that the best mood so far has reached
bool HasClaimedCCReward(const DragonHouseCCRewardsEntryR0& gift);
int GetClaimedCount();
void Claim(const DragonHouseCCRewardsEntryR0& gift); // it waits in the camp

} // namespace HouseGifts
} // namespace game
