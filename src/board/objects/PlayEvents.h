#pragma once

#include <string>

namespace game {

class DrawnObject;

// What players do all the time: merge and tap.
namespace VGAnalyticsHelper {

// A merge that begins: so many objects, the leader among them.
void SendMergeEvent_OLD(const std::string& levelId, const DrawnObject& leader, int inputs);
void SendUseEvent_OLD(const std::string& levelId, const DrawnObject& tapped);

// The same, gathered into one compact event for each level.
void SendMergeEvent(const std::string& levelId, const DrawnObject& leader, int inputs);
void SendUseEvent(const std::string& levelId, const DrawnObject& tapped);
void TrySendCurrentMergeEventCollection(); // at a pause of the game
void TrySendCurrentUseEventCollection();
void UpdateConsolidatedEvents(float seconds); // each frame

// The level, or a part of it that counts for itself.
std::string ZoneOf(const DrawnObject& object);

} // namespace VGAnalyticsHelper
} // namespace game
