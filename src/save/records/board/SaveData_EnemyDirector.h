/*
 * Keeps the state of the enemy spawner as plain values: the counters of normal spawning and of the
 * onslaughts, with the timers of both. FIELDS_NAMED ties each member to a number written as text,
 * which is its key in the save. Both state enums are kept as int, so this header needs neither of
 * their definitions.
 */
#pragma once

#include "engine/base/Fields.h"
#include "save/records/basics/SaveData_Timer.h"

namespace game {

// Who sends the zomblins: a few at a time, then in waves.
struct SaveData_EnemyDirector {
    int m_spawnState = 0;     // EnemyDirectorSpawnStateID
    int m_onslaughtState = 0; // OnslaughtStateID
    float m_normalSpawnIntervalSeconds = 0;
    int m_numToSpawnThisInterval = 0;
    int m_totalSpawned_Normal = 0, m_numSpawned_thisOnslaught = 0, m_numSpawnedThisInterval = 0;
    int m_onslaughtWave = 0;
    int m_numToSpawnThisOnslaught = 0;
    // An empty optional says that there is no such range, which a range of zeros couldn't.
    std::optional<SaveData_RangeF> m_onslaughtTimeRange; // the pause between waves
    std::optional<SaveData_Timer> m_spawnTimer, m_onslaughtTimer, m_onslaughtRapidSpawnTimer;
    int m_initialSpawnPointItemLevelTotal = 0;

    // A key that saves already carry must stay with its member; a new member needs a key of its
    // own.
    FIELDS_NAMED(SaveData_EnemyDirector, (m_spawnState, "0"), (m_onslaughtState, "1"),
                 (m_normalSpawnIntervalSeconds, "2"), (m_numToSpawnThisInterval, "3"),
                 (m_totalSpawned_Normal, "4"), (m_numSpawned_thisOnslaught, "5"),
                 (m_numSpawnedThisInterval, "6"), (m_onslaughtWave, "7"), (m_numToSpawnThisOnslaught, "8"),
                 (m_onslaughtTimeRange, "9"), (m_spawnTimer, "10"), (m_onslaughtTimer, "11"),
                 (m_onslaughtRapidSpawnTimer, "12"), (m_initialSpawnPointItemLevelTotal, "13"))
};

} // namespace game
