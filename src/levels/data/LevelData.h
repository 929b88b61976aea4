#pragma once

#include "data/Range.h"
#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/base/OrderedMap.h"
#include "levels/challenge/ChallengeLevelData.h"
#include "levels/fog/FogGroupID.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace game {

class ExcelRowData;
class Goal;
enum class GoalChainID : int;
struct SaveData_LevelStats;

ENUM(EventTypeID, int, NONE = 0, Type1_ResourceCollection, Type2_ScorePuzzle, DragonHouse)

ENUM(Data_Levels, int, Level_ID, Ver, Chain__, Energy_Cost, Event_Type, Challenge_, Is_a_Home_Area,
     Starts_Visible, Test_, Secret_, Don_t_Save_, Start_X, Start_Y, Zoom_16x9, Zoom_4x3,
     Level_Completion__Prefab_Needed, Level_Completion__Prefab_Count, Level_Complete_Sound_Index, Music,
     Level_Unlocks, Level_Unlocks_Challenge_AB, Zomblin_Tower_ID, Enemy_Scenario_ID, Shop_Tags,
     Level_Start_Tip, Tome_Tip, Show_Arrow_on_Tome_Tip, Goal_Reward_Prefab, Level_Loot_Prefix, v1_Reward,
     v1_Dupe_Cost, v1_Mins, v1_Secs, Challenge_Reward_1, Reward_Dupe_Cost_Gems_1, Challenge_Reward_2,
     Reward_Dupe_Cost_Gems_2, Challenge_Reward_3, Reward_Dupe_Cost_Gems_3, Timed_Chest_Prefix, Max_Free_Loot,
     Basic_Reward_Egg, Rare_Reward_Egg, Free_Coin_1, Free_Coin_Count_Range, Free_Reward_Chance_1,
     Free_Reward_Chance_2, Premium_Loot, Premium_Loot_Chance, Disable_Creation_Loot_, Elite_Reward__Egg_Nest,
     Exalted_Reward__Egg_Nest, Wind_Loot, Wind_Loot_Speed_Range, Wind_Loot_Spawn_Delay_Range_Seconds,
     Wind_Loot_Count_per_Wave_Range, Wind_Loot_Wave_Delay_Range_Seconds, Good_Mins, Good_Secs, Great_Mins,
     Great_Secs, Epic_Mins, Epic_Secs, Challenge_Secs_Inc, Good_Score, Great_Score, Epic_Score,
     Progress_Reward_1, Key___Banner, Key___Map_Name_Override, Little_Room_)

// What the wind carries over a level.
struct WindLootData {
    std::string LootTableID;
    RangeF SpeedRange, SpawnDelayRange, WaveDelayRange; // seconds
    RangeI CountPerWaveRange;
};

// One level, camp or event level: what the table says of it, and how often the player won it.
struct LevelData {
    // Tuning values from the globals table.
    static inline float k_goodTimeMultForDefaultBestTime = 0;
    static inline std::string k_levelProgressReward2, k_levelProgressReward3;
    static inline int k_baseWinsToReward1 = 0, k_baseWinsToReward2 = 0, k_baseWinsToReward3 = 0;
    static inline int k_winRequirementIncrement = 0;
    static inline RangeI k_countRangePerNormalFreeItem;
    static inline float k_chanceOfFreeEggChest = 0;
    static inline float k_chanceOfFreeEggVaultInsteadOfChest = 0;

    LevelData() = default;
    explicit LevelData(const ExcelRowData& row); // faults are reported, and leave the default

    std::string LevelID;
    int MapVersion = 0;           // saves of another one can't be used
    std::string LevelChainNumber; // stands for "{#}" in its names
    int EnergyCost = 0;
    EventTypeID EventType = EventTypeID::NONE;
    bool IsChallenge = false;
    bool IsAHomeArea = false;
    bool StartsVisible = false; // on the world map, before it is unlocked
    bool IsTest = false;
    bool IsSecret = false;
    bool Saves = true;

    std::optional<engine::Vec3> StartCameraVars; // x, y and zoom
    float StartZoom4x3Override = 0;              // 0 is none
    static constexpr float StartZoomMultiplierIf4x3 = 1.267f;
    int MusicTrackIndex = 0;     // 1: music for a tense level
    std::string LevelStartTipID; // the tip that opens with the level
    std::string TomeTipID;       // the one of the level's sign
    bool ShowArrowOnTomeTip = false;

    std::string LevelCompletion_PrefabName; // enough living objects of this kind win the level
    int LevelCompletion_PrefabAmount = 0;
    int LevelCompleteSoundIndex = 1;                                      // to 5
    float TimeTarget_Good = 0, TimeTarget_Great = 0, TimeTarget_Epic = 0; // seconds
    int ScoreTarget_Good = 0, ScoreTarget_Great = 0, ScoreTarget_Epic = 0;

    std::string ZomblinTowerID, EnemyScenarioID;
    std::vector<std::string> ShopTags;
    std::string LevelLootPrefix; // "Meadow_" makes "Meadow_Chest" this level's loot table "Chest"
    bool CreationLootDisabled = false;
    bool HasLittleRoom = false; // how to use it is the question of the level
    std::optional<WindLootData> WindLoot;
    std::vector<ChallengeLevelData> ChallengeData; // three stages, or none
    float ChallengeTimeLimitSecondsPurchase = 60;

    // What the player takes home after a win; null or empty: nothing of that kind.
    std::string GoalRewardPrefab;       // comes down for each star goal
    std::string LevelProgressReward1;   // for the first few wins
    std::string RewardPrefabNameEarned; // by progress, at the last win
    std::vector<std::string> TimedChests_BasicSize, TimedChests_BigSize;
    int MaxFreeLoot = 0;
    MatchObjectDefinition *FreeRewardEgg = nullptr, *RareRewardEgg = nullptr;
    MatchObjectDefinition *EliteReward_Nest = nullptr, *ExaltedReward_Nest = nullptr;
    MatchObjectDefinition* FreeCoin1 = nullptr;
    RangeI FreeCoin_CountRange;
    MatchObjectDefinition *FreeReward_Chance1 = nullptr, *FreeReward_Chance2 = nullptr;
    MatchObjectDefinition* PremiumReward = nullptr;
    float PremiumRewardChance = 0;

    // The ways on the world map.
    std::vector<LevelData*> Children, Parents; // that this one unlocks; that unlock it
    void PostLoadProcess();                    // finds them, once all levels are there

    // --- What the player achieved, over all tries ---

    int TimesWon = 0, TimesLost = 0;
    int MaxStarsAchieved = 0, HighScore = 0;
    float BestTime = 0; // seconds; 0: none yet
    int TimesWonSinceLastReward = 0, NumProgressRewardsCollected = 0;
    int TimesExitedWithoutEnd = 0; // since it last ended; each makes the next visit dearer
    bool EverCompleted() const { return TimesWon > 0; }
    SaveData_LevelStats GetSaveDataObject() const;
    void InitWithSaveFileData(const SaveData_LevelStats& saved);

    int ChallengeStars() const; // one for each stage
    int CombinedStarTotal() const { return MaxStarsAchieved + (IsChallenge ? ChallengeStars() : 0); }
    int DisplayStars() const;                           // on the world map
    int StarsOnMap() const;                             // that it may come to; a race's are its stages
    const ChallengeLevelData* GetChallengeData() const; // of the stage that comes next, or null

    // Every few wins give something. Three rewards take turns, and each round asks for more wins.
    bool HasProgressRewards() const { return !IsAHomeArea && !LevelProgressReward1.empty(); }
    int GetTotalWinsNeededForThisProgressReward() const;
    int GetWinsNeededForNextReward() const;
    std::string GetProgressRewardPrefabName() const;
    float GetProgressPercentToProgressReward() const; // 1 is all

    // --- Kinds ---

    bool IsEventLevel() const {
        return EventType == EventTypeID::Type1_ResourceCollection ||
               EventType == EventTypeID::Type2_ScorePuzzle;
    }
    bool IsDragonHouseLevel() const { return EventType == EventTypeID::DragonHouse; }
    bool IsALevel() const { return !IsAHomeArea; }
    bool HasWinCondition() const { return !LevelCompletion_PrefabName.empty(); }
    bool HasPickAndChooseRewards() const { return FreeRewardEgg && FreeReward_Chance1; }

    std::string LevelBanner() const;
    std::string NameOnMap() const;
    MatchObjectDefinition* GetRandomEggRewardDef() const; // or null
    void PlayLevelCompleteSound() const;

    // --- Goals: the goal table adds them, and GoalManager owns them ---

    using Goals = std::vector<Goal*>;
    engine::OrderedMap<std::string, Goal*> AllGoalsIDMap; // by their local ids
    Goals ActiveStarGoals;                                // those that are shown and advance now
    std::map<GoalChainID, Goals> ChainGoals;              // of camps and event levels
    engine::OrderedMap<FogGroupID, Goal*> FogGoals;

    bool SupportsChainGoals() const { return IsAHomeArea || EventType != EventTypeID::NONE; }
    void AddGoal(Goal& goal); // one that can't belong here is reported
    // In camps and event levels: the first open goal of each chain.
    void TryUpdateActiveGoalSetIfChainsExist();
    bool HasUncompletedGoals(GoalChainID chain) const;
    Goals AllStarGoals() const;
    int MaxStars() const;
    int GetNumStarGoalsComplete() const;
    int GoalsCompleteInAllChains() const;
    static int CountCompleteGoalsInList(const Goals& goals);

private:
    void ReadRewards(const ExcelRowData& row);
    void ReadTargets(const ExcelRowData& row);
    std::string Translated(const std::string& term) const;

    std::vector<std::string> m_levelUnlockIDs;
    std::string m_locKey_levelBanner, m_locKey_nameOnMapOverride;
};

} // namespace game
