/*
 * Declares the data and the view for comparing a reward with the one a higher beacon would give.
 * Whoever opens the dialog makes the definition with both rewards and passes it to PopupManager;
 * the view then gets it, already typed, in Fill.
 */
#pragma once

#include "engine/anim/StateSwitch.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/Slider.h"
#include "features/season_pass/SeasonData.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

class Component_UGUI_DrawnObjectIcon;

struct SeasonBeaconRewardUpgradeDefinition : ModalDialogDefinition {
    // The rewards are taken by value and moved in, so the definition owns them and doesn't rely on
    // the season data while the dialog waits or is open.
    SeasonBeaconRewardUpgradeDefinition(SeasonQuestRewardData now, SeasonQuestRewardData then)
        : ModalDialogDefinition("Modal_SeasonUpgradeReward"),
          First(std::move(now)),
          Second(std::move(then)) {}

    SeasonQuestRewardData First, Second;
};

// A reward as it is, and as it would be with a higher beacon.
class ModalDialog_SeasonBeaconRewardUpgrade
    : public ModalView<SeasonBeaconRewardUpgradeDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(ModalDialog_SeasonBeaconRewardUpgrade, UGUI_UpgradedModalDialog)
public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> _firstItemVisual, _secondItemVisual;
    engine::Ref<engine::Label> _firstText, _secondText, _firstAmount, _secondAmount;
    engine::Ref<engine::Picture> Beacon; // the button that leads there
    FIELDS(ModalDialog_SeasonBeaconRewardUpgrade, _firstItemVisual, _secondItemVisual, _firstText,
           _secondText, _firstAmount, _secondAmount, Beacon)

    void OnUpgradeButton();
    // Hides this dialog only, while OnUpgradeButton closes all popups before it goes on.
    void OnCloseButton() { Hide(); }
    METHODS(ModalDialog_SeasonBeaconRewardUpgrade, OnUpgradeButton, OnCloseButton)

protected:
    void Fill(const SeasonBeaconRewardUpgradeDefinition& definition) override;
};

} // namespace game
