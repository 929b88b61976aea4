#pragma once

#include "engine/base/DateTime.h"
#include "features/social/api/VGNakamaCompetitionApi.h"
#include "features/social/dens/chest/DenChestConfigManager.h"

namespace game {

// One chest of the den, from its first day to what the player takes from it.
class DenChestEventManager {
public:
    static void Update(); // each frame
    static void OnConfigLoaded();

    static bool IsDenChestEventOnGoing();
    static engine::TimeSpan TimeLeft(); // until it ends, or none
    static bool DidDenCompleteEvent();  // nothing is left to fill

    // How it ended for the den. The player gets his chest once, however often he hears of it. False: ask
    // again.
    static bool CalculateClaimableChest(const VGNakamaCompetitionApi::DenChestEndNotificationMetadata& end);
};

} // namespace game
