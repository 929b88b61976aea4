#pragma once

namespace game {

// The game stands for a blink, so that a blow sinks in. Never while the player drags something or races
// against the clock, and not twice in a row.
void HoldStill(float seconds);

} // namespace game
