#pragma once

#include "engine/base/Enum.h"

namespace game {

// The layers of a level map, by the names they have in the file.
ENUM(MapTileLayerID, int, Ground = 0, Death, Entities, Fog, Keys, Zones)

} // namespace game
