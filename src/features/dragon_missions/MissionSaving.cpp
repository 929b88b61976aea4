// How the missions are saved, and what of it can't be when they are read again.
#include "engine/base/Log.h"
#include "features/dragon_missions/DragonMissionsManager.h"
#include "levels/Goods.h"
#include "save/engine/PlayerFile.h"

#include <algorithm>

namespace game {

using FTUE = DragonMissionsManager::FTUE;

// Brings a number back into 0 to most and reports it: with at most 100, -5 becomes 0 and 250
// becomes 100. Numbers within the range pass without a word.
static void Limit(int& number, int most) {
    if (number >= 0 && number <= most) return;
    engine::Log::Error("The save of the dragon missions has " + std::to_string(number) + ", and at most " +
                       std::to_string(most) + " can be");
    number = std::clamp(number, 0, most);
}

// Each box is opened once.
static void LimitBoxes(std::vector<int>& opened, std::size_t boxes) {
    // Keeps the order of opening. Of 4 boxes, opened as 2, 2, 7, 0, what stays is 2, 0.
    std::vector<int> valid;
    for (const int box : opened)
        if (box >= 0 && std::size_t(box) < boxes && std::ranges::count(valid, box) == 0) valid.push_back(box);
    if (valid.size() < opened.size()) engine::Log::Error("A dragon mission has opened boxes that can't be");
    opened = std::move(valid);
}

// With one damaged number a mission would never end, and its dragons never come home.
static void Restore(const SaveData_DragonMissions& saved) {
    constexpr int k_mostPoints = 1'000'000, k_mostBadges = 100;
    SaveData_DragonMissions& missions = DragonMissionsManager::Saved;
    // Everything is taken over first and then repaired in place, so what isn't touched below stays
    // as it was read.
    missions = saved;
    for (SaveData_DragonMissionInstance& mission : missions.ActiveMissions) {
        mission.StartTimeSeconds = std::max<std::int64_t>(mission.StartTimeSeconds, 0);
        for (auto* rewards : {&mission.FreeRewards, &mission.PremiumRewards, &mission.GrindableRewards})
            for (SaveData_DragonMissionReward& reward : *rewards) Limit(reward.Quantity, Goods::k_mostAtOnce);
        // Slots are numbered across free and premium rewards together; grindable ones have no box.
        LimitBoxes(mission.InProgressRewardScreen.RevealedSlots,
                   mission.FreeRewards.size() + mission.PremiumRewards.size());
        Limit(mission.InProgressRewardScreen.RevealedMasteryPoints, k_mostPoints);
    }
    int badges = 0;
    for (auto& [id, progression] : missions.MissionProgression) {
        Limit(progression.MasteryScore, k_mostPoints);
        Limit(progression.MasteryRollAttempts, k_mostPoints);
        Limit(progression.EarnedMasteryBadges, k_mostBadges);
        badges += progression.EarnedMasteryBadges;
    }
    // Summed after each count was limited, so a damaged one can't blow up the total. The total is
    // only raised to the sum, never lowered.
    missions.NumBadges = std::max(missions.NumBadges, badges);
    for (auto& [id, booster] : missions.BoosterInventory) Limit(booster.InventoryCount, k_mostPoints);
    FTUE& step = missions.FTUEState.FTUEState;
    // An unknown step counts as finished, so that no explanation waits for a step that doesn't
    // exist.
    if (step < FTUE::Locked || step > FTUE::FTUEComplete) step = FTUE::FTUEComplete;
}

// The plus turns the lambda into a plain function pointer, like Restore beside it.
static const PlayerFile s_missionsFile(+[] { return DragonMissionsManager::Saved; }, Restore);

} // namespace game
