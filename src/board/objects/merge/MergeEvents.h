#pragma once

#include <string>

namespace game {

class DrawnObject;

namespace VGAnalyticsHelper {

bool IsWorthTelling(const DrawnObject& object); // common things may be left out
std::string ZoneOf(const DrawnObject& object);  // the level, or the room where it is

// A merge that begins: so many objects, the leader among them.
void SendMergeEvent_OLD(const std::string& levelId, const DrawnObject& leader, int inputs);
void SendUseEvent_OLD(const std::string& levelId, const DrawnObject& object); // a tap that did something

// The same, but they are many: those of one level gather into one compact event.
void SendMergeEvent(const std::string& levelId, const DrawnObject& leader, int inputs);
void SendUseEvent(const std::string& levelId, const DrawnObject& object);
void TrySendCurrentMergeEventCollection();    // at a pause of the game: what has gathered, uses too
void UpdateConsolidatedEvents(float seconds); // each frame

} // namespace VGAnalyticsHelper
} // namespace game
