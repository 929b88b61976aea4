#pragma once

#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"

#include <string>

namespace game {

// How often each kind was harvested in an event's level: sent by the player, and by dragons alone.
struct SaveData_HarvestStats {
    engine::OrderedMap<std::string, int> HarvestOrdersUser, HarvestOrdersAuto;

    FIELDS_NAMED(SaveData_HarvestStats, (HarvestOrdersUser, "0"), (HarvestOrdersAuto, "1"))
};

} // namespace game
