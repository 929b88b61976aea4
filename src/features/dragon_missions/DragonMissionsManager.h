#pragma once

#include "features/dragon_missions/DragonForHire.h"
#include "features/dragon_missions/DragonMissionTables.h"
#include "save/records/features/SaveData_DragonMissions.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace game {

enum class CurrencyID : int;
enum class EnumEconSpendType : int;
enum class RarityID : int;
class DrawnObject;

// Whom and what the player chose for a mission.
struct DragonMissionParams {
    std::string MissionId;
    std::map<int, std::uint64_t> AssignedDragons; // by their place
    std::map<int, DragonForHire> HiredDragons;
    std::vector<std::string> BoostersUsed; // one may stand there twice
};

// Missions on islands of their own, to which the player sends dragons. They are away for a while and bring
// boxes home. The stronger they are, the more of these are free. Mastery points in the boxes make a mission
// longer and richer, and open further worlds.
//
// A mission runs once at a time, so its id is enough to name the one that runs.
class DragonMissionsManager {
public:
    using Instance = SaveData_DragonMissionInstance;
    using Reward = SaveData_DragonMissionReward;
    using Progression = SaveData_DragonMissionProgression;
    using MasteryLevel = DragonMissionMasteryLevelConfig;
    using FTUE = SaveData_DragonMissionFTUE::DragonMissionFTUEState;

    static inline SaveData_DragonMissions Saved;
    static std::int64_t Now(); // Unix seconds

    // --- The feature ---

    static void Init(); // reads the tables
    static bool IsFeatureEnabled();
    static bool IsFeatureUnlocked(); // for good, once the camp has had the dragon power for it
    static int GetUnlockDP();
    static void OnEnterCamp();
    static bool AreAssetBundlesLoaded();
    static void OpenWorldMap();
    static std::string GetActiveDMScreen(); // the name of the open screen, for statistics

    // The first steps, which are explained. Who is ahead of them skips some.
    static bool IsFTUEActive();
    static bool IsFTUEStepActive(FTUE step);
    static void MarkFTUEStateComplete(FTUE step);

    // --- Who is away ---

    static bool IsDragonAvailable(std::uint64_t guid);
    static void UpdateDragonsInCamp(); // who is away leaves, who is back shows again

    // --- Missions that run, or wait to be claimed ---

    static Instance* GetActiveMission(const std::string& missionId); // or null
    static bool AtMaxActiveMissions();
    static std::int64_t GetLastMissionStartTime() { return Saved.LastMissionStartTime; }

    // Seconds. A mission without time left can be claimed.
    static std::int64_t GetModifiedDurationSeconds(const DragonMission& mission, const MasteryLevel& level,
                                                   bool supercharged);
    static int GetSuperchargeDurationDeductionPercentage(const DragonMission& mission,
                                                         const MasteryLevel& level);
    static std::int64_t GetSecondsRemaining(const Instance& mission);
    static std::int64_t GetSecondsToClosestMissionComplete(); // -1 when none runs
    static bool HasReadyToClaimMission();
    static int GetGemCostForMissionTimerSkip(const Instance& mission); // 0 while it is explained
    static bool TrySkipMissionTimer(const std::string& missionId);     // says why not
    static void AskToSkipMissionTimer(const std::string& missionId);   // unless it is free

    // --- Starting one ---

    // Marks on the scale of dragon power. Each of the first is worth a free box, the last one saves time.
    static std::vector<int> GetSuccessMeterValues(const DragonMission& mission, const MasteryLevel& level);
    static int GetSuccessMeterMaxDP(const DragonMission& mission, const MasteryLevel& level);
    static int GetSuccessMeterTier(const DragonMission& mission, const MasteryLevel& level, int dragonPower);
    static int GetSuperchargeMinDP(const DragonMission& mission, const MasteryLevel& level);
    static int GetBoosterPower(const std::string& boosterId, const DragonMission& mission,
                               const MasteryLevel& level);
    static int GetDragonPower(const DragonMissionParams& chosen);

    static bool DoDragonsSatisfyMissionRequirements(const DragonMissionParams& chosen);
    // All that was paid, who leaves and what they will find are stored in one step, or nothing changes.
    static bool TryStartDragonMission(const DragonMissionParams& chosen);

    static void OfferEnergy(); // unless there is enough

    static int GetBoosterInventoryCount(const std::string& boosterId);
    static bool BuyBooster(const std::string& boosterId); // false: not enough gems

    // --- Rewards ---

    static RarityID GetRarityForMissionReward(const Reward& reward, const DragonMission& mission);
    static int GetModifiedLootAmount(int quantity, const DragonMission& mission);
    static int GetUnmodifiedLootAmount(const Reward& reward, const DragonMission& mission);
    static std::string GetGrindableRewardToShow(const DragonMission& mission);
    static bool IsMasteryPoint(const Reward& reward);
    // False: it isn't over yet. What the boxes gave waits in the camp.
    static bool TryCompleteDragonMission(const std::string& missionId);

    // --- Mastery: points, the scrolls that they earn, and the worlds that open for them ---

    static Progression& GetOrCreateMissionProgression(const std::string& missionId);
    static const MasteryLevel& GetCurrentMasteryLevel(const DragonMission& mission);
    // As it was when the mission began.
    static const MasteryLevel& GetMasteryLevelOf(const Instance& mission, const DragonMission& kind);
    static bool HasMasteredMission(const DragonMission& mission);
    static bool IsCloseToMasteringAnyMission();

    static int GetEarnedMasteryBadgesForWorld(const DragonMissionWorld& world);
    static int GetMaximumBadgesForWorld(const DragonMissionWorld& world);
    static bool HasMasteredWorld(const DragonMissionWorld& world);
    static bool IsWorldUnlocked(const DragonMissionWorld& world);
    static bool IsWorldNextToBeUnlocked(const DragonMissionWorld& world);
    static bool ShouldBadgeWorld(const DragonMissionWorld& world);        // open, and never visited
    static bool ShouldRevealWorldUnlock(const DragonMissionWorld& world); // open, and the map hasn't shown it
    static void MarkWorldSeen(const DragonMissionWorld& world);
    static void MarkWorldUnlockSeen(const DragonMissionWorld& world);
    static bool HasNewlyUnlockedWorld();

    // --- Helpers of its sources ---

    static void RollRewards(Instance& mission, const DragonMission& kind, int freeRewards, int& attempts);
    static void ReplaceLostRewards(Instance& mission); // those of kinds that don't exist any more
    static void Charge(CurrencyID currency, EnumEconSpendType type, int amount);
};

} // namespace game
