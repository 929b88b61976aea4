/*
 * Runs a wishing well: Pay takes coins or a chosen goal and sets which goal is on and until when,
 * and Adopt takes over a state told from elsewhere. Both change the caller's Wish and read goals
 * from the well's JSON, where a missing number counts as 0.
 */
#include "platform/server/Wishes.h"

#include "engine/base/Random.h"

using namespace engine;

namespace platform {

static std::int64_t NumberIn(const Json& goal, const char* name) {
    return goal.value(name, std::int64_t(0));
}
static bool IsWithin(const Json& goal, const char* least, const char* most, std::int64_t value) {
    // A range without a most above 0 never fits, so a goal may leave out either kind.
    return NumberIn(goal, most) > 0 && value >= NumberIn(goal, least) && value <= NumberIn(goal, most);
}

// One that suits how far the player is, and another than the last.
static const Json& PickGoal(const Json& goals, const std::string& last, std::int64_t healedLand,
                            std::int64_t score) {
    std::vector<const Json*> fitting;
    std::int64_t sum = 0;
    for (const Json& goal : goals)
        if (goal.at("GoalId") != last && (IsWithin(goal, "MinHealedLand", "MaxHealedLand", healedLand) ||
                                          IsWithin(goal, "MinEventPoints", "MaxEventPoints", score))) {
            fitting.push_back(&goal);
            sum += NumberIn(goal, "Weight");
        }
    // The shared one is the game's, on its own thread.
    static Random& s_draws = *new Random(std::random_device{}());
    std::int64_t draw = s_draws.Int(0, int(sum));
    // With weights 2 and 3, a draw of 1 falls below 0 at the first goal; a draw of 3 leaves 1,
    // then -2, and takes the second. If none fits, the well's first goal is taken.
    for (const Json* goal : fitting)
        if ((draw -= NumberIn(*goal, "Weight")) < 0) return *goal;
    return goals.at(0);
}

static const Json* FindGoal(const Json& goals, const std::string& id) {
    for (const Json& goal : goals)
        if (goal.at("GoalId") == id) return &goal;
    return nullptr;
}

bool Wishes::Pay(Wish& wish, const Payment& payment, const Json& well, std::int64_t healedLand,
                 std::int64_t score, std::int64_t now) {
    const Json& goals = well.at("Goals");
    const Json* next = nullptr;
    if (!payment.chosen.empty()) {
        next = FindGoal(goals, payment.chosen);
        if (!next) return false;
    } else {
        wish.paid += payment.coins;
        // Coins add up over calls: at a cost of 10, paying 4 gives false but keeps the 4, and 6
        // more grant the wish. Without coins the pick is free and what was paid stays.
        if (payment.coins > 0 && wish.paid < NumberIn(well, "WishCostItemCount")) return false;
        next = &PickGoal(goals, wish.goal, healedLand, score);
        if (payment.coins > 0) wish.paid = 0;
    }
    wish.goal = next->at("GoalId").get<std::string>();
    wish.until = now + NumberIn(*next, "Duration");
    return true;
}

void Wishes::Adopt(Wish& wish, const Wish& told, const Json& well, std::int64_t now) {
    // An unknown goal changes nothing. The end is capped: at 1000 with a duration of 3600, it is
    // 4600 at the latest.
    if (const Json* goal = FindGoal(well.at("Goals"), told.goal))
        wish = {told.goal, std::min(told.until, now + NumberIn(*goal, "Duration")), told.paid};
}

} // namespace platform
