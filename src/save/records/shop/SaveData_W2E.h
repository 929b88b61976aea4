#pragma once

#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"
#include "save/records/shop/W2EFeature.h"

#include <cstdint>

namespace game {

struct SaveData_W2E_FeatureState {
    std::int64_t FirstWatchTime = 0, LastWatchTime = 0;
    int ActiveWatchCount = 0;

    FIELDS_NAMED(SaveData_W2E_FeatureState, (FirstWatchTime, "0"), (LastWatchTime, "1"),
                 (ActiveWatchCount, "2"))
};

// Videos watched in place of gems.
struct SaveData_W2E {
    engine::OrderedMap<W2EFeature, SaveData_W2E_FeatureState> FeatureStates;

    FIELDS_NAMED(SaveData_W2E, (FeatureStates, "0"))
};

} // namespace game
