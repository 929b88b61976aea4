/*
 * Passes the game's analytics calls on to a list of adapters, which Start fills with those that
 * report themselves ready. After that the calls that hand something out go through ForEach, which
 * confines an exception to the adapter that threw it. TrackEvent first moves itself to the main
 * thread. News from the tracking providers comes the other way: PublishEvent stores its payload,
 * then tells the listeners. Failures of the database's adapters are turned into ordinary events by
 * a handler that Awake hooks up.
 */
#include "analytics/AnalyticsService.h"

#include "analytics/Track.h"
#include "analytics/adapters/AppsFlyerAdapter.h"
#include "analytics/adapters/ImplementationEvents.h"
#include "analytics/adapters/VellAnalyticsAdapter.h"
#include "engine/base/MainThread.h"

namespace game {

void AnalyticsService::Awake() {
    m_db->OnAdapterFailed += {this, &AnalyticsService::OnAdapterFailureEvent};
}

// Adapters get OnServiceReady after the whole list is built, so an event that one of them tracks
// from there reaches the others too. An event tracked during an adapter's own Start reaches just
// those already in the list.
void AnalyticsService::Start() {
    std::vector<std::unique_ptr<IAnalyticsAdapter>> all;
    all.push_back(std::make_unique<VellAnalyticsAdapter>(*m_db, *m_userService, m_vendorId));
    all.push_back(std::make_unique<AppsFlyerAdapter>(*m_userService));
    // The try stands inside the loop, so one adapter that throws is left out and the next still
    // gets its turn. Adapters that weren't moved to the list are destroyed with the local vector.
    for (auto& adapter : all) try {
            if (adapter->Start(*this))
                m_implementations.push_back(std::move(adapter));
            else
                Log().Warn("'{0}' AnalyticsAdapter is not ready. Please check the Config.",
                           adapter->GetImplementationId());
        } catch (const std::exception& error) {
            Log().Error("{0} can't start", adapter->GetImplementationId(), error);
        }
    ForEach([](IAnalyticsAdapter& adapter) { adapter.OnServiceReady(); });
}

// Telling never disturbs the game.
void AnalyticsService::ForEach(const std::function<void(IAnalyticsAdapter&)>& act) const {
    for (const auto& adapter : m_implementations) try {
            act(*adapter);
        } catch (const std::exception& error) {
            Log().Error("{0} failed", adapter->GetImplementationId(), error);
        }
}

void AnalyticsService::TrackEvent(const std::string& name, const AnalyticsParameters& parameters) {
    // The posted call holds copies of the name and the parameters, because the caller's references
    // may be gone when it runs. The check for permission is then made on the main thread, at the
    // time of sending.
    if (!engine::MainThread::IsCurrent())
        return engine::MainThread::Post([this, name, parameters] { TrackEvent(name, parameters); });
    if (!Track::IsAllowed()) return;
    Log().Debug("Event {0}", name);
    ForEach([&](IAnalyticsAdapter& adapter) { adapter.TrackEvent(name, parameters); });
}
void AnalyticsService::TrackRevenue(int amount, const AnalyticsParameters& parameters) {
    if (!Track::IsAllowed()) return;
    ForEach([&](IAnalyticsAdapter& adapter) { adapter.TrackRevenue(amount, parameters); });
}

// Reaches the adapters that are in the list now, so a key added before Start goes to nobody.
void AnalyticsService::AddConfigFromContext(const std::string& key, std::function<std::string()> text) {
    ForEach([&](IAnalyticsAdapter& adapter) { adapter.AddConfigFromContext(key, text); });
}
void AnalyticsService::RemoveConfigFromContext(const std::string& key) {
    ForEach([&](IAnalyticsAdapter& adapter) { adapter.RemoveConfigFromContext(key); });
}

void AnalyticsService::PublishEvent(const AnalyticsImplementationEvent& event) {
    // The payload is stored before the listeners are told, so one that asks for it from within its
    // handler already finds the new one.
    if (const auto* conversion = dynamic_cast<const TrackingProviderConversionEvent*>(&event))
        m_conversions.Set(event.ImplementationId, conversion->Payload);
    if (const auto* opened = dynamic_cast<const TrackingProviderAppOpenAttributionEvent*>(&event))
        m_appOpens.Set(event.ImplementationId, opened->Payload);
    ImplementationEventDelegate(event);
}

void AnalyticsService::OnAppPaused(bool isPaused) {
    ForEach([&](IAnalyticsAdapter& adapter) { adapter.OnAppPaused(isPaused); });
}
bool AnalyticsService::HasPendingEvents() const {
    return std::ranges::any_of(m_implementations,
                               [](const auto& adapter) { return adapter->HasPendingEvents(); });
}
void AnalyticsService::DropPendingEvents() {
    ForEach([](IAnalyticsAdapter& adapter) { adapter.DropPendingEvents(); });
}
void AnalyticsService::DestroyAnalyticsData() {
    ForEach([](IAnalyticsAdapter& adapter) { adapter.DestroyAnalyticsData(); });
}

void AnalyticsService::OnAdapterFailureEvent(const AdapterFailedEventArgs& failure) {
    AnalyticsParameters parameters;
    // Parameters hold text, so each value of the failure is converted first.
    for (const auto& [key, value] : failure.Payload) parameters.Set(key, value.ToText());
    TrackEvent("data_adapter_inconsistency", parameters);
}

} // namespace game
