#include "board/behaviours/SpawnBehaviorDefinition.h"
#include "save/records/SaveData_DrawnObject.h"
#include "tests/board/objects/ObjectFixture.h"

namespace game {
namespace {

class SpawnerTest : public ObjectFixture {
protected:
    // A tree that lets a seed fall beside it each second, twice.
    DrawnObject* PutTree(int x, int y) {
        SpawnBehaviorDefinition& spawn = *MatchObjectDefinition::Find("Tree_5")->SpawnDefinition;
        spawn.SpawnPulseSecondsRange = {1, 1};
        spawn.SpawnCycleCharges = 2;
        spawn.SpawnRadius = 1;
        return Put("Tree_5", x, y);
    }
};

TEST_F(SpawnerTest, GivesUntilItsChargesAreUsedUp) {
    Load(9, 9);
    const DrawnObject* tree = PutTree(4, 4);
    Run(5);
    EXPECT_EQ(DrawnObject::All().size(), 3u);
    for (const DrawnObject* object : DrawnObject::All())
        EXPECT_TRUE(std::abs(object->m_metaCell.CellIndex_Left() - 4) <= 1 &&
                    std::abs(object->m_metaCell.CellIndex_Bottom() - 4) <= 1)
            << object->m_metaCell.ToString();
    EXPECT_EQ(DrawnObject::LoadFromSave_Entity(tree->GetSaveDataObject(), false)->m_spawnChargesLeft, 0);
}

TEST_F(SpawnerTest, WhatFindsNoRoomCostsNothing) {
    Load(5, 1);
    const DrawnObject* tree = PutTree(0, 0);
    DrawnObject* inTheWay = Put("Flower_1", 1, 0);
    Run(3);
    EXPECT_EQ(tree->m_spawnChargesLeft, 2);
    inTheWay->DestroyDrawnObject(DeathReasonID::Sold);
    Run(3);
    EXPECT_EQ(tree->m_spawnChargesLeft, 1);
}

} // namespace
} // namespace game
