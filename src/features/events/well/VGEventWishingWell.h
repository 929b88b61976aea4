#pragma once

#include "engine/base/DateTime.h"
#include "features/events/well/WishingWellConfig.h"

#include <functional>
#include <memory>

namespace game {
class VGEventDefinition;
struct SaveData_Event;
} // namespace game

// The wishes of the live event that is played. One that was paid for begins once whoever counts the event's
// points has heard of it: this game, or the server for those on the leaderboard. Until then it is owed, also
// after a restart.
namespace game::VGEventWishingWell {

using ConfigPtr = std::shared_ptr<const Config>;
ConfigPtr CurrentConfig(); // null: there is no well
using GoalPtr = std::shared_ptr<const GoalConfig>;
GoalPtr ActiveGoal();        // of the wish that lasts now, or null
engine::TimeSpan TimeLeft(); // of it

int CoinsPaid(); // towards the next wish
bool IsWishOwed();

// Each takes what it costs and notes it in one step. False: there is nothing to take, or a wish is owed.
using Take = std::function<int()>; // says how many it took
bool PayCoins(const Take& take);
bool PayGems();
bool Choose(const std::string& goalId, const Take& takeFrog);

// --- For the one who counts the points ---

struct Payment {
    int coins = 0;
    std::string chosenGoal; // with a frog; "": the well chooses
};
Payment Owed(const SaveData_Event& record);
void BeginOwedWish();                                                            // this game chooses it
void Begin(SaveData_Event& record, const std::string& goalId, std::int64_t end); // Unix seconds

} // namespace game::VGEventWishingWell
