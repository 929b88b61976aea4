#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "save/records/shop/SaveData_ShopV2.h"

namespace game {

class MatchObjectDefinition;

// Kinds that aren't offered again yet, with the number of offers that must come before.
using SaveData_DictionaryStringInt = engine::OrderedMap<std::string, int>;

// One object that comes down on a parachute.
struct SaveData_FlyByShop_SetOffer {
    std::string ActiveOfferPrefab;
    int State = 0; // FlyByShopOfferState; 0 is the pause between offers
    float CooldownRemainingSeconds = 0;
    std::int64_t ActiveOfferEndtimeSeconds = 0; // Unix seconds
    bool HasUsedFirstFree = false;
    SaveData_DictionaryStringInt FlaggedItems;
    int ActiveOfferCellX = 0, ActiveOfferCellY = 0; // where it lands
    std::string EventLevelId;                       // of the event seen last

    FIELDS_NAMED(SaveData_FlyByShop_SetOffer, (ActiveOfferPrefab, "0"), (State, "1"),
                 (CooldownRemainingSeconds, "2"), (ActiveOfferEndtimeSeconds, "3"), (HasUsedFirstFree, "4"),
                 (FlaggedItems, "5"), (ActiveOfferCellX, "6"), (ActiveOfferCellY, "7"), (EventLevelId, "8"))
};

// What was bought from a passing orb and hasn't been delivered.
struct SaveData_PurchaseBubble {
    std::vector<SaveData_BoughtItem> _items;

    FIELDS_NAMED(SaveData_PurchaseBubble, (_items, "0"))

    static inline engine::Event<const std::string&> OnItemAdded; // its kind
    void AddItem(const MatchObjectDefinition& kind, bool isConstructionSite);
    // In one loot orb, which flies onto the board from that place. Save the level then: this is empty.
    void RewardItemsToBubble(const std::string& orbLabel, engine::Vec2 from);
};

// Three objects in a passing orb.
struct SaveData_FlyByShop_ItemsOffer {
    float CooldownRemainingSeconds = 0;
    int PurchasesSinceLastFree = 0; // paid offers since the last free item
    bool HasUsedFirstFree = false;
    SaveData_DictionaryStringInt FlaggedItems;
    std::string ActiveFreeOfferPrefab; // free, and not taken yet
    SaveData_PurchaseBubble PurchaseBubble;

    FIELDS_NAMED(SaveData_FlyByShop_ItemsOffer, (CooldownRemainingSeconds, "0"),
                 (PurchasesSinceLastFree, "1"), (HasUsedFirstFree, "2"), (FlaggedItems, "3"),
                 (ActiveFreeOfferPrefab, "4"), (PurchaseBubble, "5"))
};

// The settings of these offers for this player. Weights by tag are texts.
struct SaveData_FlyByShopsSetAndItemsOfferExperimentData {
    bool SetOfferCampEnabled = false, SetOfferEventEnabled = false;
    std::string SetOfferCampConfigId, SetOfferEventConfigId;
    float SetOfferGemIncPercent = 0;
    std::string _setOfferBaseWeightTags;
    float SetOfferEventGemIncPercent = 0;
    std::string _setOfferEventBaseWeightTags;
    bool SetOfferMoveHorizontal = false;
    bool ItemsOfferEnabled = false;
    std::string ItemsOfferConfigId;
    float ItemsOfferGemIncPercent = 0;
    std::string _itemsOfferBaseWeightTags;

    FIELDS_NAMED(SaveData_FlyByShopsSetAndItemsOfferExperimentData, (SetOfferCampEnabled, "0"),
                 (SetOfferEventEnabled, "1"), (SetOfferCampConfigId, "2"), (SetOfferEventConfigId, "3"),
                 (SetOfferGemIncPercent, "4"), (_setOfferBaseWeightTags, "5"),
                 (SetOfferEventGemIncPercent, "6"), (_setOfferEventBaseWeightTags, "7"),
                 (SetOfferMoveHorizontal, "8"), (ItemsOfferEnabled, "10"), (ItemsOfferConfigId, "11"),
                 (ItemsOfferGemIncPercent, "12"), (_itemsOfferBaseWeightTags, "13"))
};
struct SaveData_FlyByShopsIAPOfferExperimentData {
    bool Enabled = false;
    std::string ConfigId, _iapTags;

    FIELDS_NAMED(SaveData_FlyByShopsIAPOfferExperimentData, (Enabled, "0"), (ConfigId, "1"), (_iapTags, "2"))
};

// Offers that fly by.
struct SaveData_FlyByShops {
    SaveData_FlyByShopsSetAndItemsOfferExperimentData SetAndItemsOfferExperimentData;
    SaveData_FlyByShop_SetOffer CampFlyBySetOffer;
    SaveData_FlyByShop_SetOffer EventFlyBySetOffer{.HasUsedFirstFree = true}; // only the camp's first is free
    SaveData_FlyByShop_ItemsOffer ItemsOffer;
    float IAPOfferCooldownRemaining = 0; // seconds
    SaveData_FlyByShopsIAPOfferExperimentData IAPOfferExperimentData;
    std::string IAPLastOfferId;

    FIELDS_NAMED(SaveData_FlyByShops, (SetAndItemsOfferExperimentData, "0"), (CampFlyBySetOffer, "1"),
                 (EventFlyBySetOffer, "2"), (ItemsOffer, "3"), (IAPOfferCooldownRemaining, "4"),
                 (IAPOfferExperimentData, "6"), (IAPLastOfferId, "7"))
};

} // namespace game
