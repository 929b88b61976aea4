#include "features/social/dens/VGDenAnalyticsHelper.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/base/Pending.h"

namespace game {

void VGDenAnalyticsHelper::TrackDenUIClick(const std::string& element) {
    VGAnalyticsHelper::SendUIEvent("Dens", element);
}

void VGDenAnalyticsHelper::TrackDenLeave(RpcResponseCode, const std::string&, const std::string&, int) {
    PENDING("the analytics don't hear what happens in dens");
}
void VGDenAnalyticsHelper::TrackDenCastleClick(const std::string&) {}
void VGDenAnalyticsHelper::TrackDenDelete(RpcResponseCode, const std::string&, const std::string&) {}
void VGDenAnalyticsHelper::TrackDenCreateSpend() {}
void VGDenAnalyticsHelper::TrackDenCreateRejected(const std::string&, const std::string&) {}
void VGDenAnalyticsHelper::TrackDenDetails(const std::string&) {}
void VGDenAnalyticsHelper::SetSearchParams(const std::string&, const std::string&, int, int) {}
void VGDenAnalyticsHelper::TryDumpDenChatStats() {}

} // namespace game
