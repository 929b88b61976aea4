/*
 * Builds the settings popup from a table of settings and holds the battery popup that sets the
 * frame rate. FillPages asks for the settings of each page, and AddRow makes a switch, a button or
 * a language choice of each, depending on the functions it has. While the popup is showing, Tick
 * brings the switches in line with the values behind them and rebuilds the rows after a change of
 * language. The page number outlives the dialog object until OnClosed resets it. Modal_Battery
 * applies its choice only on Okay.
 */
#include "ui/settings/Modal_Settings.h"

#include "analytics/VGAnalyticsHelper.h"
#include "data/Globals.h"
#include "engine/anim/StateSwitch.h"
#include "engine/anim/Tween.h"
#include "engine/app/App.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/DropDown.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/TabView.h"
#include "engine/ui/widgets/Toggle.h"
#include "game/Game.h"
#include "platform/Deployment.h"
#include "presentation/TomeTipManager.h"
#include "save/engine/VGSaveLoad.h"
#include "sound/AudioManager.h"
#include "sound/MusicManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/ModalGeneric2ButtonDefinition.h"
#include "ui/popups/PopupManager.h"
#include "ui/settings/LanguageSelection.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(Modal_Settings)
REGISTER_COMPONENT(Modal_Battery)

// --- The game's own rows ---

static void ResetTutorial() {
    PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
                           "Settings/ResetTutorial", "Settings/ResetTutorial_Body", "Script/Button_Yes", true,
                           [] {
                               // Besides clearing the progress this turns the tips on, since the
                               // Tips row uses the same Game::TutorialOn. Its switch follows when
                               // ShowSwitches next runs.
                               TomeTipManager::ResetAllProgress();
                               Game::TutorialOn = true;
                               VGSaveLoad::ClearTutorialData();
                           }),
                       PopupAdditionMode::STACK);
}

// Makes a setting that AddRow shows as a switch. With a setter, that function is called and the
// value is only read here; without one, the value is written directly. The functions hold a
// reference to the value, so it must live as long as the setting.
static Setting SwitchFor(SettingsPage page, int order, const char* name, const char* event, const char* text,
                         const char* icon, bool& value, void (*set)(bool) = nullptr) {
    return Setting({.name = name,
                    .text = text,
                    .icon = icon,
                    .page = page,
                    .order = order,
                    .event = event,
                    .isOn = [&value] { return value; },
                    .set = [&value, set](bool on) { set ? set(on) : void(value = on); }});
}

// The functions of an entry decide its row: `set` gives a switch, `pressed` a button, and neither,
// as for Language, the language drop-down. A new entry with neither would become a language list
// as well. The order counts within a page, so the same number can occur on two pages.
static const Setting s_ownSettings[]{
    SwitchFor(SettingsPage::General, 10, "Sound", "Sound", "Settings/Sound", "icon_sound",
              AudioManager::IsSoundOn, AudioManager::ToggleSound),
    SwitchFor(SettingsPage::General, 20, "Music", "Music", "Settings/Music", "icon_music",
              MusicManager::IsMusicOn, MusicManager::ToggleMusic),
    Setting({.name = "Language",
             .text = "Dialogs/Language_Title",
             .icon = "icon_language",
             .page = SettingsPage::General,
             .order = 30,
             .event = "Language",
             .isShown = [] { return Localization::LanguageCodes().size() > 1; }}),
    Setting({.name = "Battery",
             .text = "Settings/Battery",
             .icon = "icon_battery",
             .page = SettingsPage::General,
             .order = 40,
             .event = "BatterySettings",
             .pressed = [] { PopupManager::Show("ModalBattery", PopupAdditionMode::STACK); }}),
    SwitchFor(SettingsPage::General, 50, "Tips", "Tutorial", "Settings/Tutorial", "icon_book",
              Game::TutorialOn),
    Setting({.name = "ResetTips",
             .text = "Settings/ResetTutorial",
             .icon = "icon_quest",
             .page = SettingsPage::General,
             .order = 60,
             .event = "ResetTutorial",
             .pressed = ResetTutorial}),
    SwitchFor(SettingsPage::Playing, 10, "TapConfirm", "TapConfirm", "Settings/TapConfirm", "icon_coin",
              Game::TapConfirmSettingOn),
    SwitchFor(SettingsPage::Playing, 20, "Overlap", "CampMergeOverlapToggle", "Settings/Overlap",
              "icon_on_top", Game::CampMergeRequiresOverlapToInitiate),
    SwitchFor(SettingsPage::Playing, 30, "Chains", "CampAllowChainReactionsToggle", "Settings/Chains",
              "goal_chain", Game::CampAllowChainReactions),
    SwitchFor(SettingsPage::Playing, 40, "Merge5", "PreferMerge5", "Settings/Merge5", "goal_five",
              Game::PreferDragonMerge5),
    Setting({.name = "Email",
             .text = "Settings/Email",
             .icon = "icon_mail",
             .order = 40,
             .event = "EmailDeveloper",
             .isShown = [] { return !platform::DeploymentSetting("FEEDBACK_EMAIL").empty(); },
             .pressed = [] { Globals::SendFeedbackEmail_General("Halcyra"); }})};

// --- The dialog ---

static void PlayToggle(bool on) {
    AudioManager::Play(on ? SoundClipId::SFX_OptionToggleOn : SoundClipId::SFX_OptionToggleOff);
}

static void SendSettingsEvent(const std::string& control) {
    // A setting with an empty event name is simply not reported.
    if (!control.empty()) VGAnalyticsHelper::SendUIEvent("ModalSettings", control);
}

// A popup on top of this one comes and goes; the page stays.
static int s_settingsPage = 0;

void Modal_Settings::Open() {
    PopupManager::Show(ModalDialogDefinition::Create("ModalSettings")->SetExternalTapClose(false),
                       PopupAdditionMode::STACK);
}

void Modal_Settings::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    NGUI_ModalDialog::InitFromDefinition(definition);
    FillPages();
    if (Pages) Pages->ShowPage(s_settingsPage);
}

void Modal_Settings::FillPages() {
    m_isFilled = true;
    // The toggles go with the children destroyed below, so the list that points to them is emptied
    // first.
    m_switches.clear();
    for (const SettingsPage page : EnumValues<SettingsPage>()) {
        // A template may have fewer pages than the enum: a page without an object for its rows is
        // left out.
        Object* rows = std::size_t(page) < Rows.size() ? Rows[std::size_t(page)].Get() : nullptr;
        if (!rows) continue;
        rows->DestroyChildren();
        // isShown is asked only here, so a row whose condition changes appears or goes at the next
        // filling.
        for (const SettingInfo* setting : Setting::AllOn(page))
            if (!setting->isShown || setting->isShown()) AddRow(*setting, *rows);
    }
    // AddRow only notes the toggles and the drop-down; their values are put in once all the rows
    // stand.
    ShowSwitches();
    ShowLanguages();
}

static void ShowTick(Object& row) {
    auto* end = row.Get<StateSwitch>();
    end->SetState("Done");
    // Ends the wait of an earlier press. Otherwise a second press after 1.5 seconds would lose its
    // tick half a second later.
    Tween::StopNamed(&row, "Tick");
    Tween::Delay(&row, 2, [end] { end->SetState("Do"); }).Named("Tick");
}

// The handlers keep a reference to the setting, which must therefore outlive the row. The names
// looked up here have to exist in the row's template, as most results of Find are used unchecked.
void Modal_Settings::AddRow(const SettingInfo& setting, Object& page) {
    Object* row = Template::Create("widgets/SettingRow", &page);
    if (!row) return;
    row->SetName(setting.name);
    UIUtils::SafeSetText(row->Find("Words/Text")->Get<Label>(), Localization::Translate(setting.text));
    UIUtils::SafeSetActive(row->Find("Words/Details"), !setting.details.empty());
    UIUtils::SafeSetText(row->Find("Words/Details")->Get<Label>(), Localization::Translate(setting.details));
    row->Find("Icon")->Get<Picture>()->sprite = SpriteLibrary::Get(setting.icon);
    auto& pressed = row->Get<Button>()->clicked;

    // Checked before `pressed`, so a setting that has both becomes a switch and its `pressed`
    // isn't called.
    if (setting.set) {
        row->Get<StateSwitch>()->SetState("Switch");
        auto* toggle = row->Find("Switch")->Get<Toggle>();
        m_switches.emplace_back(&setting, toggle);
        // A press on the row only flips the toggle. Setting the value, the sound and the events
        // belong to the toggle's own handler below.
        pressed += [toggle] { toggle->SetOn(!toggle->IsOn()); };
        toggle->changed += [&setting](bool on) {
            // Set first, so that the sound and the events already run under the new value.
            setting.set(on);
            PlayToggle(on);
            SendSettingsEvent(setting.event);
            VGAnalyticsHelper::SendSettingsEvent();
        };
    } else if (setting.pressed) {
        // Rows that act at once start in "Do", the state to which ShowTick returns them after two
        // seconds.
        row->Get<StateSwitch>()->SetState(setting.actsAtOnce ? "Do" : "Door");
        pressed += [&setting, row] {
            SendSettingsEvent(setting.event);
            if (setting.actsAtOnce) ShowTick(*row);
            setting.pressed();
        };
    } else {
        row->Get<StateSwitch>()->SetState("Choice");
        // There is one m_language, so ShowLanguages serves only the choice row that was added
        // last.
        m_language = row->Find("Choice")->Get<DropDown>();
        Button* opens = m_language->button;
        // Reports that the list was opened; the choice itself is reported by LanguageValueChanged.
        opens->clicked += [&setting] { SendSettingsEvent(setting.event); };
        pressed += [opens] { opens->Click(); };
    }
}

// The system's own settings can change some of them.
void Modal_Settings::ShowSwitches() {
    for (const auto& [setting, toggle] : m_switches)
        if (toggle) toggle->ShowOn(setting->isOn());
}

void Modal_Settings::Tick() {
    // This also guards the page number: OnClosed sets it to 0, and a later Tick of the closed
    // dialog would otherwise write the old page back.
    if (!IsShowing()) return;
    // After a language change the rows are rebuilt here and not in LanguageValueChanged, which
    // runs as a handler of a drop-down that the rebuilding destroys.
    if (!m_isFilled) FillPages();
    ShowSwitches();
    if (Pages) s_settingsPage = Pages->Page();
}

void Modal_Settings::ShowLanguages() {
    if (!m_language) return;
    LanguageSelection::ShowLanguages(*m_language);
    // Cleared first, so that a list shown twice doesn't call the handler twice. On a new list the
    // handler is added after the current value is set, so that filling it can't pass for a choice.
    m_language->changed.Clear();
    m_language->changed += {this, &Modal_Settings::LanguageValueChanged};
}

void Modal_Settings::LanguageValueChanged(int) {
    LanguageSelection::Choose(*m_language);
    m_isFilled = false; // in that language
    SendSettingsEvent("LanguageValueChanged");
}

void Modal_Settings::Done() {
    SendSettingsEvent("Done");
    Hide();
}

void Modal_Settings::OnClosed() {
    // The next opening starts on the first page again.
    s_settingsPage = 0;
    VGSaveLoad::SaveSettings();
}

// --- The battery ---

void Modal_Battery::InitPerformanceWithFloat(float ratio) {
    // A ratio of exactly 0.5 counts as high, 0.49 as low. This sets only the flag;
    // SetApplicationFrameRate has to run for it to take effect.
    IsHighPerformance = ratio >= 0.5f;
}

// Applies the flag: high gives 60 pictures a second and a particle share of 1, low gives 30 and a
// share of 0.5.
void Modal_Battery::SetApplicationFrameRate() {
    const int rate = IsHighPerformance ? 60 : 30;
    Globals::LogEngineMessage("Setting Target FPS to: " + std::to_string(rate));
    App::SetPicturesPerSecond(rate);
    engine::ParticleSystem::Share = IsHighPerformance ? 1 : 0.5f;
}

void Modal_Battery::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    NGUI_ModalDialog::InitFromDefinition(definition);
    if (!HighPerformance) return;
    HighPerformance->ShowOn(IsHighPerformance);
    // The dialog may be filled more than once, and a second handler would play the sound twice.
    // The handler leaves IsHighPerformance alone; Okay reads the toggle, so leaving through X
    // changes nothing.
    HighPerformance->changed.Clear();
    HighPerformance->changed += [](bool on) {
        PlayToggle(on);
        VGAnalyticsHelper::SendUIEvent("ModalBattery", "Performance");
    };
}

void Modal_Battery::Okay() {
    VGAnalyticsHelper::SendUIEvent("ModalBattery", "Okay");
    // Without a toggle in the template this comes out as low performance. The flag has to be set
    // before the frame rate, which is derived from it.
    IsHighPerformance = HighPerformance && HighPerformance->IsOn();
    SetApplicationFrameRate();
    Hide();
}

void Modal_Battery::X() {
    VGAnalyticsHelper::SendUIEvent("ModalBattery", "X");
    Hide();
}

} // namespace game
