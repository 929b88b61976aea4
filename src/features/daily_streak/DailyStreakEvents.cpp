// What the analytics hear of the streak, and the player while he is away.
#include "analytics/VGAnalyticsHelper.h"
#include "board/objects/kinds/ItemFields.h"
#include "data/time/VGDate.h"
#include "engine/base/Clock.h"
#include "features/daily_streak/DailyStreakManager.h"
#include "features/notifications/NotificationExperimentData.h"
#include "features/notifications/VGNotifications.h"

#include <algorithm>

namespace game {

using Streak = DailyStreakManager;

// --- Analytics ---

static std::string StreakFlag(bool value) {
    return value ? "True" : "False";
}

void Streak::SendFunnelEvent(const char* step, bool isActive, bool isClaimed, int daysMissed) {
    const DailyStreakDay* day = GetActiveDay();
    if (!day) return;
    const bool isWaiting = CurrentState() == State::Cooldown;
    VGAnalyticsHelper::EventFields fields{
        {"step", step},
        {"is_streak_active", StreakFlag(isActive)},
        {"timer", std::to_string(isWaiting ? GetSecondsRemainingInState() : 0)},
        {"days_missed", std::to_string(daysMissed)},
        {"streak_day", std::to_string(GetDayIndexInMilestone() + 1)},
        {"milestone_id", GetActiveMilestone()->Id},
        {"reward_set_id", Saved.ActiveGroupId},
        {"reward_type", GetDaysLeftInMilestone() == 1 ? "milestone" : "daily_reward"},
        {"claimed", StreakFlag(isClaimed)},
        {"max_streak", std::to_string(Saved.MaxAchievedStreak)},
        {"overall_days_notcollected", std::to_string(Saved.TotalDaysMissed)},
        {"overall_calendar_day", std::to_string(Saved.TotalProgressionStreak + 1)},
        {"quantity", std::to_string(day->RewardAmount)}};
    VGAnalyticsHelper::AddItemFields(fields, {.definition = day->Reward});
    VGAnalyticsHelper::SendEvent("daily_login_funnel", fields);
}

// --- Reminders ---

// In the morning and in the evening of the day on which the next gift waits.
static const NotificationRule s_streakReminders(70, [](auto& all) {
    if (!k_notificationExperiment->EnableHCRG9374notifications || !Streak::IsFeatureEnabled() ||
        !Streak::Saved.IsUnlockedDP)
        return;
    const std::int64_t now = VGDate::ToUnixTime(engine::Clock::LocalNow()),
                       today = now / VGDate::k_secondsOfDay;
    const std::int64_t day =
        std::max(Streak::Saved.LastLoginTime / VGDate::k_secondsOfDay + 1, today) * VGDate::k_secondsOfDay;
    const auto remind = [&](const char* id, const char* term, int minutes) {
        const std::int64_t time = day + minutes * 60;
        const std::int64_t wait = time - now + (time < now ? VGDate::k_secondsOfDay : 0);
        all.push_back({eVGNotificationCategory::DailyStreak, id, term, engine::Clock::UnixSeconds() + wait});
    };
    remind("ready", "Script/Notifications_DailyStreak_Ready", 8 * 60 + 30);
    remind("expiring", "Script/Notifications_DailyStreak_Expiring", 21 * 60);
});

} // namespace game
