#pragma once

namespace game {

// The way into the shops.
class UberShop {
public:
    static void RefreshShop(); // counts anew what the player can buy; the shop's button shows it
};

} // namespace game
