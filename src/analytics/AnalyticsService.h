/*
 * Declares the service that stands between the game and its analytics adapters. It owns the
 * adapters, hands calls on to them and keeps the payloads that tracking providers publish, for
 * others to look up. The database and the user service must be available when Awake and Start run,
 * since both use them directly. Until Start has run the adapter list is empty.
 */
#pragma once

#include "analytics/IAnalyticsService.h"
#include "analytics/adapters/IAnalyticsAdapter.h"
#include "framework/services/AbstractService.h"
#include "framework/services/IUserService.h"
#include "persistence/keyvalue/IPersistencyService.h"

#include <memory>
#include <vector>

namespace game {

// Hands every event to all places that want them. One that can't work is left out; the others go on.
class AnalyticsService : public AbstractService, public IAnalyticsService {
public:
    explicit AnalyticsService(std::string vendorId) : m_vendorId(std::move(vendorId)) {}

    void Awake() override;
    void Start() override;

    void TrackEvent(const std::string& name, const AnalyticsParameters& parameters) override;
    void TrackRevenue(int amount, const AnalyticsParameters& parameters) override;
    void AddConfigFromContext(const std::string& key, std::function<std::string()> text) override;
    void RemoveConfigFromContext(const std::string& key) override;

    void PublishEvent(const AnalyticsImplementationEvent& event) override;
    // Null when this provider has published no conversion. The pointer leads into the service's
    // own map, so don't keep it across a later PublishEvent.
    const engine::ValueMap*
    GetTrackingProviderConversionPayload(const std::string& implementationId) const override {
        return m_conversions.Find(implementationId);
    }
    const engine::ValueMap*
    GetTrackingProviderAppOpenAttributionPayload(const std::string& implementationId) const override {
        return m_appOpens.Find(implementationId);
    }

    void OnAppPaused(bool isPaused) override;
    bool HasPendingEvents() const override;
    void DropPendingEvents() override;
    void DestroyAnalyticsData() override;

private:
    void OnAdapterFailureEvent(const AdapterFailedEventArgs& failure);
    void ForEach(const std::function<void(IAnalyticsAdapter&)>& act) const;

    ServiceDependency<IPersistencyService> m_db{this};
    ServiceDependency<IUserService> m_userService{this};
    const std::string m_vendorId; // of this installation
    // Holds just the adapters whose Start returned true, in the order in which they are told of
    // each event.
    std::vector<std::unique_ptr<IAnalyticsAdapter>> m_implementations;
    // Filled by PublishEvent under the event's ImplementationId.
    engine::OrderedMap<std::string, engine::ValueMap> m_conversions, m_appOpens; // by provider
};

} // namespace game
