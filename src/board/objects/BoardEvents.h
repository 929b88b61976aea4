#pragma once

#include <string>

namespace game {

class DrawnObject;

// What happens to single objects of the board.
namespace VGAnalyticsHelper {

void SendDiscoverEvent(const std::string& levelId, const DrawnObject& object);    // the first of its kind
void SendDestroyItemEvent(const std::string& levelId, const DrawnObject& object); // sold or thrown away
// "get", "unlock", "sell" or "destroy".
void SendChestEvent(const std::string& type, const std::string& levelId, const DrawnObject& chest);

} // namespace VGAnalyticsHelper
} // namespace game
