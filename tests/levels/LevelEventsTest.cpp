// What the statistics hear of the camp, of levels and of land that is sold.
#include "assembly/StartUp.h"
#include "board/grid/Board.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/fog/Component_FogArea.h"
#include "levels/fog/FogMap.h"
#include "levels/goals/Goal.h"
#include "tests/ServedGame.h"

#include <gmock/gmock.h>

namespace game {
namespace {

struct LevelEventsTest : ServedGameTest {
    // One field of each such event.
    static std::vector<std::string> Heard(const std::string& event, const std::string& field) {
        std::vector<std::string> values;
        for (const engine::Json& record : Told())
            if (record["d"].value("ev", "") == event) values.push_back(record["p"].value(field, ""));
        return values;
    }
};

TEST_F(LevelEventsTest, EachVisitOfTheCampCountsAlone) {
    OpenCamp();
    Game::CurrentLevel()->PlayerTime = 5000;
    Run(30);
    Game::Request_LoadWorldMap();
    ASSERT_TRUE(Comes([] { return !Heard("endgame", "duration").empty(); }));
    EXPECT_LT(std::stof(Heard("endgame", "duration").front()), 100);
}

TEST_F(LevelEventsTest, AVictoryIsToldWithAllPointsAndTheLandThatTheFeastHealed) {
    Game::TutorialOn = false;
    StartUp("Level_Start_2");
    ASSERT_TRUE(Comes([] { return Game::GameState() == GameStateID::InLevel; }));
    const Level& level = *Game::CurrentLevel();
    const int points = level.Points, dead = int(Board::Instance()->DeadCells().size());
    Game::Instance()->LevelCompleted();
    ASSERT_TRUE(Comes([] { return !Heard("endgame", "score").empty(); }));
    EXPECT_GT(level.Points, points);
    EXPECT_THAT(Heard("endgame", "score"), testing::ElementsAre(std::to_string(level.Points)));
    EXPECT_THAT(Heard("endgame", "lh_end"), testing::ElementsAre(std::to_string(dead)));
}

TEST_F(LevelEventsTest, LandForSaleIsTalkedOfFromTheDayItCanBeBought) {
    OpenCamp();
    Goal& goal = **Game::CurrentLevel()->Data->FogGoals.Find(FogGroupID::E);
    Component_FogArea* land = Board::Instance()->Fog()->GetFogArea(FogGroupID::E);
    land->Tapped();
    goal.SetSatisfactionCount(goal.TimesToComplete);
    land->Tapped();
    const auto steps = [] { return Heard("store_funnel", "type"); };
    EXPECT_TRUE(Comes([&] { return steps().size() > 2; }));
    EXPECT_THAT(steps(), testing::ElementsAre("achieve", "itemClicked", "storeOpen"));
}

} // namespace
} // namespace game
