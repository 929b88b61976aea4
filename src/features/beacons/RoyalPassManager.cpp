/*
 * Answers what the season pass adds: for now nothing, as the factor is 1 and no gold pass is
 * active. Boosts passes its questions on to RoyalPassManager.
 */
#include "features/beacons/RoyalPassManager.h"

#include "beings/BeingDefinition.h"
#include "engine/base/Pending.h"
#include "engine/base/TextFormat.h"

#include <cmath>

namespace game {

// The variable exists so that the registration runs at start-up. The function asks for the boost
// only when it is called.
static const bool s_seasonPassHurriesBeings = BeingDefinition::BoostSpeedWith([] {
    return RoyalPassManager::CanApplyBoosts() ? RoyalPassManager::GetBoost(SeasonQuestRewardType::SpeedBoost)
                                              : 1;
});

bool RoyalPassManager::CanApplyBoosts() {
    PENDING("the season pass never boosts");
    return false;
}
float RoyalPassManager::GetBoost(SeasonQuestRewardType) {
    return 1;
}
std::string RoyalPassManager::BoostText(SeasonQuestRewardType type) {
    const float boost = GetBoost(type);
    // Rounded, not cut off: 1.15 as a float lies just below, and cutting would turn 15 into 14.
    return type == SeasonQuestRewardType::StorageBoost
               ? engine::FormatText("x{0:0.0}", boost)
               : engine::FormatText("+{0}%", std::lround((boost - 1) * 100));
}
bool RoyalPassManager::IsGoldPassActive() {
    return false;
}

float Boosts::Of(SeasonQuestRewardType type) {
    return RoyalPassManager::CanApplyBoosts() ? RoyalPassManager::GetBoost(type) : 1;
}
std::string Boosts::Text(SeasonQuestRewardType type) {
    return RoyalPassManager::BoostText(type);
}
bool Boosts::AreShown() {
    return RoyalPassManager::IsGoldPassActive();
}

} // namespace game
