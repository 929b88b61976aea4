#pragma once

#include "data/Range.h"
#include "data/currencies/CurrencyID.h"
#include "engine/base/DateTime.h"
#include "engine/base/Enum.h"

#include <string>
#include <vector>

namespace game {

class MatchObjectDefinition;
struct SaveData_TimedShopEntry;

// Something that Zazo may bring.
struct TimedShopMenu_ItemDefinition {
    std::string TimedShopId;
    std::string LootOrPrefabId; // of a loot table he brings one thing, drawn each time
    int Weight = 0;
    CurrencyID CurrencyType = CurrencyID::Premium;
    int BaseCost = 0, CostIncrement = 0; // for each one bought
    RangeI SaleLimitRange{1, 1};
    std::vector<std::string> Tags;
    const MatchObjectDefinition* RequireDiscoveryOf = nullptr;
};

// Zazo's shop: a cheap thing, a better one, a dear one, and a gift once these are sold out. They stay until
// the next daily quest, and are kept with the player.
class TimedShopManager {
public:
    ENUM_IN_CLASS(PriceTier, int, One = 0, Two, Three, Mystery)
    static constexpr const char* DefaultShopTag = "home";
    static constexpr const char* DragonHouseShopTag = "dh";

    static void Init_LoadDefinitions(); // after loot tables and objects
    // In place of all that has the tag.
    static void ReplaceDefinitions(const std::string& tag, PriceTier tier,
                                   std::vector<TimedShopMenu_ItemDefinition> items);
    static const TimedShopMenu_ItemDefinition* FindItemDefinition(PriceTier tier, const std::string& tag,
                                                                  const std::string& timedShopId); // or null
    // By weight, from what the player may see; null when there is none.
    static const TimedShopMenu_ItemDefinition* GetRandomlyChosenItem(PriceTier tier, const std::string& tag);

    // --- What Zazo has now ---

    // The daily quests, with which he comes, answer.
    static inline bool (*IsZazoKnown)() = [] { return false; };
    static inline engine::TimeSpan (*TimeUntilNewThings)() = [] { return engine::TimeSpan(); };

    static void GenerateItemsForSmartTimedShop();

    struct Slot {
        PriceTier tier;
        const TimedShopMenu_ItemDefinition* definition;
        const MatchObjectDefinition* object;
        const SaveData_TimedShopEntry* saved;

        int GetCurrentCost() const;
    };
    static std::vector<Slot> Slots(); // those that he still knows
    static int CountSoldOut();
    static bool IsMysteryItemUnlocked();
    static bool HasPurchasedAll(); // false also when he has brought nothing yet

    // The player looks at the gift before he takes it.
    static bool IsMysteryItemRevealed();
    static void RevealMysteryItem();
};

} // namespace game
