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
                          const MatchObjectDefinition* kind = nullptr, const std::string& location = {},
                          const std::string& screen = {}); // else the one that usually belongs to them
std::string WhatZazoHas();
void SendZazoShopEvent(ZazoShopType type, const std::string& whatZazoHas = WhatZazoHas(),
                       const BaseShopItemData* bought = nullptr);
void SendBoutiqueEvent(const std::string& source); // where the player came from

} // namespace ShopEvents
} // namespace game
