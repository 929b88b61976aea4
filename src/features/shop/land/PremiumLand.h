#pragma once

#include "features/shop/gems/PackKind.h"

#include <vector>

namespace game {

// Camp land that is bought for money: three pieces, numbered from 1.
namespace PremiumLand {

// For goods that hold land: what the player has already is left out.
PackContents ContentsOf(const std::vector<int>& lands);
void OpenBought(); // the fog over it, when the player is in the camp

} // namespace PremiumLand
} // namespace game
