/*
 * Stops the game's time for some real seconds and then lets it run again, unless a condition
 * forbids it.
 */
#include "presentation/HoldStill.h"

#include "board/touch/MasterObjectMover.h"
#include "engine/base/Time.h"
#include "engine/object/Routine.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"

namespace game {

using namespace engine;

static double s_nextHold = 0;

static Routine StandStill(float seconds) {
    Time::SetScale(0);
    // Counted in real time: at scale 0 the game's own time stands, and a wait on it would not end.
    co_await RealSeconds{seconds};
    Time::SetScale(1);
}

void HoldStill(float seconds) {
    constexpr double k_secondsApart = 2;
    const Level* level = Game::CurrentLevel();
    // Only from scale 1, since StandStill puts back 1 and not what it found.
    if (Time::RealNow() < s_nextHold || Time::Scale() != 1 || MasterObjectMover::IsDraggingObject() ||
        (level && level->Data->IsChallenge))
        return;
    s_nextHold = Time::RealNow() + k_secondsApart;
    Routines::StartPersistent(StandStill(seconds), "HoldStill");
}

} // namespace game
