#include "features/cloud_save/HUD_Button_CloudSettings.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/object/Register.h"
#include "features/cloud_save/VGCloudSaveManager.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(HUD_Button_CloudSettings)

static void OpenCloudSettings() {
    VGAnalyticsHelper::SendUIEvent_Revised("Cloud");
    PopupManager::Show("ModalCloudSettings", PopupAdditionMode::STACK);
}
static const HudButton s_cloudButton({.look = "hud/Cloud",
                                      .group = HudGroup::Place,
                                      .order = 3,
                                      .places = {HudButtonInfo::InWorldMap},
                                      .clicked = OpenCloudSettings});

eCloudSaveDisplayState HUD_Button_CloudSettings::GetState() {
    const VGCloudSaveManager& cloud = VGCloudSaveManager::Instance();
    if (cloud.IsBusy()) return eCloudSaveDisplayState::Saving;
    if (!cloud.IsActive()) return eCloudSaveDisplayState::Disconnected;
    return cloud.IsReady() && !cloud.DidLastSyncFail() ? eCloudSaveDisplayState::Connected
                                                       : eCloudSaveDisplayState::SavingFailed;
}

void HUD_Button_CloudSettings::Tick() {
    UIUtils::SafeSetState(Look, engine::EnumName(GetState()));
}

} // namespace game
