#pragma once

#include "save/records/features/SaveData_DragonShrine.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

class DrawnObject;

// Wishes fill a track of nine gifts. The shrine's chest brings those that were reached, and one more when it
// is all of them; then the track begins anew. Each chest lets the shrine grow, for better gifts.
//
// The feature is off: only the developers' menu makes wishes.
class DragonShrineManager {
public:
    static inline bool DragonShrineFeatureEnabled = false;
    static constexpr int DRAGON_SHRINE_UNLOCK_DP = 75;   // dragon power
    static constexpr int DRAGON_SHRINE_CHEST_COST = 250; // gems
    static constexpr int DRAGON_SHRINE_REWARD_COUNT = 9;
    static constexpr int DRAGON_SHRINE_TIER_COUNT = 6;

    static inline SaveData_DragonShrine Saved;

    struct RewardProgress {
        int Level = 0;                        // gifts that were reached
        int Progress = 0, WishesRequired = 0; // on the way to the next
    };
    static RewardProgress GetDragonShrineProgress(int wishes);

    using Rewards = std::vector<SaveData_RewardCount>; // the last one is for all of them
    static const Rewards& CurrentRewardList();
    static const Rewards& PreviewRewardList(); // once it has grown
    static std::string CurrentDragonShrineChestID();

    static void AddWishes(int amount);
    static void MarkWishesSeen();

    // A full track waits for a day. Then it begins anew, without its gifts.
    static bool IsWaitingForChestToExpire();
    static std::int64_t SecondsUntilChestExpires();
    static void ExpireIfDue();

    // The chest, or null when it can't be had now.
    static DrawnObject* RewardDragonShrineChest();

    static bool IsMaxTier();
    static bool IsUpgradeAvailable();             // enough chests were opened
    static int DragonPowerRequiredForNextLevel(); // 0 at the highest
    static bool ReachedDragonPowerForNextLevel();
    static bool UpgradeDragonShrine();
};

} // namespace game
