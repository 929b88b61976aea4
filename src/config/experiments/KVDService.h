#pragma once

#include "analytics/IAnalyticsService.h"
#include "config/experiments/IKVDService.h"
#include "framework/services/AbstractService.h"
#include "framework/services/IUserService.h"
#include "net/HttpAdapter.h"
#include "persistence/keyvalue/IPersistencyService.h"

#include <optional>

namespace game {

// Asks once in a player's life, and keeps the answer.
class KVDService : public AbstractService, public IKVDService {
public:
    engine::Promise<std::string> GetKVD() override;

private:
    std::string Read(const ResponseData& response, const std::string& userId);

    ServiceDependency<IAnalyticsService> m_analytics{this};
    ServiceDependency<IUserService> m_user{this};
    ServiceDependency<IPersistencyService> m_persistency{this};
    HttpAdapter m_http{15};
    std::optional<engine::Promise<std::string>> m_request; // all who ask meanwhile wait for it
};

} // namespace game
