#pragma once

#include <string>
#include <vector>

namespace game {

class ExcelRowData;

// What is sold for real money: one row of the catalogue.
struct PremiumCurrencyPackDefinition {
    explicit PremiumCurrencyPackDefinition(const ExcelRowData& row);

    std::string PackID; // the store's name for it
    int NumberOfGems;
    std::string IconPrefab;
    float Cost;          // for sorting; players pay the store's price
    bool IsCurrencyPack; // listed among the gems
    bool IsSubscription, IsSeasonalOffer;

    std::string LocalizedCost = "???"; // until the store has told it

    static void LoadDefinitions();
    static inline std::vector<PremiumCurrencyPackDefinition> Definitions;
};

} // namespace game
