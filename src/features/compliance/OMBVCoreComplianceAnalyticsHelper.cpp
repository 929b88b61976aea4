/*
 * Turns the steps of asking for tracking permission into analytics events. Four of the functions
 * dispatch "analytics_event_track" with the event name "att_funnel" and a "step" that says how far
 * the player got. The one for the onboarding popup goes through VGAnalyticsHelper under a name of
 * its own. Nothing is remembered between calls, so the order of the steps is up to the callers.
 */
#include "features/compliance/OMBVCoreComplianceAnalyticsHelper.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/base/Text.h"
#include "framework/services/EventDispatcher.h"

namespace game::OMBVCoreComplianceAnalyticsHelper {

void TrackATTFunnelStepPopupQueryEvent(bool isAuthorized, bool isSupported, bool isEnabled,
                                       AppTrackingAuthorizationStatus) {
    // Flags are sent as the words "true" and "false", since the event's other values are texts,
    // too. The permission status is accepted but not sent.
    const auto flag = [](bool value) { return value ? "true" : "false"; };
    EventDispatcher::DispatchEvent("analytics_event_track", {{"event_name", "att_funnel"},
                                                             {"step", "att_popup_query"},
                                                             {"is_authorized", flag(isAuthorized)},
                                                             {"is_supported", flag(isSupported)},
                                                             {"is_enabled", flag(isEnabled)}});
}

// Shares its step with the not-shown event; the "status" member tells them apart. The permission
// itself is in "att_status", as a lower-case enum name: NotDetermined becomes "notdetermined".
void TrackATTFunnelPopupShowStepShownEvent(AppTrackingAuthorizationStatus status, const std::string& source) {
    EventDispatcher::DispatchEvent("analytics_event_track",
                                   {{"event_name", "att_funnel"},
                                    {"step", "att_popup_show"},
                                    {"status", "shown"},
                                    {"att_status", engine::ToLower(engine::EnumName(status))},
                                    {"source", source}});
}

// Both parameters have the same type, so the compiler won't notice a swap: the new answer comes
// first. A first yes sends "authorized" as new and "notdetermined" as the earlier status.
void TrackATTFunnelStepPopupShowResultEvent(AppTrackingAuthorizationStatus answer,
                                            AppTrackingAuthorizationStatus before) {
    EventDispatcher::DispatchEvent("analytics_event_track",
                                   {{"event_name", "att_funnel"},
                                    {"step", "att_popup_result"},
                                    {"att_status_new", engine::ToLower(engine::EnumName(answer))},
                                    {"att_status_appstart", engine::ToLower(engine::EnumName(before))}});
}

void TrackATTOnboardingPopupEvent(const std::string& type, const std::string& action) {
    // Type and action are passed on unchanged, without a step or a permission status.
    VGAnalyticsHelper::SendEvent("pre_att_popup", {{"type", type}, {"action", action}});
}

// Counterpart of the shown event, with the caller's reason added.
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
