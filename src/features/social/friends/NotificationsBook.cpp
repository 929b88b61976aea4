#include "features/social/friends/NotificationsBook.h"

#include "engine/base/Clock.h"
#include "features/social/api/VGNakamaCompetitionApi.h"
#include "game/HalcyraAppConfig.h"

#include <algorithm>
#include <cmath>

namespace game {

std::vector<NotificationsBook::Request> NotificationsBook::GetListOfType(int code, int limit) const {
    std::vector<Request> found;
    for (const auto& [key, request] : m_requests)
        if (int(found.size()) < limit && (code == 0 || request->Code == code)) found.push_back(request);
    return found;
}

int NotificationsBook::GetCount() const {
    constexpr int kResult = int(VGNakamaCompetitionApi::NotificationCode::CompetitionEnd);
    return int(
        std::ranges::count_if(m_requests, [](const auto& entry) { return entry.second->Code != kResult; }));
}

void NotificationsBook::NoteUpdate() {
    m_updated = engine::Clock::UtcNow();
}
bool NotificationsBook::IsStale() const {
    if (!m_updated) return true;
    const double seconds = (engine::Clock::UtcNow() - *m_updated).TotalSeconds();
    // Either way: the clock may have been set back.
    return std::abs(seconds) > HalcyraAppConfig::Settings.Friends.NotificationPollingInterval;
}

} // namespace game
