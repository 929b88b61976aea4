// Levels against the clock.
#include "beings/land/Component_FilledWithDeath.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "engine/input/Input.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/challenge/VGChallengeLevelController.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/map/WorldMapManager.h"
#include "presentation/VGCinematicController.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "tests/Restart.h"
#include "ui/popups/PopupFactory.h"
#include "ui/popups/PopupManager.h"

namespace game {
namespace {

class RaceTest : public RestartTest {
protected:
    static constexpr const char* k_race = "Level_Grasslands_7_Challenge1";

    void Open() {
        Game::TutorialOn = false;
        StartUp(k_race);
        Run(2);
    }
    void Start() {
        Open();
        Picture("race_intro.png");
        Press("Start");
        Run(5);
    }
    static VGChallengeLevelController& Race() { return *VGChallengeLevelController::Instance(); }
    static int Gems() { return Currencies::GetCurrencyAmount(CurrencyID::Premium); }
    void WaitFor(const std::string& widget, int seconds) {
        while (!IsSeen(widget) && seconds-- > 0) Run(1);
        ASSERT_TRUE(IsSeen(widget)) << widget;
    }
    void Win() {
        for (DrawnObject* gate : DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Gate_Of_Healing")))
            for (Cell& cell : gate->m_metaCell.Cells()) cell.TryInstantHeal();
        while (!IsSeen("Tally/Continue")) Run(1);
        Tap({640, 360});
    }
};

TEST(RaceTimeTest, DependsOnTheVariantAndTheStage) {
    using enum ChallengeLevelV2VariantID;
    const struct {
        ChallengeLevelV2VariantID variant;
        float seconds[3];
    } cases[] = {{Variant1_Easier, {250, 250, 250}},
                 {Variant2_Normal, {200, 200, 200}},
                 {Variant3_Harder, {150, 170, 180}},
                 {Variant4_EasierFirstPartOnly, {250, 200, 200}},
                 {Variant5_V1TimesPlus2Levels, {200, 200, 200}}};
    for (const auto& [variant, seconds] : cases)
        for (int stage = 0; stage < 3; ++stage) {
            ChallengeLevelData::Variant = variant;
            const ChallengeLevelData data{.Difficulty = ChallengeLevelDifficultyID(stage),
                                          .m_timeTarget = 200};
            EXPECT_EQ(data.TimeLimit(), seconds[stage]) << engine::EnumName(variant) << " " << stage;
        }
}

TEST_F(RaceTest, TimeRunsOnlyInPlayAndMoreOfItCostsMoreEachTime) {
    Start();
    const float begun = Race().TimeLeftInSeconds();
    EXPECT_GT(begun, 295) << "four minutes and a quarter, but for what was played";
    Picture("race.png");
    Press("ExitLevel");
    Run(3);
    Picture("race_exit.png");
    EXPECT_NEAR(Race().TimeLeftInSeconds(), begun, 0.5f);
    Press("BuyTime");
    Run(1);
    Picture("race_time.png");
    EXPECT_TRUE(IsSeen("Buy/Free"));
    Press("Buy");
    Run(0.5f);
    EXPECT_NEAR(Race().TimeLeftInSeconds(), begun + 60, 1);
    std::string costs;
    Currencies::SetCurrencyAmount(CurrencyID::Premium, 600, true);
    for (int i = 0; i < 4; ++i) {
        const int before = Gems();
        Race().OnExtraTimePurchased();
        costs += std::to_string(before - Gems()) + " ";
    }
    EXPECT_EQ(costs, "50 100 200 200 ");
}

TEST_F(RaceTest, WhoHasNoTimeLeftBuysSomeOrBeginsAnew) {
    Start();
    VGChallengeLevelController::HasReceivedFreeTimeBoost = true;
    Currencies::SetCurrencyAmount(CurrencyID::Premium, 10, true);
    while (Race().TimeLeftInSeconds() > 0) Run(5);
    WaitFor("Buy", 5);
    Press("Buy"); // he can't pay
    Run(1);
    for (int i = 0; i < 2; ++i) { // and closes the question and the shop for gems
        PressKey(engine::Key::Escape);
        Run(0.8f);
    }
    WaitFor("Buy", 5);
    Press("ClosePlace");
    Run(2);
    EXPECT_EQ(Game::GameState(), GameStateID::WorldMap);
    EXPECT_FALSE(VGSaveLoad::LevelSaveVersion(k_race));
}

TEST_F(RaceTest, MayBeLeftWhileItAsksForMoreTime) {
    Start();
    while (Race().TimeLeftInSeconds() > 0) Run(5);
    WaitFor("Buy", 5);
    Game::Request_LoadWorldMap();
    Run(3);
    EXPECT_EQ(Game::GameState(), GameStateID::WorldMap);
}

TEST_F(RaceTest, StandsOnTheMapUntilItWasWonThreeTimes) {
    Game::TutorialOn = false;
    StartUp();
    Run(1);
    LevelDataManager::Find("Level_Grasslands_6")->TimesWon = 1;
    const auto nameOnMap = [&] {
        Game::Request_LoadWorldMap();
        Run(1.5f);
        WorldMapManager& map = *WorldMapManager::Instance();
        map.LevelClicked(*map.GetLocationForLevelID(k_race));
        Run(1.5f);
        return TextOf("LevelInfoPanel/Safe/Panel/Header");
    };
    LevelData& race = *LevelDataManager::Find(k_race);
    race.TimesWon = 1;
    EXPECT_EQ(nameOnMap(), race.NameOnMap());
    EXPECT_TRUE(IsSeen("RaceNote")) << "why there is less time now";
    Picture("race_map.png");
    Press("Reward2");
    Run(0.5f);
    Picture("race_reward.png");
    EXPECT_TRUE(PopupManager::CurrentDefinition()) << "it says what the reward is";
    PopupManager::CloseAll();
    Run(0.5f);
    race.TimesWon = 3;
    EXPECT_EQ(nameOnMap(), LevelDataManager::Find("Level_Grasslands_7")->NameOnMap());
    Picture("race_map_over.png");
}

TEST_F(RaceTest, TheFirstOneIsShownWhenItOpens) {
    Game::TutorialOn = false;
    StartUp();
    Run(1);
    LevelDataManager::Find("Level_Grasslands_6")->TimesWon = 1;
    Game::m_levelIDJustCompletedForFirstTime = "Level_Grasslands_6";
    Game::Request_LoadWorldMap();
    for (int i = 0; i < 30 && !VGCinematicController::IsInCinematic(); ++i) Run(0.2f);
    EXPECT_TRUE(VGCinematicController::IsInCinematic());
}

TEST_F(RaceTest, ThePrizeWaitsInTheCampOnceOrForGemsTwice) {
    PlayEarlier([&] {
        Start();
        Win();
        WaitFor("Double", 3);
    }); // killed before he took it
    Open();
    WaitFor("Double", 10);
    Picture("race_won.png");
    const int gems = Gems();
    Press("Double");
    Run(1);
    Picture("race_two.png");
    PopupFactory::ShowMessage("Levels/TimeUp", "Levels/TimeUp"); // something else comes in front of it
    Run(2);
    PressKey(engine::Key::Escape);
    Run(4);
    EXPECT_EQ(Game::GameState(), GameStateID::WorldMap);
    EXPECT_EQ(gems - Gems(), 4);
    EXPECT_EQ(LevelDataManager::Find(k_race)->TimesWon, 1);
    const auto waiting = VGSaveLoad::LoadBringHomeData(Globals::k_homeLevelID);
    ASSERT_TRUE(waiting);
    ASSERT_EQ(waiting->m_drawnObjectsData.size(), 1u); // one bubble
}

} // namespace
} // namespace game
