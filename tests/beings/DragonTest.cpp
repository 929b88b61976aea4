#include "beings/WorkableOn.h"
#include "beings/actions/CarryAction.h"
#include "beings/actions/HarvestAction.h"
#include "beings/dragons/Monster.h"
#include "beings/dragons/MonsterDefinition.h"
#include "board/behaviours/Component_ProgressMeter.h"
#include "config/switches/DebugSwitches.h"
#include "engine/draw/text/TextRenderer.h"
#include "engine/object/Scene.h"
#include "presentation/FloatingText.h"
#include "presentation/Shouts.h"
#include "save/records/board/SaveData_DrawnObject.h"
#include "tests/board/objects/ObjectFixture.h"
#include "texts/Localization.h"

#include <gmock/gmock.h>

namespace game {
namespace {

class Dragons : public ObjectFixture {
protected:
    Monster& Hatch(const std::string& kind, Vec2 cell) {
        auto* dragon = DrawnObject::Create(kind, ItemSource::Untracked)->As<Monster>();
        dragon->SetRootPosition(Board::MapGridToWorld(cell));
        Frames(2);
        return *dragon;
    }
    // Until it happens, or a minute has passed.
    template <class Happens> bool WaitFor(Happens happens) {
        for (int frame = 0; frame < 60 * 60; ++frame, Frames())
            if (happens()) return true;
        return false;
    }
};

TEST_F(Dragons, HarvestCarryAndPutDown) {
    Open(9, 9);
    DrawnObject* tree = Put("Fruit_Tree", 4, 4);
    tree->Definition->HarvestSeconds = 6;
    Monster& dragon = Hatch("Dragon_Crimson_1", {1, 1});
    const_cast<MonsterDefinition*>(dragon.MonsterDef())->SetHarvestSpeedMultiplier(2);
    ASSERT_TRUE(WaitFor([&] { return dragon.MonsterState() == MonsterStateID::Harvest; })) << "by itself";
    ASSERT_TRUE(WaitFor([&] { return dragon.Doing<HarvestAction>()->IsAtWork(); }));
    Run(1.5f);
    EXPECT_NEAR(dragon.GetProgressBar()->Progress(), 0.5f, 0.02f);
    Run(1.6f);
    ASSERT_TRUE(dragon.CarriedObject()) << "6 seconds at twice the speed";
    EXPECT_FALSE(tree->HasUsers());
    const engine::Ref<DrawnObject> fruit = dragon.CarriedObject();

    const SaveData_DrawnObject saved = dragon.GetSaveDataObject();
    ASSERT_TRUE(WaitFor([&] { return !dragon.CarriedObject(); }));
    Run(2);
    ExpectAtRestOnItsCell(*fruit);

    dragon.DestroyDrawnObject(DeathReasonID::CheatUsed);
    fruit->DestroyDrawnObject(DeathReasonID::CheatUsed);
    Frames(2);
    auto* restored = DrawnObject::LoadFromSave_Entity(saved, false)->As<Monster>();
    ASSERT_TRUE(restored->CarriedObject());
    EXPECT_EQ(restored->CarriedObject()->GetOriginalPrefabName(),
              saved.m_monsterData->m_carryObject->m_prefabName);
    EXPECT_TRUE(WaitFor([&] { return !restored->CarriedObject(); }));
}

TEST_F(Dragons, HatchWhereTheirEggsMerged) {
    Open(9, 9);
    for (const int x : {2, 3}) Put("Dragon_Leaf_0", x, 4);
    DragTo(*Put("Dragon_Leaf_0", 7, 4), 4, 4);
    ASSERT_EQ(Monster::Monsters.size(), 1u);
    const Monster& baby = *Monster::Monsters.front();
    EXPECT_LT(Distance(baby.Position2D(), MetaCell(4, 4, 1, 1).Center()), 1.f);
    EXPECT_EQ(baby.LocalPositionAnimTarget()->Children().size(), 1u) << "nothing is left of the shell";
}

TEST_F(Dragons, ShowTheirNameOnlyWhileTheyAreSelected) {
    Open(9, 9);
    Monster& dragon = Hatch("Dragon_Leaf_1", {4, 4});
    dragon.FirstName = "Emma";
    dragon.Select();
    ASSERT_TRUE(dragon.ObjectLabel());
    auto* restored = DrawnObject::LoadFromSave_Entity(dragon.GetSaveDataObject(), false)->As<Monster>();
    EXPECT_EQ(restored->FirstName, "Emma");
    EXPECT_FALSE(restored->ObjectLabel());
}

TEST_F(Dragons, TurnAMonumentIntoTheNextByTheirWork) {
    Open(9, 9);
    DrawnObject* monument = Put("Monument_1", 4, 4);
    Frames(2);
    monument->Get<WorkableOn>()->AddWorkProgress(9.5f);
    Frames(2);
    EXPECT_EQ(Count("Monument_2"), 0);

    // What was done outlasts a save. A dragon does the rest.
    const SaveData_DrawnObject saved = monument->GetSaveDataObject();
    monument->DestroyDrawnObject(DeathReasonID::CheatUsed);
    Frames(2);
    monument = DrawnObject::LoadFromSave_Entity(saved, false);
    Hatch("Dragon_Leaf_1", {1, 7}).SetToIdle();
    Monster::SendAllAvailableToWorkOn(*monument);
    EXPECT_TRUE(WaitFor([&] { return Count("Monument_2") == 1; }));
}

TEST_F(Dragons, AreOnlyMissedWhereTheyCanHatch) {
    Open(9, 9);
    DrawnObject* tree = Put("Fruit_Tree", 4, 4);
    const auto told = [&] {
        Run(3); // what was told before is gone
        tree->DoubleTapped();
        const auto* text = engine::Scene::FindFirst<engine::TextRenderer>();
        return text ? text->text : "";
    };
    EXPECT_EQ(told(), tree->Definition->Name());
    Put("Dragon_Leaf_0", 1, 1);
    EXPECT_EQ(told(), Localization::Translate("Script/Info_NoDragonsAvailable"));
}

TEST_F(Dragons, SpeakOneAfterTheOther) {
    Open(9, 9);
    Shouts::AddShout(ShoutCategoryID::Hi, "Hi", Shouts::k_DefaultOwner);
    const auto speakers = [] {
        std::vector<const engine::Object*> all;
        for (const FloatingText* line : engine::Scene::FindAll<FloatingText>())
            all.push_back(line->Owner()->Parent());
        return all;
    };
    const Monster &first = Hatch("Dragon_Crimson_1", {4, 4}), &second = Hatch("Dragon_Leaf_1", {4, 5});
    for (const Monster* dragon : {&first, &second})
        Shouts::Shout(ShoutCategoryID::Hi, ShoutPrefabID::FloatingTextPro_ShoutYelloPurple, *dragon);
    Run(0.5f);
    EXPECT_THAT(speakers(), testing::ElementsAre(first.Root()));
    Run(3);
    EXPECT_THAT(speakers(), testing::ElementsAre(second.Root()));
}

TEST_F(Dragons, SayOnceThatThereIsNoRoomToHarvest) {
    Open(3, 1);
    Put("Fruit_Tree", 0, 0);
    for (const float y : {0.f, 2.f, 4.f}) Hatch("Dragon_Crimson_1", {1, y});
    const std::string noRoom = Localization::Translate("Script/Info_NeedMoreSpace");
    int heard = 0;
    for (int second = 0; second < 60; ++second, Run(1))
        for (const FloatingText* words : engine::Scene::FindAll<FloatingText>())
            heard += words->Owner()->GetInChildren<engine::TextRenderer>()->text == noRoom;
    EXPECT_GT(heard, 0);
    EXPECT_LE(heard, 2) << "it lasts for two seconds";
}

TEST_F(Dragons, AreUnderstoodWhenTheyFlyToTheEdge) {
    Open(9, 9);
    Shouts::AddShout(ShoutCategoryID::Hi, "Hi", Shouts::k_DefaultOwner);
    Monster& dragon = Hatch("Dragon_Leaf_1", {4, 4});
    Shouts::Shout(ShoutCategoryID::Hi, ShoutPrefabID::FloatingTextPro_ShoutYelloPurple, dragon);
    Run(0.6f);
    dragon.SetRootPosition(CameraManager::Camera()->ScreenToWorld({1, 360}).XY());
    Frames(2);
    const auto* line = engine::Scene::FindFirst<FloatingText>()->Get<engine::TextRenderer>();
    EXPECT_GE(OnScreen(line->WorldBounds().min.XY()).x, 0);
}

TEST_F(Dragons, GoWhereThePlayerSendsThem) {
    Open(9, 9);
    DrawnObject *tree = Put("Fruit_Tree", 4, 4), *other = Put("Fruit_Tree", 7, 7);
    DebugSwitches::Cheat_AllAutonomyOn = false;
    Monster &dragon = Hatch("Dragon_Crimson_1", {1, 1}), &second = Hatch("Dragon_Leaf_1", {1, 7});
    Run(6);
    EXPECT_EQ(dragon.MonsterState(), MonsterStateID::Idle) << "it waits to be told";
    DragTo(dragon, 4, 4);
    EXPECT_EQ(dragon.ActionTarget(), tree);
    EXPECT_EQ(dragon.AutonomyLevel, AutonomyLevelID::UserDirected);
    other->DoubleTapped();
    EXPECT_EQ(second.ActionTarget(), other) << "the other one is busy with an order";

    DrawnObject* burrow = Put("Burrow", 7, 2);
    Monster::TrySendAttackerToTarget(*burrow);
    EXPECT_TRUE(dragon.ActionTarget() == burrow || second.ActionTarget() == burrow);
    EXPECT_TRUE(engine::Scene::Find("RedTarget")) << "the player sees whom he has named";

    // Saved at work, it comes back free.
    const SaveData_DrawnObject saved = dragon.GetSaveDataObject();
    dragon.DestroyDrawnObject(DeathReasonID::CheatUsed);
    EXPECT_FALSE(tree->HasUsers());
    Frames(2);
    const auto* restored = DrawnObject::LoadFromSave_Entity(saved, false)->As<Monster>();
    EXPECT_EQ(restored->MonsterState(), MonsterStateID::Idle);
}

// Whatever ends its work, others can work there at once, and what it carried is on the board.
TEST_F(Dragons, LeaveNothingBehindWhenTheyAreInterrupted) {
    Open(9, 9);
    DrawnObject* tree = Put("Fruit_Tree", 4, 4);
    const std::function<void(Monster&)> sold =
                                            [](Monster& dragon) {
                                                dragon.DestroyDrawnObject(DeathReasonID::Sold);
                                            },
                                        selected = [](Monster& dragon) { dragon.Select(); },
                                        sentAway = [](Monster& dragon) { dragon.SetToOnDragonMission(); };
    for (const auto& end : {sold, selected, sentAway}) {
        Monster& harvester = Hatch("Dragon_Crimson_1", {1, 1});
        ASSERT_TRUE(tree->TryReserveForHarvest(harvester, AutonomyLevelID::Autonomous));
        harvester.InitiateHarvestOnReservedObject(*tree, AutonomyLevelID::Autonomous);
        Run(1);
        EXPECT_TRUE(tree->HasUsers());
        end(harvester);
        EXPECT_FALSE(tree->HasUsers());

        Monster& carrier = Hatch("Dragon_Crimson_1", {1, 1});
        const int flowers = Count("Dreamflower_1");
        carrier.CarryAndDrop(*DrawnObject::Create("Dreamflower_1", ItemSource::Untracked));
        Frames(3);
        end(carrier);
        Run(2);
        EXPECT_EQ(Count("Dreamflower_1"), flowers + 1);
        for (const DrawnObject* flower :
             DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Dreamflower_1")))
            ExpectAtRestOnItsCell(*flower);
    }
}

} // namespace
} // namespace game
