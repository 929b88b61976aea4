#pragma once

#include "analytics/IAnalyticsService.h"
#include "config/IABTestService.h"
#include "framework/services/AbstractService.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "framework/services/IUserService.h"

namespace game {

// Needs the configuration set "ctx/abservice".
class ABTestService : public AbstractService, public IABTestService {
public:
    ABTestService();
    void Start() override;

private:
    ServiceDependency<IPersistencyService> m_persistency{this};
    ServiceDependency<IUserService> m_userService{this};
    ServiceDependency<IAnalyticsService> m_analytics{this};
};

} // namespace game
