#include "ui/settings/Modal_Settings.h"

#include "analytics/Track.h"
#include "analytics/VGAnalyticsHelper.h"
#include "compliance/IComplianceService.h"
#include "config/VGExperimentState.h"
#include "data/Globals.h"
#include "engine/app/App.h"
#include "engine/object/Register.h"
#include "engine/ui/DropDown.h"
#include "engine/ui/TabView.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "framework/services/ServiceLocator.h"
#include "game/Game.h"
#include "notifications/VGNotifications.h"
#include "presentation/AudioManager.h"
#include "presentation/HintManager.h"
#include "presentation/LanguageManager.h"
#include "presentation/Localization.h"
#include "presentation/MusicManager.h"
#include "presentation/TomeTipManager.h"
#include "save/engine/VGSaveLoad.h"
#include "social/dens/DensUI.h"
#include "social/friends/VGFriendUtils.h"
#include "social/moderation/VGHelpshiftUtils.h"
#include "ui/UIUtils.h"
#include "ui/popups/ModalGeneric2ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(Modal_Settings)
REGISTER_COMPONENT(Modal_Battery)

namespace {

template <bool& value> bool Get() {
    return value;
}
template <bool& value> void Set(bool on) {
    value = on;
}

struct Switch {
    const char* name; // of its UI event
    Ref<Toggle> Modal_Settings::*toggle;
    bool (*isOn)();
    void (*set)(bool);
    bool (*isShown)() = nullptr; // null: always
};

const Switch kSwitches[]{
    {"Sound", &Modal_Settings::Sound, Get<AudioManager::IsSoundOn>, AudioManager::ToggleSound},
    {"Music", &Modal_Settings::Music, Get<MusicManager::IsMusicOn>, MusicManager::ToggleMusic},
    {"Notifications", &Modal_Settings::Notifications,
     [] { return VGNotifications::isLocalNotificationsOn() && VGNotifications::isPermissionGranted(); },
     [](bool) { VGNotifications::ToggleLocalNotifications(); },
     [] {
         return VGNotifications::isFeatureEnabled() &&
                !VGExperimentState::Data.NotificationExperimentData.AutoEnableNotifications;
     }},
    {"TapConfirm", &Modal_Settings::TapConfirm, Get<Game::TapConfirmSettingOn>,
     Set<Game::TapConfirmSettingOn>},
    {"CampMergeOverlapToggle", &Modal_Settings::CampMergeOverlapToggle,
     Get<Game::CampMergeRequiresOverlapToInitiate>, Set<Game::CampMergeRequiresOverlapToInitiate>},
    {"CampAllowChainReactionsToggle", &Modal_Settings::CampAllowChainReactionsToggle,
     Get<Game::CampAllowChainReactions>, Set<Game::CampAllowChainReactions>},
    {"PreferMerge5", &Modal_Settings::PreferMerge5, Get<Game::PreferDragonMerge5>,
     Set<Game::PreferDragonMerge5>},
    {"DragonHouseMergeOverlapToggle", &Modal_Settings::DragonHouseMergeOverlapToggle,
     DragonHouseManager::MergeRequiresOverlap, DragonHouseManager::SetMergeRequiresOverlap,
     DragonHouseManager::IsLoaded},
    {"Tutorial", &Modal_Settings::Tutorial, Get<Game::TutorialOn>, Set<Game::TutorialOn>},
    {"OpenHints", &Modal_Settings::OpenHints, HintManager::GetDenHintsActive,
     [](bool) { HintManager::ToggleDenHints(); }, DensUI::Exists},
};

void PlayToggle(bool on) {
    AudioManager::Play(on ? SoundClipId::SFX_OptionToggleOn : SoundClipId::SFX_OptionToggleOff);
}

void SendEvent(const char* control) {
    VGAnalyticsHelper::SendUIEvent("ModalSettings", control);
}
void SendToggleEvent() {
    VGAnalyticsHelper::SendSettingsEvent();
}

// A popup on top of this one comes and goes; the page stays.
int s_page = 0;

} // namespace

void Modal_Settings::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    NGUI_ModalDialog::InitFromDefinition(definition);
    for (const Switch& setting : kSwitches) {
        const Ref<Toggle>& toggle = this->*setting.toggle;
        if (!toggle) continue;
        Object* row = toggle->Owner()->Parent();
        row->SetActive(!setting.isShown || setting.isShown());
        toggle->changed.Clear();
        toggle->changed += [&setting](bool on) {
            setting.set(on);
            PlayToggle(on);
            SendEvent(setting.name);
            SendToggleEvent();
        };
    }
    ShowSwitches();
    ShowLanguages();
    if (Pages) Pages->ShowPage(s_page);
}

void Modal_Settings::ShowSwitches() {
    for (const Switch& setting : kSwitches)
        if (const Ref<Toggle>& toggle = this->*setting.toggle) toggle->ShowOn(setting.isOn());
}

// The system's own settings can change some of them.
void Modal_Settings::Tick() {
    if (!IsShowing()) return;
    ShowSwitches();
    if (Pages) s_page = Pages->Page();
}

void Modal_Settings::ShowLanguages() {
    if (!Language) return;
    Language->options.clear();
    for (const std::string& code : Localization::LanguageCodes())
        Language->options.push_back(LanguageManager::GetLanguageNameFromLanguageCode(code));
    const auto current = std::ranges::find(Language->options, LanguageManager::GetCurrentLanguageName());
    Language->SetValue(int(current - Language->options.begin()));
    Language->changed.Clear();
    Language->changed += {this, &Modal_Settings::LanguageValueChanged};
    UIUtils::SafeSetActive(Language, Language->options.size() > 1);
}

void Modal_Settings::LanguageValueChanged(int) {
    LanguageManager::PlayerSelectedNewLanguage(Language->Text());
    SendEvent("LanguageValueChanged");
}

void Modal_Settings::BatterySettings() {
    SendEvent("BatterySettings");
    PopupManager::Show("ModalBattery", PopupAdditionMode::STACK);
}

void Modal_Settings::ResetTutorial() {
    SendEvent("ResetTutorial");
    PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
                           "Settings/ResetTutorial", "Settings/ResetTutorial_Body", "Script/Button_Yes", true,
                           [] {
                               TomeTipManager::ResetAllProgress();
                               Game::TutorialOn = true;
                               VGSaveLoad::ClearTutorialData();
                           }),
                       PopupAdditionMode::STACK);
}

void Modal_Settings::ChildMode() {
    SendEvent("ChildMode");
    PopupManager::Show("ModalChildMode", PopupAdditionMode::STACK);
}

void Modal_Settings::Data() {
    SendEvent("Data");
    const auto answer = [](const char* event, void (*apply)()) {
        return [event, apply] {
            SendEvent(event);
            apply();
        };
    };
    PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
                           "Settings/Data", "Settings/Data_Body", "Script/Button_Yes", "Script/Button_No",
                           answer("AnalyticsGreen", Track::Enable), answer("AnalyticsRed", Track::Disable),
                           {}, true, true),
                       PopupAdditionMode::STACK);
}

void Modal_Settings::OnClick_CRMRedeemCode() {
    PopupManager::Show("ModalCRMCodeRedeemPopupPrefab", PopupAdditionMode::STACK);
}

void Modal_Settings::ContactUs() {
    VGHelpshiftUtils::ShowHelpshift();
}

void Modal_Settings::Privacy() {
    if (ServiceLocator::Instance().HasService<IComplianceService>())
        ServiceLocator::Instance().GetService<IComplianceService>().ShowPrivacyPolicySettings();
}

void Modal_Settings::CampProfile() {
    VGFriendUtils::ShowEditProfilePopup(true, true);
}

void Modal_Settings::EmailDeveloper() {
    SendEvent("EmailDeveloper");
    Globals::SendFeedbackEmail_General("");
}

void Modal_Settings::Done() {
    SendEvent("Done");
    Hide();
}

void Modal_Settings::OnClosed() {
    s_page = 0;
    VGSaveLoad::SaveSettings();
}

void Modal_Battery::InitPerformanceWithFloat(float ratio) {
    IsHighPerformance = ratio >= 0.5f;
}

void Modal_Battery::SetApplicationFrameRate() {
    const int rate = IsHighPerformance ? 60 : 30;
    Globals::LogEngineMessage("Setting Target FPS to: " + std::to_string(rate));
    App::SetPicturesPerSecond(rate);
}

void Modal_Battery::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    NGUI_ModalDialog::InitFromDefinition(definition);
    if (!HighPerformance) return;
    HighPerformance->ShowOn(IsHighPerformance);
    HighPerformance->changed.Clear();
    HighPerformance->changed += [](bool on) {
        PlayToggle(on);
        VGAnalyticsHelper::SendUIEvent("ModalBattery", "Performance");
    };
}

void Modal_Battery::Okay() {
    VGAnalyticsHelper::SendUIEvent("ModalBattery", "Okay");
    IsHighPerformance = HighPerformance && HighPerformance->IsOn();
    SetApplicationFrameRate();
    Hide();
}

void Modal_Battery::X() {
    VGAnalyticsHelper::SendUIEvent("ModalBattery", "X");
    Hide();
}

} // namespace game
