/*
 * Asks the server for the player's segments, keeps the last good list and tells whether a name is
 * in it. A fetch without a server fails at once; otherwise a task posts the user id, stores the
 * answer and runs one of the two callbacks. Awake must come first, since it fills the adapter that
 * the fetch uses.
 */
#include "features/crm/CRMUserSegmentationService.h"

#include "analytics/VGAnalyticsHelper.h"
#include "platform/server/LocalServer.h"

#include <algorithm>

using namespace engine;

namespace game {

bool ICRMUserSegmentationService::IsIn(const std::string& segment) const {
    return std::ranges::count(GetUserSegments(), segment) > 0;
}

void CRMUserSegmentationService::Awake() {
    m_rest.emplace(
        RestAdapterData{"CRM-API", "4.2.2", platform::LocalServer::AddressOf("CRM", "/crm/v1"), 15.0f});
}

void CRMUserSegmentationService::FetchUserSegments(Action succeeded, Action failed) {
    if (!m_rest->HasServer()) return Run(failed);
    Ask(succeeded, failed).Forget();
}

struct FetchUserSegmentsResponse : RestBaseResponse {
    std::vector<std::string> userSegments;
    FIELDS_WITH_BASE(FetchUserSegmentsResponse, RestBaseResponse, userSegments)
    std::vector<std::string> SignedTexts() const {
        return {ToText(responseTimestamp), ToText(int(userSegments.size()))};
    }
};

Task<> CRMUserSegmentationService::Ask(Action succeeded, Action failed) {
    // The service may go while the answer is on its way. This copy can still be read then, and it
    // must be checked before members are touched again.
    const auto isAlive = m_isAlive;
    bool isKnown = false;
    try {
        const Json request = m_rest->NewRequest(m_user->GetUserId());
        const FetchUserSegmentsResponse answer =
            co_await m_rest->Post<FetchUserSegmentsResponse>("/user-segmentation/segments", request);
        isKnown = *isAlive;
        if (isKnown) m_segments = answer.userSegments;
    } catch (const Error& error) {
        if (*isAlive) Log().Warn("The player's segments stay as they were: {0}", error.what());
    }
    if (!*isAlive) co_return;
    // An empty list is still a success, but sends no event.
    if (isKnown && !m_segments.empty())
        VGAnalyticsHelper::SendEvent("segment", {{"segments", JsonText(ToJson(m_segments))}});
    Run(isKnown ? succeeded : failed);
}

} // namespace game
