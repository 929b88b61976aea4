#pragma once

#include "engine/base/Math.h"

#include <optional>
#include <string>

namespace game::VGAnalyticsHelper {

std::optional<std::string> GetDragonHomesZone(engine::Vec2 place); // "room2"; none off the board
std::string GetDragonHomesLevelZone(engine::Vec2 place);           // "House_room2"
void SendMoodPointsChange(const std::string& source, const std::string& itemId,
                          const std::string& previousRoom, const std::string& currentRoom);
void SendMoodPointsGain(const std::string& source, const std::string& itemsMerged);

} // namespace game::VGAnalyticsHelper
