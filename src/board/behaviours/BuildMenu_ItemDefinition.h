#pragma once

#include "board/objects/kinds/CategoryID.h"
#include "data/currencies/CurrencyID.h"

#include <string>
#include <vector>

namespace game {

class MatchObjectDefinition;

// A building of the catalogue. What is bought is its site, on which the building grows.
struct BuildMenu_ItemDefinition {
    std::string SaveID;
    MatchObjectDefinition* ObjectDef = nullptr;
    std::string BuildSitePrefabName;
    float BuildSeconds = 0;
    int SpeedUpCost = 0; // gems

    // How the shop sells it.
    CurrencyID CurrencyType = CurrencyID::NONE;
    int BaseCost = 0, CostIncrement = 0; // with every building of the category on the board
    CategoryID CostIncrementCategory = CategoryID::NONE;
    int StarsToUnlock = 0;
    bool ShowInHomeMenu = false, ShowInLevelMenu = false, ShopV2Only = false;
    int order = 0, orderV2 = -1;

    static void Init_LoadDefinitions();                                         // after the kinds of objects
    static const BuildMenu_ItemDefinition* Find(const std::string& prefabName); // of the building; or null
    static const std::vector<BuildMenu_ItemDefinition>& All();
};

} // namespace game
