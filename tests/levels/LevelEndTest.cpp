#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "game/Game.h"
#include "game/StartUp.h"
#include "levels/Level.h"
#include "levels/LevelData.h"
#include "presentation/TomeTipManager.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_LevelStats.h"
#include "tests/board/objects/ObjectFixture.h"

namespace game {
namespace {

class LevelEndTest : public GameTest {
protected:
    LevelEndTest() {
        Game::TutorialOn = false;
        StartUp("");
        Frames(5);
    }
    static Level& Current() { return *Game::CurrentLevel(); }
    static void WakeTheGate() {
        const DrawnObject* gate =
            DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Gate_Of_Healing")).at(0);
        for (Cell* cell : std::vector(Board::Instance()->DeadCells()))
            if (cell->Occupant() == gate) cell->TryInstantHeal();
    }
    void WaitFor(const std::string& widget, int seconds) {
        while (!IsSeen(widget) && seconds-- > 0) Run(1);
        ASSERT_TRUE(IsSeen(widget));
    }
};

TEST_F(LevelEndTest, ThingsThatAreMadeAndMergedCountForTheGoals) {
    EXPECT_EQ(TextOf("Goal1"), "0 / 2");
    Press("Goal1");
    Frames(2);
    Picture("goal.png");
    EXPECT_EQ(TextOf("Info/Count"), "0 / 2");
    EXPECT_FALSE(IsSeen("Goal1/New"));
    Press("Info/Close");
    DrawnObject::CreateInFreeCell("Dragon_Crimson_1", ItemSource::Untracked, {});
    Run(3);
    EXPECT_TRUE(IsSeen("Goal2/Complete"));
    EXPECT_FALSE(IsSeen("Goal1/Complete"));

    Game::Instance()->EnterLevel(Current().Data);
    Run(3);
    EXPECT_TRUE(IsSeen("Goal2/Complete")) << "it is saved with the level";
}

TEST_F(LevelEndTest, AWonLevelHealsTalliesWhatWasEarnedAndBeginsAnew) {
    WakeTheGate();
    Run(1);
    EXPECT_EQ(Current().State(), LevelStateID::Complete);
    WaitFor("Tally/Continue", 40);
    Picture("victory.png");
    EXPECT_FALSE(Board::Instance()->HasDeadCells());
    const int points = Current().Points;
    EXPECT_GT(points, 0);
    EXPECT_EQ(TextOf("Tally/Score/Yours"), std::to_string(points));
    EXPECT_TRUE(IsSeen("Star1/Full"));
    EXPECT_FALSE(IsSeen("Star2/Full"));
    Tap({640, 360});
    Run(1);
    EXPECT_EQ(Current().State(), LevelStateID::Playing);
    EXPECT_TRUE(Board::Instance()->HasDeadCells());
    EXPECT_EQ(TextOf("Goal3"), "0 / 1");
    const auto stats = VGSaveLoad::LoadLevelStats(Current().ID);
    ASSERT_TRUE(stats);
    EXPECT_EQ(stats->m_timesWon, 1);
    EXPECT_EQ(stats->m_maxStarsAchieved, 1);
    EXPECT_EQ(stats->m_highScore, points);
}

TEST_F(LevelEndTest, AVictoryCountsOnceAlsoWhenThePlayerLeavesDuringTheFeast) {
    WakeTheGate();
    Run(4);
    Game::Instance()->EnterLevel(Current().Data);
    Run(1);
    EXPECT_EQ(Current().State(), LevelStateID::Playing);
    EXPECT_EQ(Current().Data->TimesWon, 1);
}

TEST_F(LevelEndTest, WithoutLivingLandTheLevelIsLostAndBeginsAnew) {
    for (Cell* cell : std::vector(Board::Instance()->LivingCells())) cell->MakeDead(1);
    EXPECT_EQ(Current().State(), LevelStateID::Defeat);
    WaitFor("Defeat", 8);
    Run(1);
    Picture("defeat.png");
    Run(12);
    EXPECT_EQ(Current().State(), LevelStateID::Playing);
    EXPECT_FALSE(Board::Instance()->LivingCells().empty());
    EXPECT_EQ(Current().Data->TimesLost, 1);
}

} // namespace
} // namespace game
