#pragma once

#include "beings/dragons/DragonMissionDragonAttribute.h"
#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

class MatchObjectDefinition;

// One of a mission's levels. The player climbs them with mastery points; the last one means that he has
// mastered it.
struct DragonMissionMasteryLevelConfig {
    std::string ID;
    int MinMasteryScore = 0;
    std::int64_t DurationSeconds = 0;
    float MasteryScaleFactor = 1;                          // of the power that its marks ask for
    std::vector<DragonMissionDragonAttribute> DragonSlots; // what each dragon must have
    std::string Difficulty;
    float SuperchargedTimeReductionPercentage = 0; // a share
    int MaxRewardsAvailable = 0;
};

struct DragonMission {
    std::string MissionId, WorldId;
    std::string NameLocKey, DescriptionLocKey;
    int EnergyCost = 0;
    std::vector<DragonMissionMasteryLevelConfig> Levels; // never empty
    std::string GrandPrize;                              // once, for mastering it
    int GrandPrizeQuantity = 0;
    std::string GrindableReward; // for every so many points after that: an object or a loot table
    int GrindableRewardQuantity = 0, GrindableRewardMasteryPoints = 1;
    std::string GrindableRewardImageOverride; // an object in its place in pictures; may be empty
    std::string GrindableBasicLootTable;      // in place of the rewards' table, once it is mastered
    float BonusChestChanceMultiplier = 0;
    std::int64_t BonusChestBaseTimeS = 1;    // at which the chance is the multiplier
    std::vector<int> SuccessMeterTierValues; // dragon power; each reached one gives a free reward
    int SuperchargeBaseValue = 0;
    std::string RewardsLootTable;
    float LootScalingFactor = 0, GrindableLootDiscountFactor = 0;
    float UncommonChance = 0, RareChance = 0; // entries with less are as rare
    int MinUncommonRewards = 0;

    const DragonMissionMasteryLevelConfig* FindLevel(const std::string& id) const; // or null
    int Badges() const { return int(Levels.size()) - 1; }                          // that it can give
};

struct DragonMissionWorld {
    std::string WorldId;
    std::vector<std::string> Missions;
    int UnlockBadges = 0;
    std::string Prefab; // its island
    std::string NameLocKey, EnvironmentId;
};

ENUM(DragonMissionBoosterType, int, Success = 0, Mastery)

struct DragonMissionBooster {
    std::string BoosterId;
    DragonMissionBoosterType BoosterType = DragonMissionBoosterType::Success;
    std::string Prefab, SizeLocKey;
    float Percentage = 0; // of the highest mark: a share
    int GemCost = 0;
};

struct DragonForHireConfig {
    float DPContributionPercentage = 0; // of the highest mark: a share
    float AttributeGemCostPerDP = 1;    // factor of the price, when an element is asked for
};

// Templates behind and around the screens of a world.
struct DragonMissionEnvironmentConfig {
    std::string EnvironmentId, BackgroundImage;
    std::vector<std::string> TopElements, LeftElements, RightElements, BottomElements;
};

// What the tables say of the missions, in their order. What doesn't fit is reported and left out.
struct DragonMissionTables {
    static constexpr int k_mostRewards = 10; // as many boxes has the screen

    static const DragonMissionTables& Get() { return s_tables; }
    static void Load();

    engine::OrderedMap<std::string, DragonMissionWorld> worlds;
    engine::OrderedMap<std::string, DragonMission> missions;
    engine::OrderedMap<std::string, DragonMissionBooster> boosters;
    engine::OrderedMap<std::string, DragonMissionEnvironmentConfig> environments;
    std::vector<DragonForHireConfig> dragonsForHire;
    std::vector<std::string> bonusChests;

private:
    void ReadMissions();
    void ReadWorlds();
    void ReadBoosters();
    void ReadTheRest();

    static DragonMissionTables s_tables;
};

} // namespace game
