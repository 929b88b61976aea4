#pragma once

#include "features/beacons/BeaconExperiments.h"

#include <functional>
#include <memory>

namespace game {

using BeaconPtr = std::shared_ptr<const FeatureBeaconExperiment>;

// The beacons that there are now. Each feature that has one adds its source, which gives none while the
// feature is off:
//
//   static const BeaconSource s_isleBeacon([] { return IsOn() ? std::vector{k_isle->Beacon} : Beacons(); });
class BeaconData {
public:
    static const std::vector<BeaconPtr>& All();  // in the order of their sources
    static BeaconPtr Of(FeatureBeaconType type); // null when there is none
    static int PowerFor(FeatureBeaconType type); // that opens it; 0 when there is none
    static void SourceChanged();                 // what a source says is asked anew
};

class BeaconSource {
public:
    using Read = std::function<std::vector<FeatureBeaconExperiment>()>;
    explicit BeaconSource(Read read);
};

} // namespace game
