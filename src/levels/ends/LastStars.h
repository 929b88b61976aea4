#pragma once

#include "engine/object/Routine.h"

namespace game {

class DrawnObject;

// What wins the level is awake: it ends. Where more stars can be earned the player may play on; then it ends
// with the last of them, or when he taps what won it.
void WinOrPlayOn();
bool VictoryWaits();                        // here, until then
bool AsksWhetherToEnd(DrawnObject& tapped); // true when it is what won the level
void AskWhetherToPlayOn();
bool CelebratesBeforeLeaving(); // true when a victory waited: its feast begins, and leads to the world map

// Who still merges isn't torn away: it waits until his hand and all that it set going rest so long.
engine::Routine UntilPlayRests(float seconds);

} // namespace game
