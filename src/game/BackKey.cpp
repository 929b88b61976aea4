// What the back key does, wherever the player is.
#include "board/touch/MasterObjectMover.h"
#include "engine/app/App.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/ends/AndroidBackPathItem.h"
#include "levels/map/WorldMapManager.h"
#include "presentation/VGCinematicController.h"
#include "ui/popups/CloseWithBackButton.h"
#include "ui/popups/ModalDialogCounter.h"
#include "ui/popups/ModalGeneric2ButtonDefinition.h"
#include "ui/popups/PopupFactory.h"
#include "ui/popups/PopupManager.h"

namespace game {

static void ConfirmQuitting() {
    PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
                           "Script/Android_BackExitConfirm_Header", "Script/Android_BackExitConfirm_Body",
                           "Script/Button_Exit", true, engine::App::Quit),
                       PopupAdditionMode::STACK);
}

void Game::AnswerBackKey() {
    if (!AndroidBackButtonOrESCPressed()) return;
    AndroidBackPathItem::TryPrintDebugBackButtonStack();
    GoBack();
}

void Game::GoBack() {
    if (ModalDialogCounter::AreAnyPopupsShowing() || CloseWithBackButton::WasUsedInThisFrame()) return;
    if (PopupManager::CurrentDefinition()) return; // it has just gone, and the next one comes in this frame
    if (InWorld()) {
        if (!WorldMapManager::Instance()->TryCloseLevelInfo()) ConfirmQuitting();
        return;
    }
    if (GameState() == GameStateID::InFriendCamp || GameState() == GameStateID::InDragonMissionsWorldMap)
        return Request_LoadHome();
    const Level* level = CurrentLevel();
    if (!level || level->State() != LevelStateID::Playing) return; // a feast isn't left by mistake
    if (VGCinematicController::IsInCinematic()) return;            // nor is what the camera shows
    if (MasterObjectMover::Instance().ActiveObject())              // with the card about it
        return MasterObjectMover::Instance().DeselectActiveObject();
    if (InHomeCampArea())
        Request_LoadWorldMap();
    else if (InAChallengeArea())
        PopupFactory::ShowChallengeExitOptions();
    else
        PopupFactory::ShowLevelExitOptions();
}

} // namespace game
