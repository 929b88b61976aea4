#pragma once

#include "board/objects/kinds/CategoryID.h"
#include "data/currencies/CurrencyID.h"

#include <string>
#include <vector>

namespace game {

class MatchObjectDefinition;

// An object that the shop sells for coins, stone or gems: an entry of its catalogue.
struct ShopMenu_ItemDefinition {
    std::string SaveID;
    const MatchObjectDefinition* ObjectDef = nullptr;
    std::vector<std::string> Tags; // where it is sold
    bool ShowInShopMenu_Eggs = false, ShowInShopMenu_Chest = false;
    int order = 0, orderV2 = -1; // the second one counts where the shop's variant says so

    CurrencyID CurrencyType = CurrencyID::NONE;
    int BaseCost = 0;
    int CostCap = -1; // one below the base cost caps nothing

    // It gets dearer with every object of the category on the board, and for good with every purchase.
    int CategoryCostIncrement = 0;
    CategoryID CostIncrementCategory = CategoryID::NONE;
    int PermaCostIncrement = 0;
    std::string PermaIncrementTag;

    int StarsToUnlock = 0;
    const MatchObjectDefinition* RequireDiscoveryOf = nullptr;
    int Limit = -1; // of purchases; below 1: none
    float IconScaleFactor = 1;

    int GetCurrentCost() const;
    bool CanShowInShop() const;

    using List = std::vector<const ShopMenu_ItemDefinition*>;
    static void Init_LoadDefinitions(); // after the kinds of objects
    // Of entries with one SaveID the first counts, for each tag. Returns the new one, or null.
    static const ShopMenu_ItemDefinition* TryAddToCatalog(ShopMenu_ItemDefinition item);
    static void TakeFromCatalog(const List& items); // who holds one may go on with it
    static List WithTag(const std::string& tag);
    static List All();
    // That gets dearer with every purchase; or null.
    static const ShopMenu_ItemDefinition* FindWithPermaIncrement(const std::string& prefabName);
};

// What has been added to a price by the objects of a category on the board, and by buildings that were bought
// and don't stand yet. A higher one counts as the lower ones that went into it.
int CategoryIncrement(CategoryID category, int increment);

} // namespace game
