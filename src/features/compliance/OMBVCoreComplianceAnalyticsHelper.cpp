#include "features/compliance/OMBVCoreComplianceAnalyticsHelper.h"

#include "engine/base/Text.h"
#include "framework/services/EventDispatcher.h"

namespace game::OMBVCoreComplianceAnalyticsHelper {

void TrackATTFunnelStepPopupQueryEvent(bool isAuthorized, bool isSupported, bool isEnabled,
                                       AppTrackingAuthorizationStatus) {
    const auto flag = [](bool value) { return value ? "true" : "false"; };
    EventDispatcher::DispatchEvent("analytics_event_track", {{"event_name", "att_funnel"},
                                                             {"step", "att_popup_query"},
                                                             {"is_authorized", flag(isAuthorized)},
                                                             {"is_supported", flag(isSupported)},
                                                             {"is_enabled", flag(isEnabled)}});
}

void TrackATTFunnelPopupShowStepNotShownEvent(const std::string& reason,
                                              AppTrackingAuthorizationStatus status,
                                              const std::string& source) {
    EventDispatcher::DispatchEvent("analytics_event_track",
                                   {{"event_name", "att_funnel"},
                                    {"step", "att_popup_show"},
                                    {"status", "not_shown"},
                                    {"reason", reason},
                                    {"att_status", engine::ToLower(engine::EnumName(status))},
                                    {"source", source}});
}

} // namespace game::OMBVCoreComplianceAnalyticsHelper
