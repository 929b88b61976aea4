#include "engine/base/Log.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/challenge/ChallengeExitDefinition.h"
#include "levels/challenge/VGChallengeLevelController.h"
#include "ui/popups/PopupFactory.h"

// The popups of levels that are played against the clock.
namespace game {

void PopupFactory::ShowChallengeExitOptions() {
    PopupManager::Show(std::make_shared<ChallengeExitDefinition>(
                           [] { PopupFactory::OpenShop("challenge"); }, ShowBuyTimePopup,
                           [] { PopupManager::Show("ModalDialog_LevelOptions", PopupAdditionMode::STACK); }),
                       PopupAdditionMode::STACK);
    PopupManager::RemoveFromQueue("ModalChallengeCountdown");
    if (VGChallengeLevelController::Exists()) VGChallengeLevelController::Instance()->TellFunnel("stuck");
}

void PopupFactory::ShowBuyTimePopup() {
    if (!Game::InAChallengeArea() || !VGChallengeLevelController::Exists()) {
        engine::Log::Error("Tried to show 'ModalBuyTime' while not in a challenge level!");
        return;
    }
    VGChallengeLevelController* challenge = VGChallengeLevelController::Instance();
    PopupManager::Show(ModalDialogDefinition::Create("ModalBuyTime")
                           ->SetCallbacks({challenge, &VGChallengeLevelController::OnExtraTimePurchased},
                                          {challenge, &VGChallengeLevelController::OnExtraTimeCancelled})
                           ->SetExternalTapClose(false),
                       PopupAdditionMode::STACK);
    challenge->TellFunnel("add_time");
}

} // namespace game
