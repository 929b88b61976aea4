/*
 * Uses the settings dialog as a player would, by pressing named widgets, and checks the switches,
 * texts and further dialogs that result. The fixture opens the dialog before each test, so a test
 * changes tabs where it needs another page. Some dialogs open over the settings, which come back
 * afterwards, and PressAndWait gives such changes time to finish.
 */
#include "tests/GameTest.h"

#include "data/InnerMetrics.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "features/notifications/NotificationExperimentData.h"
#include "framework/infra/Clipboard.h"
#include "game/Game.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIPanelManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/settings/Modal_Settings.h"

#include <sstream>

using namespace game;

class SettingsTest : public GameTest {
protected:
    SettingsTest() {
        UIPanelManager::CreateIfNotExists();
        Open();
    }
    void Open() {
        // With outside taps off, a press beside the frame leaves the dialog open for the rest of
        // the test.
        PopupManager::Show(ModalDialogDefinition::Create("ModalSettings")->SetExternalTapClose(false));
        Run(0.5f);
    }
    void PressAndWait(const std::string& widget) {
        Press(widget);
        Run(0.5f);
    }
};

TEST_F(SettingsTest, SwitchesChangeTheGame) {
    EXPECT_EQ(TextOf("Sound"), "Sounds");
    Press("Sound/Switch");
    EXPECT_FALSE(AudioManager::IsSoundOn);
    Press("PlayingTab");
    Press("Overlap/Switch");
    EXPECT_TRUE(Game::CampMergeRequiresOverlapToInitiate);
    PressAndWait("ClosePlace");
    EXPECT_FALSE(IsSeen("ModalSettings"));
}

TEST_F(SettingsTest, AnotherLanguageShowsAtOnceAndTheBackKeyClosesOnlyItsList) {
    PressAndWait("Language/Choice");
    // The list is open over the settings, so the first Escape goes to it alone; the one at the end
    // closes the dialog.
    PressKey(engine::Key::Escape);
    Run(0.5f);
    EXPECT_FALSE(IsSeen("Deutsch"));
    EXPECT_TRUE(IsSeen("ModalSettings"));
    PressAndWait("Language/Choice");
    PressAndWait("Deutsch");
    EXPECT_EQ(TextOf("Sound/Words/Text"), "Geräusche");
    Picture("settings_german.png");
    PressKey(engine::Key::Escape);
    Run(0.5f);
    EXPECT_FALSE(IsSeen("ModalSettings"));
}

TEST_F(SettingsTest, ThePopupOfAllLanguagesSwitchesAtOnce) {
    PopupManager::Show(ModalDialogDefinition::Create("ModalLanguageSelection"), PopupAdditionMode::STACK);
    Run(0.5f);
    EXPECT_EQ(TextOf("mList"), "English");
    PressAndWait("mList");
    PressAndWait("Deutsch");
    Picture("languages.png");
    EXPECT_EQ(Localization::CurrentLanguageCode(), "de");
    PressAndWait("BT_OkayPressed");
    EXPECT_FALSE(IsSeen("ModalLanguageSelection"));
}

TEST_F(SettingsTest, RowsShowOnlyWhatThePlayerHas) {
    EXPECT_TRUE(IsSeen("Notifications"));
    PressAndWait("ClosePlace");
    // Set while the dialog is closed; Open then shows it again with the changed value.
    k_notificationExperiment.Set({.AutoEnableNotifications = true}); // there is nothing to switch
    Open();
    EXPECT_FALSE(IsSeen("Notifications"));
    Press("PlayingTab");
    EXPECT_FALSE(IsSeen("DragonHouse")) << "there is none yet";
}

TEST_F(SettingsTest, TheBatteryDialogAppliesItsChoiceOnlyWithOkay) {
    // The close button goes first: it must drop the switched value and leave IsHighPerformance
    // true. Okay then keeps the change and makes it false.
    for (const char* button : {"ClosePlace", "Okay"}) {
        PressAndWait("Battery");
        Picture("battery.png");
        Press("ModalBattery/Frame/Body/Row/Switch");
        PressAndWait("ModalBattery/Frame/" +
                     std::string(button == std::string("Okay") ? "Buttons/Okay" : button));
        EXPECT_EQ(Modal_Battery::IsHighPerformance, button != std::string("Okay"));
        EXPECT_TRUE(IsSeen("ModalSettings")) << "it comes back";
    }
}

TEST_F(SettingsTest, WhoCanReadSwitchesPurchasesOffAndOnAgain) {
    const auto typeCode = [&] {
        const std::string words[]{"zero", "one", "two",   "three", "four",
                                  "five", "six", "seven", "eight", "nine"};
        std::istringstream code(TextOf("Code"));
        std::string digits;
        // A word's position in the array is its digit: "three seven" becomes "3 7 ".
        for (std::string word; code >> word;)
            digits += std::to_string(std::ranges::find(words, word) - words) + " "; // spaces don't matter
        Press("Input");
        Type(digits);
        PressAndWait("Buttons/Okay");
    };
    Press("MoreTab");
    // The same steps turn the mode on in the first round and off in the second.
    for (const bool on : {true, false}) {
        PressAndWait("ChildMode");
        PressAndWait("TogglePressed");
        PressAndWait("Buttons/Okay"); // nothing typed
        // An empty answer must leave the mode as it was, which is the opposite of on.
        EXPECT_EQ(Game::NoPurchaseModeOn, !on);
        typeCode();
        EXPECT_EQ(Game::NoPurchaseModeOn, on);
        EXPECT_EQ(Game::CanMakePurchase(), !on);
        PressAndWait("BT_ConfirmButtonPressed");
        EXPECT_TRUE(IsSeen("ChildMode")) << "the settings come back with the page that was open";
    }
}

TEST_F(SettingsTest, ButtonsLeadSomewhere) {
    Press("MoreTab");
    PressAndWait("Data");
    PressAndWait("BT_RedButtonPressed");
    EXPECT_FALSE(InnerMetrics::Data().MetricsOn);

    Press("Ids");
    // An empty clipboard gives empty text here, which fails the check instead of throwing.
    EXPECT_NE(Clipboard::GetText().value_or("").find("uId: "), std::string::npos);

    PressAndWait("Help");
    EXPECT_TRUE(IsSeen("Question"));
    PressAndWait("ModalHelp/Frame/ClosePressed");

    PressAndWait("RedeemCode");
    Press("CodeInputField");
    Type("dra-gon");
    Press("Buttons/OK"); // too short: nothing happens
    // The hyphen doesn't count: "dra-gon" has six letters. The 12 typed next makes eight, which is
    // enough to get an answer.
    EXPECT_EQ(TextOf("Count"), "6/8");
    Picture("code.png");
    Press("CodeInputField");
    Type("12");
    Press("Buttons/OK");
    Picture("code_done.png");
    EXPECT_EQ(TextOf("Status/Text"), "That didn't work") << "nobody gives codes away yet";
}

// For people to look at: nothing may overlap or leave the screen.
TEST_F(SettingsTest, FitsEveryScreen) {
    for (const auto& [width, height] : {std::pair(1280, 720), std::pair(1920, 1080), std::pair(720, 1280)}) {
        engine::Screen::SetSize(width, height);
        for (const char* page : {"GeneralTab", "PlayingTab", "MoreTab"}) {
            // Two frames let the layout follow the new size before the tab is looked up and
            // pressed.
            Frames(2);
            Press(page);
            Picture("settings_" + std::string(page) + "_" + std::to_string(width) + ".png");
        }
        // The middle of the close button must lie inside the screen; the rest is left to the
        // pictures.
        const Vec2 close = PlaceOf("ClosePlace");
        EXPECT_TRUE((engine::Rect{0, 0, float(width), float(height)}.Contains(close)));
    }
}
