/*
 * These tests check that the texts of the daily features' popups, and of the bar that describes a
 * selected object, fit their places. Each brings the game into a state in which there is something
 * to show, then hands a lambda to ForEveryLanguageAndShape. The lambda shows its screen anew for
 * the case it is called for, lets a few frames pass and measures. The string it gets names that
 * case in the message of a failure.
 */
#include "board/behaviours/Component_ObjectInfoBar.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/object/Scene.h"
#include "features/chests/VictoryChestRoom.h"
#include "features/daily_quest/DailyQuestManager.h"
#include "features/daily_streak/DailyStreakPopups.h"
#include "features/egg_bank/Modal_DecisionEgg.h"
#include "game/Game.h"
#include "tests/Restart.h"
#include "tests/features/KnownAnswers.h"
#include "tests/features/shop/FittingTexts.h"
#include "ui/popups/Modal_UnlockDPFeature.h"

namespace game {
namespace {

TEST_F(RestartTest, TextsOfDailyThingsFitInEveryLanguage) {
    KnowAnswers(DataFolder(), {"hc_daily_streak", "hc_basic_camp"});
    Game::TutorialOn = false;
    StartUp("Level_Home");
    Run(1);
    DrawnObject::CreateInFreeCell("Dragon_Crimson_3", ItemSource::Untracked, {});
    DailyQuestManager::OnEnterCamp();
    DailyStreakManager::TryCheckDPUnlock();
    DailyStreakManager::OnCalendarClosed();
    // Two chests are needed: slot 0 is set to unlocking below, and the other one still waits.
    for (const char* kind : {"VictoryChest_T1", "VictoryChest_T3_Big"})
        VictoryChestManager::AddNewChestToInventory(*MatchObjectDefinition::Find(kind));
    VictoryChestManager::StartUnlocking(0);

    const VGDecisionEggManager::Choices choices{"Dragon_Mushroom_0", "Dreamflower_9", "Dragon_Leaf_0"};
    // The definitions are made once and shown again for each language, so it is the showing that
    // has to bring the new texts. The name only tells failures apart.
    const struct {
        const char* name;
        ModalDialogDefinitionPtr popup;
    } popups[]{
        {"intro", std::make_shared<DailyStreakDefinition>(true, false)},
        {"calendar", std::make_shared<DailyStreakDefinition>(false, false)},
        {"lost", std::make_shared<DailyStreakLostDefinition>("ModalDailyStreakLost", Action(), Action())},
        {"video", std::make_shared<DailyStreakLostDefinition>("ModalDailyStreakW2E", Action(), Action())},
        {"quest", ModalDialogDefinition::Create("ModalDailyQuest")},
        {"ship", std::make_shared<UnlockDPFeatureDefinition>("ModalDailyQuest_Unlock", 10)},
        {"plinth", std::make_shared<UnlockDPFeatureDefinition>("ModalDailyChest_Unlock", 25)},
        {"chests", ModalDialogDefinition::Create("ModalDialog_VictoryChestRoom_UGUI")},
        {"chest", std::make_shared<PurchaseConfirmationDefinition>(1)},
        {"choice", std::make_shared<ModalDecisionEggDefinition>("Season_Egg", choices, nullptr)}};
    ForEveryLanguageAndShape([&](const std::string& where) {
        for (const auto& [name, popup] : popups) {
            // The popup before has to be gone, or its texts would be measured with those of the
            // next one.
            PopupManager::CloseAll();
            Frames(2);
            PopupManager::Show(popup, PopupAdditionMode::REPLACE);
            Frames(3);
            ExpectTextsFit(where + name + " ");
        }
    });
}

TEST_F(RestartTest, TheLongestNamesFitTheInfoBarInEveryLanguage) {
    OpenCamp();
    DrawnObject* dragon = DrawnObject::CreateInFreeCell("Dragon_Mushroom_2", ItemSource::Untracked, {});
    Run(1);
    ForEveryLanguageAndShape([&](const std::string& where) {
        // Selecting anew makes the bar show its texts in the language that is now in force.
        dragon->Deselect();
        Frames(2);
        dragon->Select();
        Frames(4);
        const auto* bar = engine::Scene::FindFirst<Component_ObjectInfoBar>();
        // A failed ASSERT returns from this lambda only. It also keeps the line below from
        // following a null bar.
        ASSERT_TRUE(bar && IsSeen("Headline"));
        ExpectTextsFit(*bar->Owner(), where);
    });
}

} // namespace
} // namespace game
