#pragma once

#include "analytics/IAnalyticsService.h"
#include "features/compliance/IComplianceService.h"
#include "features/compliance/IOMBVCoreComplianceService.h"
#include "framework/services/AbstractService.h"
#include "net/IInstrumentsService.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "framework/services/IUserService.h"

#include <functional>

namespace game {

class ComplianceService : public AbstractService, public IComplianceService {
public:
    using DeleteDataFromDevice = std::function<void()>;
    explicit ComplianceService(DeleteDataFromDevice onDelete)
        : m_onDeleteDataFromDevice(std::move(onDelete)) {}
    void Start() override;
    void ShowPrivacyPolicySettings() override;
    ConsentStatus GetCCPAConsentStatus() const override {
        return ConsentStatus(m_persistency->GetInt("ccpa_status"));
    }

private:
    ServiceDependency<IPersistencyService> m_persistency{this};
    ServiceDependency<IUserService> m_userService{this};
    ServiceDependency<IAnalyticsService> m_analytics{this};
    ServiceDependency<IInstrumentsService> m_instruments{this};
    ServiceDependency<IOMBVCoreComplianceService> m_coreCompliance{this};
    DeleteDataFromDevice m_onDeleteDataFromDevice;
};

} // namespace game
