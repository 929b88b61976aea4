#pragma once

#include "board/objects/kinds/CategoryID.h"
#include "data/Range.h"
#include "data/containers/UberDictionary.h"
#include "data/loot/WeightedList.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {

class ExcelRowData;
class LootTable;

// One output of a recipe: an object kind, or a loot table that is rolled each time.
struct MatchOutput {
    std::string m_outputPrefabName;
    RangeI m_dropAmountRange{1, 1};

    // The kind to make for this name; none when a loot table gives nothing.
    static std::string GetOutput(const std::string& kindOrLootTable);
};

// What a merge of one kind makes: the default output, and perhaps one chance output more or instead.
class MatchRecipe {
public:
    static void LoadRecipes();
    // The kinds keep theirs.
    static void CleanUp() { MatchRecipes().Clear(); }
    static UberDictionary<std::string, std::shared_ptr<MatchRecipe>>& MatchRecipes();

    explicit MatchRecipe(const ExcelRowData& row);

    // Rolled afresh at each call. The first name is the main output.
    std::vector<std::string> GetPrefabsOfOutputs() const;

    const std::string& DefaultOutput() const { return m_defaultOutput.m_outputPrefabName; }
    bool HasInputCategory() const { return m_inputCategory != CategoryID::NONE; }
    CategoryID InputCategory() const { return m_inputCategory; } // others of it may join the merge

private:
    std::string m_inputPrefabName;
    MatchOutput m_defaultOutput;
    bool m_defaultDropsEvenIfChanceDrops = false;
    float m_chanceOfAChanceDrop = 0;
    WeightedList<MatchOutput> m_additionalChanceOutputs;
    CategoryID m_inputCategory = CategoryID::NONE;
};

} // namespace game
