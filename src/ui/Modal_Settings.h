/*
 * Declares the settings dialog and the battery dialog it opens. Both fill their widgets in
 * InitFromDefinition and list their button handlers in METHODS; the battery choice itself is
 * static, so it exists without an open dialog.
 */
#pragma once

#include "engine/ui/Toggle.h"
#include "ui/NGUI_ModalDialog.h"

namespace engine {
class Button;
class DropDown;
} // namespace engine

namespace game {

// Where the player chooses how the game behaves.
class Modal_Settings : public NGUI_ModalDialog {
    COMPONENT(Modal_Settings, NGUI_ModalDialog)
public:
    engine::Ref<engine::Toggle> Sound, Music, TapConfirm, CampMergeOverlapToggle,
        CampAllowChainReactionsToggle, PreferMerge5, Tutorial;
    engine::Ref<engine::DropDown> Language; // hidden while there is one language only
    FIELDS(Modal_Settings, Sound, Music, TapConfirm, CampMergeOverlapToggle, CampAllowChainReactionsToggle,
           PreferMerge5, Tutorial, Language)

    void BatterySettings();
    void EmailDeveloper();
    void Done();
    METHODS(Modal_Settings, BatterySettings, EmailDeveloper, Done)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;

protected:
    // Writes the settings once per closing rather than at each change.
    void OnClosed() override;

private:
    static void SendEvent(const char* control);
    static void SendToggleEvent();
    void ShowLanguages();
    // The index goes unused; the name shown in the drop-down decides.
    void LanguageValueChanged(int index);
};

// Battery saver or high performance.
class Modal_Battery : public NGUI_ModalDialog {
    COMPONENT(Modal_Battery, NGUI_ModalDialog)
public:
    // Changing it alone leaves the frame rate as it was until SetApplicationFrameRate runs.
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
