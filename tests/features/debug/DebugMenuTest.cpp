/*
 * Opens the developer menu as a finger would and checks what its panels do to the running game.
 * Open puts the game into development mode, starts it and brings up one panel; the tests then
 * press items by name and look at the board, the currencies, the log or the saved pictures. Items
 * keep the name they were built with even when their text changes, so a name like "Autoplay: OFF"
 * can stand for an item that now reads otherwise.
 */
#include "assembly/StartUp.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HalcyraAppConfig.h"
#include "config/switches/DEBUG.h"
#include "config/switches/DebugCommand.h"
#include "data/currencies/Currencies.h"
#include "engine/draw/Screen.h"
#include "engine/draw/gpu/Image.h"
#include "engine/input/Input.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "engine/ui/widgets/InputField.h"
#include "features/debug/BoundsVisualizer.h"
#include "features/shrine/DragonShrineManager.h"
#include "framework/infra/ApplicationInfo.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "presentation/TomeTipManager.h"
#include "save/engine/VGSaveLoad.h"
#include "tests/GameTest.h"
#include "tests/features/KnownAnswers.h"
#include "ui/popups/PopupManager.h"

namespace game {
namespace {

class DebugMenuTest : public GameTest {
protected:
    // Development mode is set before the start, and tutorials and popups are out of the way before
    // Dev is pressed, since they could lie over it. The last frames let the panel fill.
    void Open(const char* panel, const char* place = "Level_Home") {
        ApplicationInfo::SetDevelopment(true);
        Game::TutorialOn = false;
        StartUp(place);
        Run(2);
        PopupManager::CloseAll();
        Press("Dev");
        Press(panel);
        Frames(2);
    }
    static int CountOf(const std::string& kind) {
        return DrawnObject::GetObjectCountOfType(*MatchObjectDefinition::Find(kind));
    }
};

TEST_F(DebugMenuTest, PlayersNeverSeeIt) {
    StartUp("Level_Home");
    Run(2);
    // Development mode isn't switched on in this test, so the shortcut has to do nothing.
    engine::InputEvents::KeyDown({.key = engine::Key::D, .control = true});
    Frames(2);
    EXPECT_FALSE(IsSeen("DebugMainPanel"));
}

TEST_F(DebugMenuTest, ThingsComeForATapAndCostNothing) {
    Open("Things");
    Press("Search");
    Type("flow");
    // The search leaves Flowers, which contains "flow", and hides Crystals.
    EXPECT_FALSE(IsSeen("Crystals"));
    Picture("debug_things.png");
    Press("Flowers");
    Frames(2);
    // Counted just before the tap, as the camp may hold such flowers and gems of its own.
    const int before = CountOf("Dreamflower_3"), gems = Currencies::GetCurrencyAmount(CurrencyID::Premium);
    Press("Dreamflower_3");
    Run(1);
    Picture("debug_chain.png");
    EXPECT_EQ(CountOf("Dreamflower_3"), before + 1);
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Premium), gems);
    Press("Back");
    Press("Search");
    // The field still holds the first search, and typing would add to it.
    engine::InputField::Focused()->SetText("");
    Type("healer");
    // Things that belong to no merge chain have a group of their own, or the menu couldn't offer
    // them.
    Press("Without a chain");
    Frames(2);
    Press("Healer");
    EXPECT_EQ(CountOf("Healer"), 1);
}

TEST_F(DebugMenuTest, LevelsOpenAndPlayThemselves) {
    Open("Levels");
    Picture("debug_levels.png");
    Press("Level_Start_1");
    Run(4);
    ASSERT_TRUE(Game::CurrentLevel());
    EXPECT_EQ(Game::CurrentLevel()->ID, "Level_Start_1");
    Press("Autoplay: OFF");
    Run(1);
    // Found under its old name, the item must now show the new state.
    EXPECT_EQ(TextOf("Autoplay: OFF"), "Autoplay: ON");
}

TEST_F(DebugMenuTest, TipsComeAgain) {
    Open("Tips");
    // Marked as shown while the panel is already open, so the list has to read the state again
    // when the search changes.
    TomeTipManager::SaveCompletedState("Tip_EvilFog");
    Press("Search");
    Type("evilfog");
    Run(1);
    EXPECT_EQ(TextOf("Texts/Text"), "Tip_EvilFog: Shown");
    Press("Tip_EvilFog: Not Shown");
    EXPECT_FALSE(TomeTipManager::EverShown("Tip_EvilFog"));
}

TEST_F(DebugMenuTest, SwitchesAndCommands) {
    Open("Switches");
    Press("SkipApplicationPauseEventInEditor");
    Press("PrintDebugLogMessages");
    Picture("debug_switches.png");
    EXPECT_FALSE(DEBUG::PrintDebugLogMessages);
    // Every command gets the same argument, whether it needs one or not, so each has to cope with
    // it. The two checks below pick out one that sets a switch and one that uses the number.
    for (const DebugCommand* command : DebugCommand::All()) command->run("500");
    EXPECT_TRUE(DragonShrineManager::DragonShrineFeatureEnabled);
    EXPECT_NE(LogText().find("[GameBench] Start: 500"), std::string::npos);
}

TEST_F(DebugMenuTest, AGameThatWasKeptGoesOn) {
    Open("Profiles");
    Press("Profile");
    Type("early");
    const int gems = Currencies::GetCurrencyAmount(CurrencyID::Premium);
    Press("Keep this game");
    Frames(2);
    Currencies::Credit(CurrencyID::Premium, 50, EnumEconEarnType::REWARDED);
    // The richer game is saved too, so the old sum can only come back from the copy that was kept.
    VGSaveLoad::SavePlayerData();
    Picture("debug_profiles.png");
    Press("early");
    Run(4);
    EXPECT_TRUE(Game::InWorld());
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Premium), gems);
}

TEST_F(DebugMenuTest, AnAdOfAnySlotShows) {
    Open("Ads");
    Press("Rewarded");
    Press("In the game");
    Press("Show");
    Run(1);
    Picture("debug_ads_grey.png");
    // Showing doesn't load anything by itself; the same press works after Precache.
    EXPECT_FALSE(IsSeen("LocalVideoScreen")) << "nothing is loaded";
    Press("Precache");
    Run(1);
    Press("Show");
    Run(1);
    Picture("debug_ads.png");
    EXPECT_TRUE(IsSeen("LocalVideoScreen"));
}

TEST_F(DebugMenuTest, APanelWithoutItsFeatureStaysClosed) {
    // Set before the start, so the game comes up without ads from the beginning.
    HalcyraAppConfig::Settings.AdSDKInitOption = 2; // no ads
    Open("Things");
    Press("Ads");
    Frames(2);
    // The search field belongs to Things, so seeing it means that the press on Ads didn't leave
    // that panel.
    EXPECT_TRUE(IsSeen("Search"));
}

TEST_F(DebugMenuTest, PicturesOfAllSizes) {
    Open("Slow");
    Press("Pictures of all sizes");
    Frames(10);
    // The size of each picture is read from the file, not from the screen: an upright, a wide and
    // a very wide picture must have exactly the pixels in their names.
    for (const auto& [width, height] : {std::pair(1280, 720), {720, 1280}, {2436, 1125}}) {
        const auto file =
            DataFolder() / "screenshots" / (std::to_string(width) + "x" + std::to_string(height) + ".png");
        const engine::Image picture = engine::Image::Load(file);
        EXPECT_EQ(std::pair(picture.Width(), picture.Height()), std::pair(width, height));
    }
    EXPECT_TRUE(IsSeen("Slow"));
}

TEST_F(GameTest, ATemplateMayLoseWhatItWasMadeFrom) {
    // One component switches off another that the template names. Both must be gone after two
    // frames, with only the note left, so a template can still be used without them.
    engine::Template::Define(
        "Taught", {{"components",
                    {{"Note", {{"text", "stays"}}},
                     {"DebugAutoTapper", {{"On", true}}},
                     {"EditorComponentDisabler", {{"ComponentsToDisable", {"DebugAutoTapper"}}}}}}});
    const engine::Object* object = engine::Template::Create("Taught");
    Frames(2);
    EXPECT_EQ(object->Components().size(), 1u);
    EXPECT_TRUE(object->Get<Note>());
}

// Each panel can be opened, also where there is nothing to show.
TEST_F(DebugMenuTest, EveryPanelFillsOnEveryScreen) {
    engine::Screen::SetSize(720, 1280);
    // Gives these two features an answer to work with; the other panels have to manage with what a
    // plain start offers.
    KnowAnswers(DataFolder(), {"hc_dragonhouse", "hc_event_1_wishing_well"});
    Open("Things");
    for (const char* panel : {"Things", "Levels", "Event", "Competition", "Tips", "Den chest", "House",
                              "Switches", "Ads", "Report", "Slow"}) {
        Press(panel);
        Run(0.6f);
        Picture("debug_upright_" + std::string(panel) + ".png");
    }
    // Without its first letter the word is found in both spellings, with a capital and without.
    EXPECT_EQ(LogText().find("xception"), std::string::npos);
}

} // namespace
} // namespace game
