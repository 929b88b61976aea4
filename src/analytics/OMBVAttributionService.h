#pragma once

#include "analytics/AttributionProvider.h"
#include "analytics/IAnalyticsService.h"
#include "analytics/IOMBVAttributionService.h"
#include "engine/base/Fields.h"
#include "framework/services/AbstractService.h"
#include "framework/services/IUserService.h"
#include "persistence/keyvalue/IPersistencyService.h"

#include <optional>

namespace game {

ENUM(OMBVAttributionSystemVersion, int, Version1 = 1, Version2)

// Version 1 stands for installs older than this record.
struct OMBVAppAttributionData {
    std::int64_t FirstInstallTimestamp = 0;
    OMBVAttributionSystemVersion AttributionSystemVersion = OMBVAttributionSystemVersion::Version2;
    FIELDS(OMBVAppAttributionData, FirstInstallTimestamp, AttributionSystemVersion)
};

class OMBVAttributionService : public AbstractService, public IOMBVAttributionService {
public:
    OMBVAttributionService() { AddProvider(std::make_unique<AdjustAttributionProvider>()); }
    void Awake() override;
    void Start() override;
    void Destroy() override;

    bool IsFirstInstallSession() const override { return m_isFirstInstallSession; }
    std::int64_t GetFirstInstallTimestamp() const override {
        return m_data ? m_data->FirstInstallTimestamp : -1;
    }
    void AddProvider(std::unique_ptr<IAttributionProvider> provider) override;
    void RegisterAttributionEvent(const std::string& providerId, const std::string& key,
                                  engine::Value value) override;
    void SendAttributionEvent(const std::string& key, const engine::ValueMap& parameters = {}) override;

private:
    void ReadOrCreateData();
    std::optional<OMBVAppAttributionData> Read();
    void Create(std::int64_t firstInstall, OMBVAttributionSystemVersion version);

    ServiceDependency<IPersistencyService> m_persistency{this};
    ServiceDependency<IUserService> m_userService{this};
    ServiceDependency<IAnalyticsService> m_analytics{this};
    bool m_isFirstInstallSession = false;
    std::optional<OMBVAppAttributionData> m_data;
    engine::OrderedMap<std::string, std::unique_ptr<IAttributionProvider>> m_providers; // by their ids
};

} // namespace game
