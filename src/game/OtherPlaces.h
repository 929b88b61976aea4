#pragma once

#include "game/Game.h"

#include <functional>

namespace game {

// A place that a feature builds itself: a friend's camp, the map of the dragons' missions.
struct OtherPlace {
    GameStateID loading, shown;
    std::string scene, loadingText;
    std::function<void()> open; // builds it, once its scene is there
};

// Leaves where the player is, which is saved. False, and he stays, while another change is under way or when
// he has just won there.
bool EnterOtherPlace(OtherPlace place);

// The routine that leads from place to place. Whoever stops it leads the player on.
inline constexpr char k_changeOfPlace[] = "change of place";

void TellOfLeaving(); // the statistics, of the level or camp in which the player still is

} // namespace game
