#pragma once

#include "features/egg_bank/EggContent.h"

namespace game {

// Whose gifts may bring jeweled eggs along.
ENUM(VGEggBankItemDropEvent, int, None = 0, DailyChest, Zazo)

struct VGEggBankItemDropChanceData {
    float Chance = 0; // of so many eggs
    int Count = 0;
    FIELDS(VGEggBankItemDropChanceData, Chance, Count)
};

struct EggBankPricing {
    bool isFlat = false;
    int value = 0; // gems: for all, or for each egg
    FIELDS(EggBankPricing, isFlat, value)
};

// How the egg bank is set up. Chances and contents that it doesn't bring stand in the tables.
struct VGEggBankExperiment {
    bool IsEnabled = false;
    int Threshold = 0; // dragon power from which eggs drop
    EggBankPricing Pricing;
    ReadableMembers<VGEggBankItemDropEvent, ReadableEntries<VGEggBankItemDropChanceData>> DropChances;
    game::EggContent EggContent;
    std::string MysteryDropVariant; // the rows of the mystery eggs' table with this tag; "" for "default"
    FIELDS_NAMED(VGEggBankExperiment, (IsEnabled, "isEnabled"), (Threshold, "threshold"),
                 (Pricing, "pricing"), (DropChances, "dropChances"), (EggContent, "eggContent"),
                 (MysteryDropVariant, "mysteryDropVariant"))
};

} // namespace game
