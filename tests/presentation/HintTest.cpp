#include "presentation/hints/HintController.h"

#include "beings/land/Component_FilledWithDeath.h"
#include "board/GameActionHandler.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "engine/draw/SpriteRenderer.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/goals/Goal.h"
#include "presentation/hints/Ghost.h"
#include "tests/board/objects/ObjectFixture.h"

#include <gmock/gmock.h>

namespace game {
namespace {

class Hints : public ObjectFixture {
protected:
    HintController& Show() {
        m_hints = engine::Object::Create("Hints")->Add<HintController>();
        return *m_hints;
    }
    // Cell by cell: where hand and ghosts are.
    std::vector<Vec2> Ghosts() const {
        std::vector<Vec2> places;
        for (const Ghost* ghost : m_hints->Owner()->GetAllInChildren<Ghost>()) {
            const engine::Vec3 place = ghost->Owner()->Position();
            places.push_back({place.x, place.y});
        }
        return places;
    }
    static Vec2 CenterOf(int x, int y) { return MetaCell(x, y, 1, 1).Center(); }

    HintController* m_hints = nullptr;
};

TEST_F(Hints, ShowAnIdlePlayerWhereToMerge) {
    Open(9, 5);
    for (const Vec2 cell : {Vec2{1, 1}, Vec2{2, 1}, Vec2{7, 3}})
        Put("Dreamflower_1", int(cell.x), int(cell.y));
    Put("Green_Tree_4", 3, 1); // on the nearest place
    Show();
    Run(3.4f);
    EXPECT_THAT(Ghosts(), testing::IsEmpty());
    Run(1.2f);
    ASSERT_EQ(Ghosts().size(), 3u);
    EXPECT_LT(Distance(Ghosts()[0], CenterOf(2, 0)), 0.01f) << "the third is dragged beside the two";
    Picture("hint.png");
    // He merges: the next hint waits for as long again.
    GameActionHandler::RegisterAction(GameActionTypeID::Match, nullptr, 3);
    Frames(2);
    EXPECT_THAT(Ghosts(), testing::IsEmpty());
    Run(3.3f);
    EXPECT_THAT(Ghosts(), testing::IsEmpty());
    Run(0.7f);
    EXPECT_THAT(Ghosts(), testing::Not(testing::IsEmpty()));
}

TEST_F(Hints, AreTipsWhichThePlayerCanSwitchOff) {
    Open(9, 5);
    for (const int x : {1, 2, 7}) Put("Dreamflower_1", x, 1);
    Show();
    Run(4.6f);
    ASSERT_FALSE(Ghosts().empty());
    Game::TutorialOn = false;
    Run(4.6f);
    EXPECT_THAT(Ghosts(), testing::IsEmpty());
}

TEST_F(Hints, ShowThingsOnDeadLandInTheirColours) {
    Open(3, 3);
    DrawnObject* seed = Put("Dreamflower_1", 1, 1);
    auto* land = seed->Owner()->Add<Component_FilledWithDeath>();
    land->FakeDeath(1, seed->Owner());
    const auto* own = seed->Owner()->Get<engine::SpriteRenderer>();
    const auto* copy = Ghost::Of(*seed, seed->Root())->Owner()->GetInChildren<engine::SpriteRenderer>();
    EXPECT_EQ(copy->material, own->material) << "it reads the colour in another way";
}

TEST_F(Hints, ShowWhatIsInView) {
    Open(30, 5);
    for (const int x : {1, 2, 4}) Put("Mushroom_1", x, 2);
    for (const int x : {24, 25, 27}) Put("Dreamflower_1", x, 2);
    CameraManager::Instance()->CenterAt(CenterOf(26, 2));
    Show();
    Run(4.6f);
    ASSERT_FALSE(Ghosts().empty());
    EXPECT_LT(Distance(Ghosts()[0], CenterOf(26, 2)), 2);
}

TEST_F(Hints, LeadOnceToMoreLandWhereNothingIsLeftInView) {
    Open(30, 5);
    for (const int x : {24, 25, 27}) Put("Dreamflower_1", x, 2);
    CameraManager& view = *CameraManager::Instance();
    view.CenterAt(CenterOf(2, 2));
    Show();
    Run(6);
    EXPECT_LT(std::abs(view.X() - CenterOf(27, 2).x), view.ScreenSizeInWorldCoords().x / 2);
    const Vec2 elsewhere = CenterOf(2, 2);
    view.CenterAt(elsewhere);
    Run(12);
    EXPECT_EQ(view.Position2D(), elsewhere);
}

TEST_F(Hints, ShowEggsFirstAndThenWhatHeals) {
    Board& board = Open(12, 5);
    std::vector<DrawnObject*> eggs;
    for (const int x : {0, 1, 3}) Put("Mushroom_1", x, 1);
    for (const int x : {7, 8, 10}) Put("Dreamflower_5", x, 1);
    for (const int x : {7, 8}) board.GetCell(x, 1)->MakeDead(3);
    for (const int x : {0, 1, 3}) eggs.push_back(Put("Dragon_Crimson_0", x, 3));
    Show();
    Run(4.6f);
    ASSERT_FALSE(Ghosts().empty());
    EXPECT_LT(Distance(Ghosts()[0], CenterOf(2, 3)), 0.01f);
    Destroy(m_hints->Owner());
    for (DrawnObject* egg : eggs) egg->DestroyDrawnObject(DeathReasonID::CheatUsed);
    Run(1);
    Show();
    Run(4.6f);
    ASSERT_FALSE(Ghosts().empty());
    EXPECT_LT(Distance(Ghosts()[0], CenterOf(9, 1)), 0.01f);
}

TEST_F(Hints, MergeWhatAStarWantsHarvestedOnlyWhereNothingElseMerges) {
    Open(9, 5);
    Goal star;
    star.GoalType = GameActionTypeID::HarvestFrom;
    star.TargetCategory = CategoryID::Flowers;
    Game::CurrentLevel()->Data->ActiveStarGoals = {&star};
    std::vector<DrawnObject*> mushrooms;
    for (const int x : {0, 1, 3}) Put("Dreamflower_2", x, 1);
    for (const int x : {0, 1, 3}) mushrooms.push_back(Put("Mushroom_1", x, 3));
    Show();
    Run(4.6f);
    ASSERT_FALSE(Ghosts().empty());
    EXPECT_LT(Distance(Ghosts()[0], CenterOf(2, 3)), 0.01f);
    for (DrawnObject* mushroom : mushrooms) mushroom->DestroyDrawnObject(DeathReasonID::CheatUsed);
    m_hints->RestartHint();
    Run(4.6f);
    ASSERT_FALSE(Ghosts().empty());
    EXPECT_LT(Distance(Ghosts()[0], CenterOf(2, 1)), 0.01f);
    Game::CurrentLevel()->Data->ActiveStarGoals.clear();
}

TEST_F(Hints, TakeOneOfTwoThatTouchToAPairThatLacksIt) {
    Board& board = Open(12, 5);
    for (const int x : {0, 1, 7, 8}) Put("Dreamflower_1", x, 2);
    for (const int x : {7, 8}) board.GetCell(x, 2)->MakeDead(1);
    Show();
    Run(4.6f);
    ASSERT_EQ(Ghosts().size(), 3u) << "it merges with both";
    EXPECT_LT(Distance(Ghosts()[0], CenterOf(6, 2)), 0.01f);
}

TEST_F(Hints, PointOnlyToMergesThatWork) {
    const struct {
        const char* what;
        std::vector<std::pair<int, int>> flowers;
        const char* kind;
        bool isShown;
    } cases[] = {
        {"two are too few", {{1, 1}, {2, 1}}, "Dreamflower_1", false},
        {"one of them closes the gap", {{1, 1}, {2, 1}, {4, 1}}, "Dreamflower_1", true},
        {"first two must come together", {{0, 0}, {4, 4}, {8, 0}}, "Dreamflower_1", true},
        {"a kind without a recipe", {{1, 1}, {2, 1}, {5, 1}}, "Gate_Of_Healing", false},
    };
    Open(9, 5);
    for (const auto& [what, flowers, kind, isShown] : cases) {
        std::vector<DrawnObject*> put;
        for (const auto& [x, y] : flowers) put.push_back(Put(kind, x, y));
        Show();
        Run(4.6f);
        EXPECT_EQ(!Ghosts().empty(), isShown) << what;
        Destroy(m_hints->Owner());
        for (DrawnObject* object : put)
            if (object) object->DestroyDrawnObject(DeathReasonID::CheatUsed);
        Run(1);
    }
}

} // namespace
} // namespace game
