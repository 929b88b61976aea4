#include "features/season_pass/SeasonBeaconManager.h"

#include "board/objects/DrawnObjectLists.h"
#include "features/beacons/BeaconMissionManager.h"
#include "save/engine/PlayerFile.h"

#include <algorithm>

namespace game {

using enum FeatureBeaconType;
using Manager = SeasonBeaconManager;

static const PlayerFile s_seasonBeaconFile(Manager::Saved);

bool Manager::IsPlayerInTest() {
    const BeaconPtr beacon = BeaconData::Of(Season);
    return beacon && !beacon->Levels.empty() && BeaconMissionManager::MissionsLoaded(Season);
}
int Manager::BeaconLevel() {
    return BeaconMissionManager::LevelOf(Season);
}
bool Manager::IsMaxLevelReached() {
    return IsPlayerInTest() && BeaconData::Of(Season)->IsLastLevel(BeaconLevel());
}

bool Manager::IsReadyToUpgrade(int moreMissions) {
    if (!IsPlayerInTest() || IsMaxLevelReached()) return false;
    const BeaconPtr beacon = BeaconData::Of(Season);
    const int level = BeaconLevel();
    return BeaconMissionManager::GetProgress(Season).MissionProgressInLevel + moreMissions >=
               beacon->MissionsNeededIn(level) &&
           DrawnObjectLists::GetCampDragonPower() >= beacon->LevelAt(level)->DpThreshold;
}
bool Manager::IsMissionRewardClaimable() {
    return BeaconMissionManager::HasMission(Season) && !BeaconMissionManager::MissionInProgress(Season);
}

static engine::OrderedMap<int, int>& ClaimLevels(bool isGold) {
    return isGold ? Manager::Saved._claimedGoldRewards : Manager::Saved._claimedFreeRewards;
}
void Manager::NoteClaim(bool isGold, int questId) {
    ClaimLevels(isGold).Set(questId, BeaconLevel());
}
int Manager::GetRewardClaimLevel(bool isGold, int questId) {
    return ClaimLevels(isGold).GetOr(questId, -1);
}
int Manager::GetLevelFor(bool isGold, int questId, int highest) {
    return std::clamp(ClaimLevels(isGold).GetOr(questId, BeaconLevel()), 0, std::max(highest, 0));
}

void Manager::SyncSeason(const SaveData_RoyalPassProgress& season) {
    if (Saved.CurrentSeason != season.m_seasonId) {
        Saved.CurrentSeason = season.m_seasonId;
        Saved._claimedFreeRewards.Clear();
        Saved._claimedGoldRewards.Clear();
    }
    for (const bool isGold : {false, true})
        for (const int questId : isGold ? season.m_claimedGoldRewards : season.m_claimedFreeRewards)
            if (GetRewardClaimLevel(isGold, questId) < 0)
                ClaimLevels(isGold).Set(questId, StartingLevelForMigratingUsers);
}

} // namespace game
