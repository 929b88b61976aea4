#pragma once

namespace game {

class MapData;
struct SaveData_Level;

// Camps that were saved before there was land for sale lie on a lower map. The new rows are the lowest ones,
// so all that was saved moves up. Other saves stay as they are.
void MigrateCampForPremiumLand(SaveData_Level& camp, const MapData& map);

} // namespace game
