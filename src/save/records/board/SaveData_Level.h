#pragma once

#include "engine/base/OrderedMap.h"
#include "save/records/SaveData_HarvestStats.h"
#include "save/records/board/SaveData_Board.h"
#include "save/records/board/SaveData_Camera.h"
#include "save/records/board/SaveData_DrawnObject.h"
#include "save/records/board/SaveData_EnemyDirector.h"
#include "save/records/board/SaveData_Goal.h"
#include "save/records/features/SaveData_DustBunnies.h"

#include <memory>
#include <vector>

namespace game {

struct SaveData_Level {
    static constexpr int k_firstBinaryKey = 8, k_lastBinaryKey = 12;

    int m_currentPoints = 0;
    SaveData_Board m_boardData;
    std::vector<SaveData_DrawnObject> m_drawnObjectsData;
    SaveData_Camera m_cameraData;
    engine::OrderedMap<std::string, SaveData_Goal> m_goals; // by their local ids
    std::optional<SaveData_Timer> m_playTimeData;
    std::optional<SaveData_EnemyDirector> m_enemyDirector;
    bool m_rewardsSavedToFile = false; // the player has taken them home
    int m_mapVersion = 0;
    bool m_levelComplete = false;
    float m_timeRemaining = -1; // seconds of a challenge; below 0: nobody knows
    int m_numTimePurchases = 0;
    std::string m_assetMapVersion; // of the content with which the level was saved
    std::optional<SaveData_HarvestStats> m_harvestStats;
    std::optional<SaveData_DustBunnies> m_dustBunnies;

    FIELDS_NAMED(SaveData_Level, (m_currentPoints, "0"), (m_boardData, "1"), (m_drawnObjectsData, "2"),
                 (m_cameraData, "3"), (m_goals, "4"), (m_playTimeData, "5"), (m_enemyDirector, "6"),
                 (m_rewardsSavedToFile, "7"), (m_mapVersion, "8"), (m_levelComplete, "9"),
                 (m_timeRemaining, "10"), (m_numTimePurchases, "11"), (m_assetMapVersion, "12"),
                 (m_harvestStats, "13"), (m_dustBunnies, "14"))

    // Of the level that is being built; none when it begins afresh.
    static inline std::unique_ptr<SaveData_Level> CurrentLoadedData;
};

// Enough of an old file to know whether the map has changed since.
struct SaveData_LevelVersion {
    int version = k_unknown;
    static constexpr int k_unknown = -1; // it can't be read

    FIELDS_NAMED(SaveData_LevelVersion, (version, "8"))
};

} // namespace game
