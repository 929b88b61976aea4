/*
 * Declares how analytics names the room at a place in the dragon homes and reports a change of
 * mood points.
 */
#pragma once

#include "engine/base/Math.h"

#include <optional>
#include <string>

namespace game::VGAnalyticsHelper {

std::optional<std::string> GetDragonHomesZone(engine::Vec2 place); // "room2"; none off the board
void SendMoodPointsChange(const std::string& source, const std::string& itemId,
                          const std::string& previousRoom, const std::string& currentRoom);

} // namespace game::VGAnalyticsHelper
