#pragma once

namespace game {

struct SaveData_BeaconLevelProgress;

// Players who knew the event beacon before it had levels don't begin at the lowest. Each way happens once.
namespace BeaconMigration {

void Run(SaveData_BeaconLevelProgress& eventBeacon);

// By what an older test of the beacon had reached.
int GetMigratedBeaconLevel(int dragonPower, int missionsCompleted);

} // namespace BeaconMigration
} // namespace game
