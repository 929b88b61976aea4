#include "board/behaviours/SpawnBehaviorDefinition.h"
#include "board/behaviours/SpawnVisualizer.h"
#include "board/objects/kinds/Data_Object_Definitions.h"
#include "data/ExcelTextDataObject.h"
#include "engine/draw/SpriteRenderer.h"
#include "save/records/board/SaveData_DrawnObject.h"
#include "tests/board/objects/ObjectFixture.h"

namespace game {
namespace {

class SpawnerTest : public ObjectFixture {
protected:
    // A tree that lets a seed fall beside it each second, twice.
    DrawnObject* PutTree(int x, int y) {
        using Column = Data_Object_Definitions;
        const ExcelTextDataObject table("test", "test.csv");
        ExcelRowData row(table, 2, std::vector<std::string>(123));
        row.Set(Column::Loot_Spawn_Nearby, "Green_Tree_1");
        row.Set(Column::Loot_Spawn_Pulse_Time_Range, "1");
        row.Set(Column::Loot_Spawn_Cycle_Charges, "2");
        row.Set(Column::Loot_Spawn_Radius, "1");
        MatchObjectDefinition::Find("Green_Tree_5")->SpawnDefinition =
            std::make_unique<SpawnBehaviorDefinition>(row);
        return Put("Green_Tree_5", x, y);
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

TEST_F(SpawnerTest, ShowsOneSpriteForEachTimeThatIsLeft) {
    Load(9, 9);
    const DrawnObject* tree = PutTree(4, 4);
    engine::Object* left = engine::Object::Create("Left", tree->Owner());
    std::vector<engine::SpriteRenderer*> sprites;
    for (int i = 0; i < 3; ++i)
        sprites.push_back(engine::Object::Create("Sprite", left)->Add<engine::SpriteRenderer>());
    left->Add<SpawnVisualizer>();
    const engine::Ref<engine::Object> row(left);
    Frames(3);
    EXPECT_TRUE(sprites[1]->IsEnabled());
    EXPECT_FALSE(sprites[2]->IsEnabled());
    Run(5);
    EXPECT_FALSE(row);
}

TEST_F(SpawnerTest, SpritesThatBelongToNoObjectGo) {
    engine::Object* left = engine::Object::Create("Left");
    const engine::Ref<engine::Object> row(left);
    left->Add<SpawnVisualizer>();
    Frames(2);
    EXPECT_FALSE(row);
}

TEST_F(SpawnerTest, WhatFindsNoRoomCostsNothing) {
    Load(5, 1);
    const DrawnObject* tree = PutTree(0, 0);
    DrawnObject* inTheWay = Put("Dreamflower_1", 1, 0);
    Run(3);
    EXPECT_EQ(tree->m_spawnChargesLeft, 2);
    inTheWay->DestroyDrawnObject(DeathReasonID::Sold);
    Run(3);
    EXPECT_EQ(tree->m_spawnChargesLeft, 1);
}

} // namespace
} // namespace game
