#pragma once

#include "features/season_pass/SeasonData.h"

namespace game {

// The season pass: when a season runs, what it boosts, and the gold pass.
class RoyalPassManager {
public:
    static void Update(); // while the player is somewhere

    static bool IsSeasonRunning();   // quests count
    static bool IsSeasonVisible();   // to players who know Zazo already
    static bool IsFeatureUnlocked(); // for good, once the camp has had the dragon power for it
    static bool TryUnlockFeature();

    static bool CanApplyBoosts(); // while a season runs that the player has unlocked
    static int GetBoostMultiplier(SeasonQuestRewardType type); // percent
    static float GetBoost(SeasonQuestRewardType type);         // the factor: 1.25 for 25 percent
    static bool IsGoldPassActive();

    // For what is left of the active quest; -1 without one.
    static int GetActiveQuestFastFinishCost();
    static int CalculateDiscount(float progress, float maxDiscount, int cost);
    static bool FastFinishActiveQuest();

    // Part of the step that stores it. False when no season runs, or the player has it already: then it
    // waits.
    static bool UpgradeToGold();
    static void WelcomeGoldPass(); // bought or given, once that is stored
    static void BuyGoldPass();
    static std::string GoldPassPrice();
};

} // namespace game
