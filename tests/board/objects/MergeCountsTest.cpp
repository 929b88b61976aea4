/*
 * Checks how many merges DrawnObject predicts for a goal and for the badge of the dragon book,
 * without carrying one out. The fixture opens a board and loads the breeds, the tests put objects
 * down or change a setting, and the counts are then read from what stands there at that moment.
 */
#include "beings/dragons/DragonBreed.h"
#include "tests/board/objects/ObjectFixture.h"

namespace game {
namespace {

class MergeCountsTest : public ObjectFixture {
protected:
    MergeCountsTest() {
        Open(8, 8);
        engine::Files::SetContentFolder({});
        GameData::LoadBreeds();
    }
    void PutRow(const std::string& kind, int count, int y) {
        for (int x = 0; x < count; ++x) Put(kind, x, y);
        Frames(2);
    }
    static int Merges(const std::string& kind, int amount) {
        return DrawnObject::GetNumMergesRequiredToObtain(kind, amount, false);
    }
};

TEST_F(MergeCountsTest, CheapestWayToAnObject) {
    EXPECT_EQ(Merges("Dreamflower_2", 2), 1); // of five
    EXPECT_EQ(Merges("Dreamflower_3", 1), 3); // from 3 of level 2, made by a merge of five and one of three
    EXPECT_EQ(Merges("Dreamflower_1", 99), 0);
    EXPECT_EQ(Merges("Rock", 1), -1);
    EXPECT_EQ(Merges("Nonsense", 1), -1);

    PutRow("Dreamflower_3", 1, 0);
    EXPECT_EQ(Merges("Dreamflower_3", 1), 0);
    // The flower on the board covers one of the two, so the cost is that of the missing one: two
    // merges for three of level 2 and a last one, 3 in all.
    EXPECT_EQ(Merges("Dreamflower_3", 2), 3);
    std::string lines;
    DrawnObject::GetNumMergesRequiredToObtain("Dreamflower_3", 2, false,
                                              [&](const std::string& line) { lines += line + "\n"; });
    EXPECT_EQ(lines.find("Begin"), lines.rfind("Begin"));
    EXPECT_TRUE(lines.ends_with("\nDreamflower_3 requires a total of 3 to obtain 1\n")) << lines;
}

TEST_F(MergeCountsTest, BadgeOfTheDragonBook) {
    PutRow("Dragon_Leaf_0", 4, 0);
    PutRow("Dreamflower_1", 2, 2);
    PutRow("Dragon_Crimson_1", 2, 4);
    // The four eggs are enough for a merge of three but not for one of five, and the two pairs
    // reach neither.
    EXPECT_EQ(DrawnObject::CountMergesForDragonBookPIP(), 1);
    Game::PreferDragonMerge5 = true;
    EXPECT_EQ(DrawnObject::CountMergesForDragonBookPIP(), 0);
    Game::PreferDragonMerge5 = false;
    GameData::ChainIdToBreed.erase("Obj/Chain/Dragon_Leaf"); // eggs of no breed stay out of the book
    EXPECT_EQ(DrawnObject::CountMergesForDragonBookPIP(), 0);
}

} // namespace
} // namespace game
