#pragma once

#include <memory>

namespace game {

class BaseShopItemData;

// Buys something for the game's own money: what was paid and what was bought are stored in one step. Gems are
// asked for first; while that question is shown, the shop's window and its cells are gone.
void TryPurchase(const std::shared_ptr<BaseShopItemData>& item);

} // namespace game
