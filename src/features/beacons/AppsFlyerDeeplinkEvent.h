#pragma once

#include <string>

namespace game {

// A link from outside may name a beacon in the camp. The game then begins there, and the beacon opens as if
// the player had tapped it.
class AppsFlyerDeeplinkEvent {
public:
    static void OnPayloadReceived(const std::string& deepLinkValue);
    static std::string Load(std::string levelID); // where the game begins, in place of that level
    static void OnEnterCamp();                    // before the beacons are placed
};

} // namespace game
