#pragma once

namespace engine {
class Object;
}

namespace game {

// The same small feast for every prize: its cell squashes and springs, and bits fly out. "Taken" shows at its
// end, if it is.
void PlayMilestoneBurst(engine::Object& rewardCell, bool isTaken = true);

} // namespace game
