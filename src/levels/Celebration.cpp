#include "levels/Celebration.h"

#include "board/grid/Board.h"
#include "engine/object/Routine.h"
#include "game/Game.h"
#include "levels/InLevel_UIEventHandler.h"
#include "levels/ends/Component_VictoryPopup.h"
#include "presentation/VGCinematicController.h"
#include "texts/Localization.h"
#include "ui/popups/PopupFactory.h"

namespace game {

static bool IsFreeToLook() {
    return !Game::IsSimulationPaused() && !VGCinematicController::IsInCinematic() &&
           !Component_VictoryPopup::IsAnyShowing() && !InLevel_UIEventHandler::IsBannerShown();
}

static engine::Routine ShowBannerWhenFree(std::string term, Action then) {
    const engine::Until isFree{IsFreeToLook};
    do {
        co_await isFree;
        co_await engine::Seconds{1};
    } while (!IsFreeToLook());
    PopupFactory::ShowVictoryAnimation(Localization::Translate(term), then);
}

void Celebrate(const std::string& term, Action then) {
    if (Board* board = Board::Instance()) board->StartRoutine(ShowBannerWhenFree(term, std::move(then)));
}

} // namespace game
