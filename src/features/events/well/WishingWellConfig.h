#pragma once

#include "board/GameActionHandler.h"
#include "features/events/VGGameActionParams.h"
#include "framework/infra/VGJson.h"

#include <vector>

// What the document of a live event says of its well.
namespace game::VGEventWishingWell {

// While a wish lasts, merges that fit it bring more points.
struct GoalConfig {
    std::string GoalId;
    int Weight = 0;                             // in the draw
    int MinHealedLand = 0, MaxHealedLand = 0;   // cells with which it is drawn; no end: not by land
    int MinEventPoints = 0, MaxEventPoints = 0; // the same by the player's points
    int Duration = 0;                           // seconds
    GameActionTypeID ActionType = GameActionTypeID::None, BonusActionType = GameActionTypeID::None;
    VGGameActionParams ActionParams;         // what is to be merged
    std::string ActionIcon, ActionSmallIcon; // kinds of objects
    std::string WindLootId;                  // "": the air is still
    std::string LocId;
    std::string ShoppableItem; // on the plinth beside the well
    FIELDS(GoalConfig, GoalId, Weight, MinHealedLand, MaxHealedLand, MinEventPoints, MaxEventPoints, Duration,
           ActionType, BonusActionType, ActionParams, ActionIcon, ActionSmallIcon, WindLootId, LocId,
           ShoppableItem)

    std::string Text() const;
    bool Fits(const MatchObjectDefinition& merged, int count) const; // this level of it, or a higher one
};

// What the wind brings while a wish lasts.
struct WindLootConfig {
    std::string WindLootId, LootTable;
    float SpeedRangeMin = 0, SpeedRangeMax = 0;
    int SpawnDelayMin = 0, SpawnDelayMax = 0, WaveDelayMin = 0, WaveDelayMax = 0; // seconds
    int WaveCountMin = 0, WaveCountMax = 0;
    FIELDS(WindLootConfig, WindLootId, LootTable, SpeedRangeMin, SpeedRangeMax, SpawnDelayMin, SpawnDelayMax,
           WaveCountMin, WaveCountMax, WaveDelayMin, WaveDelayMax)
};

struct Config {
    enum ScoreType { Merge3Base, Merge5Base, Merge3Goal, Merge5Goal };

    int WishCostGems = 0;
    std::string WishCostItemId;   // the coin
    std::string WishChooseItemId; // the frog, which lets the player choose
    int WishCostItemCount = 0;
    std::vector<std::vector<int>> PointsLookupTable; // by item level and ScoreType
    ReadableEntries<GoalConfig> Goals;
    ReadableEntries<WindLootConfig> WindLoot;
    FIELDS(Config, WishCostGems, WishCostItemId, WishChooseItemId, WishCostItemCount, PointsLookupTable,
           Goals, WindLoot)

    bool HasData() const { return !Goals.empty() && !PointsLookupTable.empty(); }
    int TryGetPoints(int itemLevel, ScoreType type) const;
    const GoalConfig* TryGetGoalConfig(const std::string& id) const; // null: there is none

    // By the land that was healed and the points that were won. Null when nothing fits.
    const GoalConfig* TryChooseNewWishingWellGoal(int healedLand, int points,
                                                  const std::vector<std::string>& excluded) const;
    // Up to three, and never the current one.
    std::vector<const GoalConfig*> GetRandomGoalChoices(int healedLand, int points,
                                                        const std::string& current) const;
};

} // namespace game::VGEventWishingWell
