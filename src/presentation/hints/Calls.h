#pragma once

// In the camp much could ask for the player. One thing at a time does, and the guide comes first.
namespace game::Calls {

// The player is guided, and his camp has earned fewer stars than that.
bool IsCampBelow(int stars);
// What the camp's first goal asks for. Other goals may be reached before it.
bool IsFirstDragonToCome();
// A tip is open, the sign that it spoke of waits for a tap, or the first eggs do for the hand.
bool IsGuideLeading();
// Also where an arrow points at something: in a new camp another one would be too much.
bool IsTaken();

} // namespace game::Calls
