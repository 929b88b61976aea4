#include "levels/data/LevelData.h"

#include "levels/data/CampMigration.h"
#include "levels/ends/AndroidBackPathItem.h"
#include "levels/goals/Goal.h"
#include "levels/goals/PurpleStarManager.h"
#include "levels/map/WorldMapLocation.h"
#include "save/records/board/SaveData_Level.h"
#include "tests/board/BoardFixture.h"

namespace game {

TEST(LevelDataTest, EachRoundOfRewardsAsksForMoreWins) {
    LevelData::k_baseWinsToReward1 = 3;
    LevelData::k_baseWinsToReward2 = 5;
    LevelData::k_baseWinsToReward3 = 8;
    LevelData::k_winRequirementIncrement = 2;
    LevelData::k_levelProgressReward2 = "Second";
    LevelData::k_levelProgressReward3 = "Third";
    LevelData level;
    level.LevelProgressReward1 = "First";
    std::string rewards;
    for (; level.NumProgressRewardsCollected < 6; ++level.NumProgressRewardsCollected)
        rewards += level.GetProgressRewardPrefabName() + " " +
                   std::to_string(level.GetTotalWinsNeededForThisProgressReward()) + ", ";
    EXPECT_EQ(rewards, "First 3, Second 5, Third 8, First 5, Second 7, Third 10, ");
}

TEST(LevelDataTest, EachStarBringsLifeToTheIslandOnTheMap) {
    Goal goal;
    LevelData level;
    level.ActiveStarGoals = {&goal, &goal, &goal};
    EXPECT_EQ(WorldMapLocation::GetMapLocationDeadLevel(level), 3);
    level.TimesWon = 1;
    for (const int dead : {1, 0, 0}) {
        ++level.MaxStarsAchieved;
        EXPECT_EQ(WorldMapLocation::GetMapLocationDeadLevel(level), dead);
    }
}

TEST(LevelDataTest, PurpleStarsFollowTheirSettingAndThePriceOfTheLevel) {
    const struct {
        int setting, energyCost;
        float chance;
    } cases[]{{0, 3, 0.05f}, {2, 3, 0.025f}, {4, 0, 0.007f}, {5, 9, 0.1f}, {6, 2, 0.06f}, {7, 1, 0.05f}};
    for (const auto& [setting, energyCost, chance] : cases)
        EXPECT_FLOAT_EQ(PurpleStarManager::GetChance(setting, energyCost), chance) << setting;
}

TEST(LevelDataTest, NoWayLeadsBackToALevelThatIsOver) {
    using Path = AndroidBackPathItem;
    for (const char* level : {"A", "A", "B", "A"}) Path::AddLevel(level);
    Path::AddWorldMap();
    EXPECT_EQ(Path::GetAsString(),
              "[0] - LoadLevel    [1] - LoadLevel    [2] - LoadLevel    [3] - LoadWorldMap    ");
    Path::LevelJustWonOrLost("A");
    EXPECT_EQ(Path::GetAsString(), "[0] - LoadLevel    ");
}

TEST_F(BoardFixture, AnOldCampMovesUpToMakeRoomForNewLandOnce) {
    drawn_map::Picture ground(27, "##"), fog(27, "..");
    fog.back() = "A."; // the lowest row
    const Board& board = Load({{"Ground", ground}, {"Fog", fog}});
    SaveData_Level camp;
    camp.m_boardData.m_fogMapData.m_fogGroupIDMap.assign(2, std::vector(25, FogGroupID::B));
    camp.m_boardData.m_cellsData = {{.m_xIndex = 1, .m_yIndex = 3}};
    camp.m_drawnObjectsData.emplace_back().m_position = engine::Vec3(Board::MapGridToWorld(1, 3));
    for (int i = 0; i < 2; ++i) {
        MigrateCampForPremiumLand(camp, board.Map());
        const auto& column = camp.m_boardData.m_fogMapData.m_fogGroupIDMap[0];
        ASSERT_EQ(column.size(), 27u);
        EXPECT_EQ(std::vector(column.begin(), column.begin() + 3),
                  (std::vector{FogGroupID::A, FogGroupID::NONE, FogGroupID::B}));
        EXPECT_EQ(camp.m_boardData.m_cellsData[0].m_yIndex, 5);
        EXPECT_EQ(camp.m_drawnObjectsData[0].m_position->XY(), Board::MapGridToWorld(1, 5));
    }
}

} // namespace game
