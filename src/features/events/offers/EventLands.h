#pragma once

#include <string>

namespace game {

// The lands of past events are closed. What the player bought for them, and didn't use there, comes to the
// camp.
namespace EventLands {

void BringPurchasesHome(); // from all that are closed

// Its purchases come home, and the land is forgotten. Nothing while the player is there.
void Close(const std::string& levelID);
bool IsPlayerIn(const std::string& levelID);

} // namespace EventLands
} // namespace game
