#include "features/cloud_save/Modal_CloudSaveSettings.h"

#include "config/HalcyraAppConfig.h"
#include "data/time/TimeFormatUtils.h"
#include "engine/object/Register.h"
#include "features/cloud_save/VGCloudSaveManager.h"
#include "features/cloud_save/VGCloudSaveVersionChecker.h"
#include "features/compliance/TrackingConsent.h"
#include "features/social/signin/IAppleSignInService.h"
#include "features/social/signin/IFacebookService.h"
#include "framework/services/VGServices.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(Modal_CloudSaveSettings)

static constexpr const char* k_accountsScreen = "cloud_settings";

void Modal_CloudSaveSettings::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    UGUI_UpgradedModalDialog::InitFromDefinition(definition);
    SendCloudSaveEvent("open", "map");
    const IFacebookService* facebook = VGServices::GetFacebookAdapter();
    const IAppleSignInService* apple = VGServices::GetAppleAdapter();
    const bool isActive = VGCloudSaveManager::Instance().IsActive();
    const bool byFacebook = isActive && facebook && facebook->IsBound();
    const bool byApple = isActive && !byFacebook && apple && apple->IsBound();
    const bool hasApple = apple && apple->IsSupported() && HalcyraAppConfig::Settings.EnableAppleSignIn;

    // Only one account leads to the copy; the other's row would have nothing to press.
    UIUtils::SafeSetActive(Container_Facebook, !byApple);
    UIUtils::SafeSetActive(Container_NotConnected_Facebook, !byFacebook);
    UIUtils::SafeSetActive(Container_Connected_Facebook, byFacebook);
    UIUtils::SafeSetActive(Container_Apple, byApple || (hasApple && !byFacebook));
    UIUtils::SafeSetActive(Container_NotConnected_Apple, !byApple);
    UIUtils::SafeSetActive(Container_Connected_Apple, byApple);
    UIUtils::SafeSetText(
        Label_SubHeader,
        Localization::Translate(byFacebook ? "Dialogs/Cloud_Modal_SubHeader_FB_Connected"
                                : byApple  ? "Dialogs/Cloud_Modal_SubHeader_Apple_Connected"
                                : hasApple ? "Dialogs/Cloud_Settings_SubHeader_FB_NotConnected_iOS"
                                           : "Dialogs/Cloud_Settings_SubHeader_FB_NotConnected_Android"));
    UIUtils::SafeSetActive(Container_FirstTimeGemBonus, !VGCloudSaveBonus::CollectedFirstTimeGemBonus());
    UIUtils::SafeSetText(Label_FirstTimeGemBounsAmount,
                         "+" + std::to_string(VGCloudSaveBonus::FirstTimeConnectGemBonus));
    m_shown = StateOfCopy();
    ShowCopy();
}

Modal_CloudSaveSettings::Copy Modal_CloudSaveSettings::StateOfCopy() {
    const VGCloudSaveManager& cloud = VGCloudSaveManager::Instance();
    if (cloud.IsBusy()) return Copy::Saving;
    if (!cloud.IsActive()) return Copy::None;
    if (!cloud.IsReady() || cloud.DidLastSyncFail()) return Copy::Failed;
    return cloud.LastSuccessfulSync() ? Copy::Saved : Copy::None;
}

void Modal_CloudSaveSettings::Tick() {
    if (std::exchange(m_shown, StateOfCopy()) != StateOfCopy()) ShowCopy();
}

void Modal_CloudSaveSettings::ShowCopy() {
    if (!LastSave) return;
    UIUtils::SafeSetActive(LastSave, m_shown != Copy::None);
    if (m_shown == Copy::Saving)
        LastSave->ShowWaiting(Localization::Translate("Script/CloudSave_LastSave_SavingNow"));
    else if (m_shown == Copy::Failed)
        LastSave->Show("icon_offline", Localization::Translate("Accounts/CopyFailed"));
    else if (m_shown == Copy::Saved)
        LastSave->Show("icon_cloud", Localization::Translate("Script/CloudSave_LastSave_Preface") + " " +
                                         TimeFormatUtils::AsElapsed(TimeFormatUtils::GetRelative(
                                             VGCloudSaveManager::Instance().LastSuccessfulSync()->Time)));
}

// --- Signing in and out: VGCloudSaveSceneBehaviour does the rest ---

static void OnLoginFailed(const char* event, const char* body, bool isCancelled) {
    SendCloudSaveEvent(event, k_accountsScreen);
    if (isCancelled) return; // he knows
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                           "Script/Cloud_Modal_ConnectFB_Fail_Header", body),
                       PopupAdditionMode::REPLACE);
}

void Modal_CloudSaveSettings::Event_ButtonPress_ConnectFacebook() {
    Hide();
    AudioManager::Play(SoundClipId::SFX_OptionToggleOn);
    SendCloudSaveEvent("connect", k_accountsScreen);
    const auto logIn = [] {
        VGServices::GetFacebookAdapter()->Login({}, [](LoginFailureReason reason) {
            OnLoginFailed("fb_fail", "Script/Cloud_Modal_ConnectFB_Fail_Body",
                          reason == LoginFailureReason::UserCancelled);
        });
    };
    TrackingConsent::Ask(TrackingConsent::Occasion::Cloud).Then(logIn).Forget();
}
void Modal_CloudSaveSettings::Event_ButtonPress_DisconnectFacebook() {
    Hide();
    VGServices::GetFacebookAdapter()->Logout();
    AudioManager::Play(SoundClipId::SFX_OptionToggleOff);
}
void Modal_CloudSaveSettings::Event_ButtonPress_ConnectApple() {
    Hide();
    IFacebookService* facebook = VGServices::GetFacebookAdapter();
    if (facebook && facebook->IsBound()) facebook->Logout();
    SendCloudSaveEvent("apple_connect", k_accountsScreen);
    VGServices::GetAppleAdapter()->Login({}, [](bool isCancelled) {
        OnLoginFailed("apple_fail", "Dialogs/Cloud_Modal_ConnectApple_Fail_Body", isCancelled);
    });
}
void Modal_CloudSaveSettings::Event_ButtonPress_DisconnectApple() {
    Hide();
    VGServices::GetAppleAdapter()->Logout();
    AudioManager::Play(SoundClipId::SFX_OptionToggleOff);
}

} // namespace game
