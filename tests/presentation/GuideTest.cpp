/*
 * Tests the characters and tips that guide the player, by pressing what he would press and looking
 * at what is seen. ShowAlone() starts the game quietly and then brings up one tip made by the
 * test, whose pages are turned with its buttons. The other tests use the game's own guide and
 * tips, or check two helpers: the register that finds objects by name and the component that hides
 * an object depending on the language.
 */
#include "presentation/tips/VGDareHud.h"

#include "assembly/StartUp.h"
#include "board/GameActionHandler.h"
#include "engine/draw/Screen.h"
#include "engine/json/Json.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "presentation/TomeTip.h"
#include "presentation/TomeTipManager.h"
#include "presentation/tips/ObjectsRegisterHandler.h"
#include "tests/GameTest.h"
#include "texts/LanguageManager.h"

namespace game {
namespace {

struct GuideTest : GameTest {
    // The tip must be added before it can be shown by its id. If showing fails, the ASSERT leaves
    // only this method and the test goes on.
    void ShowAlone(const std::string& id, const std::string& layout, const std::vector<TomeTipStep>& steps) {
        Game::TutorialOn = false; // else the level's own tip comes first
        StartUp();
        Run(3);
        Game::TutorialOn = true;
        auto tip = std::make_shared<TomeTip>(id);
        tip->LayoutPrefab = layout;
        tip->Steps = steps;
        TomeTipManager::Tips.Add(id, tip);
        ASSERT_TRUE(TomeTipManager::ShowDialog(id));
    }
};

TEST_F(GuideTest, LooksInForAMomentAndSaysWhatWins) {
    Game::TutorialOn = false;
    StartUp();
    Run(3);
    VGDareHud* guide = VGDareHud::Instance();
    ASSERT_TRUE(guide);
    EXPECT_FALSE(IsSeen("Guide/Place/Face"));
    guide->SetExpression(VGDareHud::Expression::Happy, 1);
    Run(1);
    Press("Face/Picture");
    Run(1);
    Picture("guide.png");
    // The goal appears because the face was pressed. Pressing the goal itself lets the guide leave
    // again.
    EXPECT_EQ(TextOf("Goal/Count"), "1");
    Press("Place/Goal");
    Run(5);
    EXPECT_FALSE(IsSeen("Guide/Place/Face"));

    Game::TutorialOn = true;
    TomeTipManager::ShowDialog("Level_Start_2");
    guide->SetExpression(VGDareHud::Expression::Happy);
    Run(1);
    EXPECT_FALSE(IsSeen("Guide/Place/Face")) << "she speaks in the tip already";
}

TEST_F(GuideTest, ATipCanPointAtAPieceOfTheInterface) {
    ShowAlone("Pointing", "CustomTomeTipContainer_UGUI",
              {{.SpeakerPrefab = "Dragon_DARE_Dialog", .m_locKey_body = "Tips/Level_Start_1"},
               {.m_locKey_body = "Tips/Level_Start_2"}});
    Run(1);
    Picture("custom_tip.png");
    // Remembered to show that Continue really turned the page and didn't just close the first.
    const std::string first = TextOf("TextBox/Text");
    Press("TextBox/Continue");
    Run(1);
    EXPECT_NE(TextOf("TextBox/Text"), first);
    Press("TextBox/Continue");
    Run(1);
    // Counts as shown after the last page has been left.
    EXPECT_TRUE(TomeTipManager::EverShown("Pointing"));
}

TEST_F(GuideTest, TheLockIsExplainedBesideItAndWhoPressesItHasUnderstood) {
    Game::TutorialOn = false;
    // An upright screen, set before the game starts so that its layout is built for it.
    engine::Screen::SetSize(720, 1280);
    StartUp("Level_Home");
    Run(4);
    (*TomeTipManager::Tips.Find("Tip_ScreenDragLock"))->ForceEvenIfTutorialIsOff = true;
    Press("ScrollLock");
    Run(1);
    // The arrow stands below or above the lock, so only x has to agree, to within two units.
    EXPECT_NEAR(PlaceOf("TextBox/Arrow").x, PlaceOf("ScrollLock").x, 2);
    Picture("tip_lock.png");
    // The tip has no press of its own here: using the lock is what closes it.
    Press("ScrollLock");
    Run(1);
    EXPECT_FALSE(IsSeen("TextBox"));
    EXPECT_TRUE(TomeTipManager::EverShown("Tip_ScreenDragLock"));
}

TEST_F(GuideTest, WhoTalksHasASideOfHisOwn) {
    ShowAlone("Talk", "NarrativeContainer",
              {{.SpeakerPrefab = "Dragon_DARE_Dialog", .m_locKey_body = "Tips/Level_Start_1"},
               {.SpeakerPrefab = "Zazo_Idle:Laughs", .m_locKey_body = "Tips/Level_Start_2"},
               {.SpeakerPrefab = "Dragon_DARE_Dialog", .m_locKey_body = "Tips/Level_Start_3"}});
    std::string sides;
    for (int page = 0; page < 3; ++page) {
        Run(1);
        if (page == 1) Picture("narrative.png");
        // One letter for each page, by the side on which its text stands. The first speaker
        // returns on page three and must be on the left again.
        sides += IsSeen("Left/Text") ? 'l' : 'r';
        // The last page has another button than those before it.
        Press(page < 2 ? "Buttons/Next" : "Buttons/Done");
    }
    EXPECT_EQ(sides, "lrl");
}

TEST_F(GuideTest, TwoThingsCantHaveOneName) {
    engine::Template::Define(
        "Named",
        engine::ParseJson(R"({"components": {"Component_RegisterObject": {"_registerID": "Shop"}}})"));
    engine::Object* first = engine::Template::Create("Named");
    engine::Object* second = engine::Template::Create("Named");
    // Destroyed at once, so that whatever it does on leaving has happened before the register is
    // asked.
    DestroyNow(second);
    ASSERT_TRUE(ObjectsRegisterHandler::GetObject("Shop")) << "the second takes nothing from the first";
    EXPECT_EQ(ObjectsRegisterHandler::GetObject("Shop")->Owner(), first);
}

TEST_F(GuideTest, WhatIsOnlyForOtherLanguagesComesWithThem) {
    engine::Object* flag = engine::Object::Create("Flag");
    flag->Add<Localization_ObjectHiderShower>();
    std::string shown;
    // Adds an x when the flag is seen and a dot when it is hidden. Only English hides it: the
    // stray line end and the dots that name no language must leave it visible.
    for (const char* language : {"English", "Deutsch\r", "...", "English", "Français"}) {
        LanguageManager::PlayerSelectedNewLanguage(language);
        shown += flag->IsActive() ? 'x' : '.';
    }
    EXPECT_EQ(shown, ".xx.x");
}

} // namespace
} // namespace game
