#pragma once

#include "engine/base/Enum.h"

#include <string_view>

namespace game {

// What a beacon in the camp stands for. The numbers are saved.
ENUM(FeatureBeaconType, int, None = -1, GrindingEvent = 0, Season, CampEvent, DragonHouse, DragonMissions,
     CloudIsle)

// By the name of its kind; None for anything else.
FeatureBeaconType FeatureBeaconTypeFromPrefab(std::string_view prefabName);

} // namespace game
