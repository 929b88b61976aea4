#pragma once

#include <string>
#include <vector>

namespace game {

class DrawnObject;

// What comes out of chests and bubbles.
namespace VGAnalyticsHelper {

void SendBubbleCreateFunnelEvent(DrawnObject& orb);
// A tap that gave these kinds of objects. Something is left when the board was full.
void SendLootDropEvents(DrawnObject& tapped, const std::vector<std::string>& kinds, bool hasRemainingLoot);

} // namespace VGAnalyticsHelper
} // namespace game
