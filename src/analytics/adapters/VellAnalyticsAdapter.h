/*
 * Connects the analytics service to one GAnalytics object, which Start creates and the adapter
 * owns. The tracking and session methods pass straight through to it, so they need a Start that
 * returned true. Events from other providers come in by a private handler that remembers in the
 * persistent store what was already sent.
 */
#pragma once

#include "analytics/adapters/IAnalyticsAdapter.h"
#include "analytics/sdk/GAnalytics.h"
#include "engine/base/DateTime.h"

namespace game {

class IPersistencyService;
class IUserService;
struct TrackEventRequest;
struct TrackingProviderAttributionEvent;

// Sends everything to the maker's own service.
class VellAnalyticsAdapter : public IAnalyticsAdapter {
public:
    static constexpr char ImplementationId[] = "VellAnalytics";
    // The store and the user service are kept as references and must outlive the adapter.
    VellAnalyticsAdapter(IPersistencyService& db, IUserService& user, std::string vendorId)
        : m_db(db), m_userService(user), m_vendorId(std::move(vendorId)) {}

    std::string GetImplementationId() const override { return ImplementationId; }
    bool Start(IAnalyticsService& service) override;
    void TrackEvent(const std::string& name, const AnalyticsParameters& parameters) override;
    void TrackRevenue(int amount, const AnalyticsParameters& parameters) override;
    void AddConfigFromContext(const std::string& key, std::function<std::string()> text) override;
    void RemoveConfigFromContext(const std::string& key) override;
    void OnAppPaused(bool isPaused) override;
    // May be asked before Start or after it failed; without m_sdk nothing is pending.
    bool HasPendingEvents() const override { return m_sdk && m_sdk->HasPendingEvents(); }
    void DropPendingEvents() override;
    void DestroyAnalyticsData() override;

private:
    void OnImplementationEvent(const AnalyticsImplementationEvent& event);
    // What is sent once in the life of an installation may be sent again after a date in the configuration.
    bool MaySend(const std::string& key, const std::string& name);
    // To be called after sending, with the same key and name that MaySend was given.
    void NoteSent(const std::string& key, const std::string& name);
    std::optional<std::int64_t> RevocationOf(const std::string& name) const;

    IPersistencyService& m_db;
    IUserService& m_userService;
    const std::string m_vendorId;
    // Null until Start succeeds.
    std::unique_ptr<GAnalytics> m_sdk;
};

} // namespace game
