#include "assembly/StartUp.h"
#include "beings/land/Component_FilledWithDeath.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/touch/MasterObjectMover.h"
#include "board/view/CameraManager.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/text/TextRenderer.h"
#include "engine/input/Input.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/WidgetTouches.h"
#include "engine/ui/widgets/Label.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/fog/Component_FogArea.h"
#include "levels/fog/FogMap.h"
#include "levels/goals/Goal.h"
#include "levels/goals/GoalManager.h"
#include "levels/map/CloudDungeon.h"
#include "presentation/FloatingText.h"
#include "presentation/TomeTipManager.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/board/SaveData_Level.h"
#include "tests/GameTest.h"
#include "ui/UIPanelManager.h"
#include "ui/hud/HudFrame.h"
#include "ui/popups/PopupFactory.h"
#include "ui/popups/PopupManager.h"

namespace game {
namespace {

using engine::Vec2;

namespace Events = engine::InputEvents;

// Shipped levels under a player's fingers, with all that lies around the board.
class PlayedLevel : public GameTest {
protected:
    void Open(const std::string& level) {
        Game::TutorialOn = false;
        StartUp(level);
        Run(1);
    }
    static CameraManager& View() { return *CameraManager::Instance(); }
    static Vec2 OnScreen(Vec2 place) { return CameraManager::Camera()->WorldToScreen(engine::Vec3(place)); }
    // Moves the view until the place shows there, however far outside the land that is.
    static void ShowAt(Vec2 place, Vec2 pixel) {
        View().bounds = {{-100, -100, -100}, {100, 100, 100}};
        const Vec2 shown = CameraManager::Camera()->ScreenToWorld(pixel).XY();
        View().Owner()->SetPosition(engine::Vec3(View().Position2D() + place - shown, -10));
    }
    static engine::Rect AreaOf(const engine::Bounds& bounds) {
        return {bounds.min.x, bounds.min.y, bounds.Size().x, bounds.Size().y};
    }
    static engine::Rect AreaOfWords(const engine::Object& object) {
        return AreaOf(object.GetInChildren<engine::TextRenderer>()->WorldBounds());
    }
    // With the board all around it, wherever the display has its buttons.
    Vec2 AddButton() {
        engine::Template::CreateFrom(
            nlohmann::ordered_json::parse(
                R"({ "components": { "RectTransform": { "size": [80, 80] }, "Picture": {} } })"),
            "Button", UIPanelManager::GetRootTransform(UIPanelType::UGUI_HUD));
        Frames();
        return PlaceOf("Button");
    }
    static Cell* Keyhole(int width) {
        for (Cell* cell : Board::Instance()->AllCells())
            if (cell->IsLockedKeyhole() && cell->KeyObjectDefinition->WidthInTiles == width) return cell;
        return nullptr;
    }
    static DrawnObject* SendKeyTo(const Cell& keyhole) {
        const MatchObjectDefinition& kind = *keyhole.KeyObjectDefinition;
        const std::vector<DrawnObject*>& owned = DrawnObject::ObjectsOfKind(kind);
        DrawnObject* key = owned.empty()
                               ? DrawnObject::CreateInFreeCell(kind.PrefabName, ItemSource::Untracked, {})
                               : owned.front();
        key->UpdateDragOrClickTargetCell(MetaCell(keyhole.XIndex(), keyhole.YIndex(), *key->Definition));
        return key;
    }
};

TEST_F(PlayedLevel, TheWheelOverAWidgetLeavesTheBoardAlone) {
    Open("Level_Start_1");
    const float zoom = View().Zoom();
    Events::PointerMove(PlaceOf("Coins"));
    Frames();
    Events::Wheel({0, -1});
    Frames();
    EXPECT_EQ(View().Zoom(), zoom);
}

TEST_F(PlayedLevel, APinchOnAPopupLeavesTheBoardAlone) {
    Open("Level_Start_1");
    PopupFactory::ShowMessage("Script/Event_Title", "Script/Friend_Generic_Error");
    Run(1);
    const float zoom = View().Zoom();
    Events::TouchDown(1, {600, 360});
    Events::TouchDown(2, {700, 360});
    Frames(2);
    Events::TouchMove(2, {900, 360});
    Frames(2);
    EXPECT_EQ(View().Zoom(), zoom);
}

TEST_F(PlayedLevel, APinchThatReachesAWidgetEndsWithTheFingers) {
    Open("Level_Start_1");
    const Vec2 button = AddButton();
    Events::TouchDown(1, button - Vec2{0, 60});
    Events::TouchDown(2, button - Vec2{0, 250});
    Frames(3);
    Events::TouchMove(1, button);
    Frames(2);
    const float zoom = View().Zoom();
    Run(1);
    EXPECT_EQ(View().Zoom(), zoom) << "the fingers hold still";
}

TEST_F(PlayedLevel, APressThatEndsOnAWidgetLetsGoOfItsObject) {
    Open("Level_Start_1");
    const DrawnObject* flower = DrawnObject::CreateInFreeCell("Dreamflower_2", ItemSource::Untracked, {});
    Run(2);
    const Vec2 edge = AddButton() - Vec2{0, 40}; // the board begins there
    ShowAt(flower->DrawnCenter().XY(), edge - Vec2{0, 2});
    Frames();
    TouchDown(edge - Vec2{0, 2});
    TouchMove(edge + Vec2{0, 2});
    TouchUp();
    Run(1);
    TouchDown({300, 150});
    TouchMove({400, 200});
    EXPECT_FALSE(MasterObjectMover::IsDraggingObject()) << "the finger is far from it";
}

TEST_F(PlayedLevel, ADragEndsWithTheFingerThatBeganIt) {
    Open("Level_Start_1");
    const DrawnObject* flower = DrawnObject::CreateInFreeCell("Dreamflower_2", ItemSource::Untracked, {});
    Run(2);
    const Vec2 start = OnScreen(flower->DrawnCenter().XY());
    Events::TouchDown(1, start);
    Frames(2);
    Events::TouchMove(1, start + Vec2{30, 0});
    Frames(10);
    const MetaCell there = flower->m_metaCell;
    Events::TouchDown(2, start + Vec2{-250, 0});
    Frames(5);
    Events::TouchUp(1, start + Vec2{30, 0});
    Frames(5);
    Events::TouchMove(2, start + Vec2{-260, 0});
    Run(1);
    EXPECT_EQ(flower->m_metaCell, there);
    Events::TouchUp(2, start + Vec2{-260, 0});
}

TEST_F(PlayedLevel, TheInfoBarDoesNotKeepWhatWasTapped) {
    Open("Level_Start_1");
    const DrawnObject* flower = DrawnObject::CreateInFreeCell("Dreamflower_2", ItemSource::Untracked, {});
    Run(2);
    ShowAt(flower->DrawnCenter().XY(), {640, 60});
    Tap({640, 60});
    Run(2);
    EXPECT_GT(OnScreen(flower->Position2D()).y, HudFrame::FreeField().bottom);
    for (const bool wasSelected : {true, false}) {
        EXPECT_EQ(bool(MasterObjectMover::Instance().ActiveObject()), wasSelected);
        EXPECT_FALSE(PopupManager::CurrentDialog());
        PressKey(engine::Key::Escape);
        Run(1);
    }
    EXPECT_TRUE(PopupManager::CurrentDialog()) << "with nothing to close it asks where to";
}

TEST_F(PlayedLevel, TheInfoBarOpensTheChestThatIsSelected) {
    Open("Level_Home");
    const engine::Ref<DrawnObject> chest(DrawnObject::CreateInFreeCell("Chest_1", ItemSource::Untracked, {}));
    Run(2);
    const int before = int(DrawnObject::All().size());
    chest->Select();
    Run(1);
    Picture("info_bar_chest.png");
    Press("Panel/Action");
    Run(2);
    EXPECT_GT(int(DrawnObject::All().size()), before);
    DrawnObject* dragon = DrawnObject::CreateInFreeCell("Dragon_Crimson_2", ItemSource::Untracked, {});
    Run(2);
    dragon->Select();
    Run(1);
    Picture("info_bar_dragon.png");
    EXPECT_FALSE(IsSeen("Panel/Action"));
    EXPECT_EQ(TextOf("Panel/Power"), std::to_string(dragon->Definition->DragonPower));
}

TEST_F(PlayedLevel, AKeyOnItsWayOpensItsCloudsAfterTheReturn) {
    Open("Level_Home");
    Board::Instance()->Fog()->GetFogArea(FogGroupID::I)->Unfog(); // it lies under the first clouds
    Run(10);
    Cell* keyhole = Keyhole(1);
    const FogGroupID fog = keyhole->KeyedFogGroupId;
    SendKeyTo(*keyhole);
    Frames();
    ASSERT_TRUE(keyhole->IsLockedKeyhole());
    Game::Instance()->EnterLevel(std::make_shared<LevelData>(*Game::CurrentLevel()->Data));
    Run(5);
    keyhole = CloudDungeon::FindKeyholeCellForFogId(fog);
    EXPECT_TRUE(keyhole->IsUnlocked);
    EXPECT_TRUE(keyhole->Occupied()) << "the key stays there";
    EXPECT_FALSE(keyhole->KeyObjectSilhoutte);
}

TEST_F(PlayedLevel, ALargeKeyPushesSmallThingsOffItsKeyhole) {
    Open("Level_Outskirts_6");
    Cell* keyhole = Keyhole(2);
    ASSERT_TRUE(keyhole);
    const MatchObjectDefinition& chest = *MatchObjectDefinition::Find("Chest_1");
    for (Cell& cell : MetaCell(keyhole->XIndex(), keyhole->YIndex(), 2, 2).Cells()) cell.TryInstantHeal();
    Run(2);
    Cell* beside = keyhole->Right();
    if (!beside->Occupied())
        chest.CreateInMetaCell(MetaCell(beside->XIndex(), beside->YIndex(), chest), true,
                               ItemSource::Untracked, false);
    Run(1);
    const engine::Ref<DrawnObject> inTheWay = beside->Occupant();
    DrawnObject* key = SendKeyTo(*keyhole);
    Run(3);
    EXPECT_TRUE(keyhole->IsUnlocked);
    EXPECT_EQ(keyhole->Occupant(), key);
    ASSERT_TRUE(inTheWay);
    EXPECT_NE(inTheWay->m_metaCell, MetaCell(beside->XIndex(), beside->YIndex(), 1, 1));
}

TEST_F(PlayedLevel, TheFirstSaveKnowsWhatThePlayerSees) {
    StartUp("Level_Home");
    while (!Game::CurrentLevel() || Game::GameState() != GameStateID::InLevel) Frames();
    const auto saved = VGSaveLoad::LoadLevelData("Level_Home");
    ASSERT_TRUE(saved);
    Run(1);
    EXPECT_NEAR(saved->m_cameraData.m_position.x, View().X(), 0.01f);
    EXPECT_NEAR(saved->m_cameraData.m_position.y, View().Y(), 0.01f);
}

TEST_F(PlayedLevel, WhoLeftWhileTheViewWasOverTheCloudsComesBackToHisLand) {
    StartUp("Level_Home");
    Run(2);
    const Vec2 land = View().Position2D();
    View().CenterAt(land + Vec2{30, 0});
    Frames(2);
    Game::SavePlace();
    Game::Instance()->EnterLevel(Game::CurrentLevel()->Data);
    Run(1);
    EXPECT_LT((View().Position2D() - land).Length(), 5);
}

TEST_F(PlayedLevel, WhoLeftOverTheSkyBetweenHisIslandsComesBackToOneOfThem) {
    Open("Level_Home");
    Run(1);
    PopupManager::CloseAll(); // clouds would wait for it
    for (const auto& [group, clouds] : Board::Instance()->Fog()->FogAreas())
        if (clouds->Owner()->Position().x > 25) clouds->Unfog();
    Run(15);
    for (Cell* cell : std::vector(Board::Instance()->DeadCells())) cell->TryInstantHeal();
    View().SetZoom(1.5f);
    ShowAt({17.5f, 12}, {640, 360});
    Game::SavePlace();
    Game::Instance()->EnterLevel(Game::CurrentLevel()->Data);
    Run(2);
    EXPECT_TRUE(std::ranges::any_of(Board::Instance()->LivingCells(), [](const Cell* cell) {
        return View().Sees(engine::Vec3(cell->Center()));
    }));
}

TEST_F(PlayedLevel, ThingsStandInOrderWhileTheFirstTipIsOpen) {
    StartUp("Level_Start_4");
    Run(1);
    ASSERT_TRUE(Game::IsSimulationPaused());
    for (const DrawnObject* object : DrawnObject::All()) {
        if (!object->RequiresCellPlacement()) continue;
        EXPECT_FLOAT_EQ(object->Z(), object->GetProperZDepth()) << object->ToString();
    }
}

TEST_F(PlayedLevel, AnUprightScreenBeginsWithTheLivingLandWhereGoalsAndButtonsLeaveItFree) {
    engine::Screen::SetSize(720, 1280);
    Open("Level_Start_4");
    for (const char* level : {"Level_Start_4", "Level_Coral_3", "Level_Grove_5"}) {
        if (Game::CurrentLevel()->ID != level) Game::LoadLevel(level);
        Run(6); // after a look at the gate, or at what opens the clouds
        float bottom = 1280, top = 0, topAtGoals = 0;
        for (const Cell* cell : Board::Instance()->AllCells()) {
            const Vec2 place = OnScreen(cell->Center());
            const bool isSeen = place.x > 0 && place.x < 720;
            EXPECT_TRUE(isSeen || cell->Dead()) << level << ": " << place.x;
            if (isSeen) bottom = std::min(bottom, place.y), top = std::max(top, place.y);
            if (isSeen && place.x > 590) topAtGoals = std::max(topAtGoals, place.y);
        }
        const engine::Padding covered = HudFrame::FreeField();
        EXPECT_GT(bottom, covered.bottom) << level;
        EXPECT_LT(top, 1280 - covered.top) << level;
        EXPECT_LT(topAtGoals, 800) << level << ": the score ends there";
    }
}

TEST_F(PlayedLevel, TheLandStaysWhereItIsSeenWhenTheGuideHasSpoken) {
    StartUp("");
    Run(1);
    for (const Vec2 size : {Vec2{1280, 720}, Vec2{720, 1280}}) {
        engine::Screen::SetSize(int(size.x), int(size.y));
        for (const char* level : {"Level_Grasslands_4", "Level_Start_4"}) {
            TomeTipManager::ResetAllProgress();
            Game::LoadLevel(level);
            Run(5);
            ASSERT_TRUE(TomeTipManager::AnyTutorialShowing());
            const Vec2 view = View().Position2D();
            Press("Buttons/Done");
            Run(2);
            EXPECT_FALSE(TomeTipManager::AnyTutorialShowing());
            EXPECT_EQ(View().Position2D(), view) << level;
        }
    }
}

TEST_F(PlayedLevel, AGateBelowCloudsIsSeenWhereverTheGuideLeftTheLand) {
    StartUp("");
    Run(1);
    for (const char* level : {"Level_Grasslands_2", "Level_Grasslands_3", "Level_Grasslands_4"}) {
        TomeTipManager::ResetAllProgress();
        Game::LoadLevel(level);
        Run(5);
        while (IsSeen("Buttons/Done")) {
            Press("Buttons/Done");
            Run(1);
        }
        for (const auto& [group, clouds] : Board::Instance()->Fog()->FogAreas()) clouds->Unfog();
        Run(15);
        const auto gates = DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Gate_Of_Healing"));
        ASSERT_FALSE(gates.empty()) << level;
        const float free = 720 - HudFrame::FreeField().top;
        EXPECT_LT(OnScreen(gates.front()->DrawnBounds().max.XY()).y, free) << level;
        for (const Cell* cell : Board::Instance()->AllCells()) {
            EXPECT_LT(OnScreen(cell->Center()).y, free) << level << " lies below the upper bar";
            EXPECT_GT(OnScreen(cell->Center()).y, 50) << level;
        }
    }
}

TEST_F(PlayedLevel, WhoMovesAnUprightLevelSidewaysFindsNothingBehindItsGoals) {
    engine::Screen::SetSize(720, 1280);
    Open("Level_Grasslands_4");
    for (const auto& [group, clouds] : Board::Instance()->Fog()->FogAreas()) clouds->Unfog();
    Run(15);
    for (const Cell* cell : Board::Instance()->AllCells())
        EXPECT_LT(OnScreen(cell->Center()).y, 800) << "the score ends there";
}

TEST_F(PlayedLevel, WhoReachesForAThingWhileTheViewMovesByItselfGetsWhatHeSaw) {
    Open("Level_Start_1");
    const DrawnObject* flower = DrawnObject::CreateInFreeCell("Dreamflower_2", ItemSource::Untracked, {});
    Run(2);
    const Vec2 view = View().Position2D(), seen = OnScreen(flower->DrawnCenter().XY());
    const float zoom = View().Zoom();
    const auto hasMoved = [&] { return View().Position2D() != view || View().Zoom() != zoom; };
    const std::pair<const char*, std::function<void()>> leads[]{
        {"glides", [&] { View().SwoopTo(view + Vec2{3, 1}); }},
        {"follows", [&] { View().SetFollowTarget(DrawnObject::All().front(), true, false); }},
        {"zooms", [] { View().ZoomTo(3, 1); }},
    };
    for (const auto& [what, lead] : leads) {
        lead();
        Frames(20);
        EXPECT_TRUE(hasMoved()) << what;
        TouchDown(seen);
        TouchMove(seen + Vec2{25, 0});
        EXPECT_TRUE(MasterObjectMover::IsDraggingObject()) << what;
        EXPECT_EQ(MasterObjectMover::Instance().ActiveObject(), flower) << what;
        TouchMove(seen);
        lead();
        Run(1);
        EXPECT_FALSE(hasMoved()) << what << " while he holds it";
        TouchUp();
        Run(0.5f);
        EXPECT_FALSE(hasMoved()) << what << " although he may go on at once";
        Run(2);
        EXPECT_TRUE(hasMoved()) << what << " once he rests";
        View().CenterAt(view);
        View().SetZoom(zoom);
        Frames(2);
    }
}

// Some stand in the world, and would slip away from below the finger.
TEST_F(PlayedLevel, AViewThatMovesByItselfStopsWhereAButtonIsPressed) {
    Open("Level_Start_1");
    Run(2);
    const Vec2 button = AddButton();
    View().SwoopTo(View().Position2D() + Vec2{3, 0});
    Frames(20);
    const Vec2 view = View().Position2D();
    TouchDown(button);
    EXPECT_EQ(View().Position2D(), view);
    TouchUp();
    Run(2);
    EXPECT_NE(View().Position2D(), view) << "it goes on once he rests";
}

TEST_F(PlayedLevel, APressLeavesTheZoomThatThePlayerHasJustChosen) {
    Open("Level_Start_1");
    Run(2);
    View().SwoopTo(View().Position2D() + Vec2{3, 0});
    Frames(20);
    Events::PointerMove({640, 300});
    Events::Wheel({0, 1});
    Frames(5);
    const float zoom = View().Zoom();
    TouchDown({640, 300});
    EXPECT_EQ(View().Zoom(), zoom);
}

TEST_F(PlayedLevel, TheViewStaysWhereItWasLedLast) {
    Open("Level_Start_1");
    Run(2);
    const Vec2 view = View().Position2D(), last = view + Vec2{1, 0};
    Tap(OnScreen(view));
    View().SwoopTo(view - Vec2{1, 0}); // waits until he rests
    View().SwoopTo(last, [] {});
    Run(4);
    EXPECT_LT(engine::Distance(View().Position2D(), last), 0.1f);
}

TEST_F(PlayedLevel, WhoFirstTapsAThingAndThenTheLandIsToldWhatThatDoes) {
    Open("Level_Start_1");
    Game::TutorialOn = true;
    const DrawnObject* flower = DrawnObject::CreateInFreeCell("Dreamflower_2", ItemSource::Untracked, {});
    Run(2);
    const Cell* free = Board::Instance()->EmptyLivingCells().front();
    const auto tapBoth = [&] {
        Tap(OnScreen(flower->DrawnCenter().XY()));
        Run(1);
        Tap(OnScreen(free->Center()));
        Run(1);
    };
    tapBoth();
    EXPECT_TRUE(TomeTipManager::AnyTutorialShowing());
    EXPECT_FALSE(free->Occupied()) << "he may only have wanted to let go of it";
    Press("Buttons/Done");
    Run(1);
    tapBoth();
    EXPECT_EQ(free->Occupant(), flower);
}

TEST_F(PlayedLevel, AnUprightScreenLeadsOnceToTheGateWhenOnlyThatIsLeft) {
    engine::Screen::SetSize(720, 1280);
    Open("Level_Start_1");
    Game::TutorialOn = true;
    Run(6);
    while (IsSeen("Buttons/Done")) {
        Press("Buttons/Done");
        Run(1);
    }
    const DrawnObject* gate =
        DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Gate_Of_Healing")).at(0);
    const auto isSeen = [&] { return OnScreen(gate->DrawnCenter().XY()).x < 720; };
    const Vec2 start = View().Position2D();
    Run(4);
    EXPECT_FALSE(isSeen()) << "there is more to do here";
    for (int goal : {0, 1}) GoalManager::GetActiveStarQuest(goal)->Complete = true;
    Run(10);
    EXPECT_TRUE(isSeen());
    Picture("only_the_gate_is_left.png");
    View().CenterAt(start);
    Run(10);
    EXPECT_FALSE(isSeen()) << "he looks where he likes";
}

TEST_F(PlayedLevel, AClosedLockHidesNoLand) {
    engine::Screen::SetSize(720, 1280);
    Open("Level_Start_4");
    Game::ScrollLock_SavedState = true;
    Game::LoadLevel("Level_Grasslands_6");
    Run(3);
    const auto expectAllSeen = [](const char* when) {
        for (const Cell* cell : Board::Instance()->AllCells()) {
            const Vec2 place = OnScreen(cell->Center());
            const engine::Rect screen(0, 0, engine::Screen::Size().x, engine::Screen::Size().y);
            EXPECT_TRUE(cell->Fogged() || screen.Contains(place)) << when << place.x;
        }
    };
    expectAllSeen("at the start ");
    Picture("lock_closed_upright.png");
    View().SetZoom(4);
    ShowAt(Board::Instance()->LivingCells().front()->Center(), {360, 640});
    for (int i = 0; i < 10; ++i) {
        Events::Wheel({0, -3});
        Frames();
    }
    expectAllSeen("zoomed right out ");
    Game::LoadLevel("Level_Start_4");
    Run(2);
    Game::LoadLevel("Level_Grasslands_6");
    Run(3);
    expectAllSeen("going on ");
    for (const Vec2 size : {Vec2{1280, 720}, Vec2{720, 1280}}) {
        engine::Screen::SetSize(int(size.x), int(size.y));
        Run(0.5f);
        expectAllSeen("on a turned screen ");
    }
}

TEST_F(PlayedLevel, WhoLeftAtTheEdgeOfTheCampComesBackToLand) {
    Open("Level_Home");
    const auto land = [] {
        int seen = 0;
        for (const Cell* cell : Board::Instance()->AllCells())
            seen += !cell->Fogged() && engine::Rect(104, 88, 1072, 516).Contains(OnScreen(cell->Center()));
        return seen;
    };
    const int most = land();
    ShowAt(Board::Instance()->LivingCells().front()->Center(), {1100, 600});
    ASSERT_LT(land(), most / 2);
    Game::LoadLevel("Level_Start_4");
    Run(2);
    Game::LoadLevel("Level_Home");
    Run(2);
    Picture("camp_again.png");
    EXPECT_GT(land(), most * 0.8f);
    const Vec2 view = View().Position2D();
    Game::LoadLevel("Level_Start_4");
    Run(2);
    Game::LoadLevel("Level_Home");
    Run(2);
    EXPECT_LT((View().Position2D() - view).Length(), 0.01f) << "a good view stays";
}

TEST_F(PlayedLevel, TheViewGoesToTheGateThatCloudsUncoverOnceTheFingerRests) {
    Open("Level_Grasslands_3");
    const auto gates = [] {
        return DrawnObject::ObjectsOfKind(
            *MatchObjectDefinition::Find(Game::CurrentLevel()->Data->LevelCompletion_PrefabName));
    };
    ASSERT_TRUE(gates().empty());
    ShowAt(Board::Instance()->Center(), {1400, 100});
    const Vec2 aside = View().Position2D();
    for (const auto& [group, clouds] : Board::Instance()->Fog()->FogAreas()) clouds->Unfog();
    TouchDown({640, 300});
    Run(12);
    ASSERT_FALSE(gates().empty());
    EXPECT_EQ(View().Position2D(), aside) << "he holds it";
    TouchUp();
    Run(2.5f);
    EXPECT_LT((OnScreen(gates().front()->DrawnCenter().XY()) - Vec2{640, 360}).Length(), 30);
    Run(3);
    EXPECT_LT((View().Position2D() - aside).Length(), 0.1f) << "he goes on where he was";
}

TEST_F(PlayedLevel, WhoReadsWhatWinsTheLevelSeesIt) {
    Open("Level_Start_2");
    Run(3);
    PopupManager::CloseAll();
    const DrawnObject& gate =
        *DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Gate_Of_Healing")).front();
    ShowAt(gate.DrawnCenter().XY(), {1500, 300});
    Press("Objective");
    Run(3);
    EXPECT_TRUE(IsSeen("ToWin/What"));
    EXPECT_LT((OnScreen(gate.DrawnCenter().XY()) - Vec2{640, 360}).Length(), 30) << "clear of the card";
}

TEST_F(PlayedLevel, AGateThatCloudsUncoverBehindButtonsComesOutFromBehindThem) {
    Open("Level_Grasslands_3");
    View().CenterAt(View().Position2D() - Vec2{0, 1});
    for (const auto& [group, clouds] : Board::Instance()->Fog()->FogAreas()) clouds->Unfog();
    Run(15);
    const auto gates = DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Gate_Of_Healing"));
    ASSERT_FALSE(gates.empty());
    EXPECT_LT(OnScreen(gates.front()->DrawnBounds().max.XY()).y, 720 - HudFrame::FreeField().top);
}

TEST_F(PlayedLevel, WordsOverTheBoardAreNoWiderThanTheScreen) {
    Open("Level_Start_1");
    engine::Screen::SetSize(720, 1280);
    Frames();
    View().SetZoom(2);
    const Vec2 flower = Board::Instance()->LivingCells().front()->Center();
    ShowAt(flower, {700, 640});
    const FloatingText* text =
        FloatingText::Create("New: a flower with quite a long name!", "FloatingTextPro_InfoNormal_Green",
                             engine::Vec3(flower), {});
    Run(1);
    const engine::Bounds place = text->Get<engine::TextRenderer>()->WorldBounds();
    EXPECT_GE(OnScreen(place.min.XY()).x, -1);
    EXPECT_LE(OnScreen(place.max.XY()).x, 721);
}

TEST_F(PlayedLevel, WordsComeOutFromBelowTheButtonsBesideThem) {
    Open("Level_Start_1");
    const Vec2 flower = Board::Instance()->LivingCells().front()->Center();
    ShowAt(flower, {60, 400});
    const FloatingText* text =
        FloatingText::Create("New: Oak!", "FloatingTextPro_InfoNormal_Green", engine::Vec3(flower), {});
    Run(1);
    EXPECT_GE(OnScreen(text->Get<engine::TextRenderer>()->WorldBounds().min.XY()).x,
              HudFrame::FreeField().left - 1);
}

TEST_F(PlayedLevel, ALabelStaysBelowTheWalletAndNothingCoversIt) {
    Open("Level_Start_3");
    DrawnObject& seed = *DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Dreamflower_1")).at(0);
    ShowAt(seed.Position2D(), {640, 620});
    seed.SetLabel("Script/ComboBonus");
    Frames(2);
    const engine::Rect label = AreaOfWords(*seed.Root());
    EXPECT_LE(OnScreen({label.x, label.Top()}).y, engine::Screen::Height() - HudFrame::FreeField().top + 1);
    const FloatingText* text =
        FloatingText::Create("+40", "FloatingTextPro_Points", engine::Vec3(label.Center()), {.rise = 0});
    Run(1);
    Picture("label.png");
    EXPECT_FALSE(AreaOfWords(*text->Owner()).Intersects(AreaOfWords(*seed.Root())));
}

TEST_F(PlayedLevel, WhatRisesOverTheFirstRowStaysBelowTheWallet) {
    Open("Level_Start_3");
    const Vec2 seed = Board::Instance()->LivingCells().front()->Center();
    ShowAt(seed, {640, 600});
    for (const char* words : {"+5", "Triple merge!"}) {
        const FloatingText* text =
            FloatingText::Create(words, "FloatingTextPro_Chain3", engine::Vec3(seed), {.rise = 1.5f});
        Run(1);
        EXPECT_LE(OnScreen(text->Get<engine::TextRenderer>()->WorldBounds().max.XY()).y,
                  engine::Screen::Height() - HudFrame::FreeField().top + 1)
            << words;
    }
}

TEST_F(PlayedLevel, TheNameOfWhoHatchesInTheFirstRowDoesNotHideHim) {
    Open("Level_Start_2");
    const DrawnObject* dragon = DrawnObject::CreateAtPointAndSwoopToFreeCell(
        "Dragon_Crimson_1", Board::Instance()->Center(), ItemSource::Untracked);
    Run(0.5f); // still in his egg
    ShowAt(dragon->Position2D(), {640, 565});
    Run(1.5f);
    Picture("new_dragon.png");
    const engine::Object* name = engine::Scene::Find("FloatingTextPro_InfoNormal_Green");
    ASSERT_TRUE(name);
    EXPECT_FALSE(AreaOfWords(*name).Intersects(AreaOf(dragon->DrawnBounds())));
}

TEST_F(PlayedLevel, AGateTellsHowMuchLifeAllItsTilesStillNeed) {
    Open("Level_Start_2");
    const DrawnObject& gate =
        *DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Gate_Of_Healing")).front();
    const auto told = [&] { return TextOf("NGUI_InWorld_ProgressMeter_HealLand"); };
    const Vec2 place = OnScreen(gate.DrawnCenter().XY());
    Tap(place);
    Frames(2);
    EXPECT_EQ(told(), "Healing 0/18");
    Run(3);
    for (const Cell& tile : gate.m_metaCell.Cells())
        if (&tile != gate.m_metaCell.OppositeAnchor()) tile.DeathComponent()->HitByInfiniteHeal();
    Run(1);
    EXPECT_EQ(told(), "Healing 10/18") << "the last one lies hidden behind it";
    Run(3);
    EXPECT_FALSE(IsSeen("NGUI_InWorld_ProgressMeter_HealLand"));
    Tap(place);
    Frames(2);
    EXPECT_EQ(told(), "Healing 10/18");
}

TEST_F(PlayedLevel, LandInFrontOfAGateHealsWithoutWordsThatSeemToBeAboutIt) {
    Open("Level_Grasslands_5");
    const DrawnObject& gate =
        *DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Gate_Of_Healing")).front();
    Board::Cells dead = Board::Instance()->DeadCells();
    std::erase_if(dead, [&](const Cell* cell) {
        return cell->Occupant() == &gate || cell->DeathComponent()->GetDeadLevel().HP == 1;
    });
    const Vec2 foot{gate.DrawnCenter().x, gate.DrawnBounds().min.y};
    std::ranges::sort(dead, {}, [&](const Cell* cell) { return Distance(cell->Center(), foot); });
    const auto heal = [&](const Cell& cell) {
        cell.DeathComponent()->HitByInfiniteHeal();
        Frames(10);
        return TextOf("NGUI_InWorld_ProgressMeter_HealLand");
    };
    EXPECT_EQ(heal(*dead.front()), "");
    Picture("land_before_gate.png");
    Run(4);
    EXPECT_NE(heal(*dead.back()), "");
}

TEST_F(PlayedLevel, WhatAGateNeedsIsntWrittenOverPoints) {
    Open("Level_Start_2");
    const DrawnObject& gate =
        *DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Gate_Of_Healing")).front();
    const auto words = [] {
        engine::Object* meter = engine::Scene::Find("NGUI_InWorld_ProgressMeter_HealLand");
        return meter ? meter->GetInChildren<engine::Label>() : nullptr;
    };
    const Vec2 finger = OnScreen(gate.DrawnCenter().XY());
    Tap(finger);
    Frames(2);
    ASSERT_TRUE(words());
    const Vec2 place = words()->GetRect().WorldArea().Center();
    Run(4);
    FloatingText::Create("+20", "FloatingTextPro_Points", engine::Vec3(place), {.rise = 0});
    Tap(finger);
    Frames(2);
    EXPECT_FALSE(words()->IsActiveAndEnabled());
    Run(2);
    Tap(finger);
    Frames(2);
    EXPECT_TRUE(words()->IsActiveAndEnabled());
}

// Keyholes, gates and the locks of clouds that show.
std::vector<Vec2> PlacesThatMatter() {
    std::vector<Vec2> places;
    for (const Cell* cell : Board::Instance()->AllCells())
        if (cell->IsLockedKeyhole()) places.push_back(cell->Center());
    for (const DrawnObject* object : DrawnObject::All())
        if (object->Definition->PrefabName == Game::CurrentLevel()->Data->LevelCompletion_PrefabName)
            places.push_back(object->DrawnCenter().XY());
    for (const auto& [group, area] : Board::Instance()->Fog()->FogAreas())
        if (area->Owner()->IsActiveInScene() && area->Get<engine::SpriteRenderer>()->Alpha() > 0)
            places.push_back(area->Owner()->Position().XY());
    return places;
}

// Of those that show, and are so many.
int ExpectNoButtonAbovePlacesThatMatter() {
    const engine::Rect screen{0, 0, float(engine::Screen::Width()), float(engine::Screen::Height())};
    int looked = 0;
    for (const Vec2 place : PlacesThatMatter()) {
        const Vec2 pixel = CameraManager::Camera()->WorldToScreen(engine::Vec3(place));
        if (!screen.Contains(pixel)) continue;
        ++looked;
        const engine::Object* above = engine::WidgetTouches::At(pixel);
        const bool isButton = above && above->GetInParents<HudFrame>(); // and no popup
        EXPECT_FALSE(isButton) << Game::CurrentLevel()->ID << ": " << above->Name() << " at " << pixel.x
                               << ", " << pixel.y;
    }
    return looked;
}

class EachLevelOn : public PlayedLevel, public ::testing::WithParamInterface<std::pair<int, int>> {};
INSTANTIATE_TEST_SUITE_P(Screens, EachLevelOn, ::testing::Values(std::pair(1280, 720), std::pair(720, 1280)));

TEST_P(EachLevelOn, BeginsWithNothingThatMattersUnderAButton) {
    engine::Screen::SetSize(GetParam().first, GetParam().second);
    Open("Level_Home");
    int looked = 0;
    for (const auto& data : LevelDataManager::All()) {
        Game::LoadLevel(data->LevelID);
        Run(3);
        if (Game::CurrentLevel()) looked += ExpectNoButtonAbovePlacesThatMatter(); // some have no land yet
    }
    EXPECT_GT(looked, 20);
}

TEST_F(PlayedLevel, WhatBeganOnAWideScreenGoesOnUpright) {
    Open("Level_Grove_4");
    const float zoom = View().Zoom();
    engine::Screen::SetSize(720, 1280);
    Frames();
    EXPECT_GT(View().Zoom(), zoom) << "the land is still there, but smaller";
    engine::Screen::SetSize(1280, 720);
    Frames();
    EXPECT_FLOAT_EQ(View().Zoom(), zoom) << "who turns it back sees what he saw";
    Game::LoadLevel("Level_Start_1");
    Run(2);
    engine::Screen::SetSize(720, 1280);
    Game::LoadLevel("Level_Grove_4");
    Run(2);
    EXPECT_GT(ExpectNoButtonAbovePlacesThatMatter(), 0);

    const auto square = [] { return Distance(OnScreen({0, 0}), OnScreen({1, 0})); };
    View().SetZoom(5);
    const float chosen = square();
    engine::Screen::SetSize(1280, 720);
    Frames();
    EXPECT_NEAR(square(), chosen, 0.1f) << "with a zoom of his own all keeps its size";
}

TEST_F(PlayedLevel, TheSkyFollowsTheGround) {
    Open("Level_Grove_1");
    EXPECT_TRUE(engine::Scene::Find("moon"));
    EXPECT_FALSE(engine::Scene::Find("sun_low"));
}

} // namespace
} // namespace game
