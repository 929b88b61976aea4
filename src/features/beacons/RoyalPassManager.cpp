#include "features/beacons/RoyalPassManager.h"

#include "engine/base/Pending.h"

namespace game {

bool RoyalPassManager::CanApplyBoosts() {
    PENDING("the season pass never boosts");
    return false;
}
float RoyalPassManager::GetBoost(SeasonQuestRewardType) {
    return 1;
}
bool RoyalPassManager::IsGoldPassActive() {
    return false;
}

} // namespace game
