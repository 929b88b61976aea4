#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "tests/board/objects/ObjectFixture.h"

namespace game {
namespace {

class GrowWithTheLand : public ObjectFixture {};

TEST_F(GrowWithTheLand, ASizeForEachPieceThatWakesBesideIt) {
    Board& board = Open(7, 7);
    const auto heal = [&](int x, int y) {
        board.GetCell(x, y)->TryInfiniteHeal();
        Run(2);
    };
    for (const auto& [x, y] : {std::pair(2, 1), {3, 2}, {2, 3}, {1, 2}, {6, 6}, {6, 5}})
        board.GetCell(x, y)->MakeDead(1);
    Put("Pumpkin_1", 2, 2);
    Put("Pumpkin_1", 6, 6);
    const auto grown = [&](int x, int y) { return board.GetCell(x, y)->Occupant()->Definition->PrefabName; };
    heal(2, 1);
    EXPECT_EQ(grown(2, 2), "Pumpkin_2");
    heal(3, 2);
    heal(2, 3);
    EXPECT_EQ(grown(2, 2), "Pumpkin_4");
    heal(1, 2); // it can't grow any more
    EXPECT_EQ(grown(2, 2), "Pumpkin_4");
    heal(6, 5); // what lies on dead land itself sleeps on
    EXPECT_EQ(grown(6, 6), "Pumpkin_1");
}

} // namespace
} // namespace game
