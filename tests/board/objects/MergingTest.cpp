#include "tests/board/objects/ObjectFixture.h"

#include "board/objects/merge/ChainMatchInfo.h"

namespace game {
namespace {

class Merging : public ObjectFixture {};

// So many flowers in rows of five, the last one apart. It is dragged to the others.
TEST_F(Merging, ByDraggingOneToTheOthers) {
    const struct {
        int inputs, made, left;
    } cases[] = {{2, 0, 2}, {3, 1, 0}, {4, 1, 1}, {5, 2, 0}, {7, 2, 1}, {10, 4, 0}};
    Open(9, 9);
    for (const auto& [inputs, made, left] : cases) {
        for (int i = 0; i < inputs - 1; ++i) Put("Flower_1", 2 + i % 5, 5 + i / 5);
        DrawnObject* last = Put("Flower_1", 4, 1);
        Run(1);
        DragTo(*last, 2, 4);
        EXPECT_EQ(Count("Flower_2"), made) << "of " << inputs;
        EXPECT_EQ(Count("Flower_1"), left) << "of " << inputs;
        EXPECT_EQ(Count("Flower_3"), 0) << "outputs that fly don't merge";
        for (DrawnObject* object : DrawnObject::All()) {
            EXPECT_EQ(object->Position2D(), object->m_metaCell.Center()) << "it doesn't stand on its cell";
            object->DestroyDrawnObject(DeathReasonID::CheatUsed);
        }
        Run(1);
        EXPECT_EQ(ChainMatchInfo::RunningChains(), 0);
    }
}

} // namespace
} // namespace game
