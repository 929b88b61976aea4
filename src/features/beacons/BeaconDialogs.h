/*
 * Declares the dialogs for skipping a mission, previewing the event beacon's growth and explaining
 * why the season beacon can't grow. The first gets its texts and price from a definition of its
 * own; the others take a plain definition and look up the beacon's state when they are
 * initialised. Decisions travel back through the definition's ConfirmCallback and CloseCallback.
 */
#pragma once

#include "engine/anim/StateSwitch.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/Slider.h"
#include "features/beacons/FeatureBeaconType.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

// The level counts from 0. Types other than Season share the event beacon's pictures.
std::string BeaconSprite(FeatureBeaconType type, int level); // a drawing

struct BeaconMissionSkipConfirmDefinition : ModalDialogDefinition {
    // Title and text are kept as bare pointers, so they must outlive the definition, as string
    // literals do.
    BeaconMissionSkipConfirmDefinition(const char* title, const char* text, int price, Action confirmed)
        : ModalDialogDefinition("ModalDialog_BeaconMissionSkipConfirm"),
          Title(title),
          Text(text),
          Price(price) {
        // The callback is a member of the base, so it can't stand in the initialiser list above.
        ConfirmCallback = std::move(confirmed);
    }

    const char *Title, *Text; // terms
    int Price;                // gems; 0: it is free
};

// Asks before a mission goes, or is finished for gems.
class Modal_BeaconMissionSkipConfirm
    : public ModalView<BeaconMissionSkipConfirmDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(Modal_BeaconMissionSkipConfirm, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> TitleLabel, TextLabel, SkipLabel;
    // Fill picks the state by these very words, so the switch must know both under the same
    // spelling.
    engine::Ref<engine::StateSwitch> Ways; // "Price", "Free"
    FIELDS(Modal_BeaconMissionSkipConfirm, TitleLabel, TextLabel, SkipLabel, Ways)

    void OnSkip();
    // Leaves the CloseCallback alone, which is how the caller learns that the player declined;
    // OnSkip empties it.
    void OnClose() { Hide(); }
    METHODS(Modal_BeaconMissionSkipConfirm, OnSkip, OnClose)

protected:
    void Fill(const BeaconMissionSkipConfirmDefinition& definition) override;
    void OnClosed() override { Run(m_definition->CloseCallback); }
};

// The event beacon as it is, and as it will be.
class Modal_BeaconRewardDescription : public UGUI_UpgradedModalDialog {
    COMPONENT(Modal_BeaconRewardDescription, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> title, words, currentBeaconLevelValue, nextBeaconLevelValue;
    engine::Ref<engine::Picture> currentBeaconLevelIcon, nextBeaconLevelIcon;
    // Both are hidden when there is no next level to point to.
    engine::Ref<engine::Object> arrow, nextBeaconParent;
    FIELDS(Modal_BeaconRewardDescription, title, words, currentBeaconLevelValue, nextBeaconLevelValue,
           currentBeaconLevelIcon, nextBeaconLevelIcon, arrow, nextBeaconParent)

    void OnConfirm();
    METHODS(Modal_BeaconRewardDescription, OnConfirm)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;

protected:
    // Runs after a confirmation, too, so a caller that sets both callbacks must expect both.
    void OnClosed() override { Run(m_definition->CloseCallback); }
};

// A beacon that can't grow yet: what is missing.
class ModalDialog_SeasonUpgradeError : public UGUI_UpgradedModalDialog {
    COMPONENT(ModalDialog_SeasonUpgradeError, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> _description, _missionsText, _dragonPowerText;
    // The bars show missions done in the current level and the camp's dragon power, each with its
    // text through ShowBeaconNeed.
    engine::Ref<engine::Slider> _missions, _dragonPower;
    FIELDS(ModalDialog_SeasonUpgradeError, _description, _missionsText, _dragonPowerText, _missions,
           _dragonPower)

    void OnOkay() { Hide(); }
    METHODS(ModalDialog_SeasonUpgradeError, OnOkay)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
};

// "2 / 3", or that it is done.
void ShowBeaconNeed(engine::Slider* bar, engine::Label* label, int has, int needs);

} // namespace game
