#pragma once

namespace game {

// Asks for the offers that the server makes to this player.
class VGCRMOfferHelper {
public:
    static void OnDragonPowerChanged(int previous, int current);
};

} // namespace game
