#pragma once

#include "config/ExperimentData.h"
#include "engine/base/OrderedMap.h"

#include <string>
#include <vector>

namespace game {

class DrawnObject;

// What lies in a den's chest. The better one costs gems.
struct VGDenChestContent {
    std::string RewardPrefabName;
    int RewardAmount = 0;
    int RandomPremiumEggCount = 0, RandomChainItemCount = 0;
    int GemCost = 0;
    FIELDS(VGDenChestContent, RewardPrefabName, RewardAmount, RandomPremiumEggCount, RandomChainItemCount,
           GemCost)
};
struct VGDenChestRandomChainItem {
    std::string ChainID;
    std::vector<std::string> PossibleItems; // one for each threshold
    FIELDS(VGDenChestRandomChainItem, ChainID, PossibleItems)
};
struct DenChestData {
    std::vector<int> randomChainItemThresholds; // levels that the player has discovered
    std::vector<VGDenChestRandomChainItem> randomChainItems;
    std::vector<VGDenChestContent> denChestContents, premiumDenChestContents; // by level, from 1
    engine::OrderedMap<int, int> premiumEggWeightMap; // weights of an egg by how many the player has
    FIELDS(DenChestData, randomChainItemThresholds, randomChainItems, denChestContents,
           premiumDenChestContents, premiumEggWeightMap)
};
struct DenChestSetup {
    DenChestData den_chest_setup_data;
    FIELDS(DenChestSetup, den_chest_setup_data)
};
inline const ExperimentData<DenChestSetup> k_denChestSetup("hc_dens");

class DenChestRewardSystem {
public:
    // Puts the chest that the player may take into his camp, once. Returns its level; 0: there is none.
    static int Claim();

    static const VGDenChestContent* GetChestContents(int level, bool isPremium); // null: unknown
    // Opens one in the camp, for gems if it is the better one. Its things come in a bubble in its place.
    static bool Open(DrawnObject& chest, int level, bool isPremium);

    static std::vector<std::string> DrawRandomItems(int count); // by what the player has discovered
    static std::vector<std::string> DrawRandomEggs(int count);  // favours those of which he has few
};

} // namespace game
