/*
 * Gives the game single calls for common popups. Message popups go through one helper that builds
 * a one-button definition and hands it to PopupManager; the level options are opened by name, and
 * the victory animation is played by a popup that a holder component already has.
 */
#include "ui/PopupFactory.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/base/Log.h"
#include "engine/base/Pending.h"
#include "game/Game.h"
#include "levels/Component_VictoryPopup.h"
#include "ui/ModalGeneric1ButtonDefinition.h"

namespace game {

// Passes header and body on as given; the callers below hand over terms, not translated texts.
static void ShowMessage(const std::string& header, const std::string& body, bool externalTapClose,
                        PopupAdditionMode mode) {
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(header, body)
                           ->SetExternalTapClose(externalTapClose),
                       mode);
}

void PopupFactory::ShowVictoryAnimation(const std::string& localizedText, Action whenHidden) {
    // Both the holder and its popup may be missing; then nothing is shown and whenHidden is not
    // called.
    if (Component_VictoryPopup* holder = Component_VictoryPopup::Instance())
        if (holder->victoryPopup) holder->victoryPopup->Show(localizedText, "", std::move(whenHidden));
}

void PopupFactory::ShowLevelExitOptions() {
    VGAnalyticsHelper::SendUIEvent("InLevel", "LevelOptionsButton");
    PENDING("the help arrow at the level's exit");
    PopupManager::Show("ModalDialog_LevelOptions", PopupAdditionMode::STACK);
}

void PopupFactory::ShowChallengeExitOptions() {
    PENDING("challenge levels have no exit options");
}

void PopupFactory::ShowBuyTimePopup() {
    // Outside a challenge area the request is logged as an error and goes no further.
    if (!Game::InAChallengeArea()) {
        engine::Log::Error("Tried to show 'ModalBuyTime' while not in a challenge level!");
        return;
    }
    PENDING("time in challenge levels can't be bought");
}

void PopupFactory::ShowDragonMissions(const std::string&) {
    PENDING("the dragon missions");
}
void PopupFactory::ShowDragonMissionsPrep(const std::string&) {
    PENDING("the dragon missions");
}

void PopupFactory::ShowGenericNetworkError() {
    // Shares its title with the failed purchase, so a new text for that term changes both
    // messages.
    ShowMessage("Script/Dialog_Purchase_Fail_Title", "Dialogs/Online_Connection_Warning", true,
                PopupAdditionMode::STACK);
}
void PopupFactory::ShowGenericPurchaseDisabled(bool externalTapClose, PopupAdditionMode mode) {
    ShowMessage("Script/Dialog_CannotSpendGemsChild_Title", "Script/Dialog_CannotSpendGemsChild_Body",
                externalTapClose, mode);
}
void PopupFactory::ShowGenericPurchaseFailed(bool externalTapClose, PopupAdditionMode mode) {
    ShowMessage("Script/Dialog_Purchase_Fail_Title", "Script/Dialog_Purchase_Fail_Body", externalTapClose,
                mode);
}

} // namespace game
