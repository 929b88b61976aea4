#pragma once

namespace game {

// Opens the shop where gems are bought, whichever the player has; says so when purchases are switched off.
void OpenPremiumShop(bool fromCannotAfford = false);

} // namespace game
