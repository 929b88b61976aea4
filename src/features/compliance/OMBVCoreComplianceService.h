#pragma once

#include "engine/object/Task.h"
#include "features/compliance/IOMBVCoreComplianceService.h"
#include "features/compliance/OMBVPersonalDataAccessService.h"
#include "framework/services/AbstractService.h"
#include "persistence/keyvalue/IPersistencyService.h"

#include <optional>

namespace game {

// Ready when the ids of this device can be read. Devices without a tracking prompt count as authorised.
class OMBVCoreComplianceService : public AbstractService, public IOMBVCoreComplianceService {
public:
    void Start() override;
    void Destroy() override;

    bool IsAppleAppTrackingSupportedOnCurrentDevice() const override;
    bool IsAppleAppTrackingTransparencyConsentAuthorized() const override;
    bool IsAppleAppTrackingTransparencyConsentDeniedOrRestricted() const override;
    AppTrackingAuthorizationStatus AppleAppTrackingTransparencyUserConsentStatus() const override;
    bool IsAppleAppTrackingTransparencyOnBoardingDisplayedOnAppStartBefore() const override;
    engine::Promise<> RequestUserConsentForAppleAppTrackingTransparency(Onboarding explain) override;

private:
    engine::Task<> AskForTracking(Onboarding explain);
    engine::Promise<AppTrackingAuthorizationStatus> AskSystem();
    void OnPaused(bool isPaused);

    ServiceDependency<IPersistencyService> m_persistency{this};
    ServiceDependency<IOMBVPersonalDataAccessService> m_personalData{this};
    AppTrackingAuthorizationStatus m_statusBefore{}; // at the start, or when the player left the game
    bool m_isLeftOut = false;                        // a deployment asks nobody
    bool m_isAsking = false;
    std::optional<engine::Promise<>> m_returned; // from the system's settings
};

} // namespace game
