#pragma once

#include "engine/base/Math.h"
#include "engine/base/News.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

class DrawnObject;
class Goal;
class MatchObjectDefinition;
enum class CurrencyID : int;

// Where features take part in the board's work without it knowing them. Each answers in its own source:
//
//   static const bool s_bunnyTaps = (BoardHooks::TakesTap = DustBunnySpawnHandler::DoesReleaseBunnyOnTap,
//   true);
//
// What nobody answers is as it would be without the feature.
struct BoardHooks {
    // --- Questions ---
    static inline bool (*TakesTap)(DrawnObject&) = [](DrawnObject&) {
        return false;
    }; // and has dealt with it
    static inline bool (*MayBeSelected)(const DrawnObject&) = [](const DrawnObject&) { return true; };
    static inline bool (*MayBePutAway)(const DrawnObject&) = [](const DrawnObject&) {
        return false;
    }; // onto shelves
    static inline void (*PutAway)(DrawnObject&) = [](DrawnObject&) {};
    static inline bool (*ExplainsFog)(const Goal&) = [](const Goal&) { return false; }; // and has done so
    static inline bool (*MustBeBought)(const MatchObjectDefinition&) = [](const MatchObjectDefinition&) {
        return false;
    };
    static inline bool (*IsChestOfItsOwnKind)(const DrawnObject&) = [](const DrawnObject&) { return false; };
    static inline bool (*SellsForOne)() = [] { return false; };
    static inline bool (*ShowsMergeBonuses)() = [] { return true; };
    static inline bool (*MergesNeedOverlap)() = [] { return false; };
    static inline bool (*IsShopOpen)() = [] { return false; };
    // Another kind in place of the one that a merge or a loot table names; "" for none.
    static inline std::string (*MergeOutputFor)(const std::string& input, const std::string& output) =
        [](const std::string&, const std::string& output) { return output; };
    static inline std::string (*LootFor)(const std::string& kind) = [](const std::string& kind) {
        return kind;
    };
    static inline std::string (*Description)(const std::string& text, const MatchObjectDefinition&) =
        [](const std::string& text, const MatchObjectDefinition&) { return text; };
    static inline std::string (*ZoneOf)(engine::Vec2 place) = [](engine::Vec2) {
        return std::string();
    }; // "": the level's
    // A place beyond the board that draws what is dragged over it.
    static inline std::optional<engine::Vec2> (*PullBeyondBoard)() = [] {
        return std::optional<engine::Vec2>();
    };
    static inline bool (*MayLeaveBoard)() = [] { return false; };

    // --- News ---
    static engine::News<int, int>& DragonPowerChanged();            // before, now
    static engine::News<const DrawnObject&>& TookCells();           // of a kind with mood points
    static engine::News<const DrawnObject&>& LeavesCells();         // the same
    static engine::News<const DrawnObject&, engine::Vec2>& Moved(); // the same, from where
    static engine::News<const DrawnObject&, int>& MergeBegan();     // the leader, how many
    static engine::News<DrawnObject&>& Merged();                    // what a merge made
    static engine::News<int>& ChainEnded();                         // of so many merges
    static engine::News<DrawnObject&, int>& UnlockedForGems();      // the price
    static engine::News<const DrawnObject&, const std::vector<std::string>&>&
    GaveLoot(); // by a tap: the names
    static engine::News<const DrawnObject&>& Flipped();
    static engine::News<CurrencyID>& FoundStorageFull(); // on the tap of a pickup
    static engine::News<std::string&>& Greets();         // the banner of this place, for a better one
};

} // namespace game
