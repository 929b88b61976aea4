#pragma once

#include "engine/base/News.h"
#include "features/beacons/BeaconData.h"
#include "save/records/features/SaveData_BeaconMissionProgress.h"

namespace game {

class DrawnObject;

// Beacons with levels give missions. Each earns a gift, and enough of them let the beacon grow.
//
// The season's beacon has missions of its own; all others share those of the event beacon.
class BeaconMissionManager {
public:
    static inline SaveData_BeaconMissionProgress Saved;

    static SaveData_BeaconLevelProgress& GetProgress(FeatureBeaconType type);
    static int LevelOf(FeatureBeaconType type); // 0 for beacons without levels

    // --- Missions ---

    static bool MissionsLoaded(FeatureBeaconType type = FeatureBeaconType::GrindingEvent); // there are any
    // The one that the beacon works on. A new one is drawn when there is none; null without missions.
    static SaveData_BeaconMission* GetMission(FeatureBeaconType type);
    static bool HasMission(FeatureBeaconType type);
    static bool MissionInProgress(FeatureBeaconType type); // there is one, and something is left to do
    // While the task goes on, the listeners must neither add nor end missions.
    static engine::News<FeatureBeaconType, DrawnObject&, int>& TaskAdvanced();

    // Living objects in the camp that a task would take, and taking as many as it needs.
    static std::vector<DrawnObject*> AvailableInCamp(const SaveData_BeaconMissionTask& task);
    static bool Give(FeatureBeaconType type, std::size_t task);

    // --- What they bring. Each gives, and stores, once ---

    struct Reward {
        std::string kind;
        int count = 1;
    };
    static Reward RewardOf(FeatureBeaconType type); // of the mission; after many on one day a consolation
    static bool ClaimReward(FeatureBeaconType type);
    static bool SkipForGems(FeatureBeaconType type);     // another mission comes
    static void EndMission(FeatureBeaconType type);      // without a reward. Part of a step that stores it
    static int CompletePrice(FeatureBeaconType type);    // gems for what is left to do
    static bool CompleteForGems(FeatureBeaconType type); // pays for it, and claims the reward

    static bool IsUpgradeReady(FeatureBeaconType type);
    static bool Upgrade(FeatureBeaconType type);
    static engine::News<FeatureBeaconType>& Upgraded();

    // What an event's prize is at the beacon's level, or so many levels above.
    using RewardPerLevel = std::vector<engine::OrderedMap<std::string, int>>;
    static Reward GetFeatureReward(const RewardPerLevel& perLevel, const std::string& otherwise,
                                   FeatureBeaconType type, int levelOffset);

private:
    static int& RewardsClaimedToday(FeatureBeaconType type);
    static bool GiveReward(FeatureBeaconType type, const std::function<bool()>& claim);
};

} // namespace game
