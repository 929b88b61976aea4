/*
 * Reads the scenarios of zomblins from their table into one list and finds them there by id.
 * LoadEnemyScenarioDefs must run before a level is set up, since EnemyDirector asks Find for the
 * level's scenario and does without a director when it gets null.
 */
#include "beings/enemies/EnemyScenarioDefinition.h"

#include "data/ExcelTextDataObject.h"
#include "ui/GuiManager.h"

#include <algorithm>

namespace game {

ENUM(Data_Enemy_Scenarios, int, Scenario_ID, Total_Enemies, Max_Concurrent_Enemies, Enemy_Level_Range,
     Spawn_Timer_Range, Spawn_At_Once_Range, Onslaught__Every_Time_Range, Onslaught__Lasts_For_Seconds,
     Onslaught__Num_Enemies_Range, Onslaught__Enemy_Count_Additional_Multiplier_Per_Wave)

using ScenarioColumn = Data_Enemy_Scenarios;

static EnemyScenarioDefinition ReadScenario(const ExcelRowData& row) {
    // A cell that gives no range counts as a default range, so a missing value doesn't stop the
    // loading.
    const auto rangeI = [&](ScenarioColumn column) { return row[column].RangeI().value_or(RangeI{}); };
    const auto rangeF = [&](ScenarioColumn column) { return row[column].RangeF().value_or(RangeF{}); };
    EnemyScenarioDefinition scenario{.ID = row[ScenarioColumn::Scenario_ID].String(),
                                     .TotalEnemiesAllowed = row[ScenarioColumn::Total_Enemies].Int32(),
                                     .MaxConcurrentEnemies =
                                         row[ScenarioColumn::Max_Concurrent_Enemies].Float(),
                                     .EnemyLevelsRange = rangeI(ScenarioColumn::Enemy_Level_Range),
                                     .SpawnTimerRange = rangeF(ScenarioColumn::Spawn_Timer_Range),
                                     .SpawnAtOnceRange = rangeI(ScenarioColumn::Spawn_At_Once_Range)};
    // The time between waves decides whether there are waves at all; without it the other wave
    // cells are ignored. The values must follow the order of the members of Waves.
    if (row.HasValue(ScenarioColumn::Onslaught__Every_Time_Range))
        scenario.Onslaughts = {
            rangeF(ScenarioColumn::Onslaught__Every_Time_Range),
            rangeF(ScenarioColumn::Onslaught__Lasts_For_Seconds),
            rangeI(ScenarioColumn::Onslaught__Num_Enemies_Range),
            row[ScenarioColumn::Onslaught__Enemy_Count_Additional_Multiplier_Per_Wave].Float()};
    return scenario;
}

// Find hands out pointers into this list and EnemyDirector keeps one, so they hold only until the
// next load.
static std::vector<EnemyScenarioDefinition> s_scenarios;

void EnemyScenarioDefinition::LoadEnemyScenarioDefs() {
    s_scenarios.clear();
    if (const auto* table = ExcelTextDataObject::Find<ScenarioColumn>())
        for (const ExcelRowData& row : table->Rows)
            if (row.HasValue(ScenarioColumn::Scenario_ID)) s_scenarios.push_back(ReadScenario(row));
}

const EnemyScenarioDefinition* EnemyScenarioDefinition::Find(const std::string& id) {
    // No id is a normal case and stays silent, while an unknown one is reported. Both give null.
    // If two rows share an id, the first is found.
    if (id.empty()) return nullptr;
    const auto found = std::ranges::find(s_scenarios, id, &EnemyScenarioDefinition::ID);
    if (found != s_scenarios.end()) return &*found;
    GuiManager::ErrorMessage("There is no scenario of zomblins with the id " + id);
    return nullptr;
}

} // namespace game
