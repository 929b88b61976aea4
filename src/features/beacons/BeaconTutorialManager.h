#pragma once

#include "engine/object/Routine.h"
#include "features/beacons/FeatureBeaconType.h"

namespace game {

// Shows the player three things that are new at the event beacon: its missions, the first gift, the first
// level. Until the player has done each, an arrow stands over the beacon. Routines run on the beacon.
class BeaconTutorialManager {
public:
    ENUM_IN_CLASS(Step, int, Intro = 0, Reward, Upgrade)

    static engine::Routine PlayBeaconIntroTutorial(FeatureBeaconType type);
    static engine::Routine WaitForRewardTutorial(FeatureBeaconType type);
    static engine::Routine WaitForUpgradeTutorial(FeatureBeaconType type);

    static void SetFinished(Step step, FeatureBeaconType type);
    static bool IsFinished(Step step);
    static bool IsPending(Step step); // begun, but not done
    static void UpdateBeaconArrow(FeatureBeaconType type);
};

} // namespace game
