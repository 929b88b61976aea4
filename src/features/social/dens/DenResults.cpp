/*
 * Collects how events and den chests ended from the player's inbox on the server. Ask starts
 * ReadInbox at most once a minute, which sorts the notifications with IsSettled: settled ones are
 * consumed at once, while event results wait in s_endedEvents. From there Find hands them out, and
 * Consume removes them here and on the server. Chest results can also arrive through Hear, ahead
 * of the inbox.
 */
#include "features/social/dens/DenResults.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/json/JsonMapping.h"
#include "features/social/api/VGNakamaFriendApi.h"
#include "features/social/dens/VGDenUtils.h"
#include "features/social/dens/VGDensChat.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "features/social/dens/chest/DenChestAnalytics.h"
#include "features/social/dens/chest/DenChestEventManager.h"
#include "features/social/dens/chest/DenChestState.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "framework/services/VGServices.h"

#include <algorithm>

namespace game {

using VGNakamaCompetitionApi::NotificationCode;

static std::vector<DenResults::Event> s_endedEvents;

static VGNakamaFriendApi Inbox() {
    return VGNakamaFriendApi(VGServices::nakamaSession);
}

// What can't be read is taken for settled, or it would come again and again.
static bool IsSettled(const SocialNotification& notification) {
    try {
        const engine::Json content = engine::ParseJson(notification.content);
        // For a chest, the manager's answer decides whether the notification may be consumed.
        if (notification.code == int(NotificationCode::CompetitionEnd_DenChest))
            return DenChestEventManager::CalculateClaimableChest(
                engine::FromJson<VGNakamaCompetitionApi::DenChestEndNotificationMetadata>(content));
        const auto end =
            engine::FromJson<VGNakamaCompetitionApi::CompetitionEndNotificationMetadata>(content);
        // An end without results has nothing to show, so it is settled right away.
        if (!end.Results) return true;
        // The notification's id is kept as RequestKey, because Consume needs it to take the entry
        // out of the inbox.
        s_endedEvents.push_back({*end.Results, notification.id});
        return false; // once the player has seen it
    } catch (const engine::JsonError& error) {
        engine::Log::Exception(error, "in the results of an event");
        return true;
    }
}

void DenResults::Hear(const SocialNotification& notification) {
    if (notification.code != int(NotificationCode::CompetitionEnd_DenChest)) return;
    DenChestAnalytics::SendEndNotification("socket");
    // The copy in the inbox is consumed by the reading that Ask starts, not here.
    if (IsSettled(notification)) Ask(); // it lies in the inbox, too
}
static void AskAtStart(RpcResponseCode, const VGNakamaGroupService::Group*) {
    DenResults::Ask();
}
// Runs while the program starts and connects the listeners. The list is emptied when the player
// changes, so that nobody finds the results of the account before.
static const bool s_resultsCome = (VGDensChat::Event_ReceivedNotification += DenResults::Hear,
                                   VGNakamaGroupService::Event_LoadedService += AskAtStart,
                                   ISocialModuleFriendService::Event_BecameSomebodyElse +=
                                   [] { s_endedEvents.clear(); }, // which were another's
                                   true);

static engine::Task<> ReadInbox() {
    constexpr int k_most = 100;
    // Remembered across the wait: if another player has signed in by the time the answer comes,
    // the inbox is not his and must be dropped.
    const std::string asker = VGDenUtils::GetMyUserId();
    const auto inbox = co_await Inbox().GetNotifications(k_most);
    if (!inbox.success || asker != VGDenUtils::GetMyUserId()) co_return DenResults::Ask(); // in a minute
    // Emptied only after a good answer, so Find still works while the request runs. The list is
    // then rebuilt from the inbox, which keeps unsettled results from piling up twice.
    s_endedEvents.clear();
    std::vector<std::string> settled;
    // Comparing this id before and after the loop shows whether the inbox settled a chest. One
    // that Hear had settled earlier leaves it unchanged and isn't reported a second time.
    const std::string settledBefore = DenChestState::Saved.m_settledLeaderboardId;
    for (const SocialNotification& notification : inbox.notifications) {
        const bool isResult = notification.code == int(NotificationCode::CompetitionEnd) ||
                              notification.code == int(NotificationCode::CompetitionEnd_DenChest);
        if (isResult && IsSettled(notification)) settled.push_back(notification.id);
    }
    if (DenChestState::Saved.m_settledLeaderboardId != settledBefore)
        DenChestAnalytics::SendEndNotification("friend_service"); // which brought a chest
    if (!settled.empty()) co_await Inbox().ConsumeNotifications(settled);
}
static bool s_isAskedLater = false;
static engine::Task<> AskLater(double seconds) {
    co_await engine::Delay(float(seconds));
    // Cleared before asking, so that an Ask that is still too early can plan another wait.
    s_isAskedLater = false;
    DenResults::Ask();
}
void DenResults::Ask() {
    static double s_next = 0;
    const double now = engine::Time::RealNow();
    if (!VGNakamaGroupService::IsInitialized()) return; // it asks when it is
    if (now < s_next) {
        // Asked at second 100, the next reading is due at 160. A call at 130 plans one for 30
        // seconds later, and further calls until then find the flag set and add nothing.
        if (!std::exchange(s_isAskedLater, true)) AskLater(s_next - now).Forget();
        return;
    }
    constexpr double k_pause = 60;
    // Set before the request starts, so calls made while it runs are held back too.
    s_next = now + k_pause;
    ReadInbox().Forget();
}

std::optional<DenResults::Event> DenResults::Find(const std::string& eventId) {
    const auto found = std::ranges::find(s_endedEvents, eventId, &Event::EventId);
    if (found != s_endedEvents.end()) return *found;
    // A miss only starts a reading or plans one. The caller gets nothing this time and has to look
    // again later.
    Ask();
    return std::nullopt;
}
void DenResults::Consume(const Event& results) {
    // Removed here first, without waiting for the server, so Find no longer offers these results.
    std::erase_if(s_endedEvents, [&](const Event& event) { return event.RequestKey == results.RequestKey; });
    Inbox().ConsumeNotifications({results.RequestKey}).Forget();
}

} // namespace game
