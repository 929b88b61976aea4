#include "features/shop/ShopEvents.h"

#include "analytics/AppsFlyerEvents.h"
#include "board/objects/kinds/ItemFields.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HCConsts.h"
#include "engine/json/Json.h"
#include "features/shop/catalogue/TimedShopManager.h"
#include "features/shop/items/BaseShopItemData.h"
#include "features/shop/season/VGBoutiqueManager.h"
#include "game/Game.h"
#include "save/records/shop/SaveData_TimedShopEntry.h"

namespace game {

using VGAnalyticsHelper::EventFields;

// A click belongs to the window, all else to the place that it lies over.
static const char* ScreenOf(const std::string& storeType, const std::string& step) {
    if (step == HCConsts::STORE_FUNNEL_EVENT_TYPE__ITEM_CLICKED) return "shop_ui";
    if (storeType == "event_offer") return Game::InAHomeArea() ? "camp" : "event";
    return Game::InWorld() ? "map" : "in_game";
}

void ShopEvents::SendStoreFunnelEvent(const std::string& storeType, const std::string& step,
                                      const MatchObjectDefinition* kind, const std::string& location,
                                      const std::string& screen) {
    EventFields fields{{"store_type", storeType},
                       {"type", step},
                       {"screen", screen.empty() ? ScreenOf(storeType, step) : screen}};
    VGAnalyticsHelper::AddItemFields(fields, {.definition = kind});
    if (!location.empty()) fields.Set("location", location);
    VGAnalyticsHelper::SendEvent("store_funnel", fields);
}

std::string ShopEvents::WhatZazoHas() {
    engine::Json slots = engine::Json::array();
    for (const TimedShopManager::Slot& slot : TimedShopManager::Slots())
        slots.push_back({{"ItemId", slot.object->PrefabName},
                         {"Price", slot.GetCurrentCost()},
                         {"Remaining", slot.saved->m_saleLimit - slot.saved->m_timesPurchased}});
    return engine::JsonText(slots);
}

void ShopEvents::SendZazoShopEvent(ZazoShopType type, const std::string& whatZazoHas,
                                   const BaseShopItemData* bought) {
    EventFields fields{{"type", engine::EnumName(type)}, {"shop_items_info", whatZazoHas}};
    if (bought) {
        fields.Set("item_bought", bought->Kind->PrefabName);
        fields.Set("item_price", std::to_string(bought->Cost));
    }
    VGAnalyticsHelper::SendEvent("zazo_shop", fields);
}

void ShopEvents::SendBoutiqueEvent(const std::string& source) {
    engine::Json content = engine::Json::object();
    for (const auto& item : ShopV2Manager::GetVisibleItems(ShopV2Manager::ShopV2_Tab_Behavior::Boutique))
        content[item->Kind->PrefabName] = item->Cost;
    VGAnalyticsHelper::SendEvent("boutique", {{"type", source}, {"shop_content", engine::JsonText(content)}});
    AppsFlyerEvents::OnBoutiqueEventEntered(k_boutiqueExperiment->config.BoutiqueId);
}

} // namespace game
