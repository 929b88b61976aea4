#pragma once

#include "ui/popups/ModalDialogDefinition.h"

namespace game {

// The ways out of a level that is played against the clock.
class ChallengeExitDefinition : public ModalDialogDefinition {
public:
    ChallengeExitDefinition(Action onShopClicked, Action onTimeClicked, Action onExitClicked)
        : ModalDialogDefinition("ModalChallengeExit"),
          OnShopClicked(std::move(onShopClicked)),
          OnTimeClicked(std::move(onTimeClicked)),
          OnExitClicked(std::move(onExitClicked)) {
        CloseWithExternalTap = false;
    }

    Action OnShopClicked, OnTimeClicked, OnExitClicked;
};

} // namespace game
