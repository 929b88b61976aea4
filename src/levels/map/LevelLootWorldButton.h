#pragma once

#include "engine/base/Math.h"

#include <string>

namespace game {

// What the player has just been given on the world map flies from there to the button that counts the gifts
// waiting in his camp.
void ShowWayToCamp(const std::string& kind, engine::Vec3 from);

} // namespace game
