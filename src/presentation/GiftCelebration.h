#pragma once

namespace game {

class DrawnObject;

// The camera goes to something large that has just come to the board, and fireworks greet it.
void CelebrateGift(DrawnObject& gift);

} // namespace game
