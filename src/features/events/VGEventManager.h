#pragma once

#include <memory>

namespace game {

// What the server says of a live event.
struct VGEventDefinition {
    bool nerfSellValues = false;  // in its level everything sells for 1
    bool hideMergePoints = false; // merges there don't show their points
};

class VGEventManager {
public:
    static inline std::shared_ptr<const VGEventDefinition> eventDefinition; // null: there is none now

    // In its own level, while it is live. There is an event definition then.
    static bool IsPlayerInEventLevelAndEventIsPlayable();
};

} // namespace game
