#include "assembly/StartUp.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HCConsts.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "data/time/Timer.h"
#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/text/TextRenderer.h"
#include "engine/input/Input.h"
#include "engine/object/Object.h"
#include "engine/object/Scene.h"
#include "engine/ui/widgets/Picture.h"
#include "features/chests/VictoryChestManager.h"
#include "features/chests/VictoryChestRoom.h"
#include "features/notifications/VGNotificationPermission.h"
#include "features/notifications/VGNotifications.h"
#include "framework/services/Context.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/goals/Goal.h"
#include "levels/map/Component_NGUI_LevelInfoPanel.h"
#include "levels/map/WorldMapLocation.h"
#include "levels/map/WorldMapManager.h"
#include "presentation/TomeTipManager.h"
#include "save/engine/VGSaveLoad.h"
#include "tests/GameTest.h"
#include "texts/Localization.h"
#include "ui/popups/PopupManager.h"

#include <gmock/gmock.h>

namespace game {
namespace {

class WorldMapTest : public GameTest {
protected:
    WorldMapTest() {
        Game::TutorialOn = false;
        StartUp();
        Run(1);
    }
    void GoToMap() {
        Game::Request_LoadWorldMap();
        Run(1.5f);
        ASSERT_EQ(Game::GameState(), GameStateID::WorldMap);
    }
    // The level that the first one opens.
    static const LevelData& Next() {
        return *LevelDataManager::Find(Globals::k_firstLevelID)->Children.at(0);
    }
    static WorldMapLocation& Place(const std::string& level) {
        return *WorldMapManager::Instance()->GetLocationForLevelID(level);
    }
    void TapOn(const std::string& level) {
        Tap(engine::Camera::Main()->WorldToScreen(Place(level).Owner()->Position()));
    }
};

TEST_F(WorldMapTest, AFirstWinOpensTheNextLevelWhichCostsEnergy) {
    Game::CurrentLevel()->Data->TimesWon = 1;
    Game::CurrentLevel()->Data->MaxStarsAchieved = 2;
    Game::m_levelIDJustCompletedForFirstTime = Game::CurrentLevel()->ID;
    GoToMap();
    EXPECT_FALSE(Place(Next().LevelID).Reached->IsActive()) << "the player sees it come";
    Run(3);
    Picture("world_map.png");
    EXPECT_TRUE(Place(Next().LevelID).Reached->IsActive());
    EXPECT_FALSE(Place(Next().Children.at(0)->LevelID).Reached->IsActive());
    EXPECT_EQ(TextOf("LevelInfoPanel/Safe/Panel/Header"), Next().NameOnMap());
    EXPECT_FALSE(IsSeen("Records/Time")) << "there is no record yet";
    EXPECT_EQ(TextOf("Stars/Number"), "2");

    const int energy = Currencies::GetCurrencyAmount(CurrencyID::Energy);
    Press("Play");
    EXPECT_FALSE(WorldMapManager::Instance()->TryEnterLevelAndChargeProperEnergyCost("Level_Start_1"))
        << "one way at a time";
    Run(1);
    ASSERT_TRUE(Game::CurrentLevel());
    EXPECT_EQ(Game::CurrentLevel()->ID, Next().LevelID);
    EXPECT_EQ(TextOf("Headline"), Next().LevelBanner());
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Energy), energy - Next().EnergyCost);
}

TEST_F(WorldMapTest, ASecretLevelThatAWinUnlocksIsThereAtOnce) {
    const_cast<LevelData&>(Next()).IsSecret = true;
    Game::CurrentLevel()->Data->TimesWon = 1;
    Game::m_levelIDJustCompletedForFirstTime = Game::CurrentLevel()->ID;
    GoToMap();
    Run(3);
    EXPECT_TRUE(Place(Next().LevelID).Reached->IsActive());
}

TEST_F(WorldMapTest, TheArrowPointsToTheCampUntilThePlayerWasThere) {
    for (LevelData* parent : LevelDataManager::Find(Globals::k_homeLevelID)->Parents) parent->TimesWon = 1;
    GoToMap();
    EXPECT_TRUE(Place(Globals::k_homeLevelID).Arrow->IsActive());
    EXPECT_FALSE(Place("Level_Grasslands_3").Arrow->IsActive());
    engine::Camera& camera = *engine::Camera::Main();
    const float x = Place(Globals::k_homeLevelID).Owner()->Position().x;
    camera.Owner()->SetPosition({x, camera.Owner()->Position().y, -10});
    const auto* arrow = Place(Globals::k_homeLevelID).Arrow->GetInChildren<engine::SpriteRenderer>();
    for (int i = 0; i < 10; ++i) {
        Run(0.1f);
        EXPECT_LT(camera.WorldToScreen(arrow->WorldBounds().max).y, 720 - 60) << "it hops below the bars";
    }
    Picture("map_camp_waits.png");
}

TEST_F(WorldMapTest, ANarrowScreenShowsWhereThePlayerIsAndWhereHeGoesNext) {
    Game::CurrentLevel()->Data->TimesWon = 1;
    GoToMap();
    engine::Camera::Main()->Owner()->SetPosition(
        {Place(Next().LevelID).Owner()->Position().x + 4, 21.45f, -10});
    Game::LoadLevel(Globals::k_firstLevelID);
    Run(2);
    engine::Screen::SetSize(720, 1280);
    GoToMap();
    Picture("map_narrow.png");
    for (const std::string& level : {std::string(Globals::k_firstLevelID), Next().LevelID}) {
        const float x = engine::Camera::Main()->WorldToScreen(Place(level).Owner()->Position()).x;
        EXPECT_TRUE(x > 100 && x < 620) << level << " at " << x;
    }
    Drag({600, 700}, {300, 700});
    EXPECT_EQ(LogText().find("is needed"), std::string::npos) << "the map has no board";
}

TEST_F(WorldMapTest, EndsWhereTheServerSaysSo) {
    const std::string locked = Next().Children.at(0)->LevelID, tomorrow = "1717416000"; // 3 June 2024
    Context::GetInstance().CreateContext(HCConsts::SETTINGS__CONTEXT_KEY);
    Context::GetInstance().PutData(HCConsts::SETTINGS__CONTEXT_KEY, HCConsts::AB_TEST_KEY__LOCK_LEVEL,
                                   R"([{"LevelID": ")" + locked + R"(", "TimeStamp": )" + tomorrow + "}]",
                                   true);
    const_cast<LevelData&>(Next()).TimesWon = 1;
    Game::m_levelIDJustCompletedForFirstTime = Next().LevelID;
    GoToMap();
    Run(3);
    EXPECT_FALSE(Place(locked).Reached->IsActive());
    engine::Camera& camera = *engine::Camera::Main();
    for (int i = 0; i < 4; ++i) Drag({1200, 500}, {100, 500});
    Run(3);
    Picture("map_end.png");
    EXPECT_NEAR(camera.Owner()->Position().x, Place(locked).Owner()->Position().x, 0.1f);
}

TEST_F(WorldMapTest, TellsHowManyLevelsAreLeftUntilTheCamp) {
    const auto hint = [&](int won) {
        for (const auto& level : LevelDataManager::All())
            if (level->LevelID != "Level_Grasslands_2" && !level->IsAHomeArea) level->TimesWon = won-- > 0;
        GoToMap();
        Run(5);
        return IsSeen("ToUnlockCamp") ? TextOf("ToUnlockCamp") : "";
    };
    EXPECT_EQ(hint(2), "");
    EXPECT_EQ(hint(3), "Levels to your camp: 3");
    Picture("map_until_camp.png");
    Press("Camp");
    Run(1);
    Picture("map_camp_locked.png");
    EXPECT_THAT(TextOf("Frame/Body"), testing::EndsWith("Levels to your camp: 3"));
    PopupManager::CloseAll();
    LevelDataManager::Find("Level_Grasslands_2")->TimesWon = 1;
    EXPECT_EQ(hint(5), "");
}

TEST_F(WorldMapTest, TheNextLevelsCardLeavesTheMapToAChestThatCanBeBegun) {
    Game::CurrentLevel()->Data->TimesWon = 1;
    Game::m_levelIDJustCompletedForFirstTime = Game::CurrentLevel()->ID;
    VictoryChestManager::AddNewChestToInventory(*MatchObjectDefinition::Find("VictoryChest_T1"));
    GoToMap();
    Run(4);
    Picture("map_with_new_chest.png");
    EXPECT_FALSE(IsSeen("LevelInfoPanel/Safe/Panel/Header"));
    VictoryChestManager::StartUnlocking(0);
    for (int tap = 0; tap < 3; ++tap) {
        Tap({640, 40}); // on the sky
        Run(1.5f);
        EXPECT_FALSE(IsSeen("Play")) << "it would come up under his finger";
    }
    const int energy = Currencies::GetCurrencyAmount(CurrencyID::Energy);
    while (!IsSeen("Play")) Frames(1);
    EXPECT_EQ(TextOf("LevelInfoPanel/Safe/Panel/Header"), Next().NameOnMap());
    Run(0.2f);
    Press("Play"); // in the moment in which it comes
    Run(1);
    EXPECT_EQ(Game::GameState(), GameStateID::WorldMap);
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Energy), energy);
    Press("Play");
    Run(1);
    EXPECT_EQ(Game::GameState(), GameStateID::InLevel);
}

TEST_F(WorldMapTest, AClaimedChestFliesToTheGiftsThatWaitInTheCamp) {
    Game::CurrentLevel()->Data->TimesWon = 1;
    VictoryChestManager::AddNewChestToInventory(*MatchObjectDefinition::Find("VictoryChest_T1"));
    VictoryChestManager::StartUnlocking(0);
    engine::Clock::Advance(engine::TimeSpan::FromHours(30));
    GoToMap();
    Run(3);
    EXPECT_FALSE(IsSeen("LevelLoot"));
    Component_UGUI_ModalVictoryChestRoom::Open();
    Run(0.6f);
    Press("Collect");
    Run(0.3f);
    Picture("map_chest_claimed.png");
    EXPECT_TRUE(IsSeen("BringHomeFlight"));
    Run(1);
    EXPECT_FALSE(IsSeen("BringHomeFlight"));
    EXPECT_TRUE(IsSeen("LevelLoot"));
}

TEST_F(WorldMapTest, WhoComesFromTheCampIsShownTheWayOn) {
    Game::CurrentLevel()->Data->TimesWon = 1;
    LevelDataManager::HomeStats.m_starsEarned = 12;
    Game::LoadLevel(Globals::k_homeLevelID);
    Run(2);
    PopupManager::CloseAll();
    GoToMap();
    Run(1);
    EXPECT_EQ(TextOf("LevelInfoPanel/Safe/Panel/Header"), Next().NameOnMap());
}

TEST_F(WorldMapTest, TheLevelsPanelTakesTheRightHalf) {
    LevelData& level = *LevelDataManager::Find("Level_Grasslands_3");
    level.TimesWon = level.TimesWonSinceLastReward = 1;
    GoToMap();
    Run(3.5f);
    const Vec2 button = PlaceOf("LastLevel");
    Press("LastLevel");
    Run(3);
    Picture("level_panel.png");
    const float panel = engine::Screen::Width() / 2;
    EXPECT_LT(engine::Camera::Main()->WorldToScreen(Place("Level_Grasslands_4").Owner()->Position()).x,
              panel);
    EXPECT_LT(PlaceOf("LastLevel").y, 0) << "its place is taken";
    EXPECT_TRUE(IsSeen("Goals/Goal1"));
    EXPECT_TRUE(IsSeen("Rewards/Reward3"));
    Press("LevelInfoPanel/Safe/Panel/Close");
    Run(1);
    EXPECT_EQ(PlaceOf("LastLevel"), button);
}

TEST_F(WorldMapTest, UprightTheLevelsPanelTakesTheLowerEdge) {
    engine::Screen::SetSize(720, 1280);
    Game::CurrentLevel()->Data->TimesWon = 1;
    GoToMap();
    Run(3.5f);
    const auto height = [] { return engine::Camera::Main()->Owner()->Position().y; };
    const float usual = height();
    TapOn(Next().LevelID);
    Run(1);
    Picture("world_map_upright.png");
    EXPECT_LT(PlaceOf("Camp").y, 0) << "its place is taken";
    EXPECT_LT(height(), usual);
    engine::Screen::SetSize(1280, 720);
    Run(2);
    EXPECT_NEAR(height(), usual, 0.05f) << "the card stands beside the map now";
    PressKey(engine::Key::Escape);
    Run(1);
    Press("Camp");
}

TEST_F(WorldMapTest, ATipSaysWhatTheMapIsFor) {
    Game::TutorialOn = true;
    Game::CurrentLevel()->Data->TimesWon = 1;
    Game::m_levelIDJustCompletedForFirstTime = Game::CurrentLevel()->ID;
    GoToMap();
    Run(3);
    Picture("world_map_tip.png");
    EXPECT_TRUE(TomeTipManager::AnyTutorialShowing());
    EXPECT_FALSE(IsSeen("Play")) << "one thing after the other";
    TapOn(Next().LevelID);
    Run(1);
    EXPECT_FALSE(TomeTipManager::AnyTutorialShowing()) << "it makes way";
    Press("Play");
}

TEST_F(WorldMapTest, WhoPressesAButtonDuringATipSeesOnlyWhatItOpens) {
    Game::TutorialOn = true;
    GoToMap();
    TomeTipManager::ShowDialog("WorldMap_Camp");
    Run(1);
    ASSERT_TRUE(TomeTipManager::AnyTutorialShowing());
    Press("LastLevel");
    Run(1);
    EXPECT_FALSE(TomeTipManager::AnyTutorialShowing());
    Press("Play");
}

TEST_F(WorldMapTest, WithoutEnergyTheWayInIsShut) {
    VGNotifications::SetLocalNotifications(true); // so nobody asks whether he wants them
    Game::CurrentLevel()->Data->TimesWon = 1;
    GoToMap();
    Currencies::SetCurrencyAmount(CurrencyID::Energy, 0, true);
    TapOn(Next().LevelID);
    Run(1);
    Press("Play");
    Run(1);
    EXPECT_EQ(Game::GameState(), GameStateID::WorldMap);
    EXPECT_TRUE(PopupManager::CurrentDialog());
    PressKey(engine::Key::Escape); // one thing after the other
    Run(1);
    EXPECT_TRUE(IsSeen("Play"));
    PressKey(engine::Key::Escape);
    Run(1);
    EXPECT_FALSE(IsSeen("Play"));
}

TEST_F(WorldMapTest, WhoHasNoEnergyLearnsThatBeforeHeIsAskedAboutReminders) {
    Game::CurrentLevel()->Data->TimesWon = 1;
    Currencies::SetCurrencyAmount(CurrencyID::Energy, 0, true);
    Currencies::s_nextEnergyTime = TimeStamp(Currencies::k_energyEveryNSeconds());
    const_cast<LevelData&>(Next()).EnergyCost = 3;
    GoToMap();
    TapOn(Next().LevelID);
    Run(6);
    ASSERT_FALSE(PopupManager::CurrentDialog());
    Level::UnlockedAnyCamps = true;
    const int untilThird =
        int(Currencies::s_nextEnergyTime->SecondsLeft()) + 2 * Currencies::k_energyEveryNSeconds();
    Press("Play");
    Run(1);
    Picture("not_enough_energy.png");
    EXPECT_THAT(TextOf("Frame/Body"),
                testing::EndsWith(Timer::GetDisplayString(float(untilThird), false, 2, true)))
        << "not when the next comes";
    EXPECT_TRUE(IsSeen("Confirm")) << "a refill";
    PressKey(engine::Key::Escape);
    Run(1);
    Picture("reminder_question.png");
    Press("BT_RedButtonPressed");
    Run(1);
    Picture("reminder_refused.png");
    ASSERT_FALSE(PopupManager::CurrentDialog()) << "two questions are enough";
    Press("Play");
    Run(1);
    PressKey(engine::Key::Escape);
    Run(1);
    EXPECT_EQ(TextOf("Frame/Header"),
              Localization::Translate("Script/Dialog_NoEnergy_ShortcutToCamp_Header"));
    PressKey(engine::Key::Escape);
    Run(1);
    Press("Play");
    Run(1);
    EXPECT_TRUE(IsSeen("Confirm"));
    PressKey(engine::Key::Escape);
    Run(1);
    EXPECT_FALSE(PopupManager::CurrentDialog()) << "the camp is offered once a day";
    EXPECT_TRUE(
        VGNotificationPermission::DidAskPermissionFor(VGNotificationPermission::TriggerType::NoChalices));
}

TEST_F(WorldMapTest, ALevelThatCantBeOpenedCostsNothing) {
    Game::CurrentLevel()->Data->TimesWon = 1;
    GoToMap();
    const int energy = Currencies::GetCurrencyAmount(CurrencyID::Energy);
    const auto level = LevelDataManager::Get(Next().LevelID);
    level->LevelID = "Level_Without_A_Map";
    WorldMapManager::PaidForEntry = 2;
    Currencies::Charge(CurrencyID::Energy, 2);
    Game::Instance()->EnterLevel(level);
    Run(3);
    EXPECT_EQ(Game::GameState(), GameStateID::WorldMap);
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Energy), energy);
}

TEST_F(WorldMapTest, ALevelThatIsLeftWaitsAndCostsMore) {
    LevelData& level = *LevelDataManager::Find("Level_Grasslands_1");
    level.StartsVisible = true;
    Game::LoadLevel(level.LevelID);
    Run(1);
    level.ActiveStarGoals.at(1)->SetSatisfactionCount(1);
    Press("ExitLevel");
    Run(1);
    Picture("level_options.png");
    Press("WorldMap");
    Run(1.5f);
    EXPECT_EQ(Game::GameState(), GameStateID::WorldMap);
    Picture("map_level_waits.png");
    EXPECT_TRUE(Place(level.LevelID).InProgressLabel->Owner()->IsActiveInScene()) << "it says so there";
    EXPECT_EQ(WorldMapManager::GetCost(level), level.EnergyCost + 1);
    auto* card = engine::Scene::FindAll<Component_NGUI_LevelInfoPanel>().at(0);
    card->ShowForLevel(level.LevelID);
    Run(1);
    EXPECT_EQ(card->Stars.at(0)->sprite->name, "ui_star") << "it was earned there";
    EXPECT_TRUE(IsSeen("ReturnNote")) << "why it costs more";
    level.MapVersion = 2; // its map was drawn anew
    EXPECT_TRUE(VGSaveLoad::TryDropOutdatedLevel(level));
    EXPECT_EQ(WorldMapManager::GetCost(level), level.EnergyCost);
}

} // namespace
} // namespace game
