#include "assembly/StartUp.h"
#include "board/grid/Board.h"
#include "engine/base/NumberText.h"
#include "engine/base/Random.h"
#include "features/debug/AutoMergeUtility.h"
#include "features/debug/VGLevelDBService.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/LevelUtils.h"
#include "levels/data/LevelData.h"
#include "levels/goals/Goal.h"
#include "levels/goals/GoalManager.h"
#include "platform/Deployment.h"
#include "tests/GameTest.h"
#include "ui/popups/PopupManager.h"

namespace game {
namespace {

// clang-format off
constexpr const char* k_levels[]{
    "Level_Start_1", "Level_Start_2", "Level_Start_3", "Level_Start_4",
    "Level_Grasslands_1", "Level_Grasslands_2", "Level_Grasslands_3", "Level_Grasslands_4",
    "Level_Grasslands_5", "Level_Grasslands_6", "Level_Grasslands_7", "Level_Grasslands_8",
    "Level_Grasslands_9", "Level_Grasslands_10",
    "Level_Outskirts_1", "Level_Outskirts_2", "Level_Outskirts_3", "Level_Outskirts_4", "Level_Outskirts_5",
    "Level_Outskirts_6",
    "Level_Grove_1", "Level_Grove_2", "Level_Grove_3", "Level_Grove_4", "Level_Grove_5", "Level_Grove_6",
    "Level_Grove_7", "Level_Grove_8",
    "Level_Dawn_1", "Level_Dawn_2", "Level_Dawn_3", "Level_Dawn_4",
    "Level_Noon_1", "Level_Noon_2", "Level_Noon_3", "Level_Noon_4",
    "Level_Frost_1", "Level_Frost_2", "Level_Frost_3", "Level_Frost_4", "Level_Frost_5", "Level_Frost_6",
    "Level_Blossom_1", "Level_Blossom_2", "Level_Blossom_3", "Level_Blossom_4", "Level_Blossom_5",
    "Level_Blossom_6",
    "Level_Coral_1", "Level_Coral_2", "Level_Coral_3", "Level_Coral_4", "Level_Coral_5", "Level_Coral_6",
    "Level_Amber_1", "Level_Amber_2", "Level_Amber_3", "Level_Amber_4", "Level_Amber_5", "Level_Amber_6",
    "Level_Night_1", "Level_Night_2", "Level_Night_3", "Level_Night_4", "Level_Night_5", "Level_Night_6",
    "Level_Grasslands_7_Challenge1", "Level_Outskirts_4_Challenge1", "Level_Grove_3_Challenge1",
    "Level_Grove_7_Challenge1", "Level_Noon_2_Challenge1",
};
// clang-format on

class WinnableLevelsTest : public GameTest, public ::testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(Levels, WinnableLevelsTest, ::testing::ValuesIn(k_levels));

TEST_F(GameTest, EveryLevelOfTheMapIsAmongThoseThatArePlayed) {
    StartUp("Level_Home");
    Run(1);
    for (const LevelData* level : VGLevelDBService::GetWorldMapLevels())
        EXPECT_TRUE(level->IsAHomeArea || std::ranges::count(k_levels, level->LevelID)) << level->LevelID;
}

// HALCYRA_SEED=7 plays other games than usual.
TEST_P(WinnableLevelsTest, ByMergingAlone) {
    if (const auto seed = engine::ParseNumber<int>(platform::DeploymentSetting("SEED")))
        engine::Random::Shared().Seed(std::uint32_t(*seed));
    Game::TutorialOn = false;
    StartUp(GetParam());
    Run(1);
    PopupManager::CloseAll(); // a race begins with one
    const Level& level = *Game::CurrentLevel();
    LevelUtils::levelStats = {};
    AutoMergeUtility::AutoPlayLevel();
    int seconds = 0;
    for (constexpr int k_most = 600; level.State() == LevelStateID::Playing && seconds < k_most; ++seconds) {
        Run(1);
        PopupManager::CloseAll(); // it reads nothing
    }
    int stars = 0;
    if (const auto* goals = GoalManager::StarGoals())
        for (const Goal* goal : *goals) stars += goal->Complete;
    RecordProperty("seconds", seconds);
    RecordProperty("merges", LevelUtils::levelStats.mergeCount);
    RecordProperty("stars", stars);
    RecordProperty("dead", int(Board::Instance()->DeadCells().size()));
    EXPECT_EQ(level.State(), LevelStateID::Complete);
}

} // namespace
} // namespace game
