#pragma once

#include "engine/base/Event.h"
#include "engine/object/Promise.h"
#include "framework/services/IService.h"
#include "platform/device/TrackingPermission.h"

#include <functional>

namespace game {

using AppTrackingAuthorizationStatus = platform::TrackingStatus;

// Whether the player may be tracked. Start-up goes on once OnServiceInitialized was raised.
class IOMBVCoreComplianceService : public IService {
public:
    engine::Event<> OnServiceInitialized;
    engine::Event<AppTrackingAuthorizationStatus> OnAppleAppTrackingTransparencyConsentChanged;

    virtual bool IsAppleAppTrackingSupportedOnCurrentDevice() const = 0;
    virtual bool IsAppleAppTrackingTransparencyConsentAuthorized() const = 0;
    virtual bool IsAppleAppTrackingTransparencyConsentDeniedOrRestricted() const = 0;
    virtual AppTrackingAuthorizationStatus AppleAppTrackingTransparencyUserConsentStatus() const = 0;
    virtual bool IsAppleAppTrackingTransparencyOnBoardingDisplayedOnAppStartBefore() const = 0;

    // Tells the player first what it is about, for the system asks only once; settled when he has answered
    // both. Who refused before is led to the system's settings. Nothing is shown where nobody may ask, or
    // need not.
    using Onboarding = std::function<engine::Promise<bool>()>; // whether the system may ask now
    virtual engine::Promise<> RequestUserConsentForAppleAppTrackingTransparency(Onboarding explain) = 0;
};

} // namespace game
