#pragma once

#include "save/records/shop/SaveData_FlyByShops.h"

#include <optional>

namespace game {

// Offers that come flying over the board.
class FlyByShopsManager {
public:
    struct MiscData {
        // Makes the offers' price of eggs that get dearer for good out of the shop's price.
        float ShopCostMultiplierPermaIncreaseItems = 0;
    };
    static inline std::optional<MiscData> TuningMisc; // none until Init has read it
    static inline SaveData_FlyByShops SaveData;

    static void Init();
};

} // namespace game
