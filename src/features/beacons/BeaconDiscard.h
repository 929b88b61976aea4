#pragma once

#include "features/beacons/FeatureBeaconType.h"

namespace game {

// A mission that the player doesn't like may go for nothing, once in twelve hours. Three hours later another
// one comes, or at once for gems or a video.
class BeaconDiscard {
public:
    static int SecondsUntilAvailable(); // 0: now
    static void Choose();

    static bool IsWaiting();
    static int SecondsLeft(); // until the new mission
    static void Settle();     // once the time is over, the old one goes

    static int HurryPrice(); // gems; less from minute to minute
    static bool HurryForGems();
    static void HurryForVideo();
    static bool CanHurryForVideo();
};

} // namespace game
