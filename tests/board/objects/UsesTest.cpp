#include "beings/dragons/Monster.h"
#include "board/behaviours/Component_ProgressMeter.h"
#include "board/behaviours/LootOrb.h"
#include "board/objects/HCUtils.h"
#include "engine/ui/widgets/Label.h"
#include "tests/board/objects/ObjectFixture.h"

#include <gmock/gmock.h>

namespace game {
namespace {

class UsesTest : public ObjectFixture {
protected:
    Monster& Dragon(AutonomyLevelID autonomy) {
        auto* dragon = engine::Object::Create("Dragon_Crimson_1")->Add<Monster>();
        dragon->AutonomyLevel = autonomy;
        return *dragon;
    }
    static bool SendToHarvest(Monster& dragon, DrawnObject& target) {
        if (!target.TryReserveForHarvest(dragon, dragon.AutonomyLevel)) return false;
        dragon.InitiateHarvestOnReservedObject(target, dragon.AutonomyLevel);
        return true;
    }
};

TEST_F(UsesTest, HealedLandFreesItsObjects) {
    Load({{"Ground", drawn_map::AllLand(4, 4)}, {"Death", {"....", "....", "22..", "22.."}}});
    DrawnObject* statue = Put("Statue_2x2", 0, 0);
    Frames(2);
    int awakenings = 0, coats = 1;
    statue->OnDeathComponentAdded += [&](DrawnObject*, Component_FilledWithDeath*) { ++coats; };
    statue->OnDeathComponentRemoved += [&](DrawnObject*) { --coats; };
    DrawnObject::OnBecomeAlive += [&](DrawnObject*) { ++awakenings; };
    for (const auto& [x, y] : {std::pair{0, 0}, {1, 0}, {0, 1}, {1, 1}}) {
        EXPECT_TRUE(statue->Dead());
        EXPECT_FALSE(statue->IsInASelectableState() || statue->AvailableForGeneralUse());
        Board::Instance()->GetCell(x, y)->TryInstantHeal();
        Frames(2);
    }
    EXPECT_FALSE(statue->Dead());
    EXPECT_TRUE(statue->IsInASelectableState());
    EXPECT_EQ(awakenings, 1);
    EXPECT_EQ(coats, 0);
    Board::Instance()->GetCell(0, 0)->MakeDead(2);
    EXPECT_EQ(coats, 1);
}

TEST_F(UsesTest, HarvestSlotsAreNeverExceeded) {
    Load(6, 6);
    DrawnObject& tree = *Put("Fruit_Tree", 2, 2); // two slots
    Frames(2);
    using enum AutonomyLevelID;
    Monster &wild = Dragon(Autonomous), &sent = Dragon(UserDirected);
    EXPECT_TRUE(SendToHarvest(wild, tree));
    EXPECT_TRUE(SendToHarvest(sent, tree));
    EXPECT_FALSE(SendToHarvest(Dragon(Autonomous), tree));
    Monster& second = Dragon(UserDirected);
    EXPECT_TRUE(SendToHarvest(second, tree));
    EXPECT_FALSE(wild.ActionTarget()) << "it gave way";
    EXPECT_FALSE(SendToHarvest(Dragon(UserDirected), tree));
    DestroyNow(second.Owner()); // without a word
    EXPECT_TRUE(SendToHarvest(wild, tree));
}

TEST_F(UsesTest, ATreeRestsShrinksAndIsUsedUp) {
    Load(6, 6);
    DrawnObject* tree = Put("Fruit_Tree", 2, 2);
    tree->Definition->HarvestTimeoutSeconds = 5;
    tree->Definition->ShrinkWithHarvest = true;
    Frames(2);
    tree->m_harvestChargesLeft = 2;
    EXPECT_TRUE(tree->Harvest());
    Run(4.5f);
    EXPECT_FALSE(tree->Harvest_IsAvailable(AutonomyLevelID::UserDirected));
    Run(1);
    EXPECT_TRUE(tree->Harvest_IsAvailable(AutonomyLevelID::UserDirected));
    EXPECT_LT(tree->RestingScale().x, 0.7f);
    tree->Harvest();
    EXPECT_EQ(tree->DeathReason(), DeathReasonID::HarvestedAway);
}

TEST_F(UsesTest, AZomblinLetsGoOnlyOfWhatItHolds) {
    Load(6, 6);
    engine::Ref<DrawnObject> held = Put("Rock", 1, 1), sold = Put("Rock", 3, 3);
    Frames(2);
    EXPECT_TRUE(held->TryClaimForEnemyAction());
    EXPECT_FALSE(held->TryClaimForEnemyAction());
    sold->TrySetToSetToDying(DeathReasonID::Sold);
    for (const auto& rock : {held, sold}) rock->UnclaimByEnemy();
    Run(1);
    EXPECT_EQ(held->State(), MatchStateID::Idle);
    EXPECT_FALSE(sold);
}

TEST_F(UsesTest, ABrokenRockLeavesItsPieces) {
    Load(6, 6);
    engine::Ref<DrawnObject> rock = Put("Rock_Crack_1x1", 2, 2); // 20 hit points
    rock->Definition->BreakIntoCountRange = {2, 2};
    Frames(2);
    EXPECT_FALSE(rock->DoDamage(0.0005f));
    EXPECT_FALSE(rock->GetProgressBar());
    EXPECT_FALSE(rock->DoDamage(15));
    EXPECT_FLOAT_EQ(rock->GetProgressBar()->Progress(), 0.25f);
    EXPECT_TRUE(rock->DoDamage(4.995f));
    EXPECT_FALSE(rock->DoDamage(100)) << "it is dead already";
    Run(2);
    EXPECT_FALSE(rock);
    EXPECT_EQ(DrawnObject::ObjectsOfCategory(CategoryID::StoneBricks).size(), 2u);
}

TEST_F(UsesTest, NeighboursTellTheirStrengthOneAfterTheOther) {
    Open(6, 6);
    const engine::Ref<DrawnObject> rocks[]{Put("Rock_Crack_1x1", 2, 2), Put("Rock_Crack_1x1", 3, 2)};
    Frames(2);
    for (const auto& rock : rocks) rock->DoDamage(5);
    const auto speaks = [](DrawnObject& rock) {
        return rock.GetProgressBar()->ProgressBar()->GetInChildren<engine::Label>()->IsEnabled();
    };
    Frames(2);
    EXPECT_TRUE(speaks(*rocks[0]));
    EXPECT_FALSE(speaks(*rocks[1]));
    rocks[0]->DestroyDrawnObject(DeathReasonID::CheatUsed);
    Frames(2);
    EXPECT_TRUE(speaks(*rocks[1]));
}

TEST_F(UsesTest, WhatADragonDropsCanBeCaught) {
    Open(6, 6);
    DrawnObject* tree = Put("Green_Tree_1", 0, 0);
    Run(2);
    tree->VacateMetaCell();
    tree->YouAreBeingCarried(Dragon(AutonomyLevelID::Autonomous));
    tree->BeDroppedFromCarry({3, 3, 1, 1});
    Frames(10);
    const Vec2 goal = MetaCell(0, 5, 1, 1).Center();
    TouchDown(OnScreen(tree->Position2D()));
    TouchMove(OnScreen(goal));
    for (int frame = 0; frame < 10; ++frame) {
        const float way = Distance(tree->Position2D(), goal);
        Frames();
        EXPECT_LE(Distance(tree->Position2D(), goal), way);
    }
    TouchUp();
    Run(1);
    ExpectAtRestOnItsCell(*tree);
}

TEST_F(UsesTest, ACarriedObjectIsSmallAndGetsItsSizeBack) {
    Load(6, 6);
    DrawnObject* statue = Put("Statue_2x2", 0, 0);
    Monster& dragon = Dragon(AutonomyLevelID::Autonomous);
    Run(2);
    const float width = statue->DrawnBounds().Size().x;
    statue->VacateMetaCell();
    statue->YouAreBeingCarried(dragon);
    Run(3);
    EXPECT_NEAR(std::max(statue->DrawnBounds().Size().x, statue->DrawnBounds().Size().y), 0.4f, 0.01f);
    statue->BeDroppedFromCarry({3, 3, 2, 2});
    Run(3);
    EXPECT_NEAR(statue->DrawnBounds().Size().x, width, 0.01f);
    ExpectAtRestOnItsCell(*statue);
}

TEST_F(UsesTest, WhatFliesToTheWalletPaysOnce) {
    Open(6, 6);
    engine::Ref<DrawnObject> coins = Put("Magic_Coin_4_Root", 2, 2);
    Frames(2);
    int paid = 0;
    coins->TryFlyToUIAtScreenLocation(nullptr, [&] { paid += 50; });
    EXPECT_FALSE(coins->ShouldSave());
    Run(5);
    EXPECT_EQ(paid, 50);
    EXPECT_FALSE(coins);
}

TEST_F(UsesTest, RareEggsComeMoreOften) {
    Load(6, 6);
    Put("Dragon_Leaf_0", 0, 0);
    LootOrb::Create({"Dragon_Leaf_0", "Dragon_Water_0", "Green_Tree_1"}, ItemSource::Untracked);
    Frames(2);
    const std::vector<std::string> eggs{"Dragon_Crimson_0", "Dragon_Water_0", "Dragon_Leaf_0"};
    const auto owned = HCUtils::GetAllItemCountMap(eggs);
    EXPECT_THAT(HCUtils::GetSpawnPool(owned, eggs, {3, 1}),
                testing::ElementsAre(eggs[0], eggs[0], eggs[0], eggs[1], eggs[2]));
    EXPECT_EQ(HCUtils::GetSpawnPool(owned, eggs, {3, 0}), (std::vector<std::string>(3, eggs[0])));
    EXPECT_EQ(HCUtils::GetSpawnPool(owned, eggs, {0}), eggs);
}

} // namespace
} // namespace game
