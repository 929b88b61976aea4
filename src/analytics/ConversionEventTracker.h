#pragma once

namespace game {

// How often this installation played levels and what it paid, told as thresholds that were reached.
class ConversionEventTracker {
public:
    static void OnLevelStart();
    static void OnRevenue(float amount); // in the unit of the pack table
};

} // namespace game
