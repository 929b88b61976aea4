#pragma once

#include "levels/data/LevelData.h"

#include <string>
#include <vector>

namespace game {

class MapData;

// The levels by their kind, for developers.
namespace VGLevelDBService {

using Levels = std::vector<const LevelData*>; // in the order of the table
Levels GetAllLevels();
Levels GetWorldMapLevels(); // that a way leads to
Levels GetNonWorldMapLevels();
Levels GetEventLevels();
Levels GetTestLevels();
Levels GetHomeLevels(); // of the dragon house

} // namespace VGLevelDBService

// Tiles on which nothing stands that could be healed free: a map should have none.
namespace EventLevelReportManager {

int CountEmptyCells(const LevelData& level, const MapData& map); // and logs each

} // namespace EventLevelReportManager
} // namespace game
