#pragma once

#include "save/records/features/SaveData_RewardCount.h"

#include <cstdint>
#include <vector>

namespace game {

struct SaveData_DragonShrine {
    int m_progress = 0, m_progressSinceLastChecked = 0; // wishes: now, and when last looked at
    std::vector<SaveData_RewardCount> m_currentRewardList;
    bool m_chestExpiring = false;           // all wishes are there, and the time for the chest runs
    std::int64_t m_timeOfChestComplete = 0; // Unix seconds
    int m_numberOfChestsUnlocked = 0;
    int m_dragonShrineTier = 0; // 0 to 5
    bool m_unlocked = false;

    FIELDS_NAMED(SaveData_DragonShrine, (m_progress, "0"), (m_progressSinceLastChecked, "1"),
                 (m_currentRewardList, "2"), (m_chestExpiring, "3"), (m_timeOfChestComplete, "4"),
                 (m_numberOfChestsUnlocked, "5"), (m_dragonShrineTier, "6"), (m_unlocked, "7"))
};

} // namespace game
