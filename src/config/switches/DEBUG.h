#pragma once

namespace game {

// Switches for developers; the debug panels change them while the game runs.
struct DEBUG {
    static inline bool CheckForMissingOrDupedKeys = false;
    static inline bool PrintDebugLogMessages = true;
    static inline bool PrintLootTables = false;
    static inline bool PrintCurrencyCapUpdates = false;
    static inline bool PrintSaveLoadMessages = false;
    static inline bool PrintClickedObjects = false;
    static inline bool DisableMatching = false;
    static inline bool EnemiesOff = false; // no zomblins come
};

} // namespace game
