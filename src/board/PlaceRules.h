#pragma once

#include "data/currencies/CurrencyID.h"
#include "engine/base/Enum.h"
#include "ui/UIPanelManager.h"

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
    bool pays = false;                  // else things are only thrown away
    int MatchObjectDefinition::* price; // the column
    bool takesDeadThings = false;       // what belongs to dead land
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
    bool spawns = true; // some give things by themselves
    bool showsTapArrows = true;
    const char* onlyTappedKind = nullptr; // null: all can be tapped
    bool lostDropsGoAnywhere = false;     // not only near to where they fell
    bool objectsTakeOthers = false;       // that are dropped on them
    bool countsMoodPoints = false;
    bool keepsHarvestsForPlayer = false;   // those of some kinds
    bool replacesOtherPlacesKinds = false; // those that aren't for events
    LevelEggID levelEgg = LevelEggID::TheEgg;

    bool outlivesItsMap = false;         // what stands there stays when the map changes
    bool turnsPastEventsToCoins = false; // what is left of them
    bool mayHaveDecor = false;           // land that nothing stands on
    int tilesKeptFree = 2;               // for moving things, however much comes out of chests

    // --- Dragons and zomblins ---
    bool dragonsLiveHere = false; // they tire, sleep in homes, and go on with what they were told
    bool dragonsCanBePaused = false;
    bool dragonsKeepToTheirRoom = false;
    bool zomblinsDoHarm = true;
    int landThatZomblinsSpare = 0; // cells; they also spare all of it while no dragon is awake. 0: nothing

    // --- What the player sees ---
    UIPanelManager::State display = UIPanelManager::State::InNormalLevel;
    bool canBeginAnew = true;
    bool goalsComeInRows = false; // each with a name, and the next one when one is done
    bool showsGoalRewards = false;
    bool showsStarTotal = false;
    bool showsGains = false; // of dragon power and mood, when something merges
    bool explainsImmovableKinds = false;
    bool explainsNewObjects = true;   // of kinds that have a dialog for it
    bool showsHealingOnTouch = false; // how much life dead land still needs
    float widestZoom = 12;

    static const PlaceRules& Of(const LevelData& place);
    static const PlaceRules& Here(); // where the player is
};

} // namespace game
