#include "tests/board/BoardFixture.h"

#include "beings/land/Component_FilledWithDeath.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/board/SaveData_Level.h"

#include <gmock/gmock.h>

using namespace game;
using ::testing::ElementsAre;

using LandTest = BoardFixture;

TEST_F(LandTest, MapsMakeLandDeadAndLifeBringsItBack) {
    const Board& board =
        Load({{"Ground", {"####", "###."}}, {"Death", {"..23", "...."}}, {"Fog", {"A...", "...."}}});
    EXPECT_EQ(board.TotalGroundCells(), 7);
    EXPECT_EQ(board.TotalLivingCells(), 5);
    EXPECT_EQ(board.LivingCells().size(), 4u);
    EXPECT_FALSE(board.GetCell(0, 1)); // under fog
    const Board::LandHealth land = board.GetLandHealthStats();
    EXPECT_THAT((std::array{land.healed, land.unhealed, land.fogged}), ElementsAre(4, 3, 1));

    Cell& dead = *board.GetCell(3, 1);
    EXPECT_EQ(MetaCell(2, 1, 2, 1).GetAverageDeathLevel(), 2);
    dead.TryInstantHeal();
    Frames(1);
    EXPECT_FALSE(dead.Dead());
    EXPECT_THAT(board.DeadCells(), ElementsAre(board.GetCell(2, 1)));
    EXPECT_TRUE(dead.EmptyAndAlive());
    EXPECT_EQ(Game::CurrentLevel()->Points, 3);
}

TEST_F(LandTest, AnObjectPulledOffDeadLandHealsIt) {
    Cell::k_pointMultiplierForHealingDeadTileByPullingObjectFromIt = 2;
    const Board& board = Load({{"Ground", {"##"}}, {"Death", {"2."}}});
    const MatchObjectDefinition& kind = drawn_map::AddKind('o');
    DrawnObject& object = Put(kind, 0, 0);
    DrawnObject& other = Put(kind, 1, 0);
    EXPECT_FALSE(board.GetCell(0, 0)->CanBeOccupiedBy(other));
    object.VacateMetaCell();
    Frames(1);
    EXPECT_FALSE(board.HasDeadCells());
    EXPECT_EQ(Game::CurrentLevel()->Points, 4);
}

TEST_F(LandTest, ASavedBoardComesBack) {
    const drawn_map::Layers map{
        {"Ground", {"####"}}, {"Death", {"12.."}}, {"Entities", {"..o."}}, {"Fog", {"...A"}}};
    const MatchObjectDefinition& kind = drawn_map::AddKind('o');
    Load(map);
    const Board& before = *Board::Instance();
    before.GetCell(0, 0)->TryInstantHeal();
    Frames(1);
    before.GetCell(2, 0)->MakeDead(3);
    SaveData_Level saved;
    saved.m_boardData = before.GetSaveDataObject();
    saved.m_drawnObjectsData = {
        {.m_prefabName = kind.PrefabName, .m_position = engine::Vec3(before.GetCell(0, 0)->Center())},
        {.m_prefabName = "A kind that is gone"}};
    engine::DestroyNow(before.Owner());

    VGSaveLoad::SaveLevelData(saved, "Test");
    const Board& after = Load(map);
    EXPECT_FALSE(after.GetCell(0, 0)->Dead());
    EXPECT_EQ(after.GetCell(1, 0)->DeathComponent()->GetDeadLevel().Level, 2);
    EXPECT_EQ(after.GetCell(2, 0)->DeathComponent()->GetDeadLevel().Level, 3);
    EXPECT_TRUE(after.GetCell(0, 0)->Occupied());
    EXPECT_FALSE(after.GetCell(2, 0)->Occupied()) << "the map's object was moved away before";
    EXPECT_FALSE(after.GetCell(3, 0)) << "under fog";
    ASSERT_EQ(after.ObjectsThatFailedToLoad().size(), 1u) << "or the next save would lose it";
    EXPECT_EQ(after.ObjectsThatFailedToLoad()[0].m_prefabName, "A kind that is gone");
}

TEST_F(LandTest, TheLevelIsLostWithItsLastLivingTile) {
    const Board& board = Load({{"Ground", {"##"}}, {"Death", {"1."}}});
    Cell& last = *board.GetCell(1, 0);
    last.AddDeadeningProgress(0.6f, 3);
    EXPECT_FALSE(last.Dead());
    EXPECT_EQ(Game::CurrentLevel()->State(), LevelStateID::Playing);
    last.AddDeadeningProgress(0.5f, 3);
    EXPECT_TRUE(last.Dead());
    EXPECT_EQ(Game::CurrentLevel()->State(), LevelStateID::Defeat);
}
