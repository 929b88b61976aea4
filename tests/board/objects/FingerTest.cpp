#include "assembly/StartUp.h"
#include "beings/dragons/Monster.h"
#include "beings/homes/Component_MonsterHome.h"
#include "beings/homes/MonsterHomeManager.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/objects/merge/ChainMatchInfo.h"
#include "board/touch/InputManager.h"
#include "board/touch/MasterObjectMover.h"
#include "config/switches/DEBUG.h"
#include "data/Globals.h"
#include "engine/base/Random.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "levels/data/LevelDataManager.h"
#include "levels/fog/Component_KeyObject.h"
#include "levels/map/CloudDungeon.h"
#include "tests/board/objects/ObjectFixture.h"
#include "ui/popups/PopupFactory.h"

#include <gmock/gmock.h>

namespace game {
namespace {

class Finger : public ObjectFixture {
protected:
    // Moves the view until the object lies at the edge of the screen, and tells where.
    Vec2 ShowAtEdge(const DrawnObject& object) {
        constexpr Vec2 k_edge{20, 360};
        CameraManager& camera = *CameraManager::Instance();
        camera.bounds = {{-100, -100, -100}, {100, 100, 100}};
        const Vec2 shown = CameraManager::Camera()->ScreenToWorld(k_edge).XY();
        camera.Owner()->SetPosition(
            engine::Vec3(camera.Position2D() + object.DrawnCenter().XY() - shown, -10));
        Frames();
        return k_edge;
    }
};

TEST_F(Finger, WhatStandsInTheWayGoesToTheNearestFreeCells) {
    Open(8, 8);
    const DrawnObject* first = Put("Dreamflower_1", 2, 2);
    const DrawnObject* second = Put("Mushroom_1", 3, 3);
    DrawnObject* statue = Put("Statue_2x2", 5, 5);
    Run(1);
    TouchDown(OnScreen(statue->Position2D()));
    const Vec2 goal = MetaCell(2, 2, 2, 2).Center();
    for (int step = 1; step <= 20; ++step)
        TouchMove(OnScreen(Lerp(MetaCell(5, 5, 2, 2).Center(), goal, float(step) / 20)));
    Run(0.5f);
    TouchUp();
    Run(2);
    EXPECT_EQ(statue->m_metaCell, MetaCell(2, 2, 2, 2));
    for (const DrawnObject* pushed : {first, second}) {
        ExpectAtRestOnItsCell(*pushed);
        EXPECT_LT(pushed->m_metaCell.GetCellSeparationInCellRings(statue->m_metaCell), 2)
            << "there is a nearer place";
    }
}

// It hovers over other things, and opens at a tap.
TEST_F(Finger, AnOrbLeavesDragsToWhatLiesBelow) {
    Open(8, 8);
    const DrawnObject* seed = Put("Dreamflower_1", 3, 3);
    DrawnObject* orb = LootOrb::Create(std::vector<std::string>{"Green_Tree_1"}, ItemSource::Untracked);
    orb->SetRootPosition(seed->Position2D());
    Run(1);
    DragTo(*orb, 5, 5);
    EXPECT_EQ(seed->m_metaCell, MetaCell(5, 5, 1, 1));
    EXPECT_EQ(orb->Position2D(), MetaCell(3, 3, 1, 1).Center());

    Put("Dreamflower_1", 3, 3);
    DrawnObject* dragon = DrawnObject::Create("Dragon_Leaf_2", ItemSource::Untracked);
    Frames();
    dragon->SetRootPosition(orb->Position2D() + Vec2{0.1f, -0.15f});
    Frames();
    const Vec2 finger = OnScreen(orb->DrawnCenter().XY());
    ASSERT_EQ(GetDragonUnderScreenPoint(finger), dragon);
    ASSERT_EQ(GetObjectUnderScreenPoint(finger), orb);
    TouchDown(finger);
    for (int step = 1; step <= 10; ++step) TouchMove(finger + Vec2{10, 0} * float(step));
    EXPECT_EQ(MasterObjectMover::Instance().ActiveObject(), dragon) << "it is in front of both";
    TouchUp();
}

// So there is always land to take hold of, however full it is.
TEST_F(Finger, MovesTheLandAtTheEdgeOfTheScreenButTapsWhatLiesThere) {
    Open(8, 8);
    const DrawnObject* seed = Put("Dreamflower_1", 4, 4);
    engine::Ref<DrawnObject> chest = Put("Chest_1", 5, 2);
    const MetaCell place = seed->m_metaCell;
    const Vec2 before = ShowAtEdge(*seed);
    Drag(before, before + Vec2{200, 0});
    Run(1);
    EXPECT_EQ(seed->m_metaCell, place);
    EXPECT_GT(OnScreen(seed->Position2D()).x, 150) << "the land moves";

    Tap(ShowAtEdge(*seed));
    Frames(2);
    EXPECT_TRUE(seed->Selected());
    Tap(ShowAtEdge(*chest));
    Frames(2);
    EXPECT_TRUE(!chest || chest->IsDying()) << "it opens";
    EXPECT_EQ(seed->m_metaCell, place) << "it isn't sent there";
}

// Hands hold the device there.
TEST_F(Finger, TakesNothingAtTheEdgeThatItOnlyReachesOrRestsOn) {
    Open(8, 8);
    const engine::Ref<DrawnObject> chest = Put("Chest_1", 2, 5);
    const Vec2 edge = ShowAtEdge(*chest);
    const auto isLeftAlone = [&] { return chest && !chest->IsDying() && !chest->Selected(); };
    CameraManager::Instance()->isLocked = true; // else the land would follow
    Drag(OnScreen(4, 3), edge);
    Frames(2);
    EXPECT_TRUE(isLeftAlone());
    TouchDown(edge);
    Run(2);
    TouchUp();
    Frames(2);
    EXPECT_TRUE(isLeftAlone());

    const DrawnObject* seed = Put("Dreamflower_1", 4, 3);
    const MetaCell place = seed->m_metaCell;
    Tap(OnScreen(seed->Position2D()));
    Frames(2);
    ASSERT_TRUE(seed->Selected());
    const Vec2 edgeOfFreeLand{20, OnScreen(2, 4).y};
    CameraManager::Instance()->Owner()->SetPosition(
        CameraManager::Instance()->Owner()->Position() +
        engine::Vec3(MetaCell(2, 4, 1, 1).Center() -
                     CameraManager::Camera()->ScreenToWorld(edgeOfFreeLand).XY()));
    Frames();
    TouchDown(edgeOfFreeLand);
    Run(1);
    TouchUp();
    Run(2);
    EXPECT_EQ(seed->m_metaCell, place) << "it isn't sent there";
}

TEST_F(Finger, TakesNothingElseWhenWhatItHeldIsGone) {
    Open(8, 8);
    DrawnObject* held = Put("Dreamflower_1", 2, 2);
    const DrawnObject* below = Put("Mushroom_1", 4, 4);
    Run(1);
    Hover(*held, 4, 4);
    held->TrySetToSetToDying(DeathReasonID::LifeTimedOut);
    Run(1);
    EXPECT_FALSE(below->Selected());
    TouchUp();
    Run(0.1f);
    Tap(OnScreen(4, 4));
    EXPECT_TRUE(below->Selected());
}

TEST_F(Finger, TakesNothingThatItPassesAfterAPinch) {
    Open(8, 8);
    const DrawnObject* seed = Put("Dreamflower_1", 4, 4);
    Run(1);
    for (const int last : {1, 2}) {
        const Vec2 from = OnScreen(0, last), to = OnScreen(seed->Position2D());
        engine::InputEvents::TouchDown(1, OnScreen(0, 1));
        Frames(3);
        engine::InputEvents::TouchDown(2, OnScreen(0, 2));
        Frames(3);
        engine::InputEvents::TouchUp(3 - last, OnScreen(0, 3 - last));
        for (int step = 1; step <= 20; ++step, Frames())
            engine::InputEvents::TouchMove(last, Lerp(from, to, float(step) / 20));
        EXPECT_FALSE(seed->Selected()) << "finger " << last;
        engine::InputEvents::TouchUp(last, to);
        Run(1);
    }
    Tap(OnScreen(seed->Position2D()));
    EXPECT_TRUE(seed->Selected());
}

// The last move and the release may come in one frame.
TEST_F(Finger, AQuickDragEndsWhereTheFingerLeftAndNotAtWhatItPassed) {
    Open(8, 8);
    const DrawnObject* seed = Put("Dreamflower_1", 1, 3);
    Put("Dreamflower_1", 4, 2);
    Put("Dreamflower_1", 4, 4);
    Run(1);
    TouchDown(OnScreen(seed->Position2D()));
    TouchMove(OnScreen(MetaCell(3, 3, 1, 1).Center()));
    TouchMove(OnScreen(MetaCell(4, 3, 1, 1).Center()));
    const Vec2 last = OnScreen(MetaCell(7, 6, 1, 1).Center());
    engine::InputEvents::TouchMove(engine::InputEvents::k_mouse, last);
    engine::InputEvents::TouchUp(engine::InputEvents::k_mouse, last);
    Run(2);
    ASSERT_EQ(DrawnObject::GetObjectCountOfType(*MatchObjectDefinition::Find("Dreamflower_1")), 3);
    EXPECT_EQ(seed->m_metaCell, MetaCell(7, 6, 1, 1));
}

TEST_F(Finger, APartnerThatIsPartlyInTheWayIsPushedAndMerges) {
    const Board& board = Open(9, 9);
    MatchObjectDefinition& tree = *MatchObjectDefinition::Find("Green_Tree_1");
    tree.WidthInTiles = tree.HeightInTiles = 2;
    for (const int y : {2, 4}) Put("Green_Tree_1", 1, y);
    const DrawnObject* flower = Put("Dreamflower_1", 3, 2);
    const DrawnObject* dragged = Put("Green_Tree_1", 6, 6);
    Run(1);
    const Vec2 from = OnScreen(dragged->Position2D()), to = OnScreen(MetaCell(2, 2, 2, 2).Center());
    TouchDown(from);
    for (int step = 1; step <= 15; ++step) TouchMove(Lerp(from, to, float(step) / 15));
    Run(0.5f);
    for (const Cell* cell : board.AllCells()) EXPECT_FALSE(cell->HighlightedRed());
    TouchUp();
    Run(2);
    EXPECT_EQ(Count("Green_Tree_1"), 0);
    ExpectAtRestOnItsCell(*flower);
}

TEST_F(Finger, TheOnlyDragonHomeOfALevelCantBePushedAway) {
    Open(8, 8);
    const DrawnObject* home = Put("MonsterHouse_1", 2, 2);
    const DrawnObject* tree = Put("Green_Tree_1", 5, 5);
    Run(1);
    DragTo(*tree, 2, 2);
    EXPECT_EQ(home->m_metaCell, MetaCell(2, 2, 1, 1));
    ExpectAtRestOnItsCell(*tree);

    Put("MonsterHouse_1", 7, 7);
    Run(1);
    DragTo(*tree, 2, 2);
    EXPECT_EQ(tree->m_metaCell, MetaCell(2, 2, 1, 1));
    ExpectAtRestOnItsCell(*home);
}

TEST_F(Finger, WhatItHeldWhenItsLandDiedLivesWhereItIsPutDown) {
    Open(8, 8);
    const DrawnObject* tree = Put("Green_Tree_1", 2, 2);
    Put("Dreamflower_1", 5, 5);
    Run(1);
    Hover(*tree, 5, 5);
    tree->m_metaCell.Anchor()->MakeDead(2);
    TouchUp();
    Run(2);
    EXPECT_EQ(tree->m_metaCell, MetaCell(5, 5, 1, 1));
    EXPECT_FALSE(tree->Dead());
}

TEST_F(Finger, ASelectedHomeSaysHowLongDragonsSleepThere) {
    Open(4, 4);
    DrawnObject* home = Put("MonsterHouse_1", 1, 1);
    home->Definition->FloatRegister2 = 100;
    MonsterHomeManager::SleepReduction = 25;
    Run(1);
    home->Select();
    EXPECT_EQ(MonsterHomeManager::FocusedHome.Get(), home->Get<Component_MonsterHome>());
    EXPECT_THAT(home->GetDescriptionForInfoBar(), testing::EndsWith("]1 hr, 15 min[-]."));
}

TEST_F(Finger, TheTopOfASilhouetteMeansItsKeyhole) {
    Board& board = Open(5, 5);
    const MatchObjectDefinition& kind = *MatchObjectDefinition::Find("Green_Tree_4");
    const MetaCell keyhole(4, 4, kind);
    CloudDungeon::MakeCellKeyhole(keyhole, FogGroupID::Key_A, kind);
    const DrawnObject* silhouette = keyhole.Anchor()->KeyObjectSilhoutte->Get<DrawnObject>();
    const Vec2 top{silhouette->X(), silhouette->DrawnBounds().max.y - 0.1f};
    ASSERT_FALSE(board.GetCell(top)) << "there is no land";
    for (const char* dropped : {"Dreamflower_1", "Green_Tree_4"}) {
        const DrawnObject* object = Put(dropped, 1, 1);
        Run(1);
        Drag(OnScreen(object->Position2D()), OnScreen(top));
        Run(1);
        const bool fits = object->Definition == &kind;
        EXPECT_EQ(object->m_metaCell == keyhole, fits) << dropped;
        EXPECT_EQ(IsSeen("NGUI_InWorld_KeyObject_Popup"), !fits) << "what it wants";
        Run(7);
    }
}

TEST_F(Finger, AnObjectDroppedInItsOwnCellOrOffTheBoardReturnsToTheMiddle) {
    Open(6, 6);
    DrawnObject* tree = Put("Green_Tree_1", 3, 3);
    Run(1);
    const MetaCell home = tree->m_metaCell;
    for (const Vec2 way : {Vec2{0.25f, 0.1f}, Vec2{-30, 0}}) {
        Drag(OnScreen(home.Center()), OnScreen(home.Center() + way));
        Run(2);
        ExpectAtRestOnItsCell(*tree);
    }
}

// The player holds a tree that a chain of merges takes.
TEST_F(Finger, WhatAMergeTakesLeavesTheHand) {
    Open(8, 8);
    for (const int x : {2, 3}) Put("Green_Tree_1", x, 3);
    DrawnObject* held = Put("Green_Tree_2", 2, 5);
    Put("Green_Tree_2", 3, 5);
    Run(1);
    Hover(*Put("Green_Tree_1", 6, 1), 2, 4);
    TouchUp();

    const engine::Ref<DrawnObject> ref = held;
    const Vec2 start = OnScreen(2, 5), inItsCell = start + Vec2{18, 0};
    TouchDown(start);
    TouchMove(inItsCell);
    while (held->State() == MatchStateID::Idle) Frames();
    EXPECT_EQ(held->State(), MatchStateID::Matching);
    TouchMove(OnScreen(6, 6));
    Run(2);
    TouchUp();
    EXPECT_FALSE(ref);
    EXPECT_EQ(Count("Green_Tree_3"), 1);
    EXPECT_EQ(DrawnObject::All().size(), 1u);
}

// Whatever a player drags, wherever he drops it, and whatever dies meanwhile: in the end all have a place.
TEST_F(Finger, WildPlayLosesNothing) {
    Board& board = Open(9, 9);
    engine::Random random(22);
    const auto anywhere = [&] { return Board::MapGridToWorld(random.Float(-1, 10), random.Float(-1, 10)); };
    const std::array kinds{"Dreamflower_1", "Dreamflower_1", "Green_Tree_1",
                           "Green_Tree_2",  "Statue_2x2",    "Dragon_Crimson_1"};
    const auto anyObject = [&] {
        const std::vector<DrawnObject*> all = DrawnObject::All();
        return all[std::size_t(random.Int(0, int(all.size())))];
    };
    for (int drag = 0; drag < 300; ++drag) {
        while (board.EmptyLivingCells().size() > 20)
            DrawnObject::CreateAtPointAndSwoopToFreeCell(kinds[std::size_t(random.Int(0, 6))], anywhere(),
                                                         ItemSource::Untracked);
        Frames();
        Vec2 from = OnScreen(anyObject()->Position2D());
        TouchDown(from);
        for (int leg = random.Int(1, 4); leg > 0; --leg) {
            const Vec2 to = OnScreen(anywhere());
            for (int step = 1; step <= 6; ++step) TouchMove(Lerp(from, to, float(step) / 6));
            from = to;
            Frames(random.Int(0, 30));
            if (random.Int(0, 8) == 0) anyObject()->TrySetToSetToDying(DeathReasonID::LifeTimedOut);
        }
        TouchUp();
    }
    // These go on harvesting, and life never rests.
    for (Monster* dragon : std::vector(Monster::Monsters)) dragon->DestroyDrawnObject(DeathReasonID::Sold);
    Run(10);
    for (DrawnObject* orb : std::vector(DrawnObject::ObjectsOfCategory(CategoryID::LifeOrbs)))
        orb->DestroyDrawnObject(DeathReasonID::Sold);
    for (DrawnObject* object : DrawnObject::All())
        if (object->RequiresCellPlacement()) ExpectAtRestOnItsCell(*object);
    for (const Cell* cell : board.AllCells()) EXPECT_FALSE(cell->HighlightedRed() || cell->OverlapOccupied());
    EXPECT_EQ(ChainMatchInfo::RunningChains(), 0);
    EXPECT_EQ(LogText().find("Trying"), std::string::npos) << LogText();
}

// Every object on the board, and those that lie in bubbles because they had no room.
static std::map<std::string, int> Census() {
    std::map<std::string, int> census;
    for (const DrawnObject* object : DrawnObject::All())
        if (const auto* orb = object->Get<LootOrb>())
            for (const std::string& kind : orb->Inside()) ++census[kind];
        else
            ++census[object->GetOriginalPrefabName()];
    return census;
}

TEST_F(Finger, OnAFullBoardWhatIsPushedAwayIsKept) {
    DEBUG::DisableMatching = true;
    Board& board = Open(7, 7);
    engine::Random random(7);
    for (const int x : {0, 2, 4}) Put("Statue_2x2", x, 2);
    const std::array kinds{"Dreamflower_1", "Dreamflower_2", "Green_Tree_1"};
    for (int x = 0; x < 7; ++x)
        for (int y = 0; y < 7; ++y)
            if (!board.GetCell(x, y)->Occupied() && x + y > 0)
                Put(kinds[std::size_t(random.Int(0, 3))], x, y);
    Run(1);
    const auto before = Census();
    for (int drag = 0; drag < 100; ++drag) {
        const std::vector<DrawnObject*> all = DrawnObject::All();
        DragTo(*all[std::size_t(random.Int(0, int(all.size())))], random.Int(0, 7), random.Int(0, 7));
        ASSERT_EQ(Census(), before) << "after drag " << drag;
    }
}

class FirstLevel : public GameTest {};

TEST_F(FirstLevel, WhatIsDroppedOverTheWalletIsLetGo) {
    Game::TutorialOn = false;
    StartUp();
    Run(1);
    const engine::Ref<DrawnObject> chest =
        DrawnObject::CreateInFreeCell("Chest_1", ItemSource::Untracked, {});
    Run(2);
    Drag(CameraManager::Camera()->WorldToScreen(engine::Vec3(chest->Position2D())), PlaceOf("Coins"));
    Run(2);
    EXPECT_FALSE(MasterObjectMover::Instance().ActiveObject());
    ASSERT_TRUE(chest);
    EXPECT_EQ(chest->State(), MatchStateID::Idle);
    EXPECT_EQ(chest->Position2D(), chest->m_metaCell.Center());
}

TEST_F(FirstLevel, WhatWasInTheHandWhenAWindowOpenedDoesNotFollowTheMouseAfterwards) {
    Game::TutorialOn = false;
    StartUp();
    Run(1);
    const DrawnObject* chest = DrawnObject::CreateInFreeCell("Chest_1", ItemSource::Untracked, {});
    Run(2);
    const auto onScreen = [](Vec2 place) {
        return CameraManager::Camera()->WorldToScreen(engine::Vec3(place));
    };
    const std::vector<Cell*> free = Board::Instance()->EmptyCells();
    const Vec2 hung = free.front()->Center(), elsewhere = free[free.size() / 2]->Center();
    TouchDown(onScreen(chest->Position2D()));
    for (int i = 0; i < 5; ++i) TouchMove(onScreen(hung));
    PopupFactory::ShowMessage("Levels/TimeUp", "Levels/TimeUp");
    Run(0.5f);
    TouchUp();
    Press("BT_ConfirmButtonPressed");
    for (int i = 0; i < 60; ++i) TouchMove(onScreen(elsewhere) + Vec2{float(i % 2), 0});
    Run(1);
    EXPECT_FALSE(MasterObjectMover::Instance().ActiveObject());
    EXPECT_EQ(chest->Position2D(), hung);
}

TEST_F(FirstLevel, ADragonInFrontLeavesTheTapsToAChest) {
    Game::TutorialOn = false;
    StartUp();
    Run(1);
    DrawnObject* chest = DrawnObject::CreateInFreeCell("Chest_1", ItemSource::Untracked, {});
    DrawnObject* dragon = DrawnObject::Create("Dragon_Leaf_2", ItemSource::Untracked);
    Run(2);
    const auto chestOnScreen = [&](Vec2 place) {
        return CameraManager::Camera()->WorldToScreen(engine::Vec3(chest->Position2D() + place));
    };
    const auto sitAt = [&](Vec2 place) {
        dragon->SetRootPosition(chest->Position2D() + place);
        Frames();
    };
    const Vec2 middle{0, 0.3f};
    sitAt({0, -0.1f});
    EXPECT_EQ(GetObjectUnderScreenPoint(chestOnScreen(middle)), chest) << "an arrow points at it";
    TouchDown(chestOnScreen(middle));
    for (int step = 1; step <= 10; ++step) TouchMove(chestOnScreen(middle + Vec2{0.1f, 0} * float(step)));
    EXPECT_EQ(MasterObjectMover::Instance().ActiveObject(), dragon) << "a drag takes what is in front";
    TouchUp();

    chest->TryRemoveTapArrow();
    sitAt({0, 0.2f});
    EXPECT_EQ(GetObjectUnderScreenPoint(chestOnScreen(middle)), chest) << "he aims at it";
    EXPECT_EQ(GetObjectUnderScreenPoint(CameraManager::Camera()->WorldToScreen(dragon->DrawnCenter())),
              dragon);
    sitAt({0.4f, -0.15f});
    EXPECT_EQ(GetObjectUnderScreenPoint(chestOnScreen({0, 0.15f})), chest) << "it shows beside the dragon";
}

TEST_F(FirstLevel, WhatStandsOnDeadLandSaysWhyItDoesNothing) {
    Game::TutorialOn = false;
    StartUp("Level_Outskirts_3");
    Run(2);
    const DrawnObject* burrow = DrawnObject::ObjectsOfCategory(CategoryID::ZomblinSpawner).front();
    ASSERT_TRUE(burrow->Dead());
    CameraManager::Instance()->CenterAt(burrow->Position2D());
    DrawnObject* dragon = DrawnObject::Create("Dragon_Crimson_1", ItemSource::Untracked);
    dragon->SetRootPosition(burrow->Position2D() - Vec2{3, 0});
    Run(0.1f);
    const auto onScreen = [](const DrawnObject& object) {
        return CameraManager::Camera()->WorldToScreen(object.DrawnCenter());
    };
    Tap(onScreen(*burrow));
    EXPECT_TRUE(IsSeen("FloatingTextPro_InfoNormal_Red"));
    Run(4);
    ASSERT_FALSE(IsSeen("FloatingTextPro_InfoNormal_Red"));
    Drag(onScreen(*dragon), onScreen(*burrow));
    EXPECT_TRUE(IsSeen("FloatingTextPro_InfoNormal_Red"));
}

TEST_F(FirstLevel, WhatAZomblinBreaksSaysWhyItCannotBeDraggedAway) {
    Game::TutorialOn = false;
    StartUp();
    Run(2);
    const std::vector<DrawnObject*> all = DrawnObject::All();
    DrawnObject* held = *std::ranges::find_if(all, &DrawnObject::IsInADraggableState);
    held->SetMatchState(MatchStateID::ReservedByEnemy);
    const Vec2 place = held->Position2D(),
               finger = CameraManager::Camera()->WorldToScreen(held->DrawnCenter());
    Drag(finger, finger + Vec2{60, 0});
    EXPECT_TRUE(IsSeen("FloatingTextPro_InfoNormal_Red"));
    EXPECT_EQ(held->Position2D(), place);
}

TEST_F(FirstLevel, AnUprightScreenBeginsNearerAndStillShowsAllLivingLand) {
    engine::Screen::SetSize(720, 1280);
    StartUp();
    Frames(2); // the tables are read, and the level isn't open yet
    LevelDataManager::Find(Globals::k_firstLevelID)->StartCameraVars = {0, 0, 3}; // x, y, half the height
    Run(1);
    float left = 1000, right = -1000;
    for (const Cell* cell : Board::Instance()->LivingCells()) {
        left = std::min(left, cell->Center().x);
        right = std::max(right, cell->Center().x);
    }
    const float shown = CameraManager::Instance()->ScreenSizeInWorldCoords().x;
    EXPECT_LT(shown, 2 * 3 * 16 / 9.f / 1.2f);
    EXPECT_GT(shown, right - left);
}

// Once a level is won, other objects may stand in for some of its own.
TEST_F(FirstLevel, AStandInThatDoesNotExistCostsOnlyItsObject) {
    StartUp();
    Run(1);
    MatchObjectDefinition::Find("Dreamflower_1")->WinProxyPrefab = "Nowhere";
    auto camp = std::make_shared<LevelData>();
    camp->LevelID = Globals::k_homeLevelID;
    camp->TimesWon = 1;
    Game::Instance()->EnterLevel(camp);
    Run(0.5f);
    EXPECT_FALSE(DrawnObject::All().empty());
    EXPECT_NE(LogText().find("Error loading tile 'Dreamflower_1'"), std::string::npos);
}

TEST_F(FirstLevel, CoinsAskFirstWhenThePlayerWantsIt) {
    Game::TutorialOn = false;
    StartUp();
    Run(1);
    Game::TapConfirmSettingOn = true;
    const DrawnObject* coin = DrawnObject::CreateInFreeCell("Magic_Coin_2_Root", ItemSource::Untracked, {});
    Run(2);
    const Vec2 place = coin->DrawnCenter().XY();
    Tap(CameraManager::Camera()->WorldToScreen(engine::Vec3(place)));
    Frames(2);
    EXPECT_EQ(coin->State(), MatchStateID::Idle);
    Press("NGUI_InWorld_Confirmation/Confirm");
    EXPECT_TRUE(coin->IsFlyingToUI());
    Frames(2);
    EXPECT_FALSE(IsSeen("Confirm"));
}

} // namespace
} // namespace game
