#include "save/records/features/SaveData_RoyalPassBeaconProgress.h"

#include "save/engine/VGSaveLoad.h"

namespace game {

void SaveData_RoyalPassBeaconProgress::ClaimFreeRewardAtLevel(int questId, int level) {
    _claimedFreeRewards.Set(questId, level);
    VGSaveLoad::Save(*this);
}
void SaveData_RoyalPassBeaconProgress::ClaimRoyalRewardAtLevel(int questId, int level) {
    _claimedGoldRewards.Set(questId, level);
    VGSaveLoad::Save(*this);
}
void SaveData_RoyalPassBeaconProgress::ResetRewardLevels() {
    _claimedFreeRewards.Clear();
    _claimedGoldRewards.Clear();
    VGSaveLoad::Save(*this);
}

} // namespace game
