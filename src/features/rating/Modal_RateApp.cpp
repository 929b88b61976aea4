/*
 * Fills the rating dialog with translated texts and handles its three answers. Each handler first
 * reports the choice to analytics, then tells AppRating, and finally closes the dialog. A world
 * map button opens the same dialog for as long as AppRating says that the answer is put off.
 */
#include "features/rating/Modal_RateApp.h"

#include "analytics/Track.h"
#include "analytics/VGAnalyticsHelper.h"
#include "config/HCConsts.h"
#include "engine/object/Register.h"
#include "platform/device/AppRating.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/hud/HudFrame.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(Modal_RateApp)

void Modal_RateApp::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    NGUI_ModalDialog::InitFromDefinition(definition);
    UIUtils::SafeSetText(Header, Localization::Translate("Dialogs/RateApp_Title"));
    UIUtils::SafeSetText(Body, Localization::Translate("Dialogs/RateApp_Body"));
}

// For those who wanted to be reminded. Who has answered isn't asked again.
static const HudButton
    s_rateButton({.look = "hud/Rate",
                  .group = HudGroup::Place,
                  .order = 4,
                  .places = {HudButtonInfo::InWorldMap},
                  .applies = platform::AppRating::IsPutOff,
                  .clicked = [] { PopupManager::Show("ModalDialog_RateApp", PopupAdditionMode::STACK); }});

void Modal_RateApp::BT_Yes() {
    VGAnalyticsHelper::SendUIEvent("RateApp", "Yes");
    Track::RatingPopUp_Okay();
    const std::string storePage = HCConsts::GOOGLE_PLAY_LINK();
    // An empty link is reported as an error, but the answer still reaches AppRating and the dialog
    // closes as usual.
    if (storePage.empty()) Track::UnirateError("AppStoreIDNotFound");
    platform::AppRating::Rate(storePage);
    // Whether the rate button applies hangs on IsPutOff, so the HUD is refreshed after AppRating
    // has taken the answer, not before.
    HudFrame::Refresh();
    Hide();
}
void Modal_RateApp::BT_Later() {
    VGAnalyticsHelper::SendUIEvent("RateApp", "RemindMe");
    Track::RatingPopUp_RemindMe();
    platform::AppRating::RemindLater();
    Hide();
}
void Modal_RateApp::BT_No() {
    VGAnalyticsHelper::SendUIEvent("RateApp", "No");
    Track::RatingPopUp_Never();
    platform::AppRating::Decline();
    HudFrame::Refresh();
    Hide();
}

} // namespace game
