/*
 * Builds the shop's shelves from the catalogues, counts what is new on them, keeps purchases per
 * level until they are delivered, and opens the window. Init has to fill the tab and variant
 * tables before a tab or variant can be found. Shelves are not stored: ShelfOf makes one anew on
 * request, VisibleOn drops what is hidden, and GetVisibleItems sorts the rest; badges, TabsHere
 * and GetAnchoredItem rest on the same path. What lasts is s_shop, the player's saved record of
 * experiment settings, seen items and baskets. Static subscriptions deliver baskets when a level
 * loads and report changed gem packs.
 */
#include "features/shop/ShopV2Manager.h"

#include "board/behaviours/BuildMenu_ItemDefinition.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/ExcelTextDataObject.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Text.h"
#include "features/shop/ShopSaveManager.h"
#include "features/shop/ShopV2ExperimentData.h"
#include "features/shop/catalogue/ShopCandidates.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "features/shop/items/ShopOrder.h"
#include "features/shop/items/ShopV2_ItemData.h"
#include "features/shop/season/VGBoutiqueManager.h"
#include "features/shop/window/Component_UGUI_ModalShopV2.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "levels/Goods.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "save/records/PlayerSection.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

ENUM(Data_ShopV2_Tabs, int, Tab_ID, Behavior, Contexts, StatsName)
ENUM(Data_ShopV2_Variants, int, VariantName, ShopItemTags, ShopItemOrderColumn, BuildItemOrderColumn)

using Shop = ShopV2Manager;
using Tab = Shop::ShopV2_Tab_Behavior;
using Context = Shop::ShopV2_Context;
using ShopIds = engine::OrderedSet<std::string>;

// Bound to the player's save by the section below, so a change made here is a change to what gets
// saved.
static SaveData_ShopV2 s_shop;
static const PlayerSection s_tabbedShopSection("tabbed shop", &SaveData_PlayerData::ShopV2SaveData, s_shop);

// Whoever is no longer a part of the experiment keeps the shop as it was.
static const SaveData_ShopV2ExperimentData& ShopSettings() {
    // The settings are copied on each call while the player is assigned, so the save holds the
    // latest ones. Once he is unassigned, the last copy goes on deciding.
    if (k_shopExperiment.IsAssigned()) s_shop.ExperimentData = *k_shopExperiment;
    return s_shop.ExperimentData;
}
bool Shop::IsEnabled() {
    return ShopSettings().Active;
}

// Reads a comma-separated list: "a,b,a" gives the set of a and b.
static ShopIds IdsOf(const std::string& text) {
    ShopIds ids;
    if (!text.empty())
        for (const std::string& id : engine::Split(text, ',')) ids.Add(id);
    return ids;
}

// --- Tables ---

struct ShopVariant {
    // The variant's tags, handed to the catalogue search when it picks candidates for the camp.
    ShopIds itemTags;
    bool usesOrderV2 = false, usesBuildOrderV2 = false;
};
static std::vector<Shop::ShopV2TabData> s_shopTabs;
static engine::OrderedMap<std::string, ShopVariant> s_shopVariants;

// Fills s_shopTabs in the order of the rows, which is also the order TabsHere returns. A faulty
// row is reported and left out, and the others are still read.
static void ReadShopTabs() {
    using Column = Data_ShopV2_Tabs;
    s_shopTabs.clear();
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Data_ShopV2_Tabs>();
    if (!table) return;
    for (const ExcelRowData& row : table->Rows) {
        const std::string id = row[Column::Tab_ID].String(), statsName = row[Column::StatsName].String();
        // Only accepted rows are compared, so an id whose first row was rejected can still be
        // taken from a later one. Of two good rows the first wins.
        if (std::ranges::find(s_shopTabs, id, &Shop::ShopV2TabData::Id) != s_shopTabs.end()) {
            row[Column::Tab_ID].Report("is there already");
            continue;
        }
        if (id.empty() || statsName.empty()) {
            row[id.empty() ? Column::Tab_ID : Column::StatsName].Report("is missing");
            continue;
        }
        const auto behavior = engine::EnumParse<Tab>(row[Column::Behavior].String());
        if (!behavior) {
            row[Column::Behavior].Report("is no tab");
            continue;
        }
        Shop::ShopV2TabData tab{id, *behavior, {}, statsName};
        // An unknown context costs only itself, not the row. A tab left with no context stays in
        // the table but is offered nowhere.
        for (const std::string& name : row[Column::Contexts].StringArray())
            if (const auto context = engine::EnumParse<Context>(name))
                tab.Contexts.push_back(*context);
            else
                row[Column::Contexts].Report("names no place of the shop: " + name);
        s_shopTabs.push_back(std::move(tab));
    }
}

static void ReadShopVariants() {
    using Column = Data_ShopV2_Variants;
    s_shopVariants.Clear();
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Data_ShopV2_Variants>();
    if (!table) return;
    for (const ExcelRowData& row : table->Rows)
        s_shopVariants.Add(row[Column::VariantName].String(),
                           {IdsOf(row[Column::ShopItemTags].String()),
                            row[Column::ShopItemOrderColumn].String() == "OrderV2",
                            row[Column::BuildItemOrderColumn].String() == "OrderV2"});
}

void Shop::Init() {
    ReadShopTabs();
    ReadShopVariants();
}

// Gives a reference that stays valid for callers in either case: the table's variant, or the
// shared s_none when the newer rules are off or the name isn't in the table. s_none has no tags
// and keeps the usual order.
static const ShopVariant& VariantOfPlayer() {
    static const ShopVariant s_none;
    const ShopVariant* variant =
        Shop::IsEnabled() ? s_shopVariants.Find(ShopSettings().VariantName) : nullptr;
    return variant ? *variant : s_none;
}
int Shop::OrderOf(int order, int orderV2, bool isBuilding) {
    const ShopVariant& variant = VariantOfPlayer();
    // In orderV2, -1 means that the entry has none. With a variant that uses the second column,
    // order 30 and orderV2 5 give 5, while 30 and -1 give 30; without such a variant both give 30.
    return (isBuilding ? variant.usesBuildOrderV2 : variant.usesOrderV2) && orderV2 != -1 ? orderV2 : order;
}

// --- The shelves ---

static ShopShelf ShelfOfCatalogue(ShopButtonID button, const std::string& whitelist,
                                  const std::string& blacklist) {
    // Tags, whitelist and blacklist count only in a home area and under the newer rules. Elsewhere
    // the catalogue is asked for its plain candidates and nothing is taken away.
    const bool isSteered = Shop::IsEnabled() && Game::InAHomeArea();
    const auto entries =
        isSteered ? GetCandidateShopItemDefinitions(button, VariantOfPlayer().itemTags, IdsOf(whitelist))
                  : GetCandidateShopItemDefinitions(button);
    // The blacklist is applied after the candidates are chosen, so an id on both lists is left
    // out.
    const ShopIds left = isSteered ? IdsOf(blacklist) : ShopIds();
    ShopShelf shelf;
    for (const ShopMenu_ItemDefinition* entry : entries)
        if (!left.Contains(entry->SaveID))
            shelf.push_back(
                std::make_shared<ShopV2_ShopItemData>(*entry, button == ShopButtonID::BoutiqueShop));
    return shelf;
}

// The menu flag depends on the place, camp or level. The blacklist works in the camp only, but
// entries marked ShopV2Only are missing everywhere while the newer rules are off.
static ShopShelf ShelfOfBuildings() {
    const bool isInCamp = Game::InAHomeArea();
    const ShopIds left = isInCamp && Shop::IsEnabled() ? IdsOf(ShopSettings().BuildTab_Blacklist) : ShopIds();
    ShopShelf shelf;
    for (const BuildMenu_ItemDefinition& entry : BuildMenu_ItemDefinition::All())
        if ((isInCamp ? entry.ShowInHomeMenu : entry.ShowInLevelMenu) && !left.Contains(entry.SaveID) &&
            (Shop::IsEnabled() || !entry.ShopV2Only))
            shelf.push_back(std::make_shared<ShopV2_BuildingItemData>(entry));
    return shelf;
}

static ShopShelf ShelfOfGems() {
    ShopShelf shelf;
    for (const PremiumCurrencyPackDefinition& pack : PremiumCurrencyPackDefinition::Definitions)
        if (pack.IsCurrencyPack) shelf.push_back(std::make_shared<ShopV2_PremiumCurrencyItemData>(pack));
    return shelf;
}

// Some are sold once, or only for a while.
static void TellOfGemPacks(const SystemEvent&) {
    SystemEventManager::Instance().RaiseEvent(SystemEventType::ShopV2PremiumItemsUpdated);
}
// Subscribes while static objects are initialised; the value itself carries nothing.
static const bool s_gemPacksChange = [] {
    for (const SystemEventType change : {SystemEventType::AxoUpdated, SystemEventType::HardCoinPurchaseMade,
                                         SystemEventType::DailyPassStatusChanged})
        SystemEventManager::Instance().Subscribe(change, &TellOfGemPacks);
    return true;
}();

static ShopShelf ShelfOfZazo() {
    ShopShelf shelf;
    // Until Zazo is known the shelf is empty, and TabsHere therefore leaves his tab out.
    if (!TimedShopManager::IsZazoKnown()) return shelf;
    for (const TimedShopManager::Slot& slot : TimedShopManager::Slots())
        shelf.push_back(std::make_shared<ShopV2_TimedItemData>(slot));
    return shelf;
}

static ShopShelf ShelfOf(Tab tab) {
    const SaveData_ShopV2ExperimentData& settings = ShopSettings();
    switch (tab) {
    case Tab::Egg:
        return ShelfOfCatalogue(ShopButtonID::EggShop, settings.EggTab_Whitelist, settings.EggTab_Blacklist);
    case Tab::Treasure:
        return ShelfOfCatalogue(ShopButtonID::ChestShop, settings.TreasureTab_Whitelist,
                                settings.TreasureTab_Blacklist);
    case Tab::Gems:
        return ShelfOfGems();
    case Tab::Build:
        return ShelfOfBuildings();
    case Tab::Zazo:
        return ShelfOfZazo();
    case Tab::Boutique:
        return VGBoutiqueManager::IsActive() ? ShelfOfCatalogue(ShopButtonID::BoutiqueShop, "", "")
                                             : ShopShelf();
    // Tab::Level and NUM_BEHAVIORS have no shelf of their own and end here with nothing.
    default:
        return {};
    }
}

// What the season offers doesn't stand there at its usual price, too.
static bool IsOfferedBeside(const Shop::Item& item, const ShopShelf& shelf) {
    // A sold-out offer doesn't count, so the entry at the usual price comes back once the offer is
    // used up. Items without a kind are never held back.
    return item->Kind && !item->Offer && std::ranges::any_of(shelf, [&](const Shop::Item& other) {
               return other->Kind == item->Kind && other->Offer && !other->IsSoldOut();
           });
}

static ShopShelf VisibleOn(Tab tab) {
    ShopShelf shelf = ShelfOf(tab), visible;
    // Hidden items must go first: an offer that can't be seen would otherwise still push out the
    // usual entry of its kind.
    std::erase_if(shelf, [](const Shop::Item& item) { return !item->Visible; });
    // Copies into a second list because the test looks through the whole shelf for each item;
    // erasing in place would move items about while they are being compared.
    std::ranges::copy_if(shelf, std::back_inserter(visible),
                         [&](const Shop::Item& item) { return !IsOfferedBeside(item, shelf); });
    return visible;
}

std::vector<Shop::Item> Shop::GetVisibleItems(Tab tab) {
    ShopShelf shelf = VisibleOn(tab);
    // Zazo's slots keep the order of their manager. The other tabs are sorted, gems and buildings
    // by rules of their own.
    if (tab == Tab::Gems)
        ShopOrder::SortGems(shelf);
    else if (tab == Tab::Build)
        ShopOrder::SortBuildings(shelf);
    else if (tab != Tab::Zazo)
        ShopOrder::Sort(shelf);
    // Comes after sorting, since it rearranges a list that is already in order.
    if (tab == Tab::Egg) ShopOrder::ArrangeInTwoRows(shelf);
    return shelf;
}

// Finds the first subscription among the gem packs or the first mystery slot of Zazo. The item
// isn't taken off the shelf: GetVisibleItems still returns it, so whoever shows both must allow
// for that.
Shop::Item Shop::GetAnchoredItem(Tab tab) {
    if (tab != Tab::Gems && tab != Tab::Zazo) return nullptr;
    for (const Item& item : GetVisibleItems(tab)) {
        const auto* gems = dynamic_cast<const ShopV2_PremiumCurrencyItemData*>(item.get());
        const auto* timed = dynamic_cast<const ShopV2_TimedItemData*>(item.get());
        if ((gems && gems->Pack().IsSubscription()) || (timed && timed->IsMysterySlot())) return item;
    }
    return nullptr;
}

static bool IsOffered(const Shop::ShopV2TabData& tab, Context here) {
    return std::ranges::find(tab.Contexts, here) != tab.Contexts.end();
}
std::vector<Shop::ShopV2TabData> Shop::TabsHere() {
    std::vector<ShopV2TabData> tabs;
    // VisibleOn is enough here, as only emptiness matters and sorting would be wasted.
    for (const ShopV2TabData& tab : s_shopTabs)
        if (IsOffered(tab, ContextHere()) && !VisibleOn(tab.Behavior).empty()) tabs.push_back(tab);
    return tabs;
}

bool Shop::CanOpen(Tab tab) {
    const auto tabs = TabsHere();
    // A tab that is listed can still be closed: gems also need permission to purchase and a
    // billing service that is ready.
    return std::ranges::find(tabs, tab, &ShopV2TabData::Behavior) != tabs.end() &&
           (tab != Tab::Gems || (Game::CanMakePurchase() && Billing::Ready()));
}

// --- What is new ---

static bool IsWorthALook(const BaseShopItemData& item) {
    // The newer rules leave the decision to the item. The older ones badge what the player could
    // buy at once: of a known kind, not locked, not sold out and affordable.
    if (Shop::IsEnabled()) return item.ShouldBadge();
    return item.Kind && item.State != BaseShopItemData::ItemState::Locked && !item.IsSoldOut() &&
           Currencies::CanAfford(item.CostCurrency, item.Cost);
}
// Asking has a side effect: a count that differs from the last one for this tab raises
// ShopV2BadgeCountChanged. Going from 2 to 3 raises it once, and asking again at 3 is silent.
int Shop::GetBadgeCountForTab(Tab tab) {
    static engine::OrderedMap<Tab, int> s_counts;
    const int count =
        int(std::ranges::count_if(VisibleOn(tab), [](const Item& item) { return IsWorthALook(*item); }));
    // The new count is stored before the event goes out, so a listener that asks again finds it
    // there and doesn't set off the same event endlessly.
    if (std::exchange(s_counts[tab], count) != count)
        SystemEventManager::Instance().RaiseEvent(SystemEventType::ShopV2BadgeCountChanged, tab);
    return count;
}
// The shop itself is new until he has looked at the camp's shelves: on the map it only sells gems.
static bool IsNewcomer() {
    // One seen entry of the egg menu is enough to end this state. Seen items of other menus don't,
    // unless they are shown among the eggs, too.
    return std::ranges::none_of(ShopMenu_ItemDefinition::All(), [](const ShopMenu_ItemDefinition* entry) {
        return entry->ShowInShopMenu_Eggs && Shop::HasSeenItem(entry->SaveID);
    });
}
int Shop::GetTotalBadgeCount() {
    int sum = 0;
    for (const ShopV2TabData& tab : s_shopTabs)
        if (IsOffered(tab, ContextHere())) sum += GetBadgeCountForTab(tab.Behavior);
    // For a newcomer under the newer rules 7 becomes 1 and 0 stays 0. The tabs are still counted
    // one by one, so their own change events go out all the same.
    return IsEnabled() && IsNewcomer() ? std::min(sum, 1) : sum;
}
void Shop::BeginFirstVisit() {
    // Has to be asked before anything is marked, because marking an egg entry ends the newcomer
    // state. As long as none gets marked, the next visit goes through the tabs again.
    if (!IsNewcomer()) return;
    for (const ShopV2TabData& tab : TabsHere()) MarkTabSeen(tab.Behavior);
}

bool Shop::HasSeenItem(const std::string& saveId) {
    return s_shop.PlayerSeenShopItems.Contains(saveId);
}
void Shop::MarkItemSeen(const std::string& saveId) {
    s_shop.PlayerSeenShopItems.Add(saveId);
}
void Shop::MarkTabSeen(Tab tab) {
    // The timed shop has a single flag for the whole tab instead of seen ids, and the seasonal
    // offers aren't told of it.
    if (tab == Tab::Zazo) return ShopSaveManager::MarkTimedShopSeen(true);
    for (const Item& item : GetVisibleItems(tab))
        if (item->State == BaseShopItemData::ItemState::Unlocked) MarkItemSeen(item->SaveId);
    if (tab != Tab::Build || Game::InAHomeArea()) // levels have no buildings of the season
        SeasonalOffersManager::MarkTabSeen(tab);
}

// --- The basket ---

const std::vector<SaveData_BoughtItem>& Shop::Basket(const std::string& levelId) {
    static const std::vector<SaveData_BoughtItem> s_empty;
    const SaveData_ShopV2_Basket* basket = s_shop.GetBasketForLevel(levelId, false);
    return basket ? basket->Items : s_empty;
}

void Shop::AddPurchasedItemToBasket(const std::string& levelId, const std::string& prefabName,
                                    bool isConstruction) {
    // Asks for the basket to be created if need be; the result is used without a test for null.
    s_shop.GetBasketForLevel(levelId, true)->Items.push_back({prefabName, isConstruction});
}

// What the game no longer knows stays in the basket: another version may know it again.
void Shop::FlushPurchasedItemBasket(const std::string& levelId) {
    // Sorts the basket into buildings, board objects and unknown things. One known building, one
    // known object and one id without a definition give one instance, one object and one entry
    // that remains.
    Goods goods{.source = ItemSource::Custom(ItemSource::CustomSourceShopV2Basket),
                .bubbleLabel = "Dialogs/ShopV2_OrbLabel",
                .bubbleSource = LootOrbSource::Shop,
                .levelID = levelId};
    std::vector<SaveData_BoughtItem> unknown;
    for (const SaveData_BoughtItem& item : Basket(levelId)) {
        std::vector<SaveData_DrawnObject> sites;
        // Each construction is converted alone, so that an empty result tells exactly which one is
        // unknown.
        if (item.IsConstruction) sites = SaveData_BoughtItem::GetRewardsList({item});
        if (!sites.empty())
            goods.instances.push_back(std::move(sites.front()));
        else if (!item.IsConstruction && MatchObjectDefinition::Find(item.ItemId))
            goods.objects.push_back(item.ItemId);
        else
            unknown.push_back(item);
    }
    // With nothing to deliver the basket stays untouched, unknown entries included.
    if (goods.instances.empty() && goods.objects.empty()) return;
    // This way is only for plain objects on the level being played; a building keeps the whole
    // delivery in the bubble.
    if (!IsEnabled() && goods.instances.empty() && levelId == Game::CurrentLevelId()) {
        goods.source = ItemSource::FromShop(); // the older shop lays it on the board
        goods.bubbleLabel.clear();
    }
    goods.Give([&] {
        // The basket is cut down in the callback and not before, so until it runs the purchases
        // are still in the save. Only the unknown entries remain.
        s_shop.GetBasketForLevel(levelId, true)->Items = unknown;
        return true;
    });
}

// What was still in it when the game ended.
static void DeliverLateBasket(const SystemEvent& event) {
    // The event carries the level's id; without one there is nothing to look up. Dragon houses are
    // passed over, and the basket waits for a later load.
    if (const auto* level = event.DataAs<std::string>(); level && !Game::InADragonHouseArea())
        Shop::FlushPurchasedItemBasket(*level);
}
static const bool s_lateBaskets =
    (SystemEventManager::Instance().Subscribe(SystemEventType::LevelLoaded, DeliverLateBasket), true);

// --- The window ---

Context Shop::ContextHere() {
    const Level* level = Game::CurrentLevel();
    // The order matters: the null test protects the use of level->Data, and the camp is recognised
    // before the level's own data is asked.
    return !level                        ? Context::WorldMap
           : Game::InAHomeArea()         ? Context::Camp
           : level->Data->IsEventLevel() ? Context::Event
                                         : Context::Level;
}

void Shop::OpenShopV2(Tab tab, bool fromCannotAfford, const std::string& breadcrumb) {
    // A shop that is already showing turns its page instead of opening again; the new breadcrumb
    // is dropped then. NUM_BEHAVIORS stands for no particular tab and is translated for the
    // window.
    if (auto* window = dynamic_cast<Component_UGUI_ModalShopV2*>(PopupManager::CurrentDialog());
        window && window->IsShowing())
        return window->TurnTo(tab == Tab::NUM_BEHAVIORS ? ShopWindowDefinition::k_noTab : int(tab),
                              fromCannotAfford);
    // Takes out a shop that is queued but not in front, so that two don't pile up.
    CloseShopV2();
    PopupManager::Show(std::make_shared<ModalShopV2Definition>(tab, fromCannotAfford, breadcrumb),
                       PopupAdditionMode::STACK);
}
void Shop::CloseShopV2() {
    PopupManager::RemoveFromQueue<ModalShopV2Definition>();
}

} // namespace game
