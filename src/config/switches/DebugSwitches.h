#pragma once

#include "config/switches/DEBUG.h"

namespace game {

// All switches for developers. Those of DEBUG stand by themselves because half of the game includes them.
struct DebugSwitches : DEBUG {
    // What is written to the log.
    static inline bool PrintInput = false; // each zoom
    static inline bool PrintObjectDestruction = false;
    static inline bool PrintObjectCreationTimes = false; // of a map's objects
    static inline bool PrintHarvestableCount = false;
    static inline bool PrintSharedDeadMaterialCounts = false; // how many different looks dead things have
    static inline bool PrintMatchChains = false;
    static inline bool LogRecipes = false;
    static inline bool PrintNoMatchRecipeWarning = false;
    static inline bool PrintGoalsOnLoad = false;
    static inline bool PrintBackButtonStack = false; // the way that the player came

    // Of each board object, in each frame.
    static inline bool CheckErrors_ThisIsASlowOperation = false;

    // Rules that don't hold.
    static inline bool Cheat_AllAutonomyOn = true; // off: dragons do only what the player says
    static inline bool ForceAllMonstersToRelax = false;
    static inline bool ForceAllMonstersToSleep = false;
    static inline bool Tips_AllowRepeats = false;
    static inline bool UnlockAllLevels = false;
    static inline bool CameraBoundsUnlocked = false;
    static inline bool BypassAdTimeouts = false; // shows the offer of an egg for a video

    // Without an effect here.
    static inline bool SkipApplicationPauseEventInEditor = false;
    static inline bool PrintMouseCoords = false;
    static inline bool PrintObjectCreation = false;
    static inline bool AllowCrashIntoDataLoading = false;
    static inline bool CameraDebugCoordsEnabled = false;
    static inline bool CameraDebugStateEnabled = false;
};

} // namespace game
