#pragma once

#include "engine/base/Fields.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

// The season pass.
struct SaveData_RoyalPassProgress {
    static constexpr const char* FileID = "RoyalPass";

    std::string m_seasonId;
    bool m_hasGoldPass = false;
    int m_activeQuestId = 0, m_activeQuestProgress = 0, m_activeQuestTarget = 0;
    bool m_didCompleteAllQuests = false;
    std::vector<int> m_completedQuests, m_claimedFreeRewards, m_claimedGoldRewards; // by quest
    bool m_seenIntro = false;
    std::int64_t m_seasonEnd = 0; // Unix seconds
    bool m_didSendSeasonOverAnalytics = false;

    FIELDS_NAMED(SaveData_RoyalPassProgress, (m_seasonId, "0"), (m_hasGoldPass, "1"), (m_activeQuestId, "2"),
                 (m_activeQuestProgress, "3"), (m_activeQuestTarget, "4"), (m_didCompleteAllQuests, "5"),
                 (m_completedQuests, "6"), (m_claimedFreeRewards, "7"), (m_claimedGoldRewards, "8"),
                 (m_seenIntro, "9"), (m_seasonEnd, "10"), (m_didSendSeasonOverAnalytics, "11"))
};

} // namespace game
