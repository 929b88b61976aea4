#pragma once

#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

struct SaveData_SeasonReward {
    std::string Id;
    int Type = 0, Amount = 0; // SeasonQuestRewardType
    int QuestId = 0;          // older saves don't know it

    FIELDS_NAMED(SaveData_SeasonReward, (Id, "0"), (Type, "1"), (Amount, "2"), (QuestId, "3"))
};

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
    // Earned, but not claimed yet: nobody can look them up any more when the season is over.
    std::vector<SaveData_SeasonReward> m_unclaimedRewards;
    engine::OrderedMap<int, int> m_leftQuests; // the progress of those that were active, but couldn't be read

    FIELDS_NAMED(SaveData_RoyalPassProgress, (m_seasonId, "0"), (m_hasGoldPass, "1"), (m_activeQuestId, "2"),
                 (m_activeQuestProgress, "3"), (m_activeQuestTarget, "4"), (m_didCompleteAllQuests, "5"),
                 (m_completedQuests, "6"), (m_claimedFreeRewards, "7"), (m_claimedGoldRewards, "8"),
                 (m_seenIntro, "9"), (m_seasonEnd, "10"), (m_didSendSeasonOverAnalytics, "11"),
                 (m_unclaimedRewards, "12"), (m_leftQuests, "13"))
};

} // namespace game
