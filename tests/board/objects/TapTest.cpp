#include "board/behaviours/LootBundle.h"
#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "board/behaviours/TapsLeft_Visualizer.h"
#include "board/objects/kinds/Data_Object_Definitions.h"
#include "data/ExcelTextDataObject.h"
#include "data/currencies/Currencies.h"
#include "engine/object/Object.h"
#include "engine/pick/Collider.h"
#include "features/shop/ShopSaveManager.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "tests/HeardEvents.h"
#include "tests/board/objects/ObjectFixture.h"

namespace game {
namespace {

class TapTest : public ObjectFixture {
protected:
    using Column = Data_Object_Definitions;

    // Chests give one seed a tap.
    TapTest() { LetChestsGive({}); }
    static void LetChestsGive(std::vector<std::pair<Column, std::string>> more) {
        const ExcelTextDataObject table("test", "test.csv");
        ExcelRowData row(table, 2, std::vector<std::string>(123));
        row.Set(Column::On_Tap__Create, "Dreamflower_1");
        row.Set(Column::On_Tap__Die, "x");
        for (auto& [column, text] : more) row.Set(column, std::move(text));
        MatchObjectDefinition::Find("Chest_1")->TapBehavior = std::make_unique<OnTapBehaviorDefinition>(row);
    }
};

TEST_F(TapTest, AChestGivesItsLootAndGoesWithItsLastTap) {
    Load(8, 8);
    DrawnObject* chest = Put("Chest_1", 4, 4);
    const engine::Ref<DrawnObject> ref = chest;
    Frames(2);
    chest->m_tapsLeft = chest->m_startingTaps = 2;
    chest->TriggerTapBehavior();
    Run(1);
    EXPECT_EQ(DrawnObject::All().size(), 2u);
    EXPECT_TRUE(ref);
    chest->TriggerTapBehavior();
    Run(2);
    EXPECT_EQ(DrawnObject::All().size(), 2u);
    EXPECT_FALSE(ref);
}

TEST_F(TapTest, TheArrowGoesToTheNextChestWhenItsOwnIsGoneUntapped) {
    Load(8, 8);
    DrawnObject* first = Put("Chest_1", 1, 1);
    const DrawnObject* next = Put("Chest_1", 4, 4);
    Frames(2);
    ASSERT_TRUE(first->HasTapArrow());
    EXPECT_FALSE(next->HasTapArrow());
    first->DestroyDrawnObject(DeathReasonID::MasterMatched);
    EXPECT_TRUE(next->HasTapArrow());
}

TEST_F(TapTest, OneThatTapsItselfGoesOnAfterItWasHeld) {
    Load(8, 8);
    MatchObjectDefinition::Find("Chest_1")->TapBehavior->AutoTap_Seconds = 2;
    DrawnObject* chest = Put("Chest_1", 4, 4);
    Frames(2);
    chest->m_tapsLeft = chest->m_startingTaps = 5;
    chest->SetMatchState(MatchStateID::ReservedByEnemy);
    Run(2.5f);
    EXPECT_EQ(chest->m_tapsLeft, 5);
    chest->SetMatchState(MatchStateID::Idle);
    Run(0.5f);
    EXPECT_EQ(chest->m_tapsLeft, 4) << "the tap that was due";
    Run(4);
    EXPECT_EQ(chest->m_tapsLeft, 2);
}

TEST_F(TapTest, WhatItStillGivesCanShowAsPictures) {
    Load(8, 8);
    DrawnObject* chest = Put("Chest_1", 4, 4);
    Frames(2);
    engine::Object* pictures = engine::Object::Create("Pictures", chest->Owner());
    for (int i = 0; i < 3; ++i)
        engine::Object::Create("Place", pictures)->Add<engine::Collider>()->size = {0.3f, 0.3f};
    pictures->Add<TapsLeft_Visualizer>();
    const auto shown = [&] {
        return std::ranges::count_if(pictures->Children(), [](const auto& place) {
            return !place->Children().empty() && place->Children().front()->IsActive();
        });
    };
    for (const int taps : {2, 5, 1}) {
        chest->m_tapsLeft = taps;
        Frames(2);
        EXPECT_EQ(shown(), std::min(taps, 3));
    }
}

TEST_F(TapTest, OnAFullBoardTheTapIsGivenBackAndTheLootWaits) {
    Load(2, 1);
    Put("Dreamflower_1", 0, 0);
    DrawnObject* chest = Put("Chest_1", 1, 0);
    Frames(2);
    const int taps = chest->m_tapsLeft;
    chest->TriggerTapBehavior();
    EXPECT_EQ(chest->m_tapsLeft, taps);
    EXPECT_EQ(chest->LootLeftToDrop, 1);
}

TEST_F(TapTest, ABottomlessNutPoursAnewAtEachTap) {
    Load(4, 2);
    DrawnObject* nut = Put("Bottomless_Nut", 0, 0);
    Put("Crystal_1", 1, 0);
    Frames(2);
    for (int tap = 0; tap < 2; ++tap) {
        nut->TriggerTapBehavior();
        Run(1);
        std::vector<DrawnObject*> poured;
        for (const char* kind : {"Dreamflower_1", "Mushroom_1"})
            for (DrawnObject* thing : DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find(kind)))
                poured.push_back(thing);
        EXPECT_EQ(poured.size(), 4u) << "one of the five found no room";
        for (DrawnObject* thing : poured) thing->DestroyDrawnObject(DeathReasonID::Sold);
        Frames(2);
    }
}

TEST_F(TapTest, ABottomlessNutPoursBetterThingsWhereThereIsMoreRoom) {
    Load(6, 5);
    DrawnObject* nut = Put("Bottomless_Nut", 0, 0);
    Frames(2);
    const auto count = [](int level) {
        std::size_t things = 0;
        for (const char* family : {"Dreamflower_", "Mushroom_"})
            things += DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find(family + std::to_string(level)))
                          .size();
        return things;
    };
    for (const int level : {3, 3, 2, 2, 1}) { // 29, 24, 19, 14 and 9 free tiles
        const std::size_t before = count(level);
        nut->TriggerTapBehavior();
        Run(1);
        EXPECT_EQ(count(level), before + 5);
    }
}

TEST_F(TapTest, BubblesHoldAllThatATapGives) {
    LetChestsGive({{Column::On_Tap__Use_Loot_Orb, "x"},
                   {Column::On_Tap__Creation_Count, "12"},
                   {Column::OT__Bonus_Loot, "Mushroom_1"}});
    Load(8, 8);
    const HeardEvents events;
    DrawnObject *chest = Put("Chest_1", 4, 4), *filled = Put("Chest_1", 1, 1);
    for (int i = 0; i < 7; ++i) filled->CustomLootBundle().AddLoot("Crystal_1", ItemSource::Untracked);
    Frames(2);
    chest->TriggerTapBehavior();
    filled->TriggerTapBehavior();
    Frames(2);
    std::map<std::string, int> given;
    for (DrawnObject* bubble : DrawnObject::ObjectsOfCategory(CategoryID::LootOrbs))
        for (const std::string& kind : bubble->CustomLootBundle().PeekAllPrefabIds()) ++given[kind];
    EXPECT_EQ(given,
              (std::map<std::string, int>{{"Crystal_1", 7}, {"Dreamflower_1", 12}, {"Mushroom_1", 2}}));
    EXPECT_NE(events.With("item_list").find(R"(bubble:{"Crystal_1":7})"), std::string::npos);
}

TEST_F(TapTest, WhereOnlyOneKindCanBeTappedNoOtherIsUsedUp) {
    Load(8, 8);
    DrawnObject* chest = Put("Chest_1", 4, 4);
    Frames(2);
    chest->m_tapsLeft = 1;
    auto puzzle = std::make_shared<LevelData>(*Game::CurrentLevel()->Data);
    puzzle->EventType = EventTypeID::Type2_ScorePuzzle;
    Game::CurrentLevel()->Data = puzzle;
    chest->TriggerTapBehavior();
    EXPECT_EQ(chest->m_tapsLeft, 1);
}

TEST_F(TapTest, ABundlesChestIsLockedUntilItIsBought) {
    Load(4, 4);
    auto kind = std::make_shared<MatchObjectDefinition>();
    kind->PrefabName = "TimedBundleChest_Spring";
    engine::Template::Define(kind->PrefabName, {{"template", "Chest_1"}});
    MatchObjectDefinition::AddDefinitionToDictionary(kind);
    DrawnObject* locked = Put(kind->PrefabName, 1, 1);
    Frames(2);
    EXPECT_TRUE(locked->Owner()->Find("Lock"));
    ShopSaveManager::PurchasedTimedBundleChest("timedbundlechest_spring");
    DrawnObject* bought = Put(kind->PrefabName, 2, 2);
    Frames(2);
    EXPECT_FALSE(bought->Owner()->Find("Lock"));
}

TEST_F(TapTest, CoinsGoIntoThePurseOnce) {
    Load(4, 4);
    Currencies::SetCurrencyAmount(CurrencyID::Emblems, 0, false);
    DrawnObject* coins = Put("Magic_Coin_1_Root", 1, 1);
    Frames(2);
    const int worth = int(coins->Strength());
    coins->TriggerTapBehavior();
    coins->TriggerTapBehavior(); // on their way
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Emblems), worth);
}

} // namespace
} // namespace game
