#pragma once

#include "engine/base/Enum.h"

#include <string>

namespace game {

class BaseShopItemData;
class MatchObjectDefinition;

ENUM(ZazoShopType, int, Visible = 0, Purchase, FreeReward, CompletePaidItems, CompleteAllItems,
     RevealFreeItem)

// What the statistics hear of things that are sold for the game's own money.
namespace ShopEvents {

// Steps are "storeOpen", "storeClose", "itemClicked", "success" and "fail".
void SendStoreFunnelEvent(const std::string& storeType, const std::string& step,
                          const MatchObjectDefinition* kind = nullptr, const std::string& location = {});
void SendZazoShopEvent(ZazoShopType type, const BaseShopItemData* bought = nullptr);
void SendBoutiqueEvent(const std::string& source); // where the player came from

} // namespace ShopEvents
} // namespace game
