#pragma once

#include "features/beacons/BeaconExperiments.h"

#include <string>
#include <vector>

namespace game {

// How many merges the things of each class may need at most. Harder ones are never asked for.
struct CloudIsleDifficultyTiers {
    int VeryEasy = 2, Easy = 5, Medium = 10, Hard = 20, VeryHard = 40;
    FIELDS(CloudIsleDifficultyTiers, VeryEasy, Easy, Medium, Hard, VeryHard)
};

struct CloudIsleBucketExperimentData {
    std::string BucketId;
    int MaxCampScore = 0; // in place of the table's, unless it is 0
    FIELDS(CloudIsleBucketExperimentData, BucketId, MaxCampScore)
};

struct CloudIsleExperimentData {
    bool Active = false;
    int UnlockDP = 15;         // dragon power
    bool ResetEnabled = false; // another isle can be bought when all locks are open
    int ResetGemCost = 55, ResetLimit = 1;
    FeatureBeaconExperiment BeaconConfig;
    CloudIsleDifficultyTiers DifficultyTiers;
    ReadableEntries<CloudIsleBucketExperimentData> BucketOverrideData;
    FIELDS(CloudIsleExperimentData, Active, UnlockDP, ResetEnabled, ResetGemCost, ResetLimit, BeaconConfig,
           DifficultyTiers, BucketOverrideData)
};
inline ExperimentData<CloudIsleExperimentData> k_cloudIsleExperiment("hc_cloud_isle");

} // namespace game
