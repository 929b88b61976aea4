/*
 * Holds the catalogue of the shop and works out what its entries cost now. Entries live in one
 * deque, and lists by tag point into it; reading the table and adding single entries both go
 * through TryAddToCatalog, which keeps the two in step. Prices aren't stored but counted afresh
 * from the board, the basket and the saved increments. The kinds of objects must be loaded before
 * the table, because its rows are resolved to them.
 */
#include "features/shop/catalogue/ShopMenu_ItemDefinition.h"

#include "board/behaviours/Component_Constructible.h"
#include "board/behaviours/LootBundle.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/ExcelTextDataObject.h"
#include "data/currencies/PermaCostIncManager.h"
#include "engine/base/Log.h"
#include "engine/base/OrderedMap.h"
#include "features/shop/ShopV2Manager.h"
#include "game/Game.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <limits>

namespace game {

ENUM(Data_Catalog_Shop, int, Save_ID, Prefab, Stars_to_Unlock, Cost, Cost_Cap, Cost_Increment,
     Cost_Increment_Category, Perma_Increment, Perma_Increment_Tag, Currency, Show_in__Chest_Button,
     Show_in__Egg_Button, Tag, Required_Discovery, Icon_Scale_Factor, Purchase_Limit, Order, OrderV2)

using Entry = ShopMenu_ItemDefinition;
using ShopColumn = Data_Catalog_Shop;

// A deque, because adding at its end leaves the entries in place. The lists by tag and those
// handed out hold pointers to them, which a growing vector would break.
static std::deque<Entry> s_shopEntries;
static engine::OrderedMap<std::string, Entry::List> s_shopEntriesByTag;

// --- Prices ---

// Their sites lie in the basket or in a bubble, or dragons work on them.
static std::vector<const MatchObjectDefinition*> BoughtBuildings() {
    // Gathers buildings that are paid for but not finished, each as the kind it will become.
    // Without them the price would stay low until the building stands.
    std::vector<const MatchObjectDefinition*> buildings;
    for (const SaveData_BoughtItem& item : ShopV2Manager::Basket(Game::CurrentLevelId()))
        if (item.IsConstruction) buildings.push_back(MatchObjectDefinition::Find(item.ItemId));
    for (DrawnObject* bubble : DrawnObject::ObjectsOfCategory(CategoryID::LootOrbs))
        for (const SaveData_DrawnObject& inside : bubble->CustomLootBundle().InstanceLoot)
            if (const auto& site = inside.m_constructibleData)
                buildings.push_back(MatchObjectDefinition::Find(site->m_targetPrefabName));
    // Finished sites are left out.
    for (const DrawnObject* object : DrawnObject::Buildables())
        if (const auto* site = object->Get<Component_Constructible>(); site && !site->Done)
            buildings.push_back(site->m_targetDefinition);
    // Find gives null for a name it doesn't know, and the caller uses these without a check.
    std::erase(buildings, nullptr); // of another version
    return buildings;
}

int CategoryIncrement(CategoryID category, int increment) {
    if (increment <= 0) return 0;
    int sum = 0;
    const auto count = [&](const MatchObjectDefinition& kind) {
        // A level counts as the objects of level 1 that went into it, three for each step: with an
        // increment of 10, level 1 adds 10, level 2 adds 30 and level 3 adds 90. Level 0 adds as
        // much as level 1. For -1 the power is a third, which the cast cuts to 0.
        const int level = kind.ItemLevel; // those without one, -1, don't count
        sum += increment * int(std::pow(3, level > 0 ? level - 1 : level));
    };
    for (const DrawnObject* object : DrawnObject::ObjectsOfCategory(category)) count(*object->Definition);
    // Buildings on their way are not in the category's own list of the board, so they are checked
    // for it here.
    for (const MatchObjectDefinition* building : BoughtBuildings())
        if (building->HasCategory(category)) count(*building);
    return sum;
}

int Entry::GetCurrentCost() const {
    // Summed in 64 bits, so that a high base cost and large increments can't overflow before the
    // limit is applied.
    std::int64_t cost =
        std::int64_t(BaseCost) + CategoryIncrement(CostIncrementCategory, CategoryCostIncrement);
    if (PermaCostIncrement > 0) cost += PermaCostIncManager::GetIncrementValue(PermaIncrementTag);
    // With a base of 100 and 200 added, a cap of 250 gives 250, while a cap of 50 or the default
    // -1 gives 300. Ignoring a cap below the base also keeps the lower bound under the upper one,
    // as clamp demands.
    const int most = CostCap >= BaseCost ? CostCap : std::numeric_limits<int>::max();
    return int(std::clamp<std::int64_t>(cost, BaseCost, most)); // also when a save holds an odd number
}

bool Entry::CanShowInShop() const {
    // An entry that requires nothing shows at once.
    return !RequireDiscoveryOf ||
           RequireDiscoveryOf->DiscoveryState() >= DiscoveryItemStateID::JustDiscoveredAndUnlockable;
}

// --- The catalogue ---

static Entry ReadShopEntry(const ExcelRowData& row) {
    Entry entry;
    entry.SaveID = row[ShopColumn::Save_ID].String();
    entry.ObjectDef = MatchObjectDefinition::Find(row[ShopColumn::Prefab].String());
    entry.Tags = row[ShopColumn::Tag].StringArray();
    entry.ShowInShopMenu_Eggs = row[ShopColumn::Show_in__Egg_Button].Bool();
    entry.ShowInShopMenu_Chest = row[ShopColumn::Show_in__Chest_Button].Bool();
    entry.order = row[ShopColumn::Order].Int32();
    // Cells that may be empty are read only when filled, so that the defaults of the entry stay:
    // -1 here and for the cap and the limit, 1 for the scale.
    if (row.HasValue(ShopColumn::OrderV2)) entry.orderV2 = row[ShopColumn::OrderV2].Int32();
    entry.CurrencyType = row[ShopColumn::Currency].Enum<CurrencyID>();
    entry.BaseCost = row[ShopColumn::Cost].Int32();
    if (row.HasValue(ShopColumn::Cost_Cap)) entry.CostCap = row[ShopColumn::Cost_Cap].Int32();
    entry.CategoryCostIncrement = row[ShopColumn::Cost_Increment].Int32();
    entry.CostIncrementCategory = row[ShopColumn::Cost_Increment_Category].Enum<CategoryID>();
    entry.PermaCostIncrement = row[ShopColumn::Perma_Increment].Int32();
    entry.PermaIncrementTag = row[ShopColumn::Perma_Increment_Tag].String();
    entry.StarsToUnlock = row[ShopColumn::Stars_to_Unlock].Int32();
    if (row.HasValue(ShopColumn::Icon_Scale_Factor))
        entry.IconScaleFactor = row[ShopColumn::Icon_Scale_Factor].Float();
    if (row.HasValue(ShopColumn::Purchase_Limit)) entry.Limit = row[ShopColumn::Purchase_Limit].Int32();
    if (row.HasValue(ShopColumn::Required_Discovery)) {
        // An unknown name is reported and leaves null, which CanShowInShop takes as no condition.
        entry.RequireDiscoveryOf = MatchObjectDefinition::Find(row[ShopColumn::Required_Discovery].String());
        if (!entry.RequireDiscoveryOf) row[ShopColumn::Required_Discovery].Report("is no object");
    }
    // These two only report; the entry still goes into the catalogue.
    if (entry.CategoryCostIncrement > 0 && entry.CostIncrementCategory == CategoryID::NONE)
        row[ShopColumn::Cost_Increment_Category].Report("is missing: it says what makes this dearer");
    if (entry.PermaCostIncrement > 0 && entry.PermaIncrementTag.empty())
        row[ShopColumn::Perma_Increment_Tag].Report("is missing: it says what gets dearer together");
    return entry;
}

void Entry::Init_LoadDefinitions() {
    // The lists point into the deque, so they are emptied first. Entries handed out before are
    // gone after this.
    s_shopEntriesByTag.Clear();
    s_shopEntries.clear();
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Data_Catalog_Shop>();
    if (!table) return;
    for (const ExcelRowData& row : table->Rows) {
        // Rows without a prefab are passed over in silence; a prefab that isn't known is reported
        // below.
        if (!row.HasValue(ShopColumn::Prefab)) continue;
        Entry entry = ReadShopEntry(row);
        if (entry.ObjectDef)
            TryAddToCatalog(std::move(entry));
        else
            row[ShopColumn::Prefab].Report("is no object");
    }
}

const Entry* Entry::TryAddToCatalog(Entry item) {
    // Entries are reached through their tags, so one without any could never be shown. The message
    // reads ObjectDef, which must therefore be set by the caller.
    if (item.Tags.empty()) {
        engine::Log::Error("Tried to add item to shop catalog without any Tags: " +
                           item.ObjectDef->PrefabName);
        return nullptr;
    }
    const Entry& entry = s_shopEntries.emplace_back(std::move(item));
    for (const std::string& tag : entry.Tags) {
        List& list = s_shopEntriesByTag[tag];
        // The SaveID is checked for each tag apart: an entry whose ID is taken under one tag can
        // still be listed under another. It stays in the deque in either case, and its pointer is
        // returned.
        if (std::ranges::find(list, entry.SaveID, &Entry::SaveID) == list.end()) list.push_back(&entry);
    }
    return &entry;
}
void Entry::TakeFromCatalog(const List& items) {
    // Only the lists let go of the entries. They stay in the deque, so pointers to them hold and
    // FindWithPermaIncrement still finds them.
    for (auto& [tag, list] : s_shopEntriesByTag)
        std::erase_if(list, [&](const Entry* entry) { return std::ranges::count(items, entry) > 0; });
}

Entry::List Entry::WithTag(const std::string& tag) {
    return s_shopEntriesByTag.GetOr(tag, {});
}
Entry::List Entry::All() {
    List all;
    // An entry stands in the list of each of its tags, but is taken once. Those removed by
    // TakeFromCatalog are missing here.
    for (const auto& [tag, list] : s_shopEntriesByTag)
        for (const Entry* entry : list)
            if (std::ranges::find(all, entry) == all.end()) all.push_back(entry);
    return all;
}

const Entry* Entry::FindWithPermaIncrement(const std::string& prefabName) {
    // Searches the deque and not the lists, so the first entry added wins, whatever its tags.
    const auto found = std::ranges::find_if(s_shopEntries, [&](const Entry& entry) {
        return entry.PermaCostIncrement > 0 && entry.ObjectDef->PrefabName == prefabName;
    });
    return found == s_shopEntries.end() ? nullptr : &*found;
}

} // namespace game
