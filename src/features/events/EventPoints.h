#pragma once

#include "engine/base/News.h"
#include "features/events/LiveEventDocument.h"
#include "presentation/effects/FXConfig.h"

namespace game {

class DrawnObject;

// The points of the live event that is played. They come from the objects that stand for them, or from what
// the player does, and bring the event's prizes.
class EventPoints {
public:
    struct Value {
        int points = 0;
        int multiplier = 1; // as it is told
        EventScoreType type = EventScoreType::None;
    };
    // What an action is worth in the current event.
    static Value GetActionRewardValue(GameActionTypeID action, const MatchObjectDefinition* target,
                                      int count);

    // Each frame. What was earned in the middle of a merge is counted after it, with the prizes that it
    // brings.
    static void Settle();
    static void Forget(); // those of a save that was replaced; the new one knows its own

    static bool IsTimedOut(); // the server that counts them doesn't answer
};

} // namespace game
