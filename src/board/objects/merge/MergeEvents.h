#pragma once

#include <string>

namespace game {

class DrawnObject;

namespace VGAnalyticsHelper {

// A merge that begins: so many objects, the leader among them.
void SendMergeEvent_OLD(const std::string& levelId, const DrawnObject& leader, int inputs);

// The same, but merges are many: they gather into one compact event for each level.
void SendMergeEvent(const std::string& levelId, const DrawnObject& leader, int inputs);
void TrySendCurrentMergeEventCollection();    // at a pause of the game
void UpdateConsolidatedEvents(float seconds); // each frame

} // namespace VGAnalyticsHelper
} // namespace game
