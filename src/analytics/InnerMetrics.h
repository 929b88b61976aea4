#pragma once

namespace game {

// What the player has done over all sessions, for the maker's statistics.
struct InnerMetrics {
    static inline int GemsSpent = 0;
    static inline int GemsPurchased = 0; // for real money
    static inline bool MetricsOn = true; // the player allows analytics
};

} // namespace game
