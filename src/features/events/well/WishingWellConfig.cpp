/*
 * Answers questions about the well's settings: what a merge is worth, whether it fits a wish, and
 * which wish may come next. Nothing here changes the config. The goal pointers it returns lead
 * into Goals and are valid only as long as the Config is.
 */
#include "features/events/well/WishingWellConfig.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "texts/Localization.h"

#include <algorithm>

namespace game::VGEventWishingWell {

std::string GoalConfig::Text() const {
    return LocId.empty() ? GoalId : Localization::Translate(LocId);
}

// The level is set to 0 in a copy so that the filter judges the rest, and is compared here as a
// minimum. For a wish of level 3, merged things of level 3 and 5 can fit, but not one of level 2.
bool GoalConfig::Fits(const MatchObjectDefinition& merged, int count) const {
    VGGameActionParams ofAnyLevel = ActionParams;
    ofAnyLevel.Level = 0;
    return merged.ItemLevel >= ActionParams.Level && ofAnyLevel.ApplyFilter(&merged, count);
}

// The last row only ends the table: its level counts like the one before.
int Config::TryGetPoints(int itemLevel, ScoreType type) const {
    // Level 1 is row 0. With five rows, level 4 gives row 3, and level 5 or 9 is cut to 4 and
    // gives row 3 too. Level 0, or a table with fewer than two rows, gives a negative row and no
    // points.
    const int row = std::min(itemLevel, int(PointsLookupTable.size()) - 1) - 1;
    if (row < 0) return 0;
    const std::vector<int>& points = PointsLookupTable[std::size_t(row)];
    return std::size_t(type) < points.size() ? points[std::size_t(type)] : 0;
}

const GoalConfig* Config::TryGetGoalConfig(const std::string& id) const {
    const auto goal = std::ranges::find(Goals, id, &GoalConfig::GoalId);
    return goal == Goals.end() ? nullptr : &*goal;
}

const GoalConfig* Config::TryChooseNewWishingWellGoal(int healedLand, int points,
                                                      const std::vector<std::string>& excluded) const {
    // An upper end of 0 switches a range off. Land or points is enough: a goal for 10 to 50 cells
    // without a range for points is a candidate at 30 cells, whatever the points.
    const auto fits = [](int value, int least, int most) {
        return most > 0 && least <= value && value <= most;
    };
    std::vector<const GoalConfig*> candidates;
    for (const GoalConfig& goal : Goals) {
        // A goal without weight is never drawn, but TryGetGoalConfig still finds it by its id.
        if (goal.Weight <= 0 || std::ranges::count(excluded, goal.GoalId)) continue;
        if (!fits(healedLand, goal.MinHealedLand, goal.MaxHealedLand) &&
            !fits(points, goal.MinEventPoints, goal.MaxEventPoints))
            continue;
        candidates.push_back(&goal);
    }
    const auto drawn =
        Globals::PickWeighted(candidates, [](const GoalConfig* goal) { return float(goal->Weight); });
    return drawn == candidates.end() ? nullptr : *drawn;
}

std::vector<const GoalConfig*> Config::GetRandomGoalChoices(int healedLand, int points,
                                                            const std::string& current) const {
    constexpr std::size_t k_most = 3;
    std::vector<const GoalConfig*> choices;
    std::vector<std::string> excluded{current};
    while (choices.size() < k_most) {
        const GoalConfig* goal = TryChooseNewWishingWellGoal(healedLand, points, excluded);
        if (!goal) break;
        choices.push_back(goal);
        // Excluding each pick keeps the choices distinct and lets the draw run dry: with two
        // fitting goals the third draw gives null, and two are returned.
        excluded.push_back(goal->GoalId);
    }
    return choices;
}

} // namespace game::VGEventWishingWell
