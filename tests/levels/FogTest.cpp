#include "assembly/StartUp.h"
#include "board/GameActionHandler.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Scene.h"
#include "engine/ui/RectTransform.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/fog/Component_DeadFogDecoration.h"
#include "levels/fog/Component_FogArea.h"
#include "levels/fog/Component_KeyIndicator.h"
#include "levels/fog/Component_KeyObject.h"
#include "levels/fog/FogMap.h"
#include "levels/goals/Goal.h"
#include "levels/map/CloudDungeon.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/board/SaveData_FogMap.h"
#include "save/records/board/SaveData_Level.h"
#include "tests/board/objects/ObjectFixture.h"
#include "ui/popups/PopupManager.h"

namespace game {
namespace {

class FogTest : public GameTest {
protected:
    FogTest() {
        Game::TutorialOn = false;
        StartUp("Level_Home");
        Frames(5);
        // A camp some days old: the keyholes lie under its first clouds.
        for (const FogGroupID group : {FogGroupID::H, FogGroupID::I, FogGroupID::J, FogGroupID::K})
            TheBoard().Fog()->GetFogArea(group)->Unfog();
        Run(10);
    }
    static Board& TheBoard() { return *Board::Instance(); }
    static Cell* Keyhole() { return CloudDungeon::FindKeyholeCellForFogId(FogGroupID::Key_A); }
    static DrawnObject* PutInto(Cell& keyhole, const std::string& kind) {
        DrawnObject* object = DrawnObject::CreateInFreeCell(kind, ItemSource::Untracked, {});
        object->UpdateDragOrClickTargetCell(
            MetaCell(keyhole.XIndex(), keyhole.YIndex(), *object->Definition));
        return object;
    }
};

TEST_F(FogTest, TheKeyOpensItsCloudsAlsoWhenTheLevelIsLeftMeanwhile) {
    const std::string key = Keyhole()->KeyObjectDefinition->PrefabName;
    const auto land = TheBoard().AllCells().size();
    PutInto(*Keyhole(), "Dreamflower_1");
    Run(1);
    EXPECT_FALSE(Keyhole()->Occupied());
    EXPECT_TRUE(Keyhole()->KeyObjectSilhoutte);

    for (const DrawnObject* owned : DrawnObject::ObjectsOfKind(*Keyhole()->KeyObjectDefinition))
        EXPECT_NE(owned->State(), MatchStateID::Keyhole) << "it only shows what is missing";

    const DrawnObject* placed = PutInto(*Keyhole(), key);
    Run(2);
    EXPECT_EQ(Keyhole()->Occupant(), placed);
    EXPECT_FALSE(Keyhole()->KeyObjectSilhoutte);
    const auto opened = TheBoard().AllCells().size();
    EXPECT_GT(opened, land);
    EXPECT_TRUE(TheBoard().Fog()->GetFogArea(FogGroupID::Key_A));

    Game::Instance()->EnterLevel(std::make_shared<LevelData>(*Game::CurrentLevel()->Data));
    Run(10);
    EXPECT_GT(TheBoard().AllCells().size(), opened);
    EXPECT_FALSE(TheBoard().Fog()->GetFogArea(FogGroupID::Key_A));
    EXPECT_TRUE(TheBoard().Fog()->GetFogArea(FogGroupID::Key_B));
    EXPECT_TRUE(CloudDungeon::FindKeyholeCellForFogId(FogGroupID::Key_B)->KeyObjectSilhoutte);
}

// As after a damaged table, or a newer version's save.
TEST_F(FogTest, LandThatLivesUnderFogIsNoLongerToBeHealed) {
    const FogMap& fog = *TheBoard().Fog();
    const auto healed = [&] {
        return TheBoard().GetHealedCellCount() + fog.CountAliveFoggedCells(TheBoard().Map());
    };
    const int before = healed(), visible = TheBoard().GetHealedCellCount();
    fog.GetFogArea(FogGroupID::A)->Unfog();
    Run(15);
    EXPECT_GT(TheBoard().GetHealedCellCount(), visible);
    EXPECT_EQ(healed(), before);
}

TEST_F(FogTest, AKeyholeOfAnUnknownKindKeepsItsName) {
    const std::string key = Keyhole()->KeyObjectDefinition->PrefabName, gone = "Gone_Key";
    const auto count = [&](const std::string& name, bool rename) {
        const auto level = VGSaveLoad::LoadLevelData("Level_Home");
        int found = 0;
        for (SaveData_Cell& cell : level->m_boardData.m_cellsData)
            if (cell.m_keyObjectPrefabName == name) ++found, cell.m_keyObjectPrefabName = gone;
        for (SaveData_DrawnObject& object : level->m_drawnObjectsData)
            if (object.m_prefabName == name) ++found, object.m_prefabName = gone;
        if (rename) VGSaveLoad::SaveLevelData(*level, "Level_Home");
        return found;
    };
    Game::Request_LoadWorldMap();
    Run(1.5f);
    const int saved = count(key, true); // the cell and its silhouette
    EXPECT_GE(saved, 2);
    Game::LoadLevel("Level_Home");
    Run(1.5f);
    EXPECT_FALSE(Keyhole()->KeyObjectDefinition);
    Game::Request_LoadWorldMap();
    Run(1.5f);
    EXPECT_EQ(count(gone, false), saved);
}

// The map was drawn anew, and has its keyholes elsewhere.
TEST_F(FogTest, AKeyholeStaysWhereItWas) {
    const Cell &before = *Keyhole(), &free = *TheBoard().EmptyLivingCells().front();
    const std::string key = before.KeyObjectDefinition->PrefabName;
    const int x = free.XIndex(), y = free.YIndex();
    const Vec2 way = free.Center() - before.Center();
    Game::Request_LoadWorldMap();
    Run(1.5f);
    const auto level = VGSaveLoad::LoadLevelData("Level_Home");
    auto& cells = level->m_boardData.m_cellsData;
    const auto keyhole = std::ranges::find(cells, "Key_A", &SaveData_Cell::m_keyedFogGroupIdName);
    const auto other = std::ranges::find_if(
        cells, [&](const SaveData_Cell& cell) { return cell.m_xIndex == x && cell.m_yIndex == y; });
    std::swap(keyhole->m_xIndex, other->m_xIndex);
    std::swap(keyhole->m_yIndex, other->m_yIndex);
    for (SaveData_DrawnObject& object : level->m_drawnObjectsData)
        if (object.m_prefabName == key) *object.m_position += engine::Vec3(way);
    VGSaveLoad::SaveLevelData(*level, "Level_Home");
    Game::LoadLevel("Level_Home");
    Run(1.5f);
    EXPECT_EQ(Keyhole(), TheBoard().GetCell(x, y));
    EXPECT_TRUE(Keyhole()->KeyObjectSilhoutte);
}

TEST_F(FogTest, AKeyholeThatCantBeReadIsAsOnTheMap) {
    const MatchObjectDefinition* key = Keyhole()->KeyObjectDefinition;
    Game::Request_LoadWorldMap();
    Run(1.5f);
    const auto level = VGSaveLoad::LoadLevelData("Level_Home");
    for (SaveData_Cell& cell : level->m_boardData.m_cellsData)
        if (cell.m_keyedFogGroupIdName == "Key_A")
            cell.m_keyedFogGroupIdName = cell.m_keyObjectPrefabName = "";
    VGSaveLoad::SaveLevelData(*level, "Level_Home");
    Game::LoadLevel("Level_Home");
    Run(1.5f);
    ASSERT_TRUE(Keyhole());
    EXPECT_EQ(Keyhole()->KeyObjectDefinition, key);
    EXPECT_TRUE(Keyhole()->KeyObjectSilhoutte);
}

TEST_F(FogTest, SignsOfTheKeyAndTheLockExplainThemselves) {
    const DrawnObject* key = Keyhole()->KeyObjectSilhoutte->keyIndicator->Get<DrawnObject>();
    const std::string name = Keyhole()->KeyObjectDefinition->Name();
    for (const Vec2 edge : {Vec2{6, 3}, Vec2{-6, 3}}) { // of the view
        CameraManager::Instance()->CenterAt(key->Position2D() - edge);
        Run(0.5f);
        Tap(CameraManager::Camera()->WorldToScreen(key->DrawnCenter()));
        Run(1);
        EXPECT_TRUE(TextOf("NGUI_InWorld_KeyObject_Popup").starts_with(name)) << "what it takes";
        const engine::Rect bubble =
            engine::RectTransform::Of(engine::Scene::Find("NGUI_InWorld_KeyObject_Popup")->Find("Bubble"))
                ->WorldArea();
        const Vec2 low = CameraManager::Camera()->WorldToScreen({bubble.x, bubble.y}),
                   high = CameraManager::Camera()->WorldToScreen({bubble.Right(), bubble.Top()});
        EXPECT_TRUE(low.x > 0 && low.y > 0 && high.x < 1280 && high.y < 720) << "it can't be read";
        Tap({640, 360});
        Run(0.5f);
        EXPECT_FALSE(IsSeen("NGUI_InWorld_KeyObject_Popup"));
    }
    const DrawnObject* silhouette = Keyhole()->KeyObjectSilhoutte->Get<DrawnObject>();
    Tap(CameraManager::Camera()->WorldToScreen(silhouette->DrawnCenter()));
    Run(1);
    Picture("keyhole_tapped.png");
    EXPECT_TRUE(TextOf("NGUI_InWorld_KeyObject_Popup").starts_with(name))
        << "it isn't only the sign that answers";
}

TEST_F(FogTest, AGoalOpensItsCloudsAtATap) {
    const Component_FogArea* clouds = TheBoard().Fog()->GetFogArea(FogGroupID::A);
    const auto land = TheBoard().AllCells().size();
    const DrawnObject* sign = clouds->Get<DrawnObject>();
    CameraManager::Instance()->CenterAt(sign->Position2D());
    const auto tapTwice = [&] {
        for (int i = 0; i < 2; ++i) Tap(CameraManager::Camera()->WorldToScreen(sign->DrawnCenter()));
        Run(1);
    };
    Run(0.5f);
    tapTwice();
    EXPECT_TRUE(IsSeen("ModalDialogGeneric1Button")) << "it says what is missing";
    PopupManager::CloseAll();
    Run(0.5f);
    DrawnObject::CreateInFreeCell("Dragon_Crimson_4", ItemSource::Untracked, {});
    Run(1);
    EXPECT_EQ(TheBoard().AllCells().size(), land);
    tapTwice();
    Run(1);
    EXPECT_GT(TheBoard().AllCells().size(), land);
}

TEST_F(GameTest, CloudsOpenByAFeat) {
    Game::TutorialOn = false;
    StartUp("Level_Coral_2"); // these wait for three merges of five
    Run(1);
    const Component_FogArea* clouds = Board::Instance()->Fog()->GetFogArea(FogGroupID::A);
    DrawnObject* merged = DrawnObject::All().front();
    GameActionHandler::RegisterAction(GameActionTypeID::Match5Plus, merged, 2);
    GameActionHandler::RegisterAction(GameActionTypeID::Match3, merged, 1);
    EXPECT_FALSE(clouds->PieceToOpenBy());
    GameActionHandler::RegisterAction(GameActionTypeID::Match5Plus, merged, 1);
    EXPECT_TRUE(clouds->PieceToOpenBy());
}

// It asks for a Crystal_3, and three of its key make one.
TEST_F(GameTest, WhoMergedOnHisKeyGetsAnotherOnTheWind) {
    Game::TutorialOn = false;
    StartUp("Level_Grasslands_3");
    Run(1);
    const auto crystals = [] {
        std::vector<DrawnObject*> found;
        for (DrawnObject* object : DrawnObject::All())
            if (object->Definition->PrefabName.starts_with("Crystal_") &&
                object->State() != MatchStateID::Keyhole)
                found.push_back(object);
        return found;
    };
    Run(10);
    const std::size_t before = crystals().size();
    Run(10);
    EXPECT_EQ(crystals().size(), before) << "while there are enough to make it, nothing comes";
    DrawnObject::CreateInFreeCell("Bottomless_Nut", ItemSource::Untracked, {}); // holds none of them
    for (DrawnObject* crystal : crystals()) crystal->DestroyDrawnObject(DeathReasonID::Sold);
    Run(10);
    EXPECT_TRUE(crystals().empty()) << "to waste it is no shortcut";
    Run(28);
    ASSERT_EQ(crystals().size(), 1u);
    const DrawnObject& key = *crystals()[0];
    EXPECT_EQ(key.Definition->PrefabName, "Crystal_2");
    while (CameraManager::Camera()->WorldToScreen(key.DrawnCenter()).x < 200) Run(0.5f);
    for (int i = 0; i < 5 && !key.m_metaCell; ++i) { // it may fly behind something that stands there
        Tap(CameraManager::Camera()->WorldToScreen(key.DrawnCenter()));
        Run(1);
    }
    EXPECT_TRUE(key.m_metaCell) << "caught, it lies on the land";
}

TEST_F(GameTest, NoKeyComesOnTheWindWhileANutStillHoldsWhatItGrowsFrom) {
    Game::TutorialOn = false;
    StartUp("Level_Night_4");
    Run(60);
    for (const DrawnObject* key : DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Mushroom_4")))
        EXPECT_EQ(key->State(), MatchStateID::Keyhole);
}

TEST_F(GameTest, WhereRoomIsLittleANutFillsTheLastTile) {
    Game::TutorialOn = false;
    StartUp("Level_Night_4");
    Run(3);
    DrawnObject* nut = DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Bottomless_Nut")).front();
    for (int tap = 0; tap < 3; ++tap) {
        nut->TriggerTapBehavior();
        Run(1);
    }
    for (const Cell* cell : Board::Instance()->EmptyLivingCells()) EXPECT_TRUE(cell->IsLockedKeyhole());
}

TEST_F(ObjectFixture, ALargeObjectComesOutOfTheFogWhole) {
    const MatchObjectDefinition& large = drawn_map::AddKind('m', 2, 2);
    const Board& board =
        Load({{"Ground", {"####", "####"}}, {"Entities", {"....", ".m.."}}, {"Fog", {".AB.", ".AB."}}});
    board.Fog()->GetFogArea(FogGroupID::A)->Unfog();
    Run(1);
    ASSERT_TRUE(board.GetCell(1, 0) && board.GetCell(2, 1));
    EXPECT_EQ(board.GetCell(2, 1)->Occupant(), DrawnObject::ObjectsOfKind(large).at(0));
    EXPECT_TRUE(board.Fog()->FogAreas().IsEmpty()) << "nothing is left of the second area";
}

TEST_F(ObjectFixture, DecorationsOfTheFogGoUpInACloud) {
    const Board& board = Open(3, 3);
    engine::Object* decoration = engine::Object::Create("Decoration", board.GetCell(1, 1)->Owner());
    const engine::Object* part = engine::Object::Create("Part", decoration);
    decoration->Add<Component_DeadFogDecoration>();
    EXPECT_FALSE(part->IsActive());
    ObjectAnim::PlayCellAppears(1, 1);
    Frames(1);
    EXPECT_TRUE(part->IsActive());
    Run(0.5f);
    EXPECT_FALSE(decoration->IsActive());
}

TEST_F(ObjectFixture, NoSkyShinesThroughWhereATileBobs) {
    const Cell& cell = *Open(3, 3).GetCell(1, 1);
    const engine::Vec2 place = cell.Center();
    const auto shadow = [] { return engine::Scene::Find("TileShadow"); };
    cell.Owner()->Add<engine::SpriteRenderer>(); // as tiles of the game have
    ObjectAnim::PlayCellAppears(1, 1);
    Run(0.1f);
    EXPECT_GT(Distance(cell.Center(), place), 0.05f);
    ASSERT_TRUE(shadow());
    EXPECT_EQ(shadow()->Position().XY(), place);
    Run(1.5f);
    EXPECT_FALSE(shadow());
}

TEST_F(BoardFixture, SavedFogFollowsAChangedMap) {
    constexpr auto none = FogGroupID::NONE, a = FogGroupID::A, b = FogGroupID::B;
    const Board& board = Load({{"Ground", {"####..."}}, {"Fog", {"AAB.AC."}}});
    //                           opened before  redrawn                     gone from the map
    const SaveData_FogMap saved{{{none}, {a}, {a}, {b}, {none}, {none}, {a}}};
    const FogMap fog(board.Map(), {true, false, false, false, false, false, false}, &saved);
    const SaveData_FogMap expected{{{none}, {a}, {b}, {none}, {a}, {none}, {none}}};
    EXPECT_EQ(fog.GetSaveDataObject().m_fogGroupIDMap, expected.m_fogGroupIDMap);

    const SaveData_FogMap damaged{{{a}}};
    for (const SaveData_FogMap& useless : {damaged, SaveData_FogMap()})
        EXPECT_TRUE(
            FogMap(board.Map(), {true, false, false, false, false, false, false}, &useless).IsClearAt(0, 0))
            << "land that was open stays so";
}

class CloudsOfALevel : public GameTest {};

TEST_F(CloudsOfALevel, AfterLookingAtNewLandTheViewReturnsToThePlayersWork) {
    Game::TutorialOn = false;
    StartUp("Level_Dawn_3");
    Run(4);
    const CameraManager& camera = *CameraManager::Instance();
    const Vec2 before = camera.Position2D();
    const auto& goals = Game::CurrentLevel()->Data->FogGoals;
    ASSERT_FALSE(goals.IsEmpty());
    const auto& [group, goal] = *goals.begin();
    goal->SetSatisfactionCount(goal->TimesToComplete);
    Board::Instance()->Fog()->GetFogArea(group)->Tapped();
    Run(2);
    EXPECT_GT(Distance(camera.Position2D(), before), 1);
    Run(15);
    EXPECT_LT(Distance(camera.Position2D(), before), 0.1f);
}

} // namespace
} // namespace game
