/*
 * Reads merge recipes from the combo table and rolls their outputs. LoadRecipes fills a registry
 * keyed by the input's prefab name, one recipe per table row, and has to run before a recipe can
 * be found there. Each roll then decides between the default and a chance output, lets BoardHooks
 * replace the names, and turns loot tables into kinds.
 */
#include "board/objects/merge/MatchRecipe.h"

#include "board/objects/BoardHooks.h"
#include "config/HalcyraAppConfig.h"
#include "config/VGABTestUtils.h"
#include "config/switches/DebugSwitches.h"
#include "data/ExcelTextDataObject.h"
#include "data/Globals.h"
#include "data/loot/LootTable.h"
#include "engine/object/Template.h"
#include "ui/GuiManager.h"

#include <fmt/format.h>

namespace game {

// The order matters: the constructor steps through the chance columns in threes and reads weight
// and drop count as the two columns after each item.
ENUM(Data_Combos, int, Match_Input_Item, Default_Output, Merge_Category,
     Also_Drop_Default_Even_if_Chance_Drops, Chance_of_a_Chance_Drop, Chance_Item_1, Weight_1, Drop_Count_1,
     Chance_Item_2, Weight_2, Drop_Count_2, Chance_Item_3, Weight_3, Drop_Count_3, Chance_Item_4, Weight_4,
     Drop_Count_4)

UberDictionary<std::string, std::shared_ptr<MatchRecipe>>& MatchRecipe::MatchRecipes() {
    static UberDictionary<std::string, std::shared_ptr<MatchRecipe>> recipes{"MatchRecipes", "MatchRecipe"};
    return recipes;
}

void MatchRecipe::LoadRecipes() {
    ExcelTextDataObject* table = ExcelTextDataObject::Find<Data_Combos>();
    if (!table) return;
    const OverrideData overrides =
        VGABTestUtils::LoadOverrideData<Data_Combos>(HalcyraAppConfig::COMBO_DATA_OVERRIDE());
    for (ExcelRowData& row : table->Rows) {
        // The key is read before the overrides are applied, as they are looked up by it.
        const std::string input = row[Data_Combos::Match_Input_Item].String();
        if (input.empty()) continue;
        VGABTestUtils::ApplyOverrideData(overrides, input, row);
        // The first row for an input wins. Later ones are reported and dropped.
        if (MatchRecipes().ContainsKey(input)) {
            row[Data_Combos::Match_Input_Item].Report("has a recipe already, so this one is left out");
            continue;
        }
        MatchRecipes().Add(input, std::make_shared<MatchRecipe>(row));
    }
}

MatchRecipe::MatchRecipe(const ExcelRowData& row)
    : m_inputPrefabName(row[Data_Combos::Match_Input_Item].String()),
      m_defaultOutput{row[Data_Combos::Default_Output].String()},
      m_defaultDropsEvenIfChanceDrops(row[Data_Combos::Also_Drop_Default_Even_if_Chance_Drops].Bool()),
      m_chanceOfAChanceDrop(row[Data_Combos::Chance_of_a_Chance_Drop].Float()),
      m_inputCategory(row[Data_Combos::Merge_Category].Enum<CategoryID>()) {
    // The first empty one ends the list.
    for (int item = int(Data_Combos::Chance_Item_1); item <= int(Data_Combos::Chance_Item_4); item += 3) {
        if (!row.HasValue(item)) break;
        // An empty weight counts as 1, and a missing drop count as exactly one piece.
        const float weight = row.HasValue(item + 1) ? row[item + 1].Float() : 1;
        const RangeI drops = row[item + 2].RangeI().value_or(RangeI{1, 1});
        m_additionalChanceOutputs.Add({row[item].String(), drops}, weight);
        if (DebugSwitches::LogRecipes)
            Globals::LogEngineMessage(
                fmt::format("-------Adding Recipe Output: [{}] -> {}% chance of [{}] x {}-{}",
                            m_inputPrefabName, int(weight * 100), row[item].String(), drops.Min, drops.Max));
    }
}

std::vector<std::string> MatchRecipe::GetPrefabsOfOutputs() const {
    std::vector<std::string> outputs;
    const auto add = [&](const std::string& name, const char* which) {
        std::string kind = MatchOutput::GetOutput(name);
        // A name that yields no kind is reported and left out, so the list holds no empty names
        // but may be shorter than the roll.
        if (kind.empty())
            GuiManager::ErrorMessage(std::string("[MatchRecipe] Tried to add a null ") + which +
                                     " prefab to the outputs list!");
        else
            outputs.push_back(std::move(kind));
    };

    // Without chance outputs there is nothing to pick from, so the default is always used,
    // whatever the chance says.
    const bool chanceDrops =
        !m_additionalChanceOutputs.Elements.empty() && Globals::Chance(m_chanceOfAChanceDrop);
    // Added before the chance output because callers take the first name as the main one. When the
    // chance output replaces the default, its first piece takes that role.
    if (!chanceDrops || m_defaultDropsEvenIfChanceDrops)
        add(BoardHooks::MergeOutputFor(m_inputPrefabName, m_defaultOutput.m_outputPrefabName), "default");
    if (chanceDrops) {
        // One entry is picked by weight, then its count is rolled. The name is resolved anew for
        // each piece, so a loot table with a count of 3 may give three different kinds.
        const MatchOutput chosen = m_additionalChanceOutputs.GetRandomElementWeighted();
        for (int left = chosen.m_dropAmountRange.Random(); left > 0; --left)
            add(BoardHooks::LootFor(chosen.m_outputPrefabName), "chance");
    }
    if (outputs.empty())
        GuiManager::ErrorMessage("Outputs list for matching [" + m_inputPrefabName + "] is empty!");
    return outputs;
}

std::string MatchOutput::GetOutput(const std::string& kindOrLootTable) {
    if (kindOrLootTable.empty()) {
        GuiManager::ErrorMessage("Croikey! There's a MatchOutput with no actual output defined!");
        return "";
    }
    // A template of that name comes first. Only a name without one is treated as a loot table.
    if (engine::Template::Exists(kindOrLootTable)) return kindOrLootTable;
    return LootTable::GetLoot_CreateIfNecessary(kindOrLootTable)->DropPrefab();
}

} // namespace game
