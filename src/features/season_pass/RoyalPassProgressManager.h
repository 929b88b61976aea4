#pragma once

#include "engine/base/News.h"
#include "features/season_pass/SeasonData.h"
#include "save/records/features/SaveData_RoyalPassProgress.h"

namespace game {

// How far the player is in the season: one quest after the other, each with a free and a gold reward.
class RoyalPassProgressManager {
public:
    static inline SaveData_RoyalPassProgress Saved;

    static bool HasAnyProgress() { return !Saved.m_seasonId.empty(); }
    static bool IsOver() { return Saved.m_didSendSeasonOverAnalytics; } // the player has what was left
    static bool HasGoldPass() { return Saved.m_hasGoldPass; }
    // Null: none yet, the next one isn't open, or all are done.
    static const SeasonQuestData* GetActiveQuest();
    static float GetActiveQuestProgressPercentage(); // 0 to 1
    static int GetLastCompletedQuestId();            // 0: none
    static bool IsQuestCompleted(int questId);
    static bool IsRewardClaimed(int questId, bool isGold);
    static bool CanClaim(int questId, bool isGold); // without looking whether there is room for it
    static int GetFirstClaimableQuestId();          // 0: none
    static engine::DateTime GetNextQuestUnlockDate();
    // A quest only begins to count when the server has told the time.
    static bool IsOfflineProgressAllowed();

    static engine::News<int>& OnQuestCompleted();
    static engine::News<>& OnQuestUpdated();

    static void FollowSeason(const RoyalPassExperimentData& season); // a new one, or what changed in it
    static void TryStartNextQuest();
    static bool FinishActiveQuestFor(int gems);

    // Gives and stores it once. False when it can't be claimed, or the wallet has no room for it.
    static bool ClaimReward(int questId, bool isGold);
    // What was earned but not claimed comes home by itself, as does what the wallet only held thanks to the
    // season. True when there was something.
    static bool GiveWhatIsLeft();
};

} // namespace game
