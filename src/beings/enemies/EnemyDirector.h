#pragma once

#include "data/time/Timer.h"
#include "engine/base/Enum.h"
#include "framework/infra/Singleton.h"

#include <optional>

namespace game {

struct EnemyScenarioDefinition;
struct LevelData;
struct SaveData_EnemyDirector;

ENUM(EnemyDirectorSpawnStateID, int, LeadInToSpawnZone = 0, InSpawnZone, FinishedNormalSpawns)
ENUM(OnslaughtStateID, int, NoOnslaughts = 0, BetweenWaves, Wave)

// Sends the zomblins of a level, as its scenario says: a few at a time, and in waves. The more of their
// burrows are gone, the fewer come.
class EnemyDirector : public Singleton<EnemyDirector> {
    COMPONENT(EnemyDirector, engine::Component)

public:
    // For the level that was built just now, with what was saved of it. One without a scenario gets none.
    static void TrySetup(const LevelData& level, const std::optional<SaveData_EnemyDirector>& saved);
    static std::optional<SaveData_EnemyDirector> GetSaveDataOfLevel();

    void ForceAnEnemy() { SpawnAnEnemy(); } // whatever the scenario says
    void SwarmTheBoard();                   // the level is lost: as many as find room at its edge

    // For developers: the next one or the next wave comes at once.
    void Cheat_SpawnNextEnemy();
    void ForceNextOnslaught() { m_onslaughtTimer.ResetToPercent(0); }

    void Tick() override;

private:
    void Begin(float goodTime); // seconds
    void InitFromSaveData(const SaveData_EnemyDirector& saved);
    SaveData_EnemyDirector GetSaveDataObject() const;

    void UpdateNormalSpawns();
    void SetUpNextSpawnInterval();
    void UpdateOnslaughts();
    void SetUpNextOnslaught();
    bool TrySpawnAnEnemy();
    void SpawnAnEnemy();
    engine::Vec2 ChooseSpawnPoint() const;

    const EnemyScenarioDefinition* m_scenario = nullptr;
    int m_mostSpawnPointLevels = 0; // of all burrows together, when there were most

    EnemyDirectorSpawnStateID m_spawnState = EnemyDirectorSpawnStateID::LeadInToSpawnZone;
    Timer m_spawnTimer{0}, m_rapidSpawnTimer{0.3f}; // between bursts, and within one
    int m_numToSpawnThisInterval = 0, m_numSpawnedThisInterval = 0, m_totalSpawned = 0;

    OnslaughtStateID m_onslaughtState = OnslaughtStateID::NoOnslaughts;
    Timer m_onslaughtTimer{0}, m_onslaughtRapidSpawnTimer{0};
    int m_onslaughtWave = 0, m_numToSpawnThisOnslaught = 0, m_numSpawnedThisOnslaught = 0;
};

} // namespace game
