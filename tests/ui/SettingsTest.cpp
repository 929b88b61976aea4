#include "tests/GameTest.h"

#include "engine/draw/Screen.h"
#include "game/Game.h"
#include "presentation/AudioManager.h"
#include "ui/Modal_Settings.h"
#include "ui/PopupManager.h"
#include "ui/UIPanelManager.h"

using namespace game;

class SettingsTest : public GameTest {
protected:
    SettingsTest() {
        UIPanelManager::CreateIfNotExists();
        PopupManager::Show(ModalDialogDefinition::Create("ModalSettings")->SetExternalTapClose(false));
        Run(0.5f);
    }
};

TEST_F(SettingsTest, SwitchesChangeTheGame) {
    EXPECT_EQ(TextOf("Sound"), "Sounds");
    Press("Sound/Switch");
    Press("Overlap/Switch");
    EXPECT_FALSE(AudioManager::IsSoundOn);
    EXPECT_TRUE(Game::CampMergeRequiresOverlapToInitiate);
    Press("Done");
    Run(0.5f);
    EXPECT_FALSE(IsSeen("ModalSettings"));
}

TEST_F(SettingsTest, TheBatteryDialogAppliesItsChoiceOnlyWithOkay) {
    for (const char* button : {"ClosePlace", "Okay"}) {
        Press("Battery");
        Run(0.5f);
        Picture("battery.png");
        Press("ModalBattery/Frame/Body/Row/Switch");
        Press("ModalBattery/Frame/" + std::string(button == std::string("Okay") ? "Buttons/Okay" : button));
        Run(0.5f);
        EXPECT_EQ(Modal_Battery::IsHighPerformance, button != std::string("Okay"));
        EXPECT_TRUE(IsSeen("ModalSettings")) << "it comes back";
    }
}

// For people to look at: nothing may overlap or leave the screen.
TEST_F(SettingsTest, FitsEveryScreen) {
    for (const auto& [width, height] : {std::pair(1280, 720), std::pair(1920, 1080), std::pair(720, 1280)}) {
        engine::Screen::SetSize(width, height);
        Frames(2);
        Picture("settings_" + std::to_string(width) + ".png");
        const Vec2 close = PlaceOf("ClosePlace"), okay = PlaceOf("Done");
        EXPECT_TRUE((engine::Rect{0, 0, float(width), float(height)}.Contains(close)));
        EXPECT_GT(okay.y, 0);
    }
}
