#pragma once

namespace game::PlayerData {

// The saves were replaced, as by those of another device: the player goes on from them, on the world map.
// What he had here isn't saved over them.
void ReloadFromSave();

// Nothing of the player stays on this device, also not what the game would save at its end. The player can
// only leave.
void DeleteFromDevice();
// What the running game still needed goes when it has ended; after a kill, before the next one reads
// anything.
void FinishDeletion();

} // namespace game::PlayerData
