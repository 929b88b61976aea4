#include "assembly/StartUp.h"
#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "features/debug/AutoMergeUtility.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "tests/GameTest.h"

namespace game {
namespace {

class NewCamp : public GameTest {
protected:
    // Reads each tip, and lets somebody play who knows only what shows.
    void Play(int seconds) {
        for (; seconds > 0; --seconds) {
            if (IsSeen("Buttons/Done"))
                Press("Buttons/Done");
            else if (!AutoMergeUtility::IsPlaying())
                AutoMergeUtility::AutoPlayLevel();
            Run(1);
        }
    }
};

TEST_F(NewCamp, BeginsSmallAndGrowsWithItsFirstDragons) {
    StartUp("Level_Home");
    Run(4);
    const Board& board = *Board::Instance();
    const std::size_t land = board.AllCells().size();
    EXPECT_GT(board.LivingCells().size(), 3 * board.DeadCells().size());
    EXPECT_TRUE(IsSeen("Goal1"));
    EXPECT_FALSE(IsSeen("Goal2"));
    EXPECT_FALSE(IsSeen("ScrollLock"));
    Play(120);
    Picture("new_camp.png");
    EXPECT_GT(board.AllCells().size(), land) << "the first dragon opens clouds";
    EXPECT_GE(DrawnObject::TotalDragonPower(), 2) << "below them are eggs for another";
    EXPECT_GE(Game::CurrentLevel()->Data->GoalsCompleteInAllChains(), 3)
        << "the next goals come by themselves";
    EXPECT_TRUE(IsSeen("Goal3"));
    EXPECT_TRUE(IsSeen("ScrollLock"));
}

} // namespace
} // namespace game
