#pragma once

namespace game {

// Opens the shop where gems are bought, whichever the player has; says so when purchases are switched off.
void OpenPremiumShop(bool fromCannotAfford = false);

// The dragon house sells them in its own shop.
inline void (*OpenGemsOfDragonHouse)(bool fromCannotAfford) = [](bool) {};

} // namespace game
