/*
 * Builds the shelves behind the tabs of the dragon house menu, counts what is new on them, and
 * opens or closes the window. ItemsOfTab turns a tab into items for both uses: the shelves shown
 * pass the player's filter, the badge counts pass an empty one. Shelves are put together anew at
 * each call, so they follow the config, the mood and the player's goods without being told of
 * changes. Two static initialisers tie the menu to the gem shop when the program starts.
 */
#include "features/dragon_house/DragonHouseMenu_Manager.h"

#include "board/objects/discovery/ChainSetDefinition.h"
#include "board/objects/discovery/DiscoveryChain.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "features/dragon_house/Component_UGUI_ModalDragonHouse.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "features/dragon_house/HouseGoods.h"
#include "features/shop/ShopV2Manager.h"
#include "features/shop/gems/PremiumShop.h"
#include "framework/events/SystemEventManager.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

using Menu = DragonHouseMenu_Manager;
using Tab = Menu::TabType;
constexpr auto k_gemsOfShop = ShopV2Manager::ShopV2_Tab_Behavior::Gems;

// --- What lies there ---

static void AddKindsOf(const DiscoveryChain& chain, ShopShelf& shelf) {
    // The chain may hold null places. An item is made for each kind just to learn its amount, and
    // those with none never reach the shelf.
    for (const MatchObjectDefinition* kind : chain.Chain) {
        if (!kind) continue;
        auto item = std::make_shared<DragonHouseMenu_InventoryItemData>(*kind);
        if (item->AmountInInventory > 0) shelf.push_back(std::move(item));
    }
}
// A chain must pass both halves of the filter, and an empty id passes everything. The shelf keeps
// the order of sets, then chains, then kinds.
static ShopShelf OwnThings(const Menu::InventoryFilter& filter) {
    ShopShelf shelf;
    for (const ChainSetDefinition* set :
         DiscoveryChain::FindChainSetsWithTag(ChainSetDefinition::DragonHouseInventoryTag))
        for (const DiscoveryChain* chain : DiscoveryChain::FindChainsWithSet(set))
            if ((filter.SelectedSetId.empty() || filter.SelectedSetId == set->SetId) &&
                (filter.SelectedChainId.empty() || filter.SelectedChainId == chain->ChainId))
                AddKindsOf(*chain, shelf);
    return shelf;
}

static ShopShelf ThingsForGems(const DragonHouseConfig& config) {
    ShopShelf shelf;
    for (const auto& entry : config.PremiumDustShop.ShopEntries) {
        // The label may match no range. Such an entry stays off the shelf, like one whose prefab
        // has no definition.
        const DragonHouseMPRangeEntryR0* range = config.GetMPRangeByLabel(entry.MPRange);
        if (range && range->InRange(DragonHouseManager::ActiveMoodPoints()) &&
            MatchObjectDefinition::Find(entry.Prefab))
            shelf.push_back(std::make_shared<DragonHouseMenu_ShopItemData>(entry));
    }
    // Stable, so entries with the same SortOrder stay in the order of the config.
    std::ranges::stable_sort(shelf, {}, &BaseShopItemData::SortOrder);
    return shelf;
}

template <class Data> static ShopShelf ShelfOf(const auto& entries) {
    ShopShelf shelf;
    for (const auto& entry : entries) shelf.push_back(std::make_shared<Data>(entry));
    return shelf;
}

// Without a house every tab is empty, so callers need no check of their own.
static ShopShelf ItemsOfTab(Tab tab, const Menu::InventoryFilter& filter) {
    const DragonHouseConfig* config = DragonHouseManager::Config();
    if (!config) return {};
    switch (tab) {
    case Tab::Inventory:
        return OwnThings(filter);
    case Tab::Gacha:
        return ShelfOf<DragonHouseMenu_GachaItemData>(config->GachaData.GachaTierMap);
    case Tab::DailyDeals:
        return ShelfOf<DragonHouseMenu_DailyDealsItemData>(DragonHouseDailyDeals::All());
    case Tab::Shop:
        return ThingsForGems(*config);
    case Tab::IAP:
        return ShopV2Manager::GetVisibleItems(k_gemsOfShop);
    case Tab::NUM_BEHAVIORS:
        break;
    }
    return {};
}
ShopShelf Menu::GetVisibleItems(TabType tab) {
    return ItemsOfTab(tab, Filter);
}

// --- What is new ---

int Menu::GetBadgeCountForTab(TabType tab) {
    // The last count of each tab. One not asked for before starts at 0, so a first count of 3
    // raises the event and a first count of 0 does not.
    static engine::OrderedMap<TabType, int> s_counts;
    const int count =
        int(std::ranges::count_if(ItemsOfTab(tab, {}), [](const auto& item) { return item->ShouldBadge(); }));
    // The new count is stored before the event goes out, so a listener who asks again at once sets
    // off no second event.
    if (std::exchange(s_counts[tab], count) != count)
        SystemEventManager::Instance().RaiseEvent(SystemEventType::DragonHouseBadgeCountChanged, tab);
    return count;
}
// Goes through GetBadgeCountForTab, so asking for the total can raise one event for each tab that
// changed.
int Menu::GetTotalBadgeCount() {
    int total = 0;
    for (const Tab tab : engine::EnumValues<Tab>()) total += GetBadgeCountForTab(tab);
    return total;
}
void Menu::MarkTabSeen(TabType tab) {
    SaveData_DragonHouse& saved = DragonHouseManager::SaveData;
    if (tab == Tab::Inventory) saved.PlayerNotSeenInventoryItems = {};
    if (tab == Tab::DailyDeals) saved.SeenDailyDeals = true;
    if (tab == Tab::IAP) ShopV2Manager::MarkTabSeen(k_gemsOfShop);
    // Marks only what the present mood puts on the shelf; entries of other mood ranges stay
    // unmarked until they are there.
    if (tab == Tab::Shop)
        for (const auto& item : GetVisibleItems(tab)) saved.PlayerSeenShopItems.Add(item->SaveId);
}

// The house sells the shop's.
static void TellOfGemPacks(const SystemEvent&) {
    if (DragonHouseManager::IsLoaded())
        SystemEventManager::Instance().RaiseEvent(SystemEventType::DragonHousePremiumItemsUpdated);
}
static const bool s_housesGemPacksChange =
    (SystemEventManager::Instance().Subscribe(SystemEventType::ShopV2PremiumItemsUpdated, &TellOfGemPacks),
     true);

// An empty set of seen shop items is the sign of a newcomer. Marking the shop fills it, so later
// calls do nothing.
void Menu::BeginFirstVisit() {
    if (!DragonHouseManager::SaveData.PlayerSeenShopItems.IsEmpty()) return;
    for (const Tab tab : {Tab::Shop, Tab::IAP}) MarkTabSeen(tab);
}

// --- The window ---

void Menu::OpenMenu(TabType tab, bool fromCannotAfford) {
    if (!DragonHouseManager::IsLoaded()) return;
    const int wanted = tab == Tab::NUM_BEHAVIORS ? ShopWindowDefinition::k_noTab : int(tab);
    // A window that is already showing is turned to the tab instead of being stacked a second
    // time.
    auto* window = dynamic_cast<Component_UGUI_ModalDragonHouse*>(PopupManager::CurrentDialog());
    if (window && window->IsShowing()) return window->TurnTo(wanted, fromCannotAfford);
    // Takes out one that is queued but not showing, so that two never wait together.
    CloseMenu();
    PopupManager::Show(std::make_shared<ModalDragonHouseDefinition>(wanted, fromCannotAfford),
                       PopupAdditionMode::STACK);
}
// Fills the hook through which the gems are opened, on the IAP tab, by callers that need not know
// this menu.
static const bool s_gemsOfHouse =
    (OpenGemsOfDragonHouse = [](bool fromCannotAfford) { Menu::OpenMenu(Tab::IAP, fromCannotAfford); }, true);
void Menu::CloseMenu() {
    PopupManager::RemoveFromQueue<ModalDragonHouseDefinition>();
}

} // namespace game
