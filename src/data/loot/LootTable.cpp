/*
 * Loads loot tables from game data, reshapes them by remote settings and rolls them for names of
 * object kinds. LoadLootTables fills the shared LootTables and the set of tables that roll by
 * weight. Rolls and odds then go through a table's entries and follow an entry that names a table
 * into that table, which is looked up by name at that moment. These walks limit their depth, since
 * reshaped tables can name each other in a ring. A table that stands for a level's loot copies the
 * current level's table before it is rolled or its odds are worked out.
 */
#include "data/loot/LootTable.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HalcyraAppConfig.h"
#include "config/VGABTestUtils.h"
#include "config/switches/DEBUG.h"
#include "data/ExcelTextDataObject.h"
#include "data/Globals.h"
#include "data/loot/LootTableTest.h"
#include "engine/base/Log.h"
#include "engine/base/TextFormat.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "ui/GuiManager.h"

using namespace engine;

namespace game {
namespace {

// Column numbers are computed from this order: an item, its quantity and its chance, three columns
// for each entry.
ENUM(Data_Loot_Tables, int, Loot_Table_Name, Default_Item, Quantity_Default, Item_1, Quantity_1, Chance_1,
     Item_2, Quantity_2, Chance_2, Item_3, Quantity_3, Chance_3, Item_4, Quantity_4, Chance_4, Item_5,
     Quantity_5, Chance_5, Item_6, Quantity_6, Chance_6, Item_7, Quantity_7, Chance_7)
ENUM(Data_Loot_Logic_Override_List, int, Loot_Table_Name)

constexpr int k_maxDepth = 10;
constexpr int k_maxEntries = 7;

int Quantity(const ExcelCellData& cell) {
    return cell.HasValue() ? cell.Int32() : 1;
}

LootItemChancePair ReadEntry(const ExcelRowData& row, int number) {
    // Entry 1 starts at Item_1 and entry 3 six columns later, at Item_3. An empty chance cell
    // becomes 0, not the constructor's default of 1.
    const int item = int(Data_Loot_Tables::Item_1) + (number - 1) * 3, quantity = item + 1, chance = item + 2;
    return {row[item].String(), row.HasValue(chance) ? row[chance].Float() : 0, Quantity(row[quantity])};
}

// A table can only be named further down than it stands itself, which also keeps tables from going round in
// circles. What names one too early would drop an object that doesn't exist.
void ReportTablesNamedTooEarly(const ExcelTextDataObject& table) {
    for (const ExcelRowData& row : table.Rows) {
        const LootTable* loot =
            LootTable::LootTables.GetOr(row[Data_Loot_Tables::Loot_Table_Name].String(), nullptr).get();
        if (!loot) continue;
        // The constructor put the name among the objects because no such table existed then. If
        // one exists now, it was added with this row or a later one.
        const auto check = [&](const LootItemChancePair& entry, int column) {
            if (LootTable::LootTables.Contains(entry.m_objectDefinitionID))
                row[column].Report(
                    "is a loot table that stands in this row or below; here it counts as an object");
        };
        check(loot->m_defaultDrop, int(Data_Loot_Tables::Default_Item));
        for (std::size_t i = 0; i < loot->m_lootTable.size(); ++i)
            check(loot->m_lootTable[i], int(Data_Loot_Tables::Item_1) + int(i) * 3);
    }
}

// Gives the name to drop for the entry at which a walk ends. An entry without a name yields an
// empty string, which means that nothing drops.
std::string WithOverride(const LootItemChancePair& entry) {
    if (!entry.m_objectDefinitionID.empty()) return LootTable::GetOverride(entry.m_objectDefinitionID);
    GuiManager::ErrorMessage("LootItemChancePair had no prefab or sub loot table set. Both were null. In: " +
                             entry.ToString());
    return {};
}

} // namespace

// Whether the name means a table is settled here for good, by the tables that exist at this
// moment. The level prefix counts without a look-up, since such a table is created when first
// used. Quantities below 1 are raised to 1.
LootItemChancePair::LootItemChancePair(std::string name, float chance, int quantity)
    : m_dropChance(chance), m_dropQuantity(std::max(quantity, 1)) {
    const bool isTable =
        LootTable::LootTables.Contains(name) || name.starts_with(LootTable::k_LEVEL_LOOT_PREFIX);
    (isTable ? m_subLootTableName : m_objectDefinitionID) = std::move(name);
}

// No pointer is kept: the name is resolved at each call, which may add a level table to
// LootTables.
LootTable* LootItemChancePair::m_subLootTable() const {
    return m_subLootTableName.empty() ? nullptr : LootTable::GetLoot_CreateIfNecessary(m_subLootTableName);
}

float LootItemChancePair::DropChanceModifiedByABTest() const {
    const MatchObjectDefinition* definition = MatchObjectDefinition::Find(m_objectDefinitionID);
    const bool isTested = definition && definition->HasCategory(CategoryID::DropTest);
    return isTested ? m_dropChance * HalcyraAppConfig::LOCKED_CHEST_FREQUENCY_MULTIPLIER() : m_dropChance;
}

std::string LootItemChancePair::ToString() const {
    if (!m_subLootTableName.empty()) return "Table Ref[" + m_subLootTableName + "]";
    if (m_objectDefinitionID.empty()) return "No Data";
    return FormatText("{0} -- {1} (override={2}", m_objectDefinitionID, m_dropChance,
                      LootTable::GetOverride(m_objectDefinitionID));
}

void LootTable::LoadLootTables() {
    ExcelTextDataObject* table = ExcelTextDataObject::Find(Data_Loot_Tables::Chance_5);
    if (!table) throw NullReference("There is no table _Data_Loot_Tables");
    const OverrideData overrides =
        VGABTestUtils::LoadOverrideData<Data_Loot_Tables>(HalcyraAppConfig::LOOT_DATA_OVERRIDE());
    for (ExcelRowData& row : table->Rows) {
        const ExcelCellData name = row[Data_Loot_Tables::Loot_Table_Name];
        if (!name.HasValue()) continue;
        // This has to come before the default and the entries are read, so that they are built
        // from the overridden cells.
        VGABTestUtils::ApplyOverrideData(overrides, name.String(), row);
        auto loot = std::make_shared<LootTable>();
        loot->m_name = name.String();
        loot->m_defaultDrop = {row[Data_Loot_Tables::Default_Item].String(), 1,
                               Quantity(row[Data_Loot_Tables::Quantity_Default])};
        // The first empty item ends the list, so entries behind a gap are not read.
        for (int i = 1; i <= k_maxEntries && row.HasValue(int(Data_Loot_Tables::Item_1) + (i - 1) * 3); ++i)
            loot->m_lootTable.push_back(ReadEntry(row, i));
        if (DEBUG::PrintLootTables) Globals::LogEngineMessage("Created Loot: " + loot->ToString());
        // Added only after its entries were read, so a new table's row can't refer to itself as a
        // table. Of two rows with the same name the first one stays.
        if (!LootTables.Add(loot->m_name, loot))
            name.Report("names a loot table that stands further up; this one is left out");
    }
    ReportTablesNamedTooEarly(*table);
    // By now all tables are loaded, so these rules may name tables that stand further down, which
    // a row can't.
    if (const auto rules = HalcyraAppConfig::LOOT_TABLE_OVERRIDE()) LootTableTest(*rules).Apply();

    // This list is optional. Without it the set stays empty and DropPrefab tests every table entry
    // by entry.
    RollLogicOverrideLootTables.Clear();
    if (const auto* weighted = ExcelTextDataObject::Find<Data_Loot_Logic_Override_List>())
        for (const ExcelRowData& row : weighted->Rows)
            RollLogicOverrideLootTables.Add(row[Data_Loot_Logic_Override_List::Loot_Table_Name].String());
}

// A new table is stored under the name asked for, so later calls return the same one. A level
// table has no values yet; it gets them from TakeOverLevelTable.
LootTable* LootTable::GetLoot_CreateIfNecessary(const std::string& name) {
    if (const auto* existing = LootTables.Find(name)) return existing->get();
    auto loot = std::make_shared<LootTable>();
    if (name.starts_with(k_LEVEL_LOOT_PREFIX)) {
        loot->m_levelLootSuffix = name.substr(std::string_view(k_LEVEL_LOOT_PREFIX).size());
        loot->m_isLevelLoot = true;
    } else {
        if (name.empty()) Log::Error("[LootTable] Tried to create loot table with null defaultDrop prefab!");
        loot->m_name = name;
        // The name must not be in LootTables yet: the constructor would then take it for a table,
        // and the new table would have itself as its default.
        loot->m_defaultDrop = {name};
    }
    if (DEBUG::PrintLootTables) Globals::LogEngineMessage("Created Loot: " + loot->ToString());
    return LootTables.Set(name, std::move(loot)).get();
}

// Copies the level's table when the level has changed since the last copy; other tables return at
// once. The ID is noted before the look-up, so a missing table is reported once and not at each
// roll, and leaves this one without drops. A LevelLootPrefix of "Ice_" and the suffix "Chest" look
// for "Ice_Chest".
void LootTable::TakeOverLevelTable() {
    const Level* level = Game::CurrentLevel();
    if (!m_isLevelLoot || !level || level->ID == m_valuesCachedForLevelID) return;
    m_valuesCachedForLevelID = level->ID;
    const std::string name = (level->Data ? level->Data->LevelLootPrefix : "") + m_levelLootSuffix;
    const auto* levelTable = LootTables.Find(name);
    if (!levelTable) GuiManager::ErrorMessage("Could not find level loot table with ID: " + name);
    m_name = levelTable ? (*levelTable)->m_name : "";
    m_defaultDrop = levelTable ? (*levelTable)->m_defaultDrop : LootItemChancePair();
    m_lootTable = levelTable ? (*levelTable)->m_lootTable : std::vector<LootItemChancePair>();
}

std::string LootTable::Roll(int depth) {
    // From here on the tables below roll by weight as well, because RollWeighted calls itself and
    // not Roll.
    if (RollLogicOverrideLootTables.Contains(m_name)) return RollWeighted(depth).name;
    TakeOverLevelTable();
    const LootItemChancePair* chosen = &m_defaultDrop;
    // Each entry gets its own draw. With chances of 0.2 and 0.5 the second drops in 0.8 * 0.5 =
    // 0.4 of the rolls, and the default in the other 0.4.
    for (const LootItemChancePair& entry : m_lootTable) {
        if (!Globals::Chance(entry.DropChanceModifiedByABTest())) continue;
        chosen = &entry;
        break;
    }
    LootTable* below = chosen->m_subLootTable();
    if (!below) return WithOverride(*chosen);
    // The first table has depth 0. One at depth 10 can still give an object but can't lead to a
    // further table.
    return depth < k_maxDepth ? below->Roll(depth + 1) : ReportRing();
}

Loot LootTable::RollWeighted(int depth) {
    TakeOverLevelTable();
    const LootItemChancePair* chosen = &m_defaultDrop;
    // One draw serves the whole table, and each entry that is missed takes its chance off it. With
    // chances of 0.2 and 0.5, a draw of 0.6 misses the first, becomes 0.4 and hits the second; a
    // draw of 0.9 ends at 0.2 and leaves the default.
    float drawn = Random::Shared().Float(0, 1);
    for (const LootItemChancePair& entry : m_lootTable) {
        const float chance = entry.DropChanceModifiedByABTest();
        if (drawn <= chance) {
            chosen = &entry;
            break;
        }
        drawn -= chance;
    }
    LootTable* below = chosen->m_subLootTable();
    if (!below) return {WithOverride(*chosen), chosen->m_dropQuantity};
    if (depth >= k_maxDepth) return {ReportRing()};
    Loot loot = below->RollWeighted(depth + 1);
    // Quantities multiply on the way back: 2 of a table that gives 3 make 6.
    loot.quantity *= chosen->m_dropQuantity;
    return loot;
}

std::string LootTable::ReportRing() const {
    Log::Error("The loot table " + m_name + " is part of a ring of tables and drops nothing");
    return {};
}

std::vector<LootItemChancePair> LootTable::GetAllLootPairs() const {
    std::vector<LootItemChancePair> all = m_lootTable;
    all.push_back(m_defaultDrop);
    return all;
}

std::vector<std::string> LootTable::GetAllLoots() {
    std::vector<std::string> names;
    if (std::string name = GetDefaultLootPrefab(); !name.empty()) names.push_back(std::move(name));
    for (const LootItemChancePair& entry : m_lootTable) {
        LootTable* below = entry.m_subLootTable();
        // This table counts as depth 0, so the sample starts at 1. It is a fresh roll, so two
        // calls can give different names.
        names.push_back(below ? below->Roll(1) : WithOverride(entry));
    }
    return names;
}

std::string LootTable::GetDefaultLootPrefab() const {
    const LootTable* table = this;
    // Follows the default drops alone, without any chance. A chain of more than 10 tables counts
    // as a ring.
    for (int depth = 0; depth < k_maxDepth; ++depth) {
        const LootTable* below = table->m_defaultDrop.m_subLootTable();
        if (!below) return WithOverride(table->m_defaultDrop);
        table = below;
    }
    return ReportRing();
}

std::vector<LootItemChancePair> LootTable::GetUnrolledWeightedLootPairs() {
    std::vector<LootItemChancePair> all;
    Unroll(all, 1, 0);
    return all;
}

// The multiplier is the chance that a weighted roll reaches this table. An entry that names a
// table is replaced by that table's own entries, and whatever lies deeper than the limit is left
// out.
void LootTable::Unroll(std::vector<LootItemChancePair>& all, float multiplier, int depth) {
    if (depth > k_maxDepth) return;
    TakeOverLevelTable();
    const auto add = [&](const LootItemChancePair& entry, float chance) {
        if (LootTable* below = entry.m_subLootTable()) return below->Unroll(all, chance, depth + 1);
        all.push_back(entry);
        all.back().m_dropChance = chance;
    };
    float sum = 0;
    for (const LootItemChancePair& entry : m_lootTable) sum += entry.DropChanceModifiedByABTest();
    // With entries of 0.2 and 0.3 the default keeps 0.5; in a table reached with a chance of 0.1
    // that makes 0.05.
    add(m_defaultDrop, (1 - sum) * multiplier);
    for (const LootItemChancePair& entry : m_lootTable)
        add(entry, entry.DropChanceModifiedByABTest() * multiplier);
}

std::vector<LootItemChancePair> LootTable::GetOdds() {
    std::vector<LootItemChancePair> all;
    AddOdds(all, 1, false, 0);
    return all;
}

void LootTable::AddOdds(std::vector<LootItemChancePair>& all, float chance, bool byWeight, int depth) {
    if (depth > k_maxDepth) return;
    // Looked up before the level's values are taken over, in the same order as in Roll, so that
    // the odds follow the way the table really rolls.
    byWeight |= RollLogicOverrideLootTables.Contains(m_name); // for the tables below, too
    TakeOverLevelTable();
    float left = 1; // the share of the rolls that comes so far
    const auto add = [&](const LootItemChancePair& entry, float share) {
        left -= share;
        if (LootTable* below = entry.m_subLootTable())
            return below->AddOdds(all, chance * share, byWeight, depth + 1);
        // Its share has already been taken off what is left, so the odds listed can add up to less
        // than 1.
        if (entry.m_objectDefinitionID.empty()) return;
        all.push_back(entry);
        all.back().m_objectDefinitionID = GetOverride(entry.m_objectDefinitionID);
        all.back().m_dropChance = chance * share;
    };
    for (const LootItemChancePair& entry : m_lootTable) {
        const float own = entry.DropChanceModifiedByABTest();
        // Two entries of 0.5 get 0.5 each by weight, but 0.5 and 0.25 when tested one by one. The
        // clamp keeps an entry from taking more than is left, as when the multiplier raises the
        // chances above 1 in all.
        add(entry, std::clamp(byWeight ? own : left * own, 0.f, left));
    }
    // This has to come last, when all entries have taken their shares.
    add(m_defaultDrop, left);
}

Loot LootTable::DropWeightedPrefabFromList(const std::vector<LootItemChancePair>& entries) {
    if (entries.empty()) return {{}, 0};
    float sum = 0;
    for (const LootItemChancePair& entry : entries) sum += entry.DropChanceModifiedByABTest();
    // The draw runs up to the sum, so the chances needn't add up to 1. With 1 and 3, a draw of 2.5
    // misses the first, becomes 1.5 and hits the second, which wins three times in four.
    float drawn = Random::Shared().Float(0, sum);
    for (const LootItemChancePair& entry : entries) {
        const float chance = entry.DropChanceModifiedByABTest();
        if (drawn <= chance) return {WithOverride(entry), entry.m_dropQuantity};
        drawn -= chance;
    }
    // Rounding in the subtractions can leave a small rest beyond the last entry; the first one
    // then stands in.
    return {entries[0].m_objectDefinitionID, entries[0].m_dropQuantity};
}

std::string LootTable::ToString() const {
    std::string text = "Loot Table [" + m_name + "]:\n- Default: " + m_defaultDrop.ToString() + "\n";
    for (const LootItemChancePair& entry : m_lootTable) text += "- " + entry.ToString() + "\n";
    return text;
}

} // namespace game
