/*
 * Opens popups that several features share, mostly by choosing texts and handing a definition to
 * PopupManager. The generic notices all go through ShowMessage and differ in their terms and in
 * whether the caller picks the mode. The victory banner doesn't use the queue: its holder in the
 * scene shows it.
 */
#include "ui/popups/PopupFactory.h"

#include "analytics/VGAnalyticsHelper.h"
#include "levels/ends/Component_VictoryPopup.h"
#include "levels/ends/LastStars.h"
#include "presentation/BouncingArrow.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"

namespace game {

void PopupFactory::ShowVictoryAnimation(const std::string& localizedText, Action whenHidden) {
    if (Component_VictoryPopup* holder = Component_VictoryPopup::Instance())
        if (holder->victoryPopup) holder->victoryPopup->Show(localizedText, "", std::move(whenHidden));
}

void PopupFactory::ShowLevelExitOptions() {
    // Has to come first: while a victory waits, the options event isn't sent and the help arrow
    // stays as it is.
    if (VictoryWaits()) return AskWhetherToPlayOn(); // nobody leaves his victory behind
    VGAnalyticsHelper::SendUIEvent("InLevel", "LevelOptionsButton");
    BouncingArrow::Disable(HelpArrowTypeID::ExitLevel);
    PopupManager::Show("ModalDialog_LevelOptions", PopupAdditionMode::STACK);
}

// The callers below pass text terms here, not translated words.
void PopupFactory::ShowMessage(const std::string& header, const std::string& body, bool externalTapClose,
                               PopupAdditionMode mode) {
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(header, body)
                           ->SetExternalTapClose(externalTapClose),
                       mode);
}

void PopupFactory::ShowGenericNetworkError() {
    // The title term is shared with ShowGenericPurchaseFailed, so a new text for it changes both
    // popups.
    ShowMessage("Script/Dialog_Purchase_Fail_Title", "Dialogs/Online_Connection_Warning");
}
void PopupFactory::ShowGenericPurchaseDisabled(bool externalTapClose, PopupAdditionMode mode) {
    ShowMessage("Script/Dialog_CannotSpendGemsChild_Title", "Script/Dialog_CannotSpendGemsChild_Body",
                externalTapClose, mode);
}
void PopupFactory::ShowGenericPurchaseFailed(bool externalTapClose, PopupAdditionMode mode) {
    ShowMessage("Script/Dialog_Purchase_Fail_Title", "Script/Dialog_Purchase_Fail_Body", externalTapClose,
                mode);
}
void PopupFactory::ShowNotForSale() {
    ShowMessage("Script/Dialog_Purcahase_Unavailable_Title", "Script/Dialog_Purcahse_Unavailable_Body");
}

} // namespace game
