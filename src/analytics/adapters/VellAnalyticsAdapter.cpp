/*
 * Forwards events, revenue and pauses to the GAnalytics object that Start creates, and reports its
 * session changes back to the service. Events that other providers publish arrive in
 * OnImplementationEvent. For what may go out only once, MaySend reads a flag in the persistent
 * store before sending and NoteSent writes it afterwards. A date in the configuration can open
 * such an event again.
 */
#include "analytics/adapters/VellAnalyticsAdapter.h"

#include "analytics/adapters/ImplementationEvents.h"
#include "engine/base/Clock.h"
#include "framework/logging/Logger.h"
#include "framework/services/Context.h"
#include "framework/services/IUserService.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "platform/device/Device.h"
#include "platform/server/LocalServer.h"

namespace game {

static constexpr char k_analyticsContext[] = "AnalyticsService";
static constexpr char k_attributionSent[] = "AttributionSent";
static Logger& s_vellLog = Logger::Factory::Create<VellAnalyticsAdapter>();

bool VellAnalyticsAdapter::Start(IAnalyticsService& service) {
    GAConfig config;
    config.ApplicationId =
        Context::GetInstance().GetData(k_analyticsContext, "ApplicationId").AsOr<std::string>("");
    config.ApplicationVersion = platform::Device::ApplicationVersion();
    config.IDFV = m_vendorId;
    config.UserUniqueId = m_userService.GetUserId();
    config.Endpoint = platform::LocalServer::AddressOf("ANALYTICS", "/analytics");
    // Without an application id no GAnalytics is made and nothing is subscribed, so m_sdk stays
    // null.
    if (config.ApplicationId.empty()) {
        s_vellLog.Error(
            "The context does not contain mandatory property '{0}'. Analytics Service will not be "
            "initialized.",
            "ApplicationId");
        return false;
    }
    m_sdk = std::make_unique<GAnalytics>(std::move(config), m_db);
    m_sdk->SetAttributionIdField("afid");
    // These handlers refer to the service itself, so it has to outlive the sessions of m_sdk.
    m_sdk->OnSessionEnding += [&service] { service.OnSessionEnding(); };
    m_sdk->OnSessionEnded += [&service] { service.OnSessionEnded(); };
    m_sdk->OnSessionCreated += [&service] { service.OnSessionCreated(); };
    // Subscribed only after m_sdk exists, because OnImplementationEvent uses it without a check.
    // The handler holds this, so the adapter must live as long as the service raises such events.
    service.ImplementationEventDelegate +=
        [this](const AnalyticsImplementationEvent& event) { OnImplementationEvent(event); };
    return true;
}

void VellAnalyticsAdapter::TrackEvent(const std::string& name, const AnalyticsParameters& parameters) {
    m_sdk->TrackEvent(name, parameters);
}
void VellAnalyticsAdapter::TrackRevenue(int amount, const AnalyticsParameters& parameters) {
    m_sdk->TrackRevenue(amount, parameters);
}
// The function is stored, not its text, and stays in the configuration until
// RemoveConfigFromContext is called with the same key.
void VellAnalyticsAdapter::AddConfigFromContext(const std::string& key, std::function<std::string()> text) {
    m_sdk->Config().PayloadAdditions.Set(key, std::move(text));
}
void VellAnalyticsAdapter::RemoveConfigFromContext(const std::string& key) {
    m_sdk->Config().PayloadAdditions.Erase(key);
}
// A pause ends the session and the return begins a new one.
void VellAnalyticsAdapter::OnAppPaused(bool isPaused) {
    isPaused ? m_sdk->EndSession() : m_sdk->BeginSession();
}
void VellAnalyticsAdapter::DropPendingEvents() {
    m_sdk->DropPendingEvents();
}
void VellAnalyticsAdapter::DestroyAnalyticsData() {
    m_sdk->DestroyAnalyticsData();
}

// --- What other providers ask for ---

void VellAnalyticsAdapter::OnImplementationEvent(const AnalyticsImplementationEvent& event) {
    if (!m_sdk->IsRecording()) return; // what is sent only once waits for a start when it is
    // Conversion and app-open events match neither branch and are ignored. Their values still
    // arrive, as AppsFlyerAdapter publishes a TrackEventRequest beside each.
    if (const auto* found = dynamic_cast<const TrackingProviderAttributionEvent*>(&event)) {
        // The key is fixed, so one attribution counts for the installation, whatever its id.
        if (!MaySend(k_attributionSent, "Attribution")) return;
        m_sdk->TrackAttribution(found->AdvertisingId);
        NoteSent(k_attributionSent, "Attribution");
    } else if (const auto* request = dynamic_cast<const TrackEventRequest*>(&event)) {
        // The key is made of the event's name alone, for example "EventSent_appsflyer_id_mapping".
        // Providers that use the same name share one flag.
        const std::string key = "EventSent_" + request->EventName;
        if (request->OnlyOnce && !MaySend(key, request->EventName)) return;
        m_sdk->TrackEvent(request->EventName, request->Parameters);
        // Noted after the event was handed over: if the game stops in between, it may go out twice
        // but isn't lost.
        if (request->OnlyOnce) NoteSent(key, request->EventName);
    }
}

// Dates are Unix seconds listed by event name, without the "EventSent_" prefix. An event that
// isn't listed has none and is never opened again.
std::optional<std::int64_t> VellAnalyticsAdapter::RevocationOf(const std::string& name) const {
    const auto dates = Context::GetInstance()
                           .GetData(k_analyticsContext, "RevokeEventPersistence")
                           .AsOr<engine::ValueMap>({});
    const engine::Value* date = dates.Find(name);
    return date ? std::optional(date->As<std::int64_t>()) : std::nullopt;
}

static std::string DateText(std::int64_t unixSeconds) {
    return engine::DateTime::FromUnixSeconds(unixSeconds).Format("u");
}

// Without the flag the answer is yes. With it, the configured date must have come and be later
// than the one stored by NoteSent. With 1000 stored, 2000 configured and the clock at 2500, it may
// be sent; NoteSent then stores 2000, and the next call finds 2000 < 2000 false.
bool VellAnalyticsAdapter::MaySend(const std::string& key, const std::string& name) {
    if (!m_db.GetBool(key)) return true;
    const auto date = RevocationOf(name);
    const std::int64_t before = m_db.GetLong(key + "_RevokeDate");
    const bool isRevoked = date && engine::Clock::UnixSeconds() >= *date && before < *date;
    if (isRevoked)
        s_vellLog.Debug(
            "Revoking event persistence for '{0}' event with time '{1}', previous revoking date: '{2}'", name,
            DateText(*date), before > 0 ? DateText(before) : "N/A");
    else
        s_vellLog.Debug(
            "Event {0} sent previously. Skipping resending due to this event is required only one time.",
            name);
    return isRevoked;
}
// Storing the date uses it up, so that one date doesn't open the event again and again. Without a
// configured date just the flag is set.
void VellAnalyticsAdapter::NoteSent(const std::string& key, const std::string& name) {
    if (const auto date = RevocationOf(name)) {
        s_vellLog.Debug("Saving revoke persistence check point for '{0}' event with time '{1}'", name,
                        DateText(*date));
        m_db.SetLong(key + "_RevokeDate", *date);
    }
    m_db.SetBool(key, true, true);
}

} // namespace game
