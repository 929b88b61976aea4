/*
 * Declares the popup for the active season quest and its definition. The definition picks one of
 * two modes, explaining the quest or finishing it for gems, and Fill turns that into a state of
 * the switch.
 */
#pragma once

#include "engine/anim/StateSwitch.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

struct SeasonQuestDefinition : ModalDialogDefinition {
    explicit SeasonQuestDefinition(bool finishNowMode)
        : ModalDialogDefinition("ModalSeasonQuest"), FinishNowMode(finishNowMode) {}

    // True offers to finish the quest now, with progress and cost; false only tells what it asks.
    // The quest itself isn't stored here, since Fill asks for the active one.
    bool FinishNowMode;
};

// What the active quest asks, or whether it should be finished for gems.
class Component_UGUI_ModalSeasonQuest : public ModalView<SeasonQuestDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(Component_UGUI_ModalSeasonQuest, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Picture> QuestIcon;
    engine::Ref<engine::Label> LabelName, LabelBody, LabelQuestProgress, LabelFinishNowCost;
    engine::Ref<engine::StateSwitch> Ways; // "Okay", "FinishNow"
    FIELDS(Component_UGUI_ModalSeasonQuest, QuestIcon, LabelName, LabelBody, LabelQuestProgress,
           LabelFinishNowCost, Ways)

    void OnCloseClicked();
    void OnFinishNowClicked();
    METHODS(Component_UGUI_ModalSeasonQuest, OnCloseClicked, OnFinishNowClicked)

protected:
    void Fill(const SeasonQuestDefinition& definition) override;
};

} // namespace game
