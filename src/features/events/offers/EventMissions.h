#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "engine/ui/widgets/Slider.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

// What all goals of an event's level bring, if it is due and wasn't given yet: also to who comes back.
void TryGiveEndMissionReward();

// What all goals of an event's level bring together, and how many are done.
class Modal_FinalEventMissionReward : public NGUI_ModalDialog {
    COMPONENT(Modal_FinalEventMissionReward, NGUI_ModalDialog)
public:
    engine::Ref<engine::Slider> ProgressFill;
    engine::Ref<engine::Label> ProgressLabel, RewardsCollected; // one or the other
    engine::Ref<engine::ListView> Items;
    FIELDS(Modal_FinalEventMissionReward, ProgressFill, ProgressLabel, RewardsCollected, Items)

    void OnOkay() { Hide(); }
    METHODS(Modal_FinalEventMissionReward, OnOkay)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
};

} // namespace game
