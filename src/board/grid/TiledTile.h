#pragma once

#include "levels/fog/FogGroupID.h"

#include <string>

namespace game {

// One tile of a tile set: what a square of a level map stands for.
struct TiledTile {
    int ID = -1;        // in its tile set
    std::string Prefab; // template of the ground, or the object that stands there
    int DeadLevelValue = 0;
    FogGroupID FogGroup = FogGroupID::NONE;
    int ZoneIndex = 0;
    bool IsDecor = false;
    bool IsFiller = false; // covered by the large object of another square
    bool IsStartingCameraLocation = false;

    // Decoration of the dragon house has its own templates for each level.
    std::string PrefabName(const std::string& levelName) const;
};

} // namespace game
