#pragma once

namespace game {

// The map of the dragon missions.
class DragonMissionsWorldMapManager {
public:
    static inline bool IsOpen = false;
};

} // namespace game
