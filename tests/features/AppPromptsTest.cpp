/*
 * Checks the windows that greet a player on the world map: the demand for an update and the
 * question about a rating. What is asked depends on the app settings, the levels won and earlier
 * answers, so each test prepares these and then arrives on the map.
 */
#include "assembly/StartUp.h"
#include "config/HalcyraAppConfig.h"
#include "engine/input/Input.h"
#include "features/app_update/Modal_ForceUpdate.h"
#include "game/Game.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "platform/device/AppRating.h"
#include "tests/GameTest.h"
#include "ui/popups/ModalDialogCounter.h"

namespace game {
namespace {

class AppPromptsTest : public GameTest {
protected:
    void OpenMap() {
        Game::TutorialOn = false;
        StartUp("Level_Start_1");
        Run(1);
        Game::Request_LoadWorldMap();
        Run(4);
    }
};

TEST_F(AppPromptsTest, ANewerVersionMayBeNeeded) {
    // Writes the shared settings before it asks for the decision, and they stay as the last call
    // left them. That call ends with both versions at 99.0, so the map opened afterwards shows the
    // update window that can't be closed.
    const auto find = [](const char* version, const char* blocking, bool asks = true) {
        auto& settings = HalcyraAppConfig::Settings;
        settings.ForceUpdate = asks, settings.Version = version,
        settings.BlockingForceUpdateVersion = blocking;
        return Modal_ForceUpdate::FindOut();
    };
    EXPECT_EQ(find("99.0", "99.0", false), ForceUpdateType::NONE);
    EXPECT_EQ(find("99.0", "0.0.0"), ForceUpdateType::Show);
    EXPECT_EQ(find("0.0.0", "99.0"), ForceUpdateType::Blocking);
    EXPECT_EQ(find("nonsense", "0.0.0"), ForceUpdateType::NONE);
    EXPECT_EQ(find("99.0", "99.0"), ForceUpdateType::ShowBlocking);

    OpenMap();
    EXPECT_TRUE(IsSeen("GotoStoreButton"));
    EXPECT_FALSE(IsSeen("CloseButton"));
    PressKey(engine::Key::Escape);
    Run(1);
    EXPECT_TRUE(IsSeen("GotoStoreButton"));
    Game::LoadLevel("Level_Start_1");
    Run(1);
    EXPECT_TRUE(IsSeen("GotoStoreButton")) << "before others take the turns of this arrival";
    Game::Instance()->ShowFatalFailurePopup("Dialogs/SaveFailed");
    Run(1);
    EXPECT_FALSE(IsSeen("GotoStoreButton")) << "it would hide what went wrong";
}

TEST_F(AppPromptsTest, WhoHasPlayedForAWhileIsAskedOnce) {
    OpenMap();
    EXPECT_FALSE(ModalDialogCounter::AreAnyPopupsShowing());
    // Marks the first 24 real levels as won; entries that aren't levels neither change nor count.
    int won = 0;
    for (const auto& level : LevelDataManager::All())
        if (won < 24 && level->IsALevel()) level->TimesWon = 1, ++won;
    for (int visit = 0; visit < 2; ++visit) { // the first time he is asked about reminders
        PressKey(engine::Key::Escape);
        Run(1);
        Game::LoadLevel("Level_Start_1");
        Run(1);
        // Set before the map is requested, so that the arrival counts as coming from a won level.
        Game::m_levelJustWon = "Level_Start_1";
        Game::Request_LoadWorldMap();
        Run(4);
    }
    EXPECT_EQ(TextOf("Header"), "How do you like Halcyra?");
    PressKey(engine::Key::Escape);
    Run(1);
    // Leaving with Escape is an answer too, otherwise the question would come back at the next
    // visit.
    EXPECT_FALSE(platform::AppRating::IsPromptDue());
}

TEST_F(AppPromptsTest, WhoWantsToBeRemindedHasAButtonToRate) {
    OpenMap();
    EXPECT_FALSE(IsSeen("Place/Rate"));
    platform::AppRating::RemindLater();
    Run(4);
    Picture("rate_button.png");
    // The button is there only while a reminder is pending, and the refusal in the window it opens
    // takes it away again.
    Press("Place/Rate");
    Run(1);
    Picture("rate.png");
    Press("BT_No");
    Run(1);
    EXPECT_FALSE(IsSeen("Place/Rate"));
}

} // namespace
} // namespace game
