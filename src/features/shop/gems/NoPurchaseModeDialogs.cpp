#include "features/shop/gems/NoPurchaseModeDialogs.h"

#include "analytics/VGAnalyticsHelper.h"
#include "data/Globals.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Register.h"
#include "engine/store/Preferences.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "save/engine/VGCloudSaveLogging.h"
#include "save/engine/VGSaveLoad.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"
#include "ui/settings/Setting.h"

namespace game {

REGISTER_COMPONENT(Modal_NoPurchaseModeEntry)
REGISTER_COMPONENT(Modal_NoPurchaseModeToggle)

static const Setting
    s_childLockSetting({.name = "ChildMode",
                        .text = "Settings/ChildMode",
                        .icon = "icon_lock",
                        .order = 50,
                        .event = "ChildMode",
                        .pressed = [] { PopupManager::Show("ModalChildMode", PopupAdditionMode::STACK); }});

// Once for each installation, and then with every change.
static void TellFirstState(const SystemEvent&) {
    constexpr const char* k_sent = "no_purchase_mode_state_sent";
    if (engine::Preferences::GetInt(k_sent)) return;
    engine::Preferences::SetInt(k_sent, 1);
    engine::Preferences::Save();
    VGAnalyticsHelper::SendNoPurchaseModeEvent(Game::NoPurchaseModeOn);
}
static const bool s_firstPurchaseMode =
    (SystemEventManager::Instance().Subscribe(SystemEventType::LevelLoaded, TellFirstState), true);

void Modal_NoPurchaseModeEntry::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    NGUI_ModalDialog::InitFromDefinition(definition);
    const bool isOn = Game::NoPurchaseModeOn;
    const std::string state = Localization::Translate(isOn ? "Script/On" : "Script/Off");
    UIUtils::SafeSetText(
        m_currentSettingLabel,
        Localization::Translate("Script/NoPurchaseMode_CurrentSetting", "- " + state + " -"));
    UIUtils::SafeSetText(m_toggleButtonText,
                         Localization::Translate(isOn ? "Script/Button_Disable" : "Script/Button_Enable"));
}

void Modal_NoPurchaseModeEntry::TogglePressed() {
    PopupManager::Show(ModalDialogDefinition::Create("ModalChildModeToggle")->SetExternalTapClose(false),
                       PopupAdditionMode::REPLACE);
}

void Modal_NoPurchaseModeToggle::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    NGUI_ModalDialog::InitFromDefinition(definition);
    const std::string action = Game::CanMakePurchase() ? "Enable" : "Disable";
    UIUtils::SafeSetText(m_headerLabel, Localization::Translate("Script/NoPurchaseMode_" + action));
    UIUtils::SafeSetText(m_bodyLabel,
                         Localization::Translate("Script/Dialog_NoPurchaseMode_Directions_" + action));
    GenerateNewCode();
}

void Modal_NoPurchaseModeToggle::GenerateNewCode() {
    std::string words;
    m_code.clear();
    for (int i = 0; i < 4; ++i) {
        const std::string digit = std::to_string(Globals::RandomInt(0, 9));
        m_code += digit;
        words += (i ? " " : "") + Localization::Translate("Script/Number_" + digit);
    }
    UIUtils::SafeSetText(m_codeLabel, words);
    if (m_input) m_input->SetText("");
}

void Modal_NoPurchaseModeToggle::TryEnterValidCode() {
    std::string typed = m_input ? m_input->Text() : "";
    std::erase(typed, ' ');
    if (typed == m_code) return SetNoPurchaseMode(Game::CanMakePurchase());
    GenerateNewCode();
    UIUtils::SafeSetText(m_bodyLabel, Localization::Translate("Script/NoPurchaseMode_IncorrectCode"));
}

void Modal_NoPurchaseModeToggle::SetNoPurchaseMode(bool on) {
    Game::NoPurchaseModeOn = on;
    VGAnalyticsHelper::SendNoPurchaseModeEvent(on);
    const std::string message =
        on ? "Script/Dialog_EnableNoPurchaseMode" : "Script/Dialog_DisableNoPurchaseMode";
    PopupManager::Show(
        ModalGeneric1ButtonDefinition::Presets::Simple1Button(message + "_Title", message + "_Body"),
        PopupAdditionMode::REPLACE);
    AudioManager::Play(on ? SoundClipId::SFX_OptionToggleOff : SoundClipId::SFX_OptionToggleOn);
    VGCloudSaveLogging::AddBreadcrumb(on ? "EnableNoPurchaseMode" : "DisableNoPurchaseMode");
    VGSaveLoad::SaveEssentials(true);
}

} // namespace game
