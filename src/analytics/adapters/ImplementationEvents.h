#pragma once

#include "analytics/IAnalyticsService.h"

namespace game {

// What one provider tells the others through the analytics service.
struct AnalyticsImplementationEvent {
    std::string ImplementationId; // whose
    virtual ~AnalyticsImplementationEvent() = default;

protected:
    explicit AnalyticsImplementationEvent(std::string id) : ImplementationId(std::move(id)) {}
};

// Please send it as an event of the game.
struct TrackEventRequest : AnalyticsImplementationEvent {
    TrackEventRequest(std::string id, std::string name, AnalyticsParameters parameters, bool onlyOnce)
        : AnalyticsImplementationEvent(std::move(id)),
          EventName(std::move(name)),
          Parameters(std::move(parameters)),
          OnlyOnce(onlyOnce) {}
    std::string EventName;
    AnalyticsParameters Parameters;
    bool OnlyOnce; // in the life of this installation
};

// By this id the provider knows the device.
struct TrackingProviderAttributionEvent : AnalyticsImplementationEvent {
    TrackingProviderAttributionEvent(std::string id, std::string advertisingId)
        : AnalyticsImplementationEvent(std::move(id)), AdvertisingId(std::move(advertisingId)) {}
    std::string AdvertisingId;
};

// Where the installation came from.
struct TrackingProviderConversionEvent : AnalyticsImplementationEvent {
    TrackingProviderConversionEvent(std::string id, engine::ValueMap payload)
        : AnalyticsImplementationEvent(std::move(id)), Payload(std::move(payload)) {}
    engine::ValueMap Payload;
};

// The game was opened by a link.
struct TrackingProviderAppOpenAttributionEvent : AnalyticsImplementationEvent {
    TrackingProviderAppOpenAttributionEvent(std::string id, engine::ValueMap payload)
        : AnalyticsImplementationEvent(std::move(id)), Payload(std::move(payload)) {}
    engine::ValueMap Payload;
};

} // namespace game
