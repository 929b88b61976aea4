#include "assembly/StartUp.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "data/currencies/Component_Stone.h"
#include "data/currencies/Currencies.h"
#include "data/loot/DrawThing.h"
#include "data/loot/LootTable.h"
#include "engine/object/Object.h"
#include "game/Game.h"
#include "levels/data/LevelData.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "tests/GameTest.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace game {
namespace {

// In the camp, as the game opens it.
class DropsTest : public GameTest {
protected:
    DropsTest() {
        Game::TutorialOn = false;
        StartUp(Globals::k_homeLevelID);
        Frames(4);
    }
    static DrawnObject* Create(const char* kind) { return DrawnObject::Create(kind, ItemSource::Untracked); }
    static void FillBoard() {
        const MatchObjectDefinition& rock = *MatchObjectDefinition::Find("Rock");
        while (Cell* cell = Board::Instance()->GetRandomEmptyLivingCell())
            rock.CreateInMetaCell(MetaCell(cell->XIndex(), cell->YIndex(), rock), true, ItemSource::Untracked,
                                  false);
    }
};

TEST(CurrencyRewards, TheLargestDenominationsComeFirst) {
    EXPECT_THAT(Currencies::GetCurrencyRewards({{1, "1"}, {5, "5"}, {25, "25"}}, 57),
                ElementsAre("25", "25", "5", "1", "1"));
    EXPECT_THAT(Currencies::GetCurrencyRewards({{5, "5"}, {25, "25"}}, 57), ElementsAre("25", "25", "5"));
}

TEST_F(DropsTest, ANewObjectFliesToAFreePlaceOrIntoABubble) {
    DrawnObject* flower = Create("Dreamflower_1");
    EXPECT_EQ(Globals::GiveItemToPlayer(flower, true, true), flower);
    Run(3);
    EXPECT_TRUE(flower->m_metaCell);
    EXPECT_EQ(flower->Position2D(), flower->m_metaCell.Center());

    FillBoard();
    DrawnObject* tree = Create("Green_Tree_1");
    EXPECT_EQ(Globals::GiveItemToPlayer(tree, true, false), nullptr);
    DrawnObject* orb = Globals::GiveItemToPlayer(tree, true, true);
    ASSERT_NE(orb, nullptr);
    EXPECT_THAT(orb->Get<LootOrb>()->Inside(), ElementsAre("Green_Tree_1"));
}

TEST_F(DropsTest, StoneThatDoesntFitComesBack) {
    Currencies::SetCurrencyAmount(CurrencyID::Stone,
                                  Currencies::GetCurrencyCapWithBoost(CurrencyID::Stone) - 4, false);
    DrawnObject* stone = Create("Stone_3_Root"); // worth 14
    stone->Get<Component_Stone>()->Event_StoneHitUI();
    EXPECT_TRUE(Currencies::IsFull(CurrencyID::Stone));
    Frames(2);
    const auto& overflow = DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Stone_Overflow"));
    ASSERT_EQ(overflow.size(), 1u);
    EXPECT_EQ(overflow[0]->Strength(), 10);
}

TEST_F(DropsTest, APayoutIsOneBubble) {
    Currencies::CreateCurrencyInCamp(CurrencyID::Emblems, 23, ItemSource::Untracked, // 14 + 2 * 4 + 1
                                     LootOrbSource::CRM);
    Frames();
    std::vector<std::string> inside;
    for (const DrawnObject* object : DrawnObject::All())
        if (const LootOrb* orb = object->Get<LootOrb>()) inside = orb->Inside();
    EXPECT_THAT(inside, ElementsAre("Magic_Coin_3_Root", "Magic_Coin_2_Root", "Magic_Coin_2_Root",
                                    "Magic_Coin_1_Root"));
}

TEST_F(DropsTest, WhatIsEarnedElsewhereWaitsWholeForTheCamp) {
    const auto away = std::make_shared<LevelData>();
    away->LevelID = Globals::k_firstLevelID;
    Game::Instance()->EnterLevel(away);
    Run(0.5f);
    ASSERT_FALSE(Game::InAHomeArea());
    EXPECT_EQ(Globals::HandleCurrencyRemainderCreation(CurrencyID::Emblems, 44, true), nullptr);
    Currencies::CreateCurrencyInCamp(CurrencyID::Stone, 5, ItemSource::Untracked, LootOrbSource::CRM);
    const auto waiting = VGSaveLoad::LoadBringHomeData(Globals::k_homeLevelID);
    ASSERT_TRUE(waiting);
    ASSERT_EQ(waiting->m_drawnObjectsData.size(), 2u); // two bubbles
    const SaveData_DrawnObject& bag = waiting->m_drawnObjectsData[0].m_customLootData->m_instanceLoot.at(0);
    EXPECT_EQ(bag.m_prefabName, "Magic_Coin_Overflow");
    EXPECT_EQ(bag.m_dynamicStrength, 44);
    const SaveData_DrawnObject& gift = waiting->m_drawnObjectsData[1];
    EXPECT_EQ(gift.m_objectLabelComponent->m_labelText, "Script/Support_OrbPackLabel");
    EXPECT_EQ(gift.m_customLootData->m_instanceLoot.size(), 2u); // 4 + 1
}

TEST_F(DropsTest, LootLandsAroundItsOriginator) {
    for (DrawnObject* object : std::vector(DrawnObject::All())) // there is room everywhere
        object->DestroyDrawnObject_Immediate(DeathReasonID::None);
    const DrawnObject* chest = Globals::GiveItemToPlayer(Create("Chest_1"), true, true);
    Run(3);
    LootTable* flowers = LootTable::GetLoot_CreateIfNecessary("Dreamflower_1");
    for (int i = 0; i < 3; ++i) {
        const DrawnObject* drop = flowers->TryDropWithinRadius(*chest, 2, true, ItemSource::Untracked);
        ASSERT_NE(drop, nullptr);
        EXPECT_LE(drop->m_metaCell.GetCellSeparationInCellRings(chest->m_metaCell), 2);
        EXPECT_EQ(drop->Position2D(), chest->Position2D()); // it starts there
    }
    EXPECT_EQ(
        LootTable::GetLoot_CreateIfNecessary("Nothing")->TryDrop_CheckFreeCells(ItemSource::Untracked).result,
        DropLootResult::LootDefinitionNotFound);
    FillBoard();
    EXPECT_EQ(flowers->TryDrop_CheckFreeCells(ItemSource::Untracked).result, DropLootResult::BoardTooFull);
}

TEST_F(DropsTest, DamagedPositionsAreRepaired) {
    const MatchObjectDefinition& flower = *MatchObjectDefinition::Find("Dreamflower_1");
    const engine::Vec3 sane(Board::Instance()->Center());
    EXPECT_EQ(Globals::WideLevelBoundsCheck(flower, sane), sane);
    EXPECT_TRUE(
        Board::Instance()->InWideBounds_WorldSpace(Globals::WideLevelBoundsCheck(flower, {1e6f, 0, 0})));
    EXPECT_EQ(Globals::InfinityAndNaNCheck({NAN, 2, INFINITY}), engine::Vec3(0, 2, 0));
}

TEST_F(DropsTest, WhatThisVersionLacksIsNeverDrawn) {
    LootTable::GetLoot_CreateIfNecessary("Rock")->m_lootTable = {{"Gone"}, {"Gone_2"}, {"Gone_3"}};
    for (int i = 0; i < 10; ++i) EXPECT_EQ(DrawThing("Rock"), "Rock");
    EXPECT_EQ(DrawThing("Gone"), "");
}

} // namespace
} // namespace game
