#pragma once

#include "engine/base/Enum.h"
#include "save/records/shop/SaveData_FlyByShops.h"

#include <array>
#include <optional>
#include <string>

namespace game {

// Offers that come flying over the board: a parachute with one more of what the player merges, a bubble with
// three things, and a balloon with gems for money. Experiments switch them on, tables tune them.
class FlyByShopsManager {
public:
    ENUM_IN_CLASS(Feature, int, Unset = 0, CampSetOffer, EventSetOffer, ItemsOffer, IAPOffer)

    struct Config {
        int LevelCooldownInSeconds = 0; // after each arrival somewhere
        int DragonPowerUnlock = 0;
        int CooldownInSeconds = 0;
        int FlaggedItemCooldown = 0; // offers before the same thing may come again
        int OfferDurationInSeconds = 0;
        int MaxGemCostFreeItem = 0;
        int FreeItemCooldown = 0; // paid offers between two gifts
    };
    struct MiscData {
        int FailedToFindItemRetryCooldownInS = 0;
        // By how many the player has, and by how many of them lie side by side.
        std::array<float, 4> SetOfferCountWeightMultipliers{}, SetOfferAdjacentWeightMultipliers{};
        std::array<float, 5> ItemOffersCountWeightMultipliers{};
        std::string SetOfferPrefab, ItemsOfferPrefab, IAPOfferPrefab;
        // Makes the offers' price of eggs that get dearer for good out of the shop's price.
        float ShopCostMultiplierPermaIncreaseItems = 0;
    };
    static inline std::optional<MiscData> TuningMisc; // none: no offers
    static inline SaveData_FlyByShops SaveData;

    static void Init();   // reads the tables
    static void Update(); // each frame of play

    static bool IsEnabled(Feature feature);
    static const Config* GetConfig(Feature feature); // null: there is no such offer
    static bool CanShowIAP();                        // packs can be bought now
};

} // namespace game
