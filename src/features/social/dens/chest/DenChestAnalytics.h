#pragma once

#include "engine/base/Enum.h"

#include <string>
#include <vector>

namespace game {

class DrawnObject;

// Named as they are told.
ENUM(DenChestFunnelEventType, int, Claim = 0, Eligible, Progress, Receive)

// What the analytics hear of the den's chest.
namespace DenChestAnalytics {

void SendFunnel(DenChestFunnelEventType type, int chestLevel = 0);
void SendProgress(int points, const DrawnObject& dragon);
void SendEndNotification(const std::string& source); // "socket" or "friend_service": who brought the results
void SendRewards(const std::string& chestKind, bool isPremium, const std::vector<std::string>& rewards);

} // namespace DenChestAnalytics
} // namespace game
