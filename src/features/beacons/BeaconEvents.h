#pragma once

#include "features/beacons/FeatureBeaconType.h"

#include <string>

namespace game {

// What the analytics hear of beacons.
namespace BeaconEvents {

// "unlocked", "click", "locked", "inactive" or "upgrade", which also tells the reward.
void SendFunnelEvent(FeatureBeaconType type, const std::string& step, const std::string& reward = {});
// "receive", "progress", "skip" and "completed", of the beacon's mission.
void SendMissionEvent(FeatureBeaconType type, const std::string& step, int gems = 0);

} // namespace BeaconEvents
} // namespace game
