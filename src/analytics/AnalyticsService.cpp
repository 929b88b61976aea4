#include "analytics/AnalyticsService.h"

#include "engine/base/Pending.h"

namespace game {

void AnalyticsService::Awake() {
    m_db->OnAdapterFailed += {this, &AnalyticsService::OnAdapterFailureEvent};
}

void AnalyticsService::TrackEvent(const std::string& name, const AnalyticsParameters&) {
    PENDING("analytics events aren't sent");
    Log().Debug("Event {0}", name);
}

void AnalyticsService::OnAdapterFailureEvent(const AdapterFailedEventArgs& failure) {
    AnalyticsParameters parameters;
    for (const auto& [key, value] : failure.Payload) parameters.Set(key, value.ToText());
    TrackEvent("data_adapter_inconsistency", parameters);
}

} // namespace game
