#pragma once

#include "analytics/IAnalyticsService.h"
#include "compliance/IOMBVCoreComplianceService.h"
#include "framework/services/AbstractService.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "framework/services/IUserService.h"

namespace game {

class AnalyticsService : public AbstractService, public IAnalyticsService {
public:
    void Awake() override;
    void TrackEvent(const std::string& name, const AnalyticsParameters& parameters) override;

private:
    void OnAdapterFailureEvent(const AdapterFailedEventArgs& failure);

    ServiceDependency<IPersistencyService> m_db{this};
    ServiceDependency<IUserService> m_userService{this};
    ServiceDependency<IOMBVCoreComplianceService> m_coreComplianceService{this};
};

} // namespace game
