/*
 * Reads rules from JSON and rewrites the tables in LootTables in place, so these must be loaded
 * before Apply runs. Replacements come first, so the index of an overwrite counts in the list that
 * they leave.
 */
#include "data/loot/LootTableTest.h"

#include "data/loot/LootTable.h"
#include "framework/infra/VGJson.h"

namespace game {

LootTableTest::LootTableTest(const std::string& json)
    : TestData(VGJson::Deserialize<Data>(json, {.ignoreCase = true})) {}

static LootTable* FindTable(const std::string& name, const char* rule) {
    if (const auto* table = LootTable::LootTables.Find(name)) return table->get();
    ErrorReporting::RecordException(rule, "Missing entry", {{"name", name}});
    return nullptr;
}

void LootTableTest::Apply() const {
    if (!TestData) return;
    for (const ReplaceRule& rule : TestData->Replaces) {
        LootTable* table = FindTable(rule.Name, "[LootTable][Test] Replace error");
        if (!table) return;
        if (!rule.DefaultItem.empty()) table->m_defaultDrop = {rule.DefaultItem};
        // Without a list the entries stay; an empty list removes them, so that only the default
        // drops.
        if (!rule.OtherItems) continue;
        table->m_lootTable.clear();
        for (const ItemChancePair& item : *rule.OtherItems)
            table->m_lootTable.emplace_back(item.Id, item.Chance);
    }
    for (const OverwriteRule& rule : TestData->Overwrites) {
        const char* ruleName = "[LootTable][Test] Overwrite error";
        LootTable* table = FindTable(rule.Name, ruleName);
        if (!table) return;
        if (!rule.DefaultItem.empty()) table->m_defaultDrop = {rule.DefaultItem};
        for (const auto& [index, item] : rule.OtherItems) {
            // In a table of three entries 0 to 2 are valid: an entry can be exchanged but not
            // added. Entries written before a bad index stay changed.
            if (index < 0 || index >= int(table->m_lootTable.size())) {
                ErrorReporting::RecordException(ruleName, "Invalid index for loot",
                                                {{"index", std::to_string(index)}, {"name", rule.Name}});
                return;
            }
            // The new entry has a quantity of 1, whatever the old one had.
            table->m_lootTable[index] = {item.Id, item.Chance};
        }
    }
}

} // namespace game
