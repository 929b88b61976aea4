#include "levels/ends/LastStars.h"

#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/touch/InputManager.h"
#include "data/Globals.h"
#include "engine/base/Time.h"
#include "engine/object/Ref.h"
#include "engine/object/Routine.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/ends/LostChances.h"
#include "ui/popups/ModalGeneric2ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>
#include <optional>

namespace game {

static engine::Ref<Board> s_wonBoard;
static bool s_hasAsked = false; // there

// Taps don't put it off: who waits for the tally taps for it.
engine::Routine UntilPlayRests(float seconds) {
    const auto merges = [](const DrawnObject* object) { return object->State() == MatchStateID::Matching; };
    std::optional<engine::Vec2> pressedAt;
    for (float rested = 0; rested < seconds;) {
        co_await engine::NextFrame{};
        const engine::Vec2 finger = InputManager::MouseFingerPosition();
        if (!InputManager::MainActionDown()) {
            pressedAt.reset();
            rested += engine::Time::Delta();
        } else if (!pressedAt) {
            pressedAt = finger;
        }
        const bool isDragging = pressedAt && InputManager::IsDrag(*pressedAt, finger);
        if (isDragging || std::ranges::any_of(DrawnObject::All(), merges)) rested = 0;
    }
}

bool VictoryWaits() {
    const Level* level = Game::CurrentLevel();
    return s_wonBoard && level && level->State() == LevelStateID::Playing;
}

void AskWhetherToPlayOn() {
    s_hasAsked = true;
    const auto* winner = MatchObjectDefinition::Find(Game::CurrentLevel()->Data->LevelCompletion_PrefabName);
    PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
                           "Levels/StarsLeft_Title", "Levels/StarsLeft_Body", "Levels/StarsLeft_PlayOn",
                           "Levels/StarsLeft_Finish", {}, [] { Game::Instance()->LevelCompleted(); }, {},
                           true, true, winner)
                           ->SetLook(AnswerLook::Free),
                       PopupAdditionMode::STACK);
}

// After a look at the gate, which may have been the last star itself.
static engine::Routine AskSoon(const Level& level) {
    co_await UntilPlayRests(2);
    if (!s_hasAsked && VictoryWaits() && CanEarnMoreStars(level)) AskWhetherToPlayOn();
}

void WinOrPlayOn() {
    if (VictoryWaits()) return;
    const Level& level = *Game::CurrentLevel();
    const bool countsTime = level.Data->IsChallenge, isFirst = level.ID == Globals::k_firstLevelID;
    if (countsTime || isFirst || !CanEarnMoreStars(level)) return Game::Instance()->LevelCompleted();
    s_wonBoard = Board::Instance();
    s_hasAsked = false;
    s_wonBoard->StartRoutine(AskSoon(level));
}

bool AsksWhetherToEnd(DrawnObject& tapped) {
    if (!VictoryWaits() ||
        tapped.Definition->PrefabName != Game::CurrentLevel()->Data->LevelCompletion_PrefabName)
        return false;
    tapped.Deselect(); // or the next tap would only do that
    AskWhetherToPlayOn();
    return true;
}

bool CelebratesBeforeLeaving() {
    if (!VictoryWaits()) return false;
    Game::Instance()->LevelCompleted();
    return true;
}

} // namespace game
