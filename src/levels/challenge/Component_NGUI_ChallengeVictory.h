#pragma once

#include "levels/challenge/ChallengeLevelData.h"
#include "ui/popups/NGUI_ModalDialog.h"

#include <functional>

namespace engine {
class Label;
}

namespace game {

class Component_UGUI_DrawnObjectIcon;

struct ChallengeVictoryDefinition : ModalDialogDefinition {
    ChallengeVictoryDefinition(const ChallengeLevelData& stage, float secondsTaken)
        : ModalDialogDefinition("ModalChallengeVictory"), Stage(stage), SecondsTaken(secondsTaken) {
        CloseWithExternalTap = false;
    }
    const ChallengeLevelData Stage;
    const float SecondsTaken;
    // Gives the prize so often, and takes the price; false: it can't be paid.
    std::function<bool(int count)> Take;
    bool IsTaken = false;
};

// The prize of a race. For gems the player gets it twice.
class Component_NGUI_ChallengeVictory : public ModalView<ChallengeVictoryDefinition, NGUI_ModalDialog> {
    COMPONENT(Component_NGUI_ChallengeVictory, NGUI_ModalDialog)
public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> DrawnObjectIcon, DoubledDrawnObjectIcon;
    engine::Ref<engine::Label> RewardDescription, TimeElapsedLabel, GemCost;
    engine::Ref<engine::Object> Buttons;
    FIELDS(Component_NGUI_ChallengeVictory, DrawnObjectIcon, DoubledDrawnObjectIcon, RewardDescription,
           TimeElapsedLabel, GemCost, Buttons)

    void OnOKClicked() { Take(1); }
    void OnDoubleRewardsClicked() { Take(2); }
    METHODS(Component_NGUI_ChallengeVictory, OnOKClicked, OnDoubleRewardsClicked)

protected:
    void Fill(const ChallengeVictoryDefinition& definition) override;

private:
    void Take(int count);
    void ShowTwo();
    engine::Routine HideIn(float seconds);
};

} // namespace game
