// What the wallet and the board gain from pickups, storages, building sites and the wind.

#include "assembly/StartUp.h"
#include "board/behaviours/Component_Constructible.h"
#include "board/behaviours/LootBundle.h"
#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "board/objects/kinds/Data_Object_Definitions.h"
#include "data/ExcelTextDataObject.h"
#include "data/currencies/Currencies.h"
#include "levels/Level.h"
#include "levels/WindLoot.h"
#include "levels/data/LevelData.h"
#include "save/records/board/SaveData_DrawnObject.h"
#include "tests/board/objects/ObjectFixture.h"

namespace game {
namespace {

class GainsTest : public ObjectFixture {};

TEST_F(GainsTest, TappedGemsGoIntoTheWalletOnce) {
    Open(9, 9);
    const int before = Currencies::GetCurrencyAmount(CurrencyID::Premium);
    DrawnObject* gems = Put("Premium_2_Root", 4, 4);
    gems->ConfirmedTap();
    gems->ConfirmedTap();
    Run(3);
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Premium), before + 10);
    EXPECT_EQ(Count("Premium_2_Root"), 0);
}

TEST_F(GainsTest, TappedChalicesAndPointsCountOnce) {
    Open(9, 9);
    using Column = Data_Object_Definitions;
    const auto tap = [&](const char* kind, const char* call) {
        const ExcelTextDataObject table("test", "test.csv");
        ExcelRowData row(table, 2, std::vector<std::string>(123));
        row.Set(Column::On_Tap__Custom_Script, call);
        MatchObjectDefinition& definition = *MatchObjectDefinition::Find(kind);
        definition.TapBehavior = std::make_unique<OnTapBehaviorDefinition>(row);
        definition.Strength = 2.9f;
        DrawnObject* pickup = Put(kind, 4, 4);
        Frames(2);
        pickup->ConfirmedTap();
        pickup->ConfirmedTap();
        Run(3);
        return Count(kind);
    };
    Currencies::SetCurrencyAmount(CurrencyID::Energy, 1, false);
    EXPECT_EQ(tap("Grass_1", "CustomCall_EnergyTapped"), 0);
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Energy), 3);
    const int points = Game::CurrentLevel()->Points;
    EXPECT_EQ(tap("Grass_2", "CustomCall_PointsTapped"), 0);
    EXPECT_EQ(Game::CurrentLevel()->Points, points + 2);

    Currencies::Fill(CurrencyID::Energy);
    EXPECT_EQ(tap("Grass_1", "CustomCall_EnergyTapped"), 1) << "it waits until there is room";
}

TEST_F(GainsTest, StorageMakesRoomWhileItStands) {
    Open(9, 9);
    const int cap = Currencies::GetCurrencyCapWithoutBoost(CurrencyID::Emblems);
    DrawnObject* storage = Put("GoldStorage_1", 4, 4);
    Frames(2);
    EXPECT_EQ(Currencies::GetCurrencyCapWithoutBoost(CurrencyID::Emblems), cap + 150);

    DrawnObject* restored = DrawnObject::LoadFromSave_Entity(storage->GetSaveDataObject(), false);
    Frames(2);
    EXPECT_EQ(Currencies::GetCurrencyCapWithoutBoost(CurrencyID::Emblems), cap + 150)
        << "the saved wallet knows it";
    restored->DestroyDrawnObject_Immediate(DeathReasonID::Error);
    Currencies::ForceSetCurrencyCap(CurrencyID::Emblems, cap + 150);

    Currencies::SetCurrencyAmount(CurrencyID::Emblems, cap + 100, false);
    storage->DestroyDrawnObject(DeathReasonID::Sold);
    Run(3);
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Emblems), cap);
    ASSERT_EQ(Count("Magic_Coin_Overflow"), 1);
    EXPECT_EQ(DrawnObject::All().front()->Strength(), 100);
}

TEST_F(GainsTest, WhatTheWalletCantTakeLiesInABubbleOnAFullBoard) {
    Open(3, 1);
    Put("Grass_1", 1, 0);
    Put("Grass_1", 2, 0);
    DrawnObject* coins = Put("Magic_Coin_4_Root", 0, 0);
    Frames(2);
    const int worth = int(coins->Strength()),
              cap = Currencies::GetCurrencyCapWithoutBoost(CurrencyID::Emblems);
    Currencies::SetCurrencyAmount(CurrencyID::Emblems, cap - 1, false);
    coins->ConfirmedTap();
    Run(3);
    ASSERT_EQ(Count("Loot_Orb_1_Root"), 1);
    DrawnObject& orb = *DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Loot_Orb_1_Root")).front();
    EXPECT_EQ(orb.CustomLootBundle().InstanceLoot.at(0).m_dynamicStrength, worth - 1);
}

TEST_F(GainsTest, CoinsStayInStoragesThatMerge) {
    Open(9, 9);
    DrawnObject* storages[] = {Put("GoldStorage_1", 0, 0), Put("GoldStorage_1", 3, 0),
                               Put("GoldStorage_1", 6, 0)};
    Frames(2);
    const int full = Currencies::GetCurrencyCapWithoutBoost(CurrencyID::Emblems);
    Currencies::SetCurrencyAmount(CurrencyID::Emblems, full, false);
    storages[0]->TryMergeWith({storages[1], storages[2]});
    Run(3);
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Emblems), full);
    EXPECT_GE(Currencies::GetCurrencyCapWithoutBoost(CurrencyID::Emblems), full);
    EXPECT_EQ(Count("GoldStorage_2"), 1);
    EXPECT_EQ(DrawnObject::All().size(), 1u);
}

class BuildingSite : public GameTest {};

TEST_F(BuildingSite, IsFinishedForGemsButForTheLastSecond) {
    Game::TutorialOn = false;
    StartUp("Level_Home");
    Run(3);
    const auto count = [](const char* kind) {
        return DrawnObject::GetObjectCountOfType(*MatchObjectDefinition::Find(kind));
    };
    Currencies::SetCurrencyAmount(CurrencyID::Premium, 50, false);
    DrawnObject* ground = DrawnObject::CreateInFreeCell("Dreamflower_1", ItemSource::Untracked, {});
    auto* site = ground->Owner()->Add<Component_Constructible>();
    site->m_targetDefinition = MatchObjectDefinition::Find("GoldStorage_1");
    site->m_timeLeft = Timer(150);
    site->m_speedUpCost = 20;
    site->AddWork(1);
    Frames(1);
    Press("SpeedUp");
    Run(1);
    Press("Confirm");
    Run(1);
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Premium), 30);
    EXPECT_EQ(count("GoldStorage_1"), 0);
    site->AddWork(1);
    Frames(2);
    EXPECT_EQ(count("GoldStorage_1"), 1);

    ground = DrawnObject::CreateInFreeCell("Dreamflower_1", ItemSource::Untracked, {});
    site = ground->Owner()->Add<Component_Constructible>(); // paid for before a restart
    site->m_targetDefinition = MatchObjectDefinition::Find("GoldStorage_1");
    site->AddWork(0.1f);
    Frames(1);
    Press("SpeedUp");
    Run(1);
    EXPECT_FALSE(IsSeen("Confirm"));
}

TEST_F(GainsTest, WindCarriesWavesThatThePlayerCatches) {
    Open(9, 9);
    Game::CurrentLevel()->StartWindLoot({"Dreamflower_1", {0.1f, 0.1f}, {2, 2}, {999, 999}, {3, 3}});
    Run(7);
    ASSERT_EQ(Count("Dreamflower_1"), 3);
    Run(20);
    EXPECT_EQ(Count("Dreamflower_1"), 3) << "the wind rests";
    const auto gifts = DrawnObject::All();
    EXPECT_FALSE(gifts[0]->ShouldSave()) << "a restart would catch it";
    gifts[0]->SetRootPosition(MetaCell(1, 1, 1, 1).Center()); // it floats over the board by now
    DragTo(*gifts[0], 4, 4);
    ExpectAtRestOnItsCell(*gifts[0]);
    EXPECT_TRUE(gifts[0]->ShouldSave());
    Run(60);
    ExpectAtRestOnItsCell(*gifts[0]);
    gifts[2]->Select(); // as a tap does
    Run(2);
    EXPECT_TRUE(gifts[2]->m_metaCell);
    const engine::Ref<DrawnObject> missed(gifts[1]);
    missed->SetRootPosition({100, 0});
    Run(1);
    EXPECT_FALSE(missed) << "what nobody caught has gone";
    EXPECT_EQ(Count("Dreamflower_1"), 2);
}

TEST_F(GainsTest, WhatTheWindBroughtFliesToAFreePlaceWhenItIsDroppedOnDeadLand) {
    const Board& board = Open(9, 9);
    for (int x = 3; x < 9; ++x)
        for (int y = 0; y < 9; ++y) board.GetCell(x, y)->MakeDead(1);
    DrawnObject* gift = DrawnObject::Create("Dreamflower_1", ItemSource::Untracked);
    gift->Owner()->Add<Component_WindCarried>()->Init(0);
    gift->SetRootPosition(MetaCell(6, 4, 1, 1).Center());
    Frames(2);
    DragTo(*gift, 7, 5);
    ASSERT_TRUE(gift->m_metaCell);
    ExpectAtRestOnItsCell(*gift);
}

} // namespace
} // namespace game
