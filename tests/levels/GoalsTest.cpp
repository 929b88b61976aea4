#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "game/Game.h"
#include "game/StartUp.h"
#include "levels/Goal.h"
#include "levels/GoalManager.h"
#include "levels/Level.h"
#include "levels/LevelData.h"
#include "levels/LevelDataManager.h"
#include "tests/board/objects/ObjectFixture.h"

namespace game {
namespace {

class FirstLevelGoals : public GameTest {
protected:
    FirstLevelGoals() {
        Game::TutorialOn = false;
        StartUp("");
        Frames(5);
    }
    static LevelData& Data() { return *Game::CurrentLevel()->Data; }
    static void HealLandUnder(const char* kind) {
        const DrawnObject* object = DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find(kind)).at(0);
        for (Cell* cell : std::vector(Board::Instance()->DeadCells()))
            if (cell->Occupant() == object) cell->TryInstantHeal();
    }
};

TEST_F(FirstLevelGoals, WakingTheGateWinsAndTheTallyShowsWhatWasEarned) {
    EXPECT_EQ(TextOf("Goal3"), "0 / 1");
    HealLandUnder("Gate_Of_Healing");
    Run(1);
    EXPECT_EQ(Game::CurrentLevel()->State(), LevelStateID::Complete);
    Run(1);
    Picture("win1.png");
    Run(5);
    Picture("win2.png");
    for (int i = 0; i < 60 && !IsSeen("Tally/Continue"); ++i) { if (IsSeen("Victory") && i%2==0) Picture("win3_" + std::to_string(i) + ".png"); Run(0.5); }
    Picture("win4.png");
    EXPECT_TRUE(IsSeen("Tally/Continue"));
    EXPECT_FALSE(Board::Instance()->HasDeadCells());
    Tap({640, 360});
    Run(2);
    Picture("win5.png");
    EXPECT_EQ(Game::CurrentLevel()->State(), LevelStateID::Playing);
    EXPECT_EQ(Data().TimesWon, 1);
    EXPECT_EQ(Data().MaxStarsAchieved, 1);
    EXPECT_EQ(TextOf("Goal3"), "0 / 1");
    std::printf("%s", LogText().c_str());
}

} // namespace
} // namespace game
