#pragma once

#include "features/compliance/IComplianceService.h"
#include "framework/services/AbstractService.h"
#include "persistence/keyvalue/IPersistencyService.h"

namespace game {

// Tells Facebook when a Californian wants what he does to be used less, and when he doesn't any more.
class FacebookCoreCCPAListenerService : public AbstractService, public IService {
public:
    void Start() override;
    void Destroy() override;

    void RunPostFacebookInit(); // after each login; does something once in an install

private:
    void OnCCPAConsentChanged(const ComplianceEventArgs&) { SetFacebookCCPAConsentStatus(); }
    void SetFacebookCCPAConsentStatus();
    bool IsCCPAApplies();

    ServiceDependency<IComplianceService> m_complianceService{this};
    ServiceDependency<IPersistencyService> m_persistencyService{this};
};

} // namespace game
