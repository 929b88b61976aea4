#pragma once

namespace game {

// What a developer switched stays so at the next start: some of it counts only while the game loads.
void RestoreDebugSwitches();

} // namespace game
