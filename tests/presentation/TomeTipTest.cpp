#include "tests/GameTest.h"

#include "assembly/StartUp.h"
#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/touch/MasterObjectMover.h"
#include "board/view/CameraManager.h"
#include "config/switches/DebugSwitches.h"
#include "data/Globals.h"
#include "engine/audio/AudioSource.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/json/Json.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/WindLoot.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/fog/Component_FogArea.h"
#include "levels/goals/Component_TomeTipObj.h"
#include "presentation/TomeTip.h"
#include "presentation/TomeTipManager.h"
#include "save/records/SaveData_Tutorial.h"
#include "ui/UIPanelManager.h"
#include "ui/popups/PopupFactory.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

using namespace game;

namespace {

class TomeTipTest : public GameTest {
protected:
    TomeTipTest() { UIPanelManager::CreateIfNotExists(); }

    static TomeTip& Add(const std::string& id, const std::vector<TomeTipStep>& steps) {
        auto tip = std::make_shared<TomeTip>(id);
        tip->Steps = steps;
        return *TomeTipManager::Tips.Add(id, tip);
    }
};

} // namespace

TEST_F(TomeTipTest, TheFirstLevelBeginsWithATipThatComesOnce) {
    StartUp();
    Frames(2); // the tables are read, and the level isn't open yet
    Add("Welcome", {{.m_locKey_body = "A"}, {.m_locKey_body = "B"}, {.m_locKey_body = "C"}}).OnlyOnce = true;
    LevelDataManager::Find(Globals::k_firstLevelID)->LevelStartTipID = "Welcome";
    Run(1);
    const std::string firstPage = TextOf("Page/Text");
    EXPECT_EQ(TextOf("Pages"), "1/3");
    EXPECT_FALSE(IsSeen("HeaderPlace")) << "it has no title";
    EXPECT_TRUE(Game::IsSimulationPaused());
    Press("Buttons/Next");
    EXPECT_NE(TextOf("Page/Text"), firstPage);
    Press("Buttons/Previous");
    EXPECT_EQ(TextOf("Page/Text"), firstPage);
    Press("Buttons/Next");
    Press("Buttons/Next");
    Press("Buttons/Done");
    Run(1);
    EXPECT_FALSE(IsSeen("Page/Text"));
    EXPECT_FALSE(Game::IsSimulationPaused());

    TomeTipManager::InitFromSaveData(TomeTipManager::GetSaveDataObject());
    EXPECT_FALSE(Game::CurrentLevel()->ShowLevelStartTipAndStartMusic());
}

TEST_F(TomeTipTest, WhoDoesWhatItSaysNeedntCloseIt) {
    StartUp();
    Run(2);
    const std::string tip = TextOf("Page/Text");
    const engine::Ref<DrawnObject> seed = DrawnObject::All().front();
    const MetaCell before = seed->m_metaCell;
    const auto onScreen = [](Vec2 place) {
        return CameraManager::Camera()->WorldToScreen(engine::Vec3(place));
    };
    const MetaCell free = Board::Instance()->GetMetaCellNear(seed->Position2D(), {.width = 1, .height = 1});
    Drag(onScreen(seed->DrawnCenter().XY()), onScreen(free.Center()));
    EXPECT_EQ(TextOf("Page/Text"), tip) << "he can still read it";
    EXPECT_FALSE(Game::IsSimulationPaused());
    Run(1);
    EXPECT_FALSE(seed && seed->m_metaCell == before) << "it lies elsewhere, or has merged";
    Run(3);
    EXPECT_FALSE(IsSeen("Page/Text") && TextOf("Page/Text") == tip) << "another may follow";
}

TEST_F(TomeTipTest, WhatIsStillReadOfItLiesOverNothingElse) {
    StartUp();
    Run(2);
    PressKey(engine::Key::Escape);
    Run(1);
    for (const bool leaves : {false, true}) {
        ASSERT_TRUE(Add(leaves ? "Then" : "First", {{.m_locKey_body = "A"}}).Show());
        Run(0.5f);
        const Vec2 seed = CameraManager::Camera()->WorldToScreen(DrawnObject::All().front()->DrawnCenter());
        Drag(seed, seed + Vec2{60, 0});
        EXPECT_TRUE(IsSeen("Page/Text"));
        leaves ? Game::Request_LoadWorldMap() : PopupFactory::ShowMessage("Levels/TimeUp", "Levels/TimeUp");
        Run(1);
        EXPECT_FALSE(IsSeen("Page/Text")) << leaves;
        PopupManager::CloseAll();
        Run(1);
    }
}

TEST_F(TomeTipTest, IsntSaidAgainAfterAButtonThatWasPressedMeanwhile) {
    StartUp("Level_Home");
    Run(2);
    const std::string tip = TextOf("Page/Text");
    Press("Shop");
    Run(1);
    ASSERT_FALSE(IsSeen("Page/Text"));
    PressKey(engine::Key::Escape);
    Run(1);
    EXPECT_FALSE(IsSeen("Page/Text") && TextOf("Page/Text") == tip);
}

// Its tap reaches also what can't be dragged.
TEST_F(TomeTipTest, OneTapIsEnoughForTheSignThatItSpeaksOf) {
    StartUp("Level_Home");
    Run(2);
    PressKey(engine::Key::Escape);
    Run(4);
    DrawnObject::Create("Dragon_Crimson_1", ItemSource::Untracked);
    Run(6);
    ASSERT_TRUE(IsSeen("Page/Text")) << "strong enough for the first clouds";
    const auto& signs = DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("FloatingTextPro_Fog_Goal"));
    const auto sign = std::ranges::find_if(signs, [](const DrawnObject* one) {
        return one->Get<Component_FogArea>()->PieceToOpenBy() != nullptr;
    });
    ASSERT_NE(sign, signs.end());
    const engine::Ref<DrawnObject> clouds = *sign;
    EXPECT_TRUE(clouds->HasTapArrow());
    TouchDown(CameraManager::Camera()->WorldToScreen(clouds->DrawnCenter()));
    Frames(5);
    TouchUp();
    Run(10);
    EXPECT_FALSE(clouds) << "they have opened";
}

TEST_F(TomeTipTest, WaitsUntilThePlayersHandIsFree) {
    StartUp();
    Run(2);
    PressKey(engine::Key::Escape);
    Run(1);
    const Vec2 seed = CameraManager::Camera()->WorldToScreen(DrawnObject::All().front()->DrawnCenter());
    TouchDown(seed);
    EXPECT_TRUE(Add("Later", {{.m_locKey_body = "A"}}).Show()) << "he has taken it, and is about to drag it";
    Run(0.2f);
    for (int i = 1; i < 9; ++i) TouchMove(seed + Vec2{float(i) * 8, 0});
    EXPECT_TRUE(MasterObjectMover::IsDraggingObject());
    EXPECT_TRUE(Add("Then", {{.m_locKey_body = "B"}}).Show());
    Run(1);
    EXPECT_FALSE(IsSeen("Page/Text"));
    TouchUp();
    Run(1);
    for (const char* tip : {"Later", "Then"}) {
        EXPECT_TRUE(IsSeen("Page/Text")) << tip;
        PressKey(engine::Key::Escape);
        Run(1);
        EXPECT_TRUE(TomeTipManager::EverShown(tip));
    }
}

// Whoever holds the button that began a race reads the tip before the countdown, not in the middle of it.
TEST_F(TomeTipTest, WaitsForNoFingerOnAButton) {
    StartUp();
    Run(2);
    PressKey(engine::Key::Escape);
    Run(1);
    TouchDown(PlaceOf("Settings"));
    EXPECT_TRUE(Add("Now", {{.m_locKey_body = "A"}}).Show());
    Frames(2);
    EXPECT_TRUE(IsSeen("Page/Text"));
}

TEST_F(TomeTipTest, LeavesNoMergeHangingInTheAir) {
    StartUp();
    Run(2);
    PressKey(engine::Key::Escape);
    Run(1);
    DrawnObject* partner = DrawnObject::All().front();
    partner->SetMatchState(MatchStateID::ReservedForMatch);
    EXPECT_TRUE(Add("Later", {{.m_locKey_body = "A"}}).Show());
    Run(0.3f);
    EXPECT_FALSE(Game::IsSimulationPaused());
    partner->SetMatchState(MatchStateID::Idle);
    Run(0.3f);
    EXPECT_TRUE(IsSeen("Page/Text"));
    PopupManager::CloseAll();
    Run(1);

    partner->SetMatchState(MatchStateID::ReservedForMatch);
    PopupFactory::ShowMessage("Levels/TimeUp", "Levels/TimeUp");
    Run(0.5f);
    EXPECT_TRUE(Add("About", {{.m_locKey_body = "B"}}).Show());
    Run(0.3f);
    EXPECT_TRUE(IsSeen("Page/Text")) << "it speaks of the popup, behind which no merge ends";
}

TEST_F(TomeTipTest, TellsOfGiftsOnTheWindOnceThePlayersHandRests) {
    Game::TutorialOn = false; // else others come first
    StartUp("Level_Grasslands_5");
    Run(32);
    Game::TutorialOn = true;
    DrawnObject* gift = DrawnObject::Create("Dreamflower_1", ItemSource::Untracked);
    gift->Owner()->Add<Component_WindCarried>()->Init(0);
    gift->SetRootPosition(CameraManager::Instance()->Position2D().x,
                          CameraManager::Instance()->Position2D().y);
    for (int second = 0; second < 5; ++second) {
        Tap({200, 160}); // the sky
        Run(1);
        EXPECT_FALSE(IsSeen("Page/Text")) << "it would be closed unread";
    }
    Run(2);
    EXPECT_TRUE(IsSeen("Page/Text"));
}

TEST_F(TomeTipTest, MusicStartsAlsoWhenTheFirstTipIsClosedEarly) {
    StartUp();
    Run(2);
    const auto isMusicPlaying = [] {
        return std::ranges::any_of(engine::Scene::FindAll<engine::AudioSource>(),
                                   [](const auto* source) { return source->loop && source->IsPlaying(); });
    };
    EXPECT_TRUE(IsSeen("Page/Text"));
    EXPECT_FALSE(isMusicPlaying());
    PressKey(engine::Key::Escape);
    Run(0.4f);
    EXPECT_TRUE(isMusicPlaying());
}

TEST_F(TomeTipTest, WhoClosesItUnreadIsntAskedAtEachMerge) {
    StartUp();
    Run(2);
    PressKey(engine::Key::Escape);
    Run(1);
    for (const bool isFirst : {true, false}) {
        DrawnObject::CreateInFreeCell("Dreamflower_2", ItemSource::Untracked, {});
        Run(4);
        EXPECT_EQ(IsSeen("Page/Text"), isFirst);
        if (isFirst) PressKey(engine::Key::Escape);
        Run(1);
    }
}

TEST_F(TomeTipTest, AHeaderStaysUntilAPageHasAnother) {
    TomeTip& tip = Add("Tip", {{.m_locKey_header = "A"}, {}, {.m_locKey_header = "B"}});
    ASSERT_TRUE(tip.Show());
    std::string seen = tip.Header();
    const auto turn = [&](void (TomeTip::*way)()) {
        (tip.*way)();
        seen += tip.Header();
    };
    turn(&TomeTip::Advance);
    turn(&TomeTip::Advance);
    turn(&TomeTip::GoBackOnePage);
    turn(&TomeTip::GoBackOnePage);
    EXPECT_EQ(seen, "AABBA");
}

TEST_F(TomeTipTest, OnlyWhoWantsTutorialsSeesThemAndOneAtATime) {
    EXPECT_FALSE(TomeTipManager::ShowDialog("Unknown"));
    EXPECT_FALSE(TomeTipManager::IsCompleted("Unknown")) << "the tips aren't there yet";
    Add("Plain", {{}});
    Add("Forced", {{}}).ForceEvenIfTutorialIsOff = true;
    Game::TutorialOn = false;
    EXPECT_FALSE(TomeTipManager::ShowDialog("Plain"));
    EXPECT_TRUE(TomeTipManager::ShowDialog("Forced"));
    Game::TutorialOn = true;
    EXPECT_FALSE(TomeTipManager::ShowDialog("Plain")) << "another is open";
    PopupManager::CloseAll();
    Run(1);
    EXPECT_FALSE(TomeTipManager::EverShown("Forced")) << "it wasn't on the screen yet";
    EXPECT_TRUE(TomeTipManager::ShowDialog("Plain"));

    EXPECT_FALSE(TomeTipManager::ShowDialog("Unknown"));
    EXPECT_TRUE(TomeTipManager::IsCompleted("Unknown")) << "those who wait for it go on";
}

TEST_F(TomeTipTest, ThoseOfTheMissionsBeginAnewEachTime) {
    constexpr GameTipTypeID tip = GameTipTypeID::Tip_DragonMissions_Unlocked;
    Game::TutorialOn = false;
    StartUp("Level_Home");
    Run(1);
    for (int time = 0; time < 2; ++time) {
        TomeTipManager::ResetAllProgress();
        TomeTipManager::ShowDragonMissionsTomeTip(tip);
        Run(1);
        EXPECT_TRUE(IsSeen("HeaderPlace"));
        Press("Buttons/Done");
        EXPECT_TRUE(TomeTipManager::EverShown(tip)) << time;
        Run(1);
    }
}

TEST_F(TomeTipTest, DevelopersCanSeeThemAgain) {
    Add("Once", {{}}).OnlyOnce = true;
    TomeTipManager::SaveCompletedState("Once");
    EXPECT_FALSE(TomeTipManager::ShowDialog("Once"));
    DebugSwitches::Tips_AllowRepeats = true;
    EXPECT_TRUE(TomeTipManager::ShowDialog("Once"));
}

TEST_F(TomeTipTest, EachShippedTipComesOnceHoweverItIsClosed) {
    Game::TutorialOn = false; // those of the level would come between
    StartUp();
    Run(3);
    Game::TutorialOn = true;
    TomeTipManager::ResetAllProgress();
    const auto text = [&] { return IsSeen("Right/Text") ? "Right/Text" : "Page/Text"; }; // or who answers
    const auto isOnScreen = [&] { return IsSeen(text()) && IsSeen("Buttons/Done"); };
    const float wholeScreen = PlaceOf("Frame/Safe").y;
    bool byKey = false;
    for (const auto& [id, tip] : TomeTipManager::Tips) {
        if (tip->LayoutPrefab == "CustomTomeTipContainer_UGUI") continue; // it stands beside what it shows
        ASSERT_TRUE(TomeTipManager::ShowDialog(id)) << id;
        Run(0.5f);
        const Vec2 next = tip->Steps.size() > 1 ? PlaceOf("Buttons/Next") : PlaceOf("Buttons/Done");
        for (std::size_t page = 1; page < tip->Steps.size(); ++page) Press("Buttons/Next");
        EXPECT_LT(engine::Distance(PlaceOf("Buttons/Done"), next), 5)
            << id << " takes the button from his finger";
        EXPECT_TRUE(isOnScreen()) << id;
        EXPECT_NE(TextOf(text()), tip->Steps.back().m_locKey_body) << id << " has no text";
        EXPECT_LT(PlaceOf(text()).y, wholeScreen / 2) << id << " isn't a slim strip";
        byKey = !byKey;
        if (byKey)
            PressKey(engine::Key::Escape);
        else
            Press("Buttons/Done");
        Run(0.5f);
        EXPECT_FALSE(isOnScreen()) << id;
        EXPECT_TRUE(!tip->OnlyOnce || !TomeTipManager::ShowDialog(id)) << id;
    }
    TomeTipManager::ResetAllProgress(); // as the settings do
    EXPECT_TRUE(TomeTipManager::ShowDialog("Level_Start_1"));
}

TEST_F(TomeTipTest, ASignOnTheLandOpensTheLevelsTipAsOftenAsItIsTapped) {
    StartUp("Level_Grasslands_7");
    Run(3);
    const auto& signs = DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Tip_Sign"));
    ASSERT_EQ(signs.size(), 1u);
    engine::Object* sign = signs[0]->Owner();
    Picture("tip_sign.png");
    EXPECT_TRUE(sign->Find("New")->IsActive() && sign->Find("Arrow")->IsActive());
    for (int time = 0; time < 2; ++time) {
        for (int tap = 0; tap < 2; ++tap)
            Tap(engine::Camera::Main()->WorldToScreen(signs[0]->DrawnObjectPosition()));
        Run(1);
        EXPECT_EQ(TextOf("Page/Text"), "Leave a gap between two pairs. A fifth one there merges all!");
        if (time == 0) Picture("tip_sign_open.png");
        if (time == 0)
            PressKey(engine::Key::Escape);
        else
            Press("Buttons/Done");
        Run(1);
        EXPECT_FALSE(sign->Find("New")->IsActive() || sign->Find("Arrow")->IsActive());
    }
}

TEST_F(TomeTipTest, OneThatTakesAllTouchesLetsGoWhenItIsClosed) {
    Game::TutorialOn = false;
    StartUp();
    Run(3);
    Game::TutorialOn = true;
    Add("Stop", {{.m_locKey_body = "A"}}).LockInput = true;
    Game::CurrentLevel()->Data->TomeTipID = "Stop";
    engine::Template::Define("Signpost", engine::ParseJson(R"({"components": {"Component_TomeTipObj":
        {"m_blockAllInputObject": "Wall"}}, "children": [{"name": "Wall", "active": false}]})"));
    engine::Object* post = engine::Template::Create("Signpost");
    Frames(2);
    ASSERT_TRUE(post->Find("Wall")->IsActive());
    post->Get<Component_TomeTipObj>()->DrawnObjectTapped();
    Run(1);
    PressKey(engine::Key::Escape);
    Run(1);
    EXPECT_FALSE(post->Find("Wall")->IsActive());
}
