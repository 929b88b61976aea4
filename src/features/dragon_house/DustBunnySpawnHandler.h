#pragma once

#include <cstdint>

namespace game {

class DrawnObject;

// Dust bunnies hide in objects of the dragon house, sometimes of the camp, and leave dragon dust.
class DustBunnySpawnHandler {
public:
    static int GetVisibleBunniesCount();
    static int GetSecondsUntilNextSpawn();

    static bool HasBunnies(std::uint64_t guid);
    static bool DoesReleaseBunnyOnTap(const DrawnObject& object); // true: the tap let them out
};

} // namespace game
