#pragma once

namespace game {

// Plays the open level by itself, to test and to balance it. It drags and taps as a player does, one thing
// after another, and knows nothing that he couldn't see.
class AutoMergeUtility {
public:
    static void AutoPlayLevel(); // until the level ends
    static void StopAutoPlay();
    static bool IsPlaying();
    static float SecondsWithoutAction(); // how long it hasn't known what to do

    static inline bool AutoPlayLogging = false; // tells the log what it does
};

} // namespace game
