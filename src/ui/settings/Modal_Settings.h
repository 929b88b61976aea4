#pragma once

#include "ui/popups/NGUI_ModalDialog.h"
#include "ui/settings/Setting.h"

#include <vector>

namespace engine {
class Button;
class DropDown;
class TabView;
class Toggle;
} // namespace engine

namespace game {

// Where the player chooses how the game behaves, and finds help: a page for each kind of Setting. What the
// player doesn't have isn't shown.
class Modal_Settings : public NGUI_ModalDialog {
    COMPONENT(Modal_Settings, NGUI_ModalDialog)
public:
    engine::Ref<engine::TabView> Pages;
    std::vector<engine::Ref<engine::Object>> Rows; // where those of each page go
    FIELDS(Modal_Settings, Pages, Rows)

    void Done();
    METHODS(Modal_Settings, Done)

    static void Open();

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
    void Tick() override;

protected:
    void OnClosed() override;

private:
    void FillPages();
    void AddRow(const SettingInfo& setting, engine::Object& page);
    void ShowSwitches();
    void ShowLanguages();
    void LanguageValueChanged(int index);

    std::vector<std::pair<const SettingInfo*, engine::Ref<engine::Toggle>>> m_switches;
    engine::Ref<engine::DropDown> m_language;
    bool m_isFilled = false; // in the player's language
};

// Battery saver or high performance.
class Modal_Battery : public NGUI_ModalDialog {
    COMPONENT(Modal_Battery, NGUI_ModalDialog)
public:
    static inline bool IsHighPerformance = true;
    static void InitPerformanceWithFloat(float ratio);
    static void SetApplicationFrameRate();

    engine::Ref<engine::Toggle> HighPerformance;
    FIELDS(Modal_Battery, HighPerformance)

    void Okay();
    void X();
    METHODS(Modal_Battery, Okay, X)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
};

} // namespace game
