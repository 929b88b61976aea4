#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "framework/services/IService.h"

namespace game {

ENUM(AppTrackingAuthorizationStatus, int, NotDetermined = 0, Restricted, Denied, Authorized)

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
};

} // namespace game
