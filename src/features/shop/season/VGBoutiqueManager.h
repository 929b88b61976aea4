#pragma once

#include "board/objects/kinds/CategoryID.h"
#include "config/ExperimentData.h"
#include "data/currencies/CurrencyID.h"
#include "engine/draw/gpu/Texture.h"
#include "framework/infra/VGJson.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

// An entry of the shop's catalogue that a boutique brings.
struct ShopMenu_ItemDefinition_AXO {
    std::string SaveID, PrefabName;
    game::CurrencyID CurrencyType = game::CurrencyID::Premium;
    int BaseCost = 0, CostCap = 0, PermaCostIncrement = 0, CategoryCostIncrement = 0;
    std::string PermaIncrementTag, RequireDiscoveryOf;
    CategoryID CostIncrementCategory = CategoryID::NONE;
    int Limit = 0, StarsToUnlock = 0, Order = 0, OrderV2 = -1;
    float IconScaleFactor = 1;
    FIELDS_NAMED(ShopMenu_ItemDefinition_AXO, (SaveID, "save_id"), (PrefabName, "prefab"),
                 (CurrencyType, "currency"), (BaseCost, "cost_base"), (CostCap, "cost_cap"),
                 (PermaCostIncrement, "perm_inc"), (PermaIncrementTag, "perm_tag"),
                 (CategoryCostIncrement, "cat_inc"), (CostIncrementCategory, "cat_id"), (Limit, "limit"),
                 (StarsToUnlock, "req_stars"), (RequireDiscoveryOf, "req_item"),
                 (IconScaleFactor, "icon_scale"), (Order, "order"), (OrderV2, "order_v2"))
};

struct BoutiqueConfig {
    std::string BoutiqueId;
    std::int64_t StartDateTimestamp = 0, EndDateTimestamp = 0; // Unix seconds
    std::string ProductionServerUrl, IconUrl, PromoImageUrl;
    std::string SpeechKey1 = "Dialogs/Boutique_Seller_Message1"; // what its seller says
    std::vector<std::string> Tags;                               // of its goods in the catalogue
    ReadableEntries<ShopMenu_ItemDefinition_AXO> Catalog;
    FIELDS_NAMED(BoutiqueConfig, (BoutiqueId, "id"), (StartDateTimestamp, "start"), (EndDateTimestamp, "end"),
                 (ProductionServerUrl, "prod_url"), (IconUrl, "icon_url"), (PromoImageUrl, "promo_url"),
                 (SpeechKey1, "speech_key1"), (Tags, "tags"), (Catalog, "catalog"))
};
struct BoutiqueExperimentData {
    BoutiqueConfig config;
    FIELDS(BoutiqueExperimentData, config)
};
inline ExperimentData<BoutiqueExperimentData> k_boutiqueExperiment("hc_boutique");

// A shop of rare things that opens for some days. It isn't there before its icon is.
class VGBoutiqueManager {
public:
    static void Prepare(); // brings its goods and pictures, once
    static bool IsActive();
    static std::vector<std::string> ShopTags(); // of its goods
    static double SecondsLeft();
    static engine::TexturePtr Icon(); // null until it has come
    static engine::TexturePtr PromoImage();
};

} // namespace game
