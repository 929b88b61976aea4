#pragma once

#include "save/records/features/SaveData_DailyPass.h"

namespace game {

struct PremiumCurrencyPackDefinition;

// Gems for every day of some weeks, bought at once. They are collected day by day; days on which the player
// doesn't come are lost.
class DailyPass {
public:
    // Null: the player has none. One that is used up is still shown.
    static const SaveData_DailyPass* Instance();
    static bool CanBeBought() { return !IsRunning(); }
    static void AskToBuy(const PremiumCurrencyPackDefinition& pack);

    static bool HasGemsToCollectToday();
    static bool TryGiveTodaysGems(); // part of the step that stores them
    static void Collect();           // today's gems, and shows them
    static void ShowCollected();

    // Bought again, or as a gift, it goes on for longer.
    static void AddDays(const PremiumCurrencyPackDefinition& pack);
    static bool CreditGift(); // 30 days; false when the shop has no such pass

private:
    static bool IsRunning();
};

} // namespace game
