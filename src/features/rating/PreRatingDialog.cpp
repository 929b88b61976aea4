// Whoever has played for a while is asked how he likes the game: those who do may say so in the store, the
// others to us.
#include "analytics/Track.h"
#include "analytics/VGAnalyticsHelper.h"
#include "data/Globals.h"
#include "game/Game.h"
#include "levels/data/LevelDataManager.h"
#include "platform/Deployment.h"
#include "platform/device/AppRating.h"
#include "platform/device/Network.h"
#include "texts/Localization.h"
#include "ui/popups/ArrivalPopup.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/ModalGeneric2ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

namespace game {

static void LikesIt() {
    // Comes first so that the put-off state holds if the network is missing or the next dialog is
    // closed without an answer; the world map's rate button then remains as a way back.
    platform::AppRating::RemindLater(); // unless he answers now
    VGAnalyticsHelper::SendUIEvent("PreRatingDialog", "Yes");
    Track::PreRatingPopup_LoveIt();
    if (platform::Network::IsReachable())
        PopupManager::Show("ModalDialog_RateApp", PopupAdditionMode::STACK);
    else
        Track::UnirateError("Network");
}
// Counts as a refusal even if he then writes to us: Decline comes before the feedback dialog and
// doesn't depend on what he does there.
static void DoesNotLikeIt() {
    VGAnalyticsHelper::SendUIEvent("PreRatingDialog", "No");
    platform::AppRating::Decline();
    Track::PreRatingPopup_Meh();
    if (platform::DeploymentSetting("FEEDBACK_EMAIL").empty()) return; // nobody would read it
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                           "Script/Dialog_SendFeedback_Title", "Script/Dialog_SendFeedback_Body",
                           "Settings/Email", true, nullptr, false, {}, &Globals::SendFeedbackEmail_Negative)
                           ->SetExternalTapClose(true),
                       PopupAdditionMode::STACK);
}
// Closing the dialog is treated as a refusal, not as a delay: it calls Decline, as the second
// answer does.
static void DoesNotSay() {
    VGAnalyticsHelper::SendUIEvent("PreRatingDialog", "Close");
    platform::AppRating::Decline();
}

// Gives true only when the dialog was shown. That needs a level that was just won, at least 24
// levels won in total (23 isn't enough) and a prompt that AppRating holds due.
static bool TryShowRatingDialog() {
    constexpr int k_numLevelUnlocksBeforeRatingPrompt = 24;
    if (Game::m_levelJustWon.empty() ||
        LevelDataManager::GetNumLevelsWon() < k_numLevelUnlocksBeforeRatingPrompt ||
        !platform::AppRating::IsPromptDue())
        return false;
    // The title and body go in as text keys, whereas the two answers are translated here because a
    // smiley is added to them. The callbacks follow in the order yes, no, closed.
    PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
                           "Script/Dialog_PreRate_Title", "Script/Dialog_PreRate_Body",
                           Localization::Translate("Script/Dialog_PreRate_Lots") + " :)",
                           Localization::Translate("Script/Dialog_PreRate_Meh") + " :|", &LikesIt,
                           &DoesNotLikeIt, &DoesNotSay, true, true)
                           ->SetLook(AnswerLook::Free),
                       PopupAdditionMode::STACK);
    return true;
}
static const ArrivalPopup s_preRatingPopup({.turn = ArrivalTurn::ForYou,
                                            .order = 10,
                                            .places = {UIPanelManager::State::InWorldMap},
                                            .tryShow = TryShowRatingDialog});

} // namespace game
