#pragma once

#include "data/CurrencyID.h"
#include "engine/base/Enum.h"

namespace game {

class MatchObjectDefinition;
struct LevelData;

// What the table's "egg of this level" is.
ENUM(LevelEggID, int, TheEgg = 0, ByDragonPower, SomeLoot)

// What differs between the kinds of places: a level, the camp, an event and so on. Whoever needs to know
// reads it here, and doesn't ask where the player is. One more kind of place is one more record.
struct PlaceRules {
    // --- Selling ---
    bool canSell = true;
    bool pays = false;                 // else things are only thrown away
    int MatchObjectDefinition::*price; // the column
    bool takesDeadThings = false;      // what belongs to dead land
    bool takesOnlyFurniture = false;
    CurrencyID currency = CurrencyID::Emblems;
    const char* sellQuestion = "Script/Dialog_SellConfirm_Body";

    // --- Merging ---
    bool hasMergeSettings = false; // those of the player hold
    bool mergesGiveOneSet = false; // whatever goes in
    bool chainsGiveLife = true;
    const bool* dropsBonusPoints; // the setting that decides; null: never
    bool celebratesNewDragons = false;

    // --- Objects ---
    bool locksForGems = false;
    bool ages = true;
    bool showsTapArrows = true;
    const char* onlyTappedKind = nullptr; // null: all can be tapped
    bool lostDropsGoAnywhere = false;     // not only near to where they fell
    bool objectsTakeOthers = false;       // that are dropped on them
    bool countsMoodPoints = false;
    bool keepsHarvestsForPlayer = false;   // those of some kinds
    bool replacesOtherPlacesKinds = false; // those that aren't for events
    LevelEggID levelEgg = LevelEggID::TheEgg;

    // --- What the player sees ---
    bool explainsImmovableKinds = false;
    bool showsHealingOnTouch = false; // how much life dead land still needs
    float widestZoom = 12;

    static const PlaceRules& Of(const LevelData& place);
    static const PlaceRules& Here(); // where the player is
};

} // namespace game
