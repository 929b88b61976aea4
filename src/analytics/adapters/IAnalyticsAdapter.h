#pragma once

#include "analytics/IAnalyticsService.h"

namespace game {

// One of the places where events go.
class IAnalyticsAdapter {
public:
    virtual ~IAnalyticsAdapter() = default;
    virtual std::string GetImplementationId() const = 0;

    virtual bool Start(IAnalyticsService& service) = 0; // false: it can't work, and is left out
    virtual void OnServiceReady() {}                    // all have started

    virtual void TrackEvent(const std::string& name, const AnalyticsParameters& parameters) = 0;
    virtual void TrackRevenue(int amount, const AnalyticsParameters& parameters) = 0;
    virtual void AddConfigFromContext(const std::string&, std::function<std::string()>) {}
    virtual void RemoveConfigFromContext(const std::string&) {}
    virtual void OnAppPaused(bool) {}
    virtual bool HasPendingEvents() const { return false; }
    virtual void DropPendingEvents() {}
    virtual void DestroyAnalyticsData() {}
};

} // namespace game
