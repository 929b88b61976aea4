/*
 * Raises the saved level of the event beacon for players who had it earlier. Run tries two ways in
 * turn: first by old test group, camp power and missions done, then by a default level from the
 * beacon's data. Each way has its own flag in BeaconMissionManager::Saved, and once both are set
 * Run returns at once. The order matters, as the second way only touches a level still below 1.
 */
#include "features/beacons/BeaconMigration.h"

#include "board/objects/DrawnObjectLists.h"
#include "features/beacons/BeaconHooks.h"
#include "features/beacons/BeaconMissionManager.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_Assignment.h"

#include <algorithm>

namespace game {

// The first bound above the value says how far it is.
template <std::size_t N> static int StepOf(int value, const int (&bounds)[N]) {
    // Searching from the second bound on keeps the result at 0 or more, even for a value below the
    // first bound. For 10 missions the first bound above is 13 at index 4, so the step is 3.
    return int(std::upper_bound(bounds + 1, bounds + N, value) - bounds) - 1;
}

int BeaconMigration::GetMigratedBeaconLevel(int dragonPower, int missionsCompleted) {
    static constexpr int k_missions[] = {0, 1, 3, 8, 13, 21, 29, 39, 49, 64, 84, 109, 134, 164, 199, 239};
    static constexpr int k_dragonPower[] = {100,   210,   450,   1000,  2000,  4000,  7000,   11000,
                                            16000, 22000, 30000, 40000, 55000, 75000, 100000, 140000};
    // The weaker of the two steps decides. 25 missions reach step 5, but a power of 1500 only step
    // 3, so the level is 3.
    return std::clamp(std::min(StepOf(missionsCompleted, k_missions), StepOf(dragonPower, k_dragonPower)), 2,
                      9);
}

static bool WasInOldTest() {
    const auto assignments = VGSaveLoad::Load<SaveData_Assignment>();
    const std::string* variant = assignments ? assignments->GetEntry("hc_basic_camp.test") : nullptr;
    return variant && (*variant == "Variant_1" || *variant == "Variant_2" || *variant == "Variant_3");
}

static void MigrateFromOldTest(const FeatureBeaconExperiment& beacon,
                               SaveData_BeaconLevelProgress& progress) {
    bool& isDone = BeaconMissionManager::Saved.DidMigrateGrindingEventV4FromV3;
    if (isDone || !beacon.MigrateIfV3) return;
    // Set before the checks below, so a player who fails them now isn't tried again later.
    isDone = true;
    constexpr int k_leastPower = 100;
    const int power = DrawnObjectLists::GetCampDragonPower();
    if (power < k_leastPower || !WasInOldTest()) return;
    progress.Level = BeaconMigration::GetMigratedBeaconLevel(power, progress.MissionProgress);
    progress.MissionProgressInLevel = 0;
}

static void MigrateToDefaultLevel(const FeatureBeaconExperiment& beacon,
                                  SaveData_BeaconLevelProgress& progress) {
    bool& isDone = BeaconMissionManager::Saved.DidMigrateGrindingEventV4FromControl;
    if (isDone) return;
    if (progress.Level < 1) {
        // Leaves the flag unset, so a later call tries again once the missions are there.
        if (k_basicCampExperiment->BeaconMissions.empty()) return; // not known yet
        if (beacon.MigrateIfControl && beacon.DefaultMigrationLevel > 0 && BeaconHooks::WereEventsOpen())
            progress.Level = beacon.DefaultMigrationLevel;
    }
    isDone = true;
}

void BeaconMigration::Run(SaveData_BeaconLevelProgress& eventBeacon) {
    const SaveData_BeaconMissionProgress& saved = BeaconMissionManager::Saved;
    if (saved.DidMigrateGrindingEventV4FromV3 && saved.DidMigrateGrindingEventV4FromControl) return;
    const BeaconPtr beacon = BeaconData::Of(FeatureBeaconType::GrindingEvent);
    if (!beacon) return;
    MigrateFromOldTest(*beacon, eventBeacon);
    MigrateToDefaultLevel(*beacon, eventBeacon);
}

} // namespace game
