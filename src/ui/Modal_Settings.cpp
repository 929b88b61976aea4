/*
 * Runs the settings dialog and the dialog for battery use. A table ties each on-off setting to its
 * toggle, its value and, for some, a setter; setting up the dialog walks that table to show the
 * values and attach handlers. Toggles and the language act at once, and the settings are saved
 * when the dialog closes. The battery dialog instead leaves its choice in the toggle until it is
 * confirmed, then updates a shared flag and the frame rate.
 */
#include "ui/Modal_Settings.h"

#include "analytics/VGAnalyticsHelper.h"
#include "data/Globals.h"
#include "engine/app/App.h"
#include "engine/base/Pending.h"
#include "engine/object/Register.h"
#include "engine/ui/DropDown.h"
#include "game/Game.h"
#include "presentation/AudioManager.h"
#include "presentation/LanguageManager.h"
#include "presentation/Localization.h"
#include "presentation/MusicManager.h"
#include "save/engine/VGSaveLoad.h"
#include "ui/PopupManager.h"
#include "ui/UIUtils.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(Modal_Settings)
REGISTER_COMPONENT(Modal_Battery)

namespace {

struct Setting {
    const char* name; // of its UI event
    // A pointer to member names the toggle without an instance, so one static table serves
    // whichever dialog applies it with this->*.
    Ref<Toggle> Modal_Settings::*toggle;
    // Bound to the setting itself, so reading gives its present value and assigning changes it for
    // the whole game.
    bool& value;
    void (*set)(bool) = nullptr; // where more than the value changes
};

const Setting kSettings[]{
    {"Sound", &Modal_Settings::Sound, AudioManager::IsSoundOn, AudioManager::ToggleSound},
    {"Music", &Modal_Settings::Music, MusicManager::IsMusicOn, MusicManager::ToggleMusic},
    {"TapConfirm", &Modal_Settings::TapConfirm, Game::TapConfirmSettingOn},
    {"CampMergeOverlapToggle", &Modal_Settings::CampMergeOverlapToggle,
     Game::CampMergeRequiresOverlapToInitiate},
    {"CampAllowChainReactionsToggle", &Modal_Settings::CampAllowChainReactionsToggle,
     Game::CampAllowChainReactions},
    {"PreferMerge5", &Modal_Settings::PreferMerge5, Game::PreferDragonMerge5},
    {"Tutorial", &Modal_Settings::Tutorial, Game::TutorialOn},
};

void PlayToggle(bool on) {
    AudioManager::Play(on ? SoundClipId::SFX_OptionToggleOn : SoundClipId::SFX_OptionToggleOff);
}

} // namespace

void Modal_Settings::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    NGUI_ModalDialog::InitFromDefinition(definition);
    PENDING("the settings lack notifications, the dragon house, den hints, child mode, codes, restored "
            "purchases, support, privacy, data collection, the camp profile and the reset of tips");
    for (const Setting& setting : kSettings) {
        const Ref<Toggle>& toggle = this->*setting.toggle;
        if (!toggle) continue;
        toggle->ShowOn(setting.value);
        // Drops handlers of an earlier setup, or one tap would apply and report the change twice.
        toggle->changed.Clear();
        // The captured reference points into the static table, so it stays valid after the loop; a
        // row copied in the loop would not.
        toggle->changed += [&setting](bool on) {
            if (setting.set)
                setting.set(on);
            else
                setting.value = on;
            // Comes after the change, so switching Sound on has already been applied when its
            // click is requested.
            PlayToggle(on);
            SendEvent(setting.name);
            SendToggleEvent();
        };
    }
    ShowLanguages();
}

void Modal_Settings::SendEvent(const char* control) {
    VGAnalyticsHelper::SendUIEvent("ModalSettings", control);
}
void Modal_Settings::SendToggleEvent() {
    VGAnalyticsHelper::SendSettingsEvent();
}

void Modal_Settings::ShowLanguages() {
    if (!Language) return;
    Language->options.clear();
    for (const std::string& code : Localization::LanguageCodes())
        Language->options.push_back(LanguageManager::GetLanguageNameFromLanguageCode(code));
    // Needs the filled list: the distance from its start is the index to select, 2 for the third
    // name.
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

void Modal_Settings::EmailDeveloper() {
    SendEvent("EmailDeveloper");
    Globals::SendFeedbackEmail_General("");
}

void Modal_Settings::Done() {
    SendEvent("Done");
    Hide();
}

void Modal_Settings::OnClosed() {
    VGSaveLoad::SaveSettings();
}

// Only sets the flag: 0.5 gives high performance, 0.49 the saver. The frame rate follows when
// SetApplicationFrameRate is called.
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
    // Gives sound and statistics only; the flag waits for Okay, so leaving by X keeps the former
    // choice.
    HighPerformance->changed += [](bool on) {
        PlayToggle(on);
        VGAnalyticsHelper::SendUIEvent("ModalBattery", "Performance");
    };
}

void Modal_Battery::Okay() {
    VGAnalyticsHelper::SendUIEvent("ModalBattery", "Okay");
    // The flag must be set first, as SetApplicationFrameRate reads it.
    IsHighPerformance = HighPerformance && HighPerformance->IsOn();
    SetApplicationFrameRate();
    Hide();
}

void Modal_Battery::X() {
    VGAnalyticsHelper::SendUIEvent("ModalBattery", "X");
    Hide();
}

} // namespace game
