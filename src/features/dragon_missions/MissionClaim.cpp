// The end of a mission: what it gave, and what the player has reached with it.
#include "features/dragon_missions/DragonMissionsManager.h"

#include "data/Globals.h"
#include "engine/base/Log.h"
#include "features/dragon_missions/DragonMissionEvents.h"
#include "features/dragon_missions/MissionBoxes.h"
#include "framework/events/SystemEventManager.h"
#include "save/engine/VGSaveLoad.h"

#include <algorithm>

namespace game {

using Manager = DragonMissionsManager;

// Longer missions bring one more often.
static void RollForBonusChest(std::vector<SaveData_DragonMissionReward>& things,
                              const SaveData_DragonMissionInstance& mission, const DragonMission& kind) {
    // The modified duration counts, with mastery level and supercharge taken in, and not the plain
    // one from the tables.
    const auto seconds = float(Manager::GetModifiedDurationSeconds(
        kind, Manager::GetMasteryLevelOf(mission, kind), mission.DidSupercharge));
    // With a multiplier of 0.1 and a base time of 3600, a mission of 7200 seconds gets 0.1 * 2 =
    // 0.2. The casts keep the fraction that a division of whole numbers would drop.
    const float chance = kind.BonusChestChanceMultiplier * (seconds / float(kind.BonusChestBaseTimeS));
    const std::vector<std::string>& chests = DragonMissionTables::Get().bonusChests;
    // The test for an empty list comes first, so no element is asked of a list that has none.
    if (!chests.empty() && Globals::Chance(chance)) things.push_back({Globals::RandomElement(chests), 1, 0});
}

// True when there are more of them.
static bool AwardBadges(Manager::Progression& progression, const DragonMission& kind) {
    // The level's index, found from its address. This works because GetCurrentMasteryLevel returns
    // a reference into kind.Levels; with a copy the difference would mean nothing.
    const int earned = int(&Manager::GetCurrentMasteryLevel(kind) - kind.Levels.data());
    const int more = earned - progression.EarnedMasteryBadges;
    // Just the difference is added: at index 3 with 1 badge counted before, 2 more are given. The
    // count never goes down here.
    if (progression.DidGrantFinalMasteryReward || more <= 0) return false;
    progression.EarnedMasteryBadges = earned;
    Manager::Saved.NumBadges += more;
    return true;
}

// Has to run after AwardBadges, since it lowers the score the level is read from. With a last
// level at 100 and a score of 112, 12 points stay and count towards the repeated prizes.
static bool GiveGrandPrize(Manager::Progression& progression, const DragonMission& kind) {
    if (progression.DidGrantFinalMasteryReward || !Manager::HasMasteredMission(kind)) return false;
    if (!kind.GrandPrize.empty()) GiveMissionRewards({{kind.GrandPrize, kind.GrandPrizeQuantity, 0}});
    progression.MasteryScore -= kind.Levels.back().MinMasteryScore;
    return progression.DidGrantFinalMasteryReward = true;
}

// Every so many further points are worth one more prize.
static void GivePrizesAgain(Manager::Progression& progression, const DragonMission& kind,
                            const std::vector<SaveData_DragonMissionReward>& prize) {
    constexpr int k_most = 5; // the other points wait for the next time
    for (int i = 0; i < k_most && progression.MasteryScore >= kind.GrindableRewardMasteryPoints; ++i) {
        // The prize is given before its points are taken, so a prize that can't be given costs
        // nothing.
        if (!GiveMissionRewards(prize)) return; // there is none any more: the points wait for another
        progression.MasteryScore -= kind.GrindableRewardMasteryPoints;
    }
    if (progression.MasteryScore >= kind.GrindableRewardMasteryPoints)
        engine::Log::Warning("Too many iterations granting multiple grindable rewards! Something is wrong");
}

bool Manager::TryCompleteDragonMission(const std::string& missionId) {
    const Instance* running = GetActiveMission(missionId);
    const DragonMission* kind = DragonMissionTables::Get().missions.Find(missionId);
    if (!running || !kind || GetSecondsRemaining(*running) > 0) return false;
    // A copy, because the erase below destroys what running points to, while the mission is still
    // needed for the event at the end.
    const Instance mission = *running; // it goes
    Progression& progression = GetOrCreateMissionProgression(missionId);
    bool hasMoreBadges = false, isMastered = false;
    const bool isClaimed = VGSaveLoad::InOneStep([&] {
        std::vector<Reward> things = MissionBoxes(mission).Taken();
        // Points go into the score before badges and prizes are worked out from it, and then leave
        // the list, so that GiveMissionRewards gets just the real things.
        for (const Reward& reward : things)
            if (IsMasteryPoint(reward)) progression.MasteryScore += reward.Quantity;
        std::erase_if(things, IsMasteryPoint);
        RollForBonusChest(things, mission, *kind);

        hasMoreBadges = AwardBadges(progression, *kind);
        isMastered = GiveGrandPrize(progression, *kind);
        // The claim that masters the mission gives the grand prize alone. Points left over wait
        // for a later claim.
        if (!isMastered && progression.DidGrantFinalMasteryReward)
            GivePrizesAgain(progression, *kind, mission.GrindableRewards);
        if (!things.empty()) GiveMissionRewards(things);
        std::erase_if(Saved.ActiveMissions,
                      [&](const Instance& other) { return other.MissionId == missionId; });
        MarkFTUEStateComplete(FTUE::CompleteMission);
        return true;
    });
    if (!isClaimed) return false;
    // Events are sent after the step has succeeded, so a claim that failed reports nothing.
    if (hasMoreBadges) {
        SystemEventManager::Instance().RaiseEvent(SystemEventType::DragonMissionsMasteryBadgeEarned);
        if (const DragonMissionWorld* world = DragonMissionTables::Get().worlds.Find(kind->WorldId))
            DragonMissionEvents::SendWorldFunnel("progress", *world);
        DragonMissionEvents::SendMasteryStats();
    }
    if (isMastered)
        DragonMissionEvents::SendMissionReward(mission, "mastery_reward",
                                               {kind->GrandPrize, kind->GrandPrizeQuantity, 0});
    UpdateDragonsInCamp();
    return true;
}

} // namespace game
