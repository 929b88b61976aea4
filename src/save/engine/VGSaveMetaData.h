#pragma once

#include "engine/base/DateTime.h"
#include "engine/base/Fields.h"

#include <string>

namespace game {

// Goes to the cloud with each copy of the saves, so that the player can tell copies apart.
struct VGSaveMetaData {
    engine::DateTime date; // local
    int stars = 0, dragonPower = 0, moodPoints = 0;
    std::string appVersion, friendTag, nakamaId;

    FIELDS(VGSaveMetaData, date, stars, dragonPower, moodPoints, appVersion, friendTag, nakamaId)
};

} // namespace game
