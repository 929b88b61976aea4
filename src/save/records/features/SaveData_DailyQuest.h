#pragma once

#include "engine/base/Fields.h"

#include <cstdint>
#include <string>

namespace game {

// The ship that asks for something every day.
struct SaveData_DailyQuest {
    int numOfTimesPlayerEnteredCamp = 0, numOfQuestsCompleted = 0;
    bool isEnabled = false; // the ship has arrived
    bool hasFeature = false, playerHasLookedAtQuest = false;
    std::int64_t lastRefreshTime = 0; // a file time
    std::string previousQuestId;

    bool hasActiveQuest = false; // else the next ones mean nothing
    std::string questId, questTextKey;
    std::string requestedItemId;
    int requestedItemCount = 0, collectedItemCount = 0;
    std::string rewardedItemId;
    int rewardItemCount = 0;
    float bonusChance = 0; // percent
    std::string bonusItemId;
    int bonusItemCount = 0;

    bool hasDPUnlocked = false; // the camp has the dragon power for it

    FIELDS_NAMED(SaveData_DailyQuest, (numOfTimesPlayerEnteredCamp, "0"), (numOfQuestsCompleted, "1"),
                 (isEnabled, "2"), (hasFeature, "3"), (playerHasLookedAtQuest, "4"), (lastRefreshTime, "5"),
                 (previousQuestId, "6"), (hasActiveQuest, "7"), (questId, "8"), (questTextKey, "9"),
                 (requestedItemId, "10"), (requestedItemCount, "11"), (collectedItemCount, "12"),
                 (rewardedItemId, "13"), (rewardItemCount, "14"), (bonusChance, "15"), (bonusItemId, "16"),
                 (bonusItemCount, "17"), (hasDPUnlocked, "18"))
};

} // namespace game
