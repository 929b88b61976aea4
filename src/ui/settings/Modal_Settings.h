#pragma once

#include "engine/ui/Toggle.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace engine {
class Button;
class DropDown;
class TabView;
} // namespace engine

namespace game {

// Where the player chooses how the game behaves, and finds help. What the player doesn't have isn't shown.
class Modal_Settings : public NGUI_ModalDialog {
    COMPONENT(Modal_Settings, NGUI_ModalDialog)
public:
    engine::Ref<engine::TabView> Pages;
    engine::Ref<engine::Toggle> Sound, Music, Notifications, TapConfirm, CampMergeOverlapToggle,
        CampAllowChainReactionsToggle, PreferMerge5, DragonHouseMergeOverlapToggle, Tutorial, OpenHints;
    engine::Ref<engine::DropDown> Language; // hidden while there is one language only
    FIELDS(Modal_Settings, Pages, Sound, Music, Notifications, TapConfirm, CampMergeOverlapToggle,
           CampAllowChainReactionsToggle, PreferMerge5, DragonHouseMergeOverlapToggle, Tutorial, OpenHints,
           Language)

    void ResetTutorial();
    void BatterySettings();
    void ChildMode();
    void Data();
    void EmailDeveloper();
    void OnClick_CRMRedeemCode();
    void ContactUs();
    void Privacy();
    void CampProfile();
    void Done();
    METHODS(Modal_Settings, ResetTutorial, BatterySettings, ChildMode, Data, EmailDeveloper,
            OnClick_CRMRedeemCode, ContactUs, Privacy, CampProfile, Done)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
    void Tick() override;

protected:
    void OnClosed() override;

private:
    void ShowSwitches();
    void ShowLanguages();
    void LanguageValueChanged(int index);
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
