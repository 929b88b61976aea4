/*
 * Checks the points table and the choice of goals in the well's configuration. ServedWell() reads
 * the served JSON file anew for each test, so the expected numbers change with that file. Small
 * configurations built in place cover limits apart from the served data.
 */
#include "features/events/well/WishingWellConfig.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/json/Json.h"
#include "engine/json/JsonMapping.h"
#include "engine/store/Files.h"

#include <gtest/gtest.h>

#include <set>

namespace game {
namespace {

using Well = VGEventWishingWell::Config;

Well ServedWell() {
    const auto file = engine::Files::ContentFolder() / "server" / "hc_event_1_wishing_well.json";
    return engine::FromJson<Well>(
        engine::ReadJsonFile(file)["variables"]["data"]["CustomParameters"]["wishingWell"]);
}

TEST(WishingWellTest, MergesOfHigherLevelsBringMoreUpToTheLastRow) {
    const Well well = ServedWell();
    // Levels 7 and 8 both give 152 and level 99 still gives 21, so a level beyond the table takes
    // the last row that counts instead of failing. Level 0 brings nothing.
    const std::tuple<int, Well::ScoreType, int> cases[] = {
        {0, Well::Merge3Base, 0},  {1, Well::Merge3Base, 1},   {2, Well::Merge5Base, 5},
        {2, Well::Merge3Goal, 5},  {7, Well::Merge5Goal, 152}, {8, Well::Merge5Goal, 152},
        {99, Well::Merge3Base, 21}};
    for (const auto& [level, type, points] : cases)
        EXPECT_EQ(well.TryGetPoints(level, type), points) << level;
    // The last row only ends the table.
    EXPECT_EQ((Well{.PointsLookupTable = {{5}}}).TryGetPoints(1, Well::Merge3Base), 0);
}

// The choice is random, hence 50 rounds. Three different ids in the set show that no goal was
// offered twice in one round.
TEST(WishingWellTest, WishesSuitThePlayerAndNeverRepeat) {
    const Well well = ServedWell();
    for (int i = 0; i < 50; ++i) {
        std::set<std::string> offered;
        for (const auto* goal : well.GetRandomGoalChoices(0, 60, "trees")) {
            EXPECT_NE(goal->GoalId, "trees");
            EXPECT_NE(goal->GoalId, "crystals"); // from 140 points on
            offered.insert(goal->GoalId);
        }
        EXPECT_EQ(offered.size(), 3u);
    }
    // With these four excluded nothing is left for a player at 0 points, and the answer is null
    // rather than a repeated goal.
    EXPECT_EQ(well.TryChooseNewWishingWellGoal(0, 0, {"flowers", "trees", "mushrooms", "grass"}), nullptr);
    // Healed land of 4 is below the minimum of 5, while 9 equals the maximum and still suits: the
    // upper limit is inclusive.
    Well byLand{.Goals = {{.GoalId = "land", .Weight = 1, .MinHealedLand = 5, .MaxHealedLand = 9}}};
    EXPECT_FALSE(byLand.TryChooseNewWishingWellGoal(4, 0, {}));
    EXPECT_TRUE(byLand.TryChooseNewWishingWellGoal(9, 0, {}));
}

} // namespace
} // namespace game
