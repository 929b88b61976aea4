#pragma once

#include "features/compliance/IOMBVCoreComplianceService.h"
#include "framework/services/AbstractService.h"
#include "persistence/keyvalue/IPersistencyService.h"

namespace game {

// Devices of this kind have no tracking prompt, which counts as authorised.
class OMBVCoreComplianceService : public AbstractService, public IOMBVCoreComplianceService {
public:
    void Start() override;

    bool IsAppleAppTrackingSupportedOnCurrentDevice() const override { return false; }
    bool IsAppleAppTrackingTransparencyConsentAuthorized() const override { return true; }
    bool IsAppleAppTrackingTransparencyConsentDeniedOrRestricted() const override { return false; }
    AppTrackingAuthorizationStatus AppleAppTrackingTransparencyUserConsentStatus() const override {
        return AppTrackingAuthorizationStatus::NotDetermined;
    }
    bool IsAppleAppTrackingTransparencyOnBoardingDisplayedOnAppStartBefore() const override { return false; }

private:
    ServiceDependency<IPersistencyService> m_persistency{this};
};

} // namespace game
