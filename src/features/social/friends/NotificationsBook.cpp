/*
 * Keeps notifications by key, ignores a key that it holds or has settled, and hands them out by
 * code. Clearing the book forgets the settled keys too. The time of the last update is kept apart
 * from the entries and tells when the server should be asked again.
 */
#include "features/social/friends/NotificationsBook.h"

#include "config/HalcyraAppConfig.h"
#include "engine/base/Clock.h"
#include "engine/base/IsRecent.h"
#include "features/social/api/VGNakamaCompetitionApi.h"
#include "features/social/api/VGNakamaFriendApi.h"

#include <algorithm>

namespace game {

// Those have a place of their own, and would only hide what friends sent.
static bool IsResult(const VGBaseRequestModel& request) {
    using Code = VGNakamaCompetitionApi::NotificationCode;
    return request.Code == int(Code::CompetitionEnd) || request.Code == int(Code::CompetitionEnd_DenChest);
}

void NotificationsBook::Add(const Request& request) {
    if (m_settled.contains(request->RequestKey) || m_requests.Contains(request->RequestKey)) return;
    // Only friend requests replace one another, and only those from the same sender: two
    // notifications of another code from one sender both stay.
    const auto isEarlier = [&](const auto& entry) {
        return request->Code == VGFriendRequestModel::k_code && entry.second->Code == request->Code &&
               entry.second->From->Id == request->From->Id;
    };
    if (const auto earlier = std::ranges::find_if(m_requests, isEarlier); earlier != m_requests.end())
        m_requests.Erase(earlier); // he took it back and asks again
    m_requests.Add(request->RequestKey, request);
}

std::vector<NotificationsBook::Request> NotificationsBook::GetListOfType(int code, int limit) const {
    std::vector<Request> found;
    // With code 0 and a limit of 2, the order gift, result, gift, gift gives the first two gifts.
    // A limit of 0 gives none.
    for (const auto& [key, request] : m_requests)
        if (int(found.size()) < limit && (code == 0 ? !IsResult(*request) : request->Code == code))
            found.push_back(request);
    return found;
}

int NotificationsBook::GetCount() const {
    return int(std::ranges::count_if(m_requests, [](const auto& entry) { return !IsResult(*entry.second); }));
}

void NotificationsBook::NoteUpdate() {
    m_updated = engine::Clock::UtcNow();
}
bool NotificationsBook::IsStale() const {
    const auto pause =
        engine::TimeSpan::FromSeconds(HalcyraAppConfig::Settings.Friends.NotificationPollingInterval);
    return !m_updated || !engine::IsRecent(*m_updated, pause, engine::Clock::UtcNow());
}

} // namespace game
