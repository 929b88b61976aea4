#pragma once

#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

class DrawnObject;
class LootTable;
struct ItemSource;

// How an attempt to put loot onto the board ended.
ENUM(DropLootResult, int, Success = 0, UnknownError, BoardTooFull, LootUndefined, LootDefinitionNotFound,
     FailedToCreateLoot, FailedToLoadFromSave, InventoryFull, InvalidItem)

// What a roll gives: the name of an object kind, and how many. No name: nothing.
struct Loot {
    std::string name;
    int quantity = 1;
    explicit operator bool() const { return !name.empty(); }
    bool operator==(const Loot&) const = default;
};

// One entry of a loot table: an object kind, or another table.
class LootItemChancePair {
public:
    LootItemChancePair() = default;
    // Names a table when there is one of that name already.
    LootItemChancePair(std::string name, float chance = 1, int quantity = 1);

    std::string m_objectDefinitionID; // empty for a table
    std::string m_subLootTableName;
    float m_dropChance = 1;
    int m_dropQuantity = 1;

    LootTable* m_subLootTable() const; // null for an object
    // The chance that all rolls use; remote settings change that of some objects.
    float DropChanceModifiedByABTest() const;
    std::string ToString() const;
};

// Says what something drops: entries with their chances, and what drops otherwise. Tables nest.
class LootTable {
public:
    static constexpr const char* k_LEVEL_LOOT_PREFIX = "#LevelLoot_";
    static constexpr const char* k_Loot_COINS_1 = "Loot_COINS_1";
    static constexpr const char* k_LOOT_FOR_HOME_EGG_PROXY_BELOW_MIN_DP = "Loot_HomeEggProxyBelowMinDP";

    static inline engine::OrderedMap<std::string, std::shared_ptr<LootTable>> LootTables;
    static inline engine::OrderedSet<std::string> RollLogicOverrideLootTables; // those that roll by weight

    // Reads all tables and what reshapes them. Throws NullReference when a needed data table is missing.
    static void LoadLootTables();
    // Any object's name makes a table that always drops it; "#LevelLoot_Chest" stands for the table "Chest"
    // of whatever level is being played.
    static LootTable* GetLoot_CreateIfNecessary(const std::string& name);
    // What drops in place of a kind. Live events define it.
    static std::string GetOverride(const std::string& kind);

    std::string m_name;
    LootItemChancePair m_defaultDrop;
    std::vector<LootItemChancePair> m_lootTable;

    // One roll. Entry by entry: the first whose own chance test succeeds drops, so of two halves the second
    // drops in a quarter of the rolls. Some tables roll by weight instead.
    std::string DropPrefab() { return Roll(0); }
    // By weight: chances are shares of the whole, and what they leave is the default's.
    Loot DropWeightedPrefabWithQuantities() { return RollWeighted(0); }

    // Rolls and makes the object, without placing it. Null when nothing came of it.
    DrawnObject* Drop(const ItemSource& source);
    struct LootDrop {
        DropLootResult result = DropLootResult::UnknownError;
        std::string lootObjectName; // what was rolled
        DrawnObject* droppedObject = nullptr;
    };
    LootDrop TryDrop_CheckFreeCells(const ItemSource& source);
    // Into a free place at most so many cells around the originator. Null when there is none.
    DrawnObject* TryDropWithinRadius(const DrawnObject& originator, int cellRadius, bool swoopFromOriginator,
                                     const ItemSource& source);

    std::vector<LootItemChancePair> GetAllLootPairs() const; // for lists of odds: the default drop comes last
    std::vector<std::string> GetAllLoots(); // names, the default's first; one sample of each table
    std::string GetDefaultLootPrefab() const;
    // All object kinds that a roll can give, with their true chances; the default drop comes last. What
    // several entries give stands there several times.
    std::vector<LootItemChancePair> GetOdds();
    // All object kinds that a weighted roll can give, with their chances.
    std::vector<LootItemChancePair> GetUnrolledWeightedLootPairs();
    static Loot DropWeightedPrefabFromList(const std::vector<LootItemChancePair>& entries);

    std::string ToString() const;

private:
    // The depth ends what remote rules made name itself.
    std::string Roll(int depth);
    Loot RollWeighted(int depth);
    std::string ReportRing() const;
    void TakeOverLevelTable();
    void Unroll(std::vector<LootItemChancePair>& all, float multiplier, int depth);
    void AddOdds(std::vector<LootItemChancePair>& all, float chance, bool byWeight, int depth);

    bool m_isLevelLoot = false; // stands for the level's table of that suffix
    std::string m_levelLootSuffix;
    std::string m_valuesCachedForLevelID;
};

// A table by its name, looked up when first used.
class LootTableRef {
public:
    LootTableRef() = default;
    explicit LootTableRef(std::string name) : m_name(std::move(name)) {}
    const std::string& Name() const { return m_name; }
    // Null without a name.
    game::LootTable* LootTable() {
        if (!m_table && !m_name.empty()) m_table = game::LootTable::GetLoot_CreateIfNecessary(m_name);
        return m_table;
    }

private:
    std::string m_name;
    game::LootTable* m_table = nullptr;
};

} // namespace game
