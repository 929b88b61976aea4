// What the player has achieved: points in a mission, scrolls for its levels, and the worlds that open for
// these.
#include "features/dragon_missions/DragonMissionsManager.h"

#include "features/dragon_missions/DragonMissionEvents.h"
#include "save/engine/VGSaveLoad.h"

#include <algorithm>

namespace game {

using Manager = DragonMissionsManager;

static const auto& Missions() {
    return DragonMissionTables::Get().missions;
}

// --- Missions ---

Manager::Progression& Manager::GetOrCreateMissionProgression(const std::string& missionId) {
    // Indexing adds an entry for an id that has none, so even a plain query through this method
    // can grow the saved map.
    Progression& progression = Saved.MissionProgression[missionId];
    // Written each time, so that an entry just added carries its own id too.
    progression.MissionId = missionId;
    return progression;
}

// Climbs from the first level while the next one's minimum is reached, so Levels must rise and
// must not be empty. With minima 0, 10 and 30, a score of 12 passes 10, stops before 30 and gives
// the second level. The first level is the answer even if its own minimum isn't reached.
const Manager::MasteryLevel& Manager::GetCurrentMasteryLevel(const DragonMission& mission) {
    const Progression& progression = GetOrCreateMissionProgression(mission.MissionId);
    // From here on the score no longer decides the level: the mastery meter uses it to count
    // towards repeated prizes.
    if (progression.DidGrantFinalMasteryReward) return mission.Levels.back();
    std::size_t reached = 0;
    while (reached + 1 < mission.Levels.size() &&
           mission.Levels[reached + 1].MinMasteryScore <= progression.MasteryScore)
        ++reached;
    return mission.Levels[reached];
}
// The level noted in the mission itself goes first, so points earned since then don't change it.
// The player's present level stands in if the tables don't know the noted one.
const Manager::MasteryLevel& Manager::GetMasteryLevelOf(const Instance& mission, const DragonMission& kind) {
    const MasteryLevel* level = kind.FindLevel(mission.MasteryLevelConfig);
    return level ? *level : GetCurrentMasteryLevel(kind);
}

bool Manager::HasMasteredMission(const DragonMission& mission) {
    return GetCurrentMasteryLevel(mission).ID == mission.Levels.back().ID;
}

// One badge short of the full number counts as close. Saved ids that the tables don't know are
// passed over.
bool Manager::IsCloseToMasteringAnyMission() {
    return std::ranges::any_of(Saved.MissionProgression, [](const auto& entry) {
        const DragonMission* mission = Missions().Find(entry.first);
        return mission && mission->Badges() == entry.second.EarnedMasteryBadges + 1;
    });
}

// --- Worlds ---

int Manager::GetEarnedMasteryBadgesForWorld(const DragonMissionWorld& world) {
    int badges = 0;
    for (const std::string& id : world.Missions)
        badges += GetOrCreateMissionProgression(id).EarnedMasteryBadges;
    return badges;
}
// An id without a mission in the tables adds nothing here.
int Manager::GetMaximumBadgesForWorld(const DragonMissionWorld& world) {
    int badges = 0;
    for (const std::string& id : world.Missions)
        if (const DragonMission* mission = Missions().Find(id)) badges += mission->Badges();
    return badges;
}
bool Manager::HasMasteredWorld(const DragonMissionWorld& world) {
    // One unknown mission is enough for a no, while a world without missions gives a yes, as
    // all_of holds for an empty list.
    return std::ranges::all_of(world.Missions, [](const std::string& id) {
        const DragonMission* mission = Missions().Find(id);
        return mission && HasMasteredMission(*mission);
    });
}

bool Manager::IsWorldUnlocked(const DragonMissionWorld& world) {
    // The badges are the player's total, not those of this world. The check for an empty list has
    // to stand here because all_of would accept it.
    return !world.Missions.empty() && Saved.NumBadges >= world.UnlockBadges &&
           std::ranges::all_of(world.Missions, [](const std::string& id) { return Missions().Contains(id); });
}
// Just the first locked world in the order of the table qualifies; once all are unlocked, the
// answer is no for each of them.
bool Manager::IsWorldNextToBeUnlocked(const DragonMissionWorld& world) {
    for (const auto& [id, first] : DragonMissionTables::Get().worlds)
        if (!IsWorldUnlocked(first)) return id == world.WorldId;
    return false;
}

static bool Contains(const std::vector<std::string>& worlds, const DragonMissionWorld& world) {
    return std::ranges::count(worlds, world.WorldId) > 0;
}
// UnlockedWorlds holds the worlds that MarkWorldSeen has noted; whether a world is open is worked
// out anew by IsWorldUnlocked. WorldsSeenUnlock is kept apart from it, so the badge and the reveal
// can end at different times.
bool Manager::ShouldBadgeWorld(const DragonMissionWorld& world) {
    return IsWorldUnlocked(world) && !Contains(Saved.UnlockedWorlds, world);
}
bool Manager::ShouldRevealWorldUnlock(const DragonMissionWorld& world) {
    return IsWorldUnlocked(world) && !Contains(Saved.WorldsSeenUnlock, world);
}
void Manager::MarkWorldSeen(const DragonMissionWorld& world) {
    // Keeps the list free of duplicates and lets the funnel event go out once for a world.
    if (Contains(Saved.UnlockedWorlds, world)) return;
    Saved.UnlockedWorlds.push_back(world.WorldId);
    VGSaveLoad::SavePlayerData();
    DragonMissionEvents::SendWorldFunnel("unlock", world);
}
void Manager::MarkWorldUnlockSeen(const DragonMissionWorld& world) {
    if (Contains(Saved.WorldsSeenUnlock, world)) return;
    Saved.WorldsSeenUnlock.push_back(world.WorldId);
    VGSaveLoad::SavePlayerData();
}
bool Manager::HasNewlyUnlockedWorld() {
    return std::ranges::any_of(DragonMissionTables::Get().worlds,
                               [](const auto& entry) { return ShouldBadgeWorld(entry.second); });
}

} // namespace game
