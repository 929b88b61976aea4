#include "assembly/StartUp.h"
#include "board/grid/Board.h"
#include "game/Game.h"
#include "tests/GameTest.h"

using namespace game;

class ShippedLevelsTest : public GameTest, public ::testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(Maps, ShippedLevelsTest,
                         ::testing::Values("Level_Start_1", "Level_Grasslands_1", "Level_Grasslands_2",
                                           "Level_Grasslands_3", "Level_Home"));

TEST_P(ShippedLevelsTest, OpensWithoutAFault) {
    StartUp(GetParam());
    Frames(4);
    ASSERT_EQ(Game::GameState(), GameStateID::InLevel);
    for (const char* fault : {"Error", "Trying", "There is no", "is no template"})
        EXPECT_EQ(LogText().find(fault), std::string::npos) << fault;
    const Board& board = *Board::Instance();
    const Board::LandHealth land = board.GetLandHealthStats();
    EXPECT_GT(land.unhealed + land.fogged, land.healed / 5);
    EXPECT_GT(board.AllCells().size(), board.EmptyCells().size() + 10) << "it has too few objects";
}
