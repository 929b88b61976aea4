#pragma once

#include "engine/base/Fields.h"

#include <cstdint>

namespace game {

struct SaveData_Settings {
    static constexpr const char* FileID = "_Settings";

    bool m_soundOn = true, m_musicOn = true, m_tutorialOn = true;
    bool m_noPurchaseModeOn = false;
    float m_performanceMode = 0; // 1: smooth pictures, 0: a battery that lasts
    bool m_tapConfirmOn = false;
    bool m_campAutonomyOn = true;
    bool m_preferDragonMerge5 = false;
    int rvChaliceWatchCount = 0;
    std::int64_t rvChaliceWatchTime = 0;
    int rvDragonSleepWatchCount = 0;
    std::int64_t rvDragonSleepWatchTime = 0;
    bool m_campMergeRequiresOverlap = false, m_campAllowChainReactions = true;

    FIELDS_NAMED(SaveData_Settings, (m_soundOn, "0"), (m_musicOn, "1"), (m_tutorialOn, "2"),
                 (m_noPurchaseModeOn, "3"), (m_performanceMode, "4"), (m_tapConfirmOn, "5"),
                 (m_campAutonomyOn, "6"), (m_preferDragonMerge5, "7"), (rvChaliceWatchCount, "8"),
                 (rvChaliceWatchTime, "9"), (rvDragonSleepWatchCount, "10"), (rvDragonSleepWatchTime, "11"),
                 (m_campMergeRequiresOverlap, "12"), (m_campAllowChainReactions, "13"))

    static SaveData_Settings GetSaveDataObject(); // as they are now
    void InitSettingsFromSaveData() const;
    static SaveData_Settings& Applied(); // holds what no part of the game keeps itself
};

} // namespace game
