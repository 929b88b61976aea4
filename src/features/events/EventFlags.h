#pragma once

#include "features/events/LiveEventDocument.h"

namespace game {

// What the player's file remembers of live events besides their records.
class EventFlags {
public:
    static bool IsUnlocked(VGEventType type);
    static void Unlock(VGEventType type);

    // Small events belong to a test. A camp that was brought from another device goes on as it was there.
    static bool AreQuickEventsOn();
    static void TellOfTest(); // once, as soon as the player is in one

    // Records whose last popup was seen go, with the land of their levels.
    static void ForgetPastEvents();
};

} // namespace game
