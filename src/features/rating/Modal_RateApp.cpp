#include "features/rating/Modal_RateApp.h"

#include "analytics/Track.h"
#include "analytics/VGAnalyticsHelper.h"
#include "engine/object/Register.h"
#include "game/HCConsts.h"
#include "levels/map/WorldMap_UIEventHandler.h"
#include "platform/device/AppRating.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(Modal_RateApp)

void Modal_RateApp::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    NGUI_ModalDialog::InitFromDefinition(definition);
    UIUtils::SafeSetText(Header, Localization::Translate("Dialogs/RateApp_Title"));
    UIUtils::SafeSetText(Body, Localization::Translate("Dialogs/RateApp_Body"));
}

// Who has answered isn't asked again.
static void HideRateButton() {
    if (WorldMap_UIEventHandler::Exists()) WorldMap_UIEventHandler::Instance()->HideRateButton();
}

void Modal_RateApp::BT_Yes() {
    VGAnalyticsHelper::SendUIEvent("RateApp", "Yes");
    Track::RatingPopUp_Okay();
    platform::AppRating::Rate(HCConsts::GOOGLE_PLAY_LINK());
    HideRateButton();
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
    HideRateButton();
    Hide();
}

} // namespace game
