#include "features/season_pass/SeasonEvents.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/base/NumberText.h"
#include "features/season_pass/RoyalPassProgressManager.h"
#include "game/Game.h"

#include <utility>

namespace game {

using Progress = RoyalPassProgressManager;
using VGAnalyticsHelper::SendEvent;

static const CommonEventField s_activeSeason("active_season", [] { return Progress::Saved.m_seasonId; });
static const CommonEventField s_seasonPass("season_pass",
                                           [] { return Progress::HasGoldPass() ? "True" : "False"; });
static const CommonEventField s_activeQuest("active_season_quest",
                                            [] { return std::to_string(Progress::Saved.m_activeQuestId); });

void SeasonEvents::SendFunnel(const std::string& step, const std::string& failReason) {
    VGAnalyticsHelper::EventFields fields{{"step", step}};
    if (!failReason.empty()) fields.Set("fail_reason", failReason);
    SendEvent("season_funnel", fields);
}
void SeasonEvents::TellFault(const std::string& reason) {
    static std::string s_lastFault;
    if (std::exchange(s_lastFault, reason) != reason) SendFunnel("fail", reason);
}
void SeasonEvents::SendQuestProgress(int questId, int progress) {
    SendEvent("season_quest_progress",
              {{"progress", std::to_string(progress)}, {"quest", std::to_string(questId)}});
}
void SeasonEvents::SendReward(int questId, const SeasonQuestRewardData& reward, bool isGold) {
    SendEvent("season_rewards", {{"reward", reward.Id},
                                 {"reward_type", isGold ? "gold" : "free"},
                                 {"amount", std::to_string(reward.Amount)},
                                 {"quest", std::to_string(questId)}});
    // What waits for the camp appears when the player comes there.
    if (reward.Type == SeasonQuestRewardType::CampObject && Game::InHomeCampArea())
        VGAnalyticsHelper::SendRewardClaimEvent(reward.Id, "appear");
}
void SeasonEvents::SendPassPurchase() {
    SendEvent("season_pass", {{"season", Progress::Saved.m_seasonId}});
}
void SeasonEvents::SendSeasonEnd() {
    VGAnalyticsHelper::EventFields fields;
    if (Progress::Saved.m_activeQuestId > 0)
        fields.Set("active_quest_progress", engine::ToText(Progress::GetActiveQuestProgressPercentage()));
    if (const int last = Progress::GetLastCompletedQuestId(); last > 0)
        fields.Set("last_completed_quest", std::to_string(last));
    SendEvent("season_end", fields);
}

} // namespace game
