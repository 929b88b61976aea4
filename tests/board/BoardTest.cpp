/*
 * Checks how grid positions map to the world and back, and which cells an object of a given size
 * covers or has around it. Places reduces cells to index pairs so that lists can be compared in
 * order.
 */
#include "tests/board/BoardFixture.h"

#include "levels/data/MapData.h"

#include <gmock/gmock.h>

using namespace game;
using engine::Vec2;
using ::testing::ElementsAre;

class BoardTest : public BoardFixture {
protected:
    static std::vector<std::pair<int, int>> Places(const std::vector<MetaCell>& cells) {
        std::vector<std::pair<int, int>> places;
        for (const MetaCell& cell : cells)
            places.emplace_back(cell.CellIndex_Left(), cell.CellIndex_Bottom());
        return places;
    }
    static std::vector<std::pair<int, int>> Places(const Board::Cells& cells) {
        std::vector<std::pair<int, int>> places;
        for (const Cell* cell : cells) places.emplace_back(cell->XIndex(), cell->YIndex());
        return places;
    }
};

TEST_F(BoardTest, GridAndWorldMeetToTheLastBit) {
    EXPECT_EQ(Board::MapGridToWorld(1, 0), (Vec2{1.2021069526672363f, 0.26109400391578674f}));
    EXPECT_EQ(Board::MapGridToWorld(0, 1), (Vec2{-0.4997499883174896f, 0.607450008392334f}));
    // 0.99999994 is the float just below 1: the way back isn't exact, and the test holds it to
    // that very value.
    EXPECT_EQ(Board::MapWorldToGrid(Board::MapGridToWorld(1, 1)), (Vec2{0.99999994f, 0.99999994f}));

    const Board& board = Load(10, 8);
    // The grid is slanted, so the bounds come from different corners: the least x is 8 * -0.49975
    // at grid (0, 8), the greatest y is 10 * 0.26109 + 8 * 0.60745 at (10, 8).
    EXPECT_FLOAT_EQ(board.WorldBounds().min.x, -3.997999906539917f);
    EXPECT_FLOAT_EQ(board.WorldBounds().max.y, 7.4705400466918945f);
    EXPECT_FLOAT_EQ(board.Center().x, 4.011534690856934f);
    EXPECT_TRUE(board.InWideBounds_WorldSpace({17.1f, 10, 0}));
    EXPECT_FALSE(board.InWideBounds_WorldSpace({17.2f, 10, 0}));
    for (const Cell* cell : board.AllCells()) EXPECT_EQ(board.GetCell(cell->Center()), cell);
    EXPECT_FALSE(board.InBounds(Vec2{-0.5f, 2}, false));
}

TEST_F(BoardTest, PlacesForObjects) {
    const Board& board = Load(10, 10);
    const auto centeredOn = [&](float x, float y, int size) {
        const MetaCell cell = board.GetMetaCell_CenteredOn(Board::MapGridToWorld(x, y), size, size, false);
        return std::pair(cell.CellIndex_Left(), cell.CellIndex_Bottom());
    };
    // Half the size comes off first: (3.7, 3.3) with size 2 gives (2.7, 2.3), nearest to (3, 2).
    // With size 3, (0.1, 9.9) gives (-1.4, 8.4), which is moved to 0 and 10 - 3 = 7.
    EXPECT_EQ(centeredOn(3.7f, 3.3f, 2), std::pair(3, 2));
    EXPECT_EQ(centeredOn(3.2f, 9.9f, 1), std::pair(3, 9));
    EXPECT_EQ(centeredOn(0.1f, 9.9f, 3), std::pair(0, 7)); // kept on the board

    EXPECT_THAT(Places(board.GetCellRing(*board.GetCell(0, 0), 1)),
                ElementsAre(std::pair(0, 1), std::pair(1, 1), std::pair(1, 0)));
    const MetaCell middle(5, 5, 1, 1);
    // A 2 by 1 object fits at x 3 to 6 and y 4 to 6, less (4, 5) and (5, 5), which would cover the
    // middle. The ten places left run clockwise from the top left.
    EXPECT_THAT(Places(board.GetMetaCellRing(middle, 1, {.width = 2, .allowOverlapOfCenter = false})),
                ElementsAre(std::pair(3, 6), std::pair(4, 6), std::pair(5, 6), std::pair(6, 6),
                            std::pair(6, 5), std::pair(6, 4), std::pair(5, 4), std::pair(4, 4),
                            std::pair(3, 4), std::pair(3, 5)));
}
