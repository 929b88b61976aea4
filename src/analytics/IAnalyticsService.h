#pragma once

#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Value.h"
#include "framework/services/IService.h"

#include <functional>
#include <optional>
#include <string>

namespace game {

using AnalyticsParameters = engine::OrderedMap<std::string, std::optional<std::string>>;

struct AnalyticsImplementationEvent;

// Through which every analytics event passes. Events may come from any thread.
class IAnalyticsService : public IService {
public:
    virtual void TrackEvent(const std::string& name, const AnalyticsParameters& parameters) = 0;
    // In hundredths of the currency under "isoCurrencyCode".
    virtual void TrackRevenue(int /*amount*/, const AnalyticsParameters&) {}

    // Goes into every later event that doesn't have the key itself.
    virtual void AddConfigFromContext(const std::string& /*key*/, std::function<std::string()> /*text*/) {}
    virtual void RemoveConfigFromContext(const std::string& /*key*/) {}

    // What the providers behind it have to tell each other, and whoever listens.
    virtual void PublishEvent(const AnalyticsImplementationEvent&) {}
    engine::Event<const AnalyticsImplementationEvent&> ImplementationEventDelegate;
    // The last news of where the player came from; null when there was none.
    virtual const engine::ValueMap* GetTrackingProviderConversionPayload(const std::string& /*id*/) const {
        return nullptr;
    }
    virtual const engine::ValueMap*
    GetTrackingProviderAppOpenAttributionPayload(const std::string& /*id*/) const {
        return nullptr;
    }

    // The time that the player is in the game, also over short pauses.
    engine::Event<> OnSessionEnding, OnSessionEnded, OnSessionCreated;
    virtual void OnAppPaused(bool /*isPaused*/) {}

    virtual bool HasPendingEvents() const { return false; }
    virtual void DropPendingEvents() {} // the player doesn't want to be told of any more
    virtual void DestroyAnalyticsData() {}
};

} // namespace game
