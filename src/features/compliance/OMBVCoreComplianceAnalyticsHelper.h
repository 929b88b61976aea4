#pragma once

#include "features/compliance/IOMBVCoreComplianceService.h"

#include <string>

namespace game::OMBVCoreComplianceAnalyticsHelper {

// The steps of asking for tracking consent, as analytics events.
void TrackATTFunnelStepPopupQueryEvent(bool isAuthorized, bool isSupported, bool isEnabled,
                                       AppTrackingAuthorizationStatus status);
void TrackATTFunnelPopupShowStepShownEvent(AppTrackingAuthorizationStatus status, const std::string& source);
void TrackATTFunnelStepPopupShowResultEvent(AppTrackingAuthorizationStatus answer,
                                            AppTrackingAuthorizationStatus before);
// The action is "show", "allow" or "close".
void TrackATTOnboardingPopupEvent(const std::string& type, const std::string& action);
void TrackATTFunnelPopupShowStepNotShownEvent(const std::string& reason,
                                              AppTrackingAuthorizationStatus status,
                                              const std::string& source);

} // namespace game::OMBVCoreComplianceAnalyticsHelper
