#pragma once

#include "save/records/features/SaveData_RewardCount.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace game {

// The player's part in a live event.
struct SaveData_Event {
    std::string m_eventId;
    int m_eventProgress = 0; // points
    bool m_hasUserStartedEvent = false;
    std::int64_t m_timeOfLastFreeGacha = 0; // a file time
    std::int64_t m_timeOfEventEnd = 0;      // Unix seconds
    bool m_hasTeaserBeenShown = false, m_hasEventStartedBeenShown = false;
    bool m_userReceivedFinalMissionReward = false;
    std::string m_eventLevelId;
    // None until the event's tiers are known.
    std::optional<std::vector<SaveData_RewardCount>> m_rewardMap, m_nextTierRewardMap;
    std::optional<std::vector<int>> m_rewardProgressThresholds;
    bool m_hasUserSeenEventUpSellPopup = false, m_hasUserSeenDoubleOffer = false;
    std::string m_eventAtlasName, m_eventIconName;
    bool m_hasUserClaimedEndOfCompetitionNotification = false;
    int m_pointsThisBoon = 0; // of the current wish
    bool m_bannerShownFlag = false;
    int m_eventProgressSinceLastChecked = 0;
    std::string m_eventLocalizedName, m_eventTeaserUrl;
    std::string m_denEventGroupId; // the den for which the points count
    int m_denEventSubscore = 0;
    std::string m_denEventCustomString;
    int m_denEventCustomInt = 0;
    std::int64_t m_denEventCustomLong = 0;
    int m_eventType = 0;
    std::optional<std::vector<int>> m_DoubleSpinCosts; // gems
    bool m_mainEventUnlocked = false;
    bool m_didJoinCompetition = false;
    int m_pointsToTell = 0;   // earned, but the server hasn't heard of them yet
    std::string m_chosenWish; // paid for with a frog; it begins soon

    FIELDS_NAMED(SaveData_Event, (m_eventId, "0"), (m_eventProgress, "1"), (m_hasUserStartedEvent, "2"),
                 (m_timeOfLastFreeGacha, "3"), (m_timeOfEventEnd, "4"), (m_hasTeaserBeenShown, "5"),
                 (m_hasEventStartedBeenShown, "6"), (m_userReceivedFinalMissionReward, "7"),
                 (m_eventLevelId, "8"), (m_rewardMap, "9"), (m_nextTierRewardMap, "10"),
                 (m_rewardProgressThresholds, "11"), (m_hasUserSeenEventUpSellPopup, "12"),
                 (m_hasUserSeenDoubleOffer, "13"), (m_eventAtlasName, "14"), (m_eventIconName, "15"),
                 (m_hasUserClaimedEndOfCompetitionNotification, "16"), (m_pointsThisBoon, "17"),
                 (m_bannerShownFlag, "18"), (m_eventProgressSinceLastChecked, "19"),
                 (m_eventLocalizedName, "20"), (m_eventTeaserUrl, "21"), (m_denEventGroupId, "22"),
                 (m_denEventSubscore, "23"), (m_denEventCustomString, "24"), (m_denEventCustomInt, "25"),
                 (m_denEventCustomLong, "26"), (m_eventType, "27"), (m_DoubleSpinCosts, "28"),
                 (m_mainEventUnlocked, "29"), (m_didJoinCompetition, "30"), (m_pointsToTell, "31"),
                 (m_chosenWish, "32"))

    bool IsEventOver() const;
};

} // namespace game
