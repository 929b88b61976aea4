/*
 * Decides which set of rules holds in a place. The sets are compile-time constants, each copied
 * from an earlier one with only the differences written out. A change to k_level therefore reaches
 * every set that doesn't override it, and one to k_event reaches k_scorePuzzle too. Callers get
 * references to these constants, which stay valid as long as the program runs.
 */
#include "board/PlaceRules.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"

namespace game {

using Display = UIPanelManager::State;

// The bonus setting is given by its address and not by its value, so a value that is loaded later
// still counts.
static constexpr PlaceRules k_level{.price = &MatchObjectDefinition::SellValue,
                                    .dropsBonusPoints = &Globals::DropBonusPoints_InAwayLevels};

// Each tile counts: nothing takes one that the player didn't ask for, and full means full.
static constexpr PlaceRules k_littleRoom = [] {
    PlaceRules rules = k_level;
    rules.dropsBonusPoints = nullptr;
    rules.tilesKeptFree = 0;
    return rules;
}();

static constexpr PlaceRules k_challenge = [] {
    PlaceRules rules = k_level;
    rules.levelEgg = LevelEggID::SomeLoot;
    rules.showsHealingOnTouch = true;
    rules.display = Display::InChallengeLevel;
    return rules;
}();

static constexpr PlaceRules k_camp = [] {
    PlaceRules rules = k_level;
    rules.pays = true;
    rules.takesDeadThings = true;
    rules.hasMergeSettings = true;
    rules.dropsBonusPoints = &Globals::DropBonusPoints_InHomeLevels;
    rules.celebratesNewDragons = true;
    rules.locksForGems = true;
    rules.keepsHarvestsForPlayer = true;
    rules.levelEgg = LevelEggID::ByDragonPower;
    rules.outlivesItsMap = true;
    rules.turnsPastEventsToCoins = true;
    rules.dragonsLiveHere = true;
    rules.dragonsCanBePaused = true;
    // No other set changes this; elsewhere the default of PlaceRules holds.
    rules.zomblinsDoHarm = false;
    rules.display = Display::InHomeCampLevel;
    rules.goalsComeInRows = true;
    rules.showsGoalRewards = true;
    rules.showsStarTotal = true;
    rules.showsGains = true;
    rules.explainsImmovableKinds = true;
    rules.showsHealingOnTouch = true;
    return rules;
}();

static constexpr PlaceRules k_event = [] {
    PlaceRules rules = k_level;
    rules.pays = true;
    // Objects sell for their event value here, not for the SellValue that k_level names.
    rules.price = &MatchObjectDefinition::m_eventBaseSellValue;
    rules.dropsBonusPoints = nullptr;
    rules.objectsTakeOthers = true;
    rules.keepsHarvestsForPlayer = true;
    rules.replacesOtherPlacesKinds = true;
    rules.explainsNewObjects = false;
    rules.levelEgg = LevelEggID::SomeLoot;
    rules.dragonsCanBePaused = true;
    rules.landThatZomblinsSpare = 30;
    rules.display = Display::InEventLevel;
    rules.canBeginAnew = false;
    rules.showsGoalRewards = true;
    rules.showsHealingOnTouch = true;
    return rules;
}();

static constexpr PlaceRules k_scorePuzzle = [] {
    // Built on k_event and not on k_level, so it keeps the event price, the event display and the
    // ban on beginning anew. Some of what k_event switches on, such as showsGoalRewards, has to be
    // switched off again below.
    PlaceRules rules = k_event;
    rules.canSell = false;
    rules.mergesGiveOneSet = true;
    rules.chainsGiveLife = false;
    rules.ages = false;
    rules.spawns = false;
    rules.showsTapArrows = false;
    rules.onlyTappedKind = "ScorePuzzle_Generator";
    rules.lostDropsGoAnywhere = true;
    rules.dragonsCanBePaused = false;
    rules.showsGoalRewards = false;
    rules.widestZoom = 4.72f;
    return rules;
}();

static constexpr PlaceRules k_dragonHouse = [] {
    PlaceRules rules = k_level;
    rules.pays = true;
    rules.takesOnlyFurniture = true;
    // Only the currency differs; the price is still the SellValue taken over from k_level.
    rules.currency = CurrencyID::Dust;
    rules.sellQuestion = "Script/DH_SellConfirm_Body";
    rules.countsMoodPoints = true;
    rules.outlivesItsMap = true;
    rules.mayHaveDecor = true;
    rules.dragonsKeepToTheirRoom = true;
    rules.display = Display::InDragonHouseLevel;
    rules.canBeginAnew = false;
    rules.showsGoalRewards = true;
    rules.showsGains = true;
    return rules;
}();

// Icons and saved objects exist there too.
static constexpr PlaceRules k_nowhere = [] {
    // Differs from k_level in a single rule, which it shares with the camp.
    PlaceRules rules = k_level;
    rules.takesDeadThings = true;
    return rules;
}();

const PlaceRules& PlaceRules::Of(const LevelData& place) {
    // The event type is asked before all else: a dragon house that is also marked as a home area
    // gets k_dragonHouse and not k_camp.
    switch (place.EventType) {
    case EventTypeID::Type1_ResourceCollection:
        return k_event;
    case EventTypeID::Type2_ScorePuzzle:
        return k_scorePuzzle;
    case EventTypeID::DragonHouse:
        return k_dragonHouse;
    case EventTypeID::NONE:
        break;
    }
    if (place.IsAHomeArea) return k_camp;
    // The order matters: a challenge that also has little room gets k_challenge, and with it the
    // tilesKeptFree and bonus points of k_level.
    return place.IsChallenge ? k_challenge : place.HasLittleRoom ? k_littleRoom : k_level;
}

const PlaceRules& Level::Rules() const {
    // A level can exist before it has data, and then it follows the same rules as no level at all.
    // The method stands here because k_nowhere is visible only in this file.
    return Data ? PlaceRules::Of(*Data) : k_nowhere;
}
const PlaceRules& PlaceRules::Here() {
    const Level* level = Game::CurrentLevel();
    return level ? level->Rules() : k_nowhere;
}

} // namespace game
