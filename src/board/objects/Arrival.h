#pragma once

namespace game {

class DrawnObject;

// What it means to the player that an object came to the board.
namespace Arrival {
void CountForGoals(DrawnObject& object);
void Celebrate(DrawnObject& object); // points, bonuses, light and words

inline bool (*ShowsPoints)() = [] { return true; }; // a live event may count in another way
} // namespace Arrival

} // namespace game
