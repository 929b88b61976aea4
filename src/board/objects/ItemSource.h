#pragma once

#include "engine/base/Enum.h"

#include <optional>
#include <string>

namespace game {

// The numbers are saved and the names are written into analytics events: never change either.
ENUM(SourceType, int, Untracked = 0, Custom, TimedBundle, DailyChest, RoyalPass, LiveEvent, Harvest, Redeem, Level,
     Goal, Shop, Zazo, Dupe, Loot, Crm, BunnyMayhem)

// Where an item came from.
struct ItemSource {
    SourceType Type = SourceType::Untracked;
    std::optional<std::string> Id; // what exactly it came from, for kinds that need it
    bool Merged = false;

    static const ItemSource Untracked;

    // How an item was merged doesn't matter here.
    bool operator==(const ItemSource& other) const { return Type == other.Type && Id == other.Id; }
};

inline const ItemSource ItemSource::Untracked;

} // namespace game
