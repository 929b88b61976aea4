/*
 * Draws what the timed shop offers, one item for each price tier, and answers what is left of it.
 * Definitions from the table are drawn by weight into slots of the save, where the position of a
 * slot is its tier. Later questions match those slots with the definitions again, so a slot whose
 * item is gone drops out without moving the others. The gift in the Mystery slot opens once
 * nothing in the paid tiers is left to buy.
 */
#include "features/shop/catalogue/TimedShopManager.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/ExcelTextDataObject.h"
#include "data/loot/DrawThing.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "features/shop/ShopSaveManager.h"
#include "framework/events/SystemEventManager.h"
#include "save/engine/VGSaveLoad.h"

#include <algorithm>
#include <array>
#include <deque>

namespace game {

ENUM(Data_TimedShop, int, Timed_Shop_ID, Loot_or_Prefab_ID, Price_Tier, Weight, Stars_Min, Stars_Max,
     Base_Cost, Currency, Cost_Increment, Sale_Limit_Range, Tag, Required_Discovery)

using TimedColumn = Data_TimedShop;
using Definition = TimedShopMenu_ItemDefinition;
using Tier = TimedShopManager::PriceTier;

struct TierDefinition {
    Tier tier;
    Definition definition;
};
// New definitions at the end don't move the others, so pointers to them stay good.
// Init_LoadDefinitions and ReplaceDefinitions remove some and end that.
static std::deque<TierDefinition> s_timedDefinitions;
// Kept in memory and not in the save: after a restart a gift shows as revealed only if it was
// taken.
static std::string s_revealedGift; // its id

// --- What he may bring ---

static Tier ReadTier(const ExcelCellData& cell) {
    static const std::array<std::string, 4> s_names{"1", "2", "3", "Mystery"};
    // The position in this list becomes the tier, so its order must match PriceTier: "1" gives 0
    // and Mystery gives 3.
    const auto found = std::ranges::find(s_names, cell.String());
    if (found != s_names.end()) return Tier(found - s_names.begin());
    cell.Report("is neither 1, 2, 3 nor Mystery");
    return Tier::One;
}

static Definition ReadTimedDefinition(const ExcelRowData& row) {
    // Without a range for the sale limit an item can be bought once.
    Definition item{.TimedShopId = row[TimedColumn::Timed_Shop_ID].String(),
                    .LootOrPrefabId = row[TimedColumn::Loot_or_Prefab_ID].String(),
                    .Weight = row[TimedColumn::Weight].Int32(),
                    .CurrencyType = row[TimedColumn::Currency].Enum<CurrencyID>(),
                    .BaseCost = row[TimedColumn::Base_Cost].Int32(),
                    .CostIncrement = row[TimedColumn::Cost_Increment].Int32(),
                    .SaleLimitRange = row[TimedColumn::Sale_Limit_Range].RangeI().value_or(RangeI{1, 1}),
                    .Tags = row[TimedColumn::Tag].StringArray()};
    if (row.HasValue(TimedColumn::Required_Discovery)) {
        item.RequireDiscoveryOf = MatchObjectDefinition::Find(row[TimedColumn::Required_Discovery].String());
        if (!item.RequireDiscoveryOf) row[TimedColumn::Required_Discovery].Report("is no object");
    }
    return item;
}

void TimedShopManager::Init_LoadDefinitions() {
    s_timedDefinitions.clear();
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Data_TimedShop>();
    if (!table) return;
    for (const ExcelRowData& row : table->Rows) {
        if (!row.HasValue(TimedColumn::Timed_Shop_ID)) continue;
        Definition item = ReadTimedDefinition(row);
        // IDs must be unique across tiers and tags, since the save knows an item by its ID. The
        // first row is kept, later ones are reported.
        const bool isKnown = std::ranges::any_of(s_timedDefinitions, [&](const auto& known) {
            return known.definition.TimedShopId == item.TimedShopId;
        });
        if (isKnown)
            row[TimedColumn::Timed_Shop_ID].Report("is there already");
        else if (item.Tags.empty())
            row[TimedColumn::Tag].Report("is missing: nobody would sell this");
        else
            s_timedDefinitions.push_back({ReadTier(row[TimedColumn::Price_Tier]), std::move(item)});
    }
}

static bool HasShopTag(const Definition& item, const std::string& tag) {
    return std::ranges::find(item.Tags, tag) != item.Tags.end();
}

void TimedShopManager::ReplaceDefinitions(const std::string& tag, PriceTier tier,
                                          std::vector<Definition> items) {
    // An item leaves as a whole, even if it has other tags besides this one. The new items are
    // taken as they are, without the checks made for the table.
    std::erase_if(s_timedDefinitions,
                  [&](const auto& known) { return known.tier == tier && HasShopTag(known.definition, tag); });
    for (Definition& item : items) s_timedDefinitions.push_back({tier, std::move(item)});
}

const Definition* TimedShopManager::FindItemDefinition(PriceTier tier, const std::string& tag,
                                                       const std::string& timedShopId) {
    // Tier and tag must fit as well as the ID, so an item that has moved to another tier no longer
    // fills its old slot.
    for (const auto& [itsTier, item] : s_timedDefinitions)
        if (itsTier == tier && item.TimedShopId == timedShopId && HasShopTag(item, tag)) return &item;
    return nullptr;
}

const Definition* TimedShopManager::GetRandomlyChosenItem(PriceTier tier, const std::string& tag) {
    std::vector<const Definition*> candidates;
    int weights = 0;
    for (const auto& [itsTier, item] : s_timedDefinitions) {
        // What the player hasn't discovered yet isn't drawn. An item without this condition can
        // come at any time.
        const bool mayBeSeen = !item.RequireDiscoveryOf || item.RequireDiscoveryOf->DiscoveryState() !=
                                                               DiscoveryItemStateID::Undiscovered;
        if (itsTier != tier || !HasShopTag(item, tag) || !mayBeSeen || item.Weight <= 0) continue;
        candidates.push_back(&item);
        weights += item.Weight;
    }
    // Each weight is taken off the number until it falls below 0. With weights 5, 3 and 2, a drawn
    // 6 becomes 1 and then -2, so the second item is chosen; 0 to 4 give the first, 5 to 7 the
    // second, 8 and 9 the third. Without candidates the loop is skipped and null returned.
    int drawn = engine::Random::Shared().Int(0, weights);
    for (const Definition* item : candidates)
        if ((drawn -= item->Weight) < 0) return item;
    return nullptr;
}

// --- What he has now ---

static std::vector<SaveData_TimedShopEntry>& SavedSlots() {
    return ShopSaveManager::SmartTimedShopEntries();
}

// Each tier keeps its place, so that nothing else takes over its purchases. One without anything counts as
// sold out.
void TimedShopManager::GenerateItemsForSmartTimedShop() {
    // Old slots go and new ones come in one step of the save, together with the mark that the
    // player hasn't seen them.
    VGSaveLoad::InOneStep([] {
        SavedSlots().clear();
        for (const PriceTier tier : engine::EnumValues<PriceTier>()) {
            const Definition* item = GetRandomlyChosenItem(tier, DefaultShopTag);
            // The loot is drawn now and its result saved, so the slot shows the same object until
            // the next change. The limit is rolled here too, and the last 0 is the number of
            // purchases.
            SavedSlots().push_back(item ? SaveData_TimedShopEntry{item->TimedShopId,
                                                                  DrawThing(item->LootOrPrefabId),
                                                                  item->SaleLimitRange.Random(), 0}
                                        : SaveData_TimedShopEntry());
        }
        ShopSaveManager::MarkTimedShopSeen(false);
        return true;
    });
    // A gift revealed before belongs to the old slots. It is forgotten before the event, so that
    // listeners find the new one still hidden.
    s_revealedGift.clear();
    SystemEventManager::Instance().RaiseEvent(SystemEventType::TimedShopSlotsUpdated);
}

int TimedShopManager::Slot::GetCurrentCost() const {
    // Each purchase adds one increment, up to the sale limit: a base of 50 with 10 more each time
    // costs 70 after two purchases. The inner max keeps the clamp valid when the save holds a
    // negative limit.
    return definition->BaseCost + std::clamp(saved->m_timesPurchased, 0, std::max(saved->m_saleLimit, 0)) *
                                      definition->CostIncrement;
}

std::vector<TimedShopManager::Slot> TimedShopManager::Slots() {
    std::vector<Slot> slots;
    for (std::size_t i = 0; i < SavedSlots().size(); ++i) {
        const SaveData_TimedShopEntry& saved = SavedSlots()[i];
        // The index serves as the tier, which is why empty slots are saved too.
        const Definition* item = FindItemDefinition(PriceTier(i), DefaultShopTag, saved.m_timedShopId);
        const MatchObjectDefinition* object = MatchObjectDefinition::Find(saved.m_prefabId);
        // Slots without a known item or object are left out, so the result can be shorter than the
        // save; go by tier, not by position. The pointers lead into the save and the definitions
        // and hold until either changes.
        if (item && object) slots.push_back({PriceTier(i), item, object, &saved});
    }
    return slots;
}

static bool IsPaidSlotLeft() {
    return std::ranges::any_of(TimedShopManager::Slots(), [](const TimedShopManager::Slot& slot) {
        return slot.tier != Tier::Mystery && !slot.saved->HasPurchasedAll();
    });
}
// Counts backwards from the three paid tiers, so an empty slot counts as sold out: with one still
// to buy, the answer is 3 - 1 = 2. Before the first draw it is 0.
int TimedShopManager::CountSoldOut() {
    int left = 0;
    for (const Slot& slot : Slots())
        left += slot.tier != PriceTier::Mystery && !slot.saved->HasPurchasedAll();
    return SavedSlots().empty() ? 0 : 3 - left;
}
bool TimedShopManager::IsMysteryItemUnlocked() {
    // The check for saved slots matters, as without any there would be no paid slot left either.
    return !SavedSlots().empty() && !IsPaidSlotLeft();
}
bool TimedShopManager::HasPurchasedAll() {
    // Unlike the two above, this includes the gift.
    return !SavedSlots().empty() &&
           std::ranges::all_of(Slots(), [](const Slot& slot) { return slot.saved->HasPurchasedAll(); });
}

static const SaveData_TimedShopEntry* Gift() {
    // A save with fewer slots has no gift, and the index would run past its end.
    return SavedSlots().size() > std::size_t(Tier::Mystery) ? &SavedSlots()[std::size_t(Tier::Mystery)]
                                                            : nullptr;
}
bool TimedShopManager::IsMysteryItemRevealed() {
    const SaveData_TimedShopEntry* gift = Gift();
    // A gift that was taken stays revealed through its purchase count, even when the id in memory
    // is gone.
    return gift && IsMysteryItemUnlocked() &&
           (gift->m_timesPurchased > 0 || gift->m_timedShopId == s_revealedGift);
}
void TimedShopManager::RevealMysteryItem() {
    // Remembers the gift by id. Whether it may be shown yet is left to IsMysteryItemRevealed,
    // which also asks for the unlock.
    if (Gift()) s_revealedGift = Gift()->m_timedShopId;
}

} // namespace game
