#include "assembly/StartUp.h"
#include "data/currencies/Currencies.h"
#include "engine/input/Input.h"
#include "features/debug/AutoMergeUtility.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelDataManager.h"
#include "tests/GameTest.h"
#include "ui/popups/PopupManager.h"

namespace game {
namespace {

// Reads each tip, plays each level, and goes where the map leads.
class RoadToCampTest : public GameTest {
protected:
    void Go() {
        if (IsSeen("Buttons/Done"))
            Press("Buttons/Done");
        else if (PopupManager::CurrentDialog())
            PressKey(engine::Key::Escape);
        else if (IsSeen("Tally/Continue"))
            Tap({640, 360});
        else if (Game::CurrentLevel() && Game::CurrentLevel()->State() == LevelStateID::Playing)
            AutoMergeUtility::AutoPlayLevel();
        else if (Game::InWorld())
            GoOnFromMap();
    }
    void GoOnFromMap() {
        const std::string picture = "road_" + std::to_string(LevelDataManager::GetNumLevelsWon()) + ".png";
        if (IsSeen("LevelInfoPanel/Safe/Panel/Play")) {
            Picture(picture);
            Press("LevelInfoPanel/Safe/Panel/Play");
        } else if (const char* button =
                       LevelDataManager::GetNumLevelsWon() < k_levelsBeforeCamp ? "LastLevel" : "Camp";
                   IsSeen(button)) {
            Press(button);
            Run(1);
        }
    }
    static constexpr int k_levelsBeforeCamp = 6;
};

TEST_F(RoadToCampTest, LeadsFromTheFirstStartWithoutADeadEnd) {
    StartUp();
    constexpr int k_mostSeconds = 1800;
    for (int second = 0; second < k_mostSeconds && !Game::InHomeCampArea(); ++second) {
        Run(1);
        Go();
    }
    Run(3);
    Picture("road_camp.png");
    EXPECT_TRUE(Game::InHomeCampArea());
    EXPECT_EQ(LevelDataManager::GetNumLevelsWon(), k_levelsBeforeCamp);
    EXPECT_GT(Currencies::GetCurrencyAmount(CurrencyID::Energy), 5) << "there is enough for the evening";
}

} // namespace
} // namespace game
