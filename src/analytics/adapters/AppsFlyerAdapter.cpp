/*
 * Passes milestones and purchases to platform::InstallAttribution and publishes what comes back
 * through the analytics service. Start needs a key from the context and registers OnNews, which
 * turns each piece of news into a typed event and a TrackEventRequest. The device id takes another
 * way: OnServiceReady queues it, and TryAgain asks for it from frame to frame until it is there.
 */
#include "analytics/adapters/AppsFlyerAdapter.h"

#include "analytics/adapters/ImplementationEvents.h"
#include "engine/json/Json.h"
#include "engine/json/PlainText.h"
#include "framework/logging/Logger.h"
#include "framework/services/Context.h"
#include "framework/services/IUserService.h"
#include "framework/services/SceneAttachment.h"

#include <fmt/format.h>

namespace game {

using engine::Json;
using platform::InstallAttribution::News;

static Logger& s_attributionLog = Logger::Factory::Create<AppsFlyerAdapter>();

bool AppsFlyerAdapter::Start(IAnalyticsService& service) {
    const auto read = [](const char* key) { return Context::GetInstance().GetData("AnalyticsService", key); };
    const std::string key = read("AppsFlyerDevKey").AsOr<std::string>("");
    if (key.empty()) return false;
    // The service and the milestones are set before InstallAttribution starts, because OnNews uses
    // m_service without a check.
    m_service = &service;
    // Just the keys of this map matter here: TrackEvent asks whether a name is in it and ignores
    // the value.
    m_milestones = read("AppsFlyerCustomEventTokenMap").AsOr<engine::ValueMap>({});
    platform::InstallAttribution::Start(key, m_userService.GetUserId(),
                                        [this](const News& news) { OnNews(news); });
    return true;
}

// The listener holds a bare pointer to this object. If the id is still awaited at destruction, the
// next frame would otherwise call into a dead object.
AppsFlyerAdapter::~AppsFlyerAdapter() {
    SceneAttachment::RemoveUpdateListener({this, &AppsFlyerAdapter::TryAgain});
}

// The id waits for this call because it is published through the service, and other adapters
// subscribe to its events in their own Start.
void AppsFlyerAdapter::OnServiceReady() {
    m_tasks.Push("Sending Attribution ID", [this] { return SendAttributionId(); });
    SceneAttachment::AddUpdateListener({this, &AppsFlyerAdapter::TryAgain});
}

void AppsFlyerAdapter::TryAgain() {
    m_tasks.Update();
    if (m_tasks.IsEmpty()) SceneAttachment::RemoveUpdateListener({this, &AppsFlyerAdapter::TryAgain});
}

// The result is what FrameControlledTaskManager expects: false while there is no id, which brings
// another try after a pause, and true to end the task.
bool AppsFlyerAdapter::SendAttributionId() {
    const std::string id = platform::InstallAttribution::DeviceId();
    if (id.empty()) return false;
    // If OnServiceReady runs again, its second task ends here without publishing twice. The flag
    // lasts only as long as this object.
    if (std::exchange(m_isAttributionIdSent, true)) return true;
    // The id goes out in two forms: as an event of the game, wanted once per installation, and as
    // the typed event from which VellAnalyticsAdapter tracks the attribution.
    m_service->PublishEvent(
        TrackEventRequest(ImplementationId, "appsflyer_id_mapping", {{"appsflyer_id", id}}, true));
    m_service->PublishEvent(TrackingProviderAttributionEvent(ImplementationId, id));
    return true;
}

// --- What it hears ---

static engine::ValueMap AsValues(const Json& news) {
    // Strings are taken as they are and a null keeps its key with an empty value. Numbers,
    // booleans and nested objects become their JSON text.
    engine::ValueMap values;
    for (const auto& [key, value] : news.items())
        values.Set(key, value.is_null()     ? engine::Value()
                        : value.is_string() ? engine::Value(value.get<std::string>())
                                            : engine::Value(engine::JsonText(value)));
    return values;
}

static AnalyticsParameters AsParameters(const engine::ValueMap& values) {
    AnalyticsParameters parameters;
    for (const auto& [key, value] : values)
        parameters.Set(key, value ? std::optional(value.ToText()) : std::nullopt);
    return parameters;
}

// The two parts of the news are handled alike, and either may be missing. A missing text does
// nothing, a JSON object is published, and other text, such as an array, ends in a warning.
void AppsFlyerAdapter::OnNews(const News& news) {
    const auto tell = [&](const char* call, const std::optional<std::string>& text, auto publish) {
        if (text) s_attributionLog.Debug("{0} {1}", call, *text);
        const Json read = text ? engine::ReadableJson(*text) : Json();
        if (read.is_object())
            publish(AsValues(read));
        else if (text)
            s_attributionLog.Warn("News of an attribution that can't be read");
    };
    tell("onConversionDataSuccess", news.conversion, [&](const engine::ValueMap& values) {
        m_service->PublishEvent(TrackingProviderConversionEvent(ImplementationId, values));
        // A conversion is asked for once per installation, while an opening by a link, below, is
        // sent each time.
        m_service->PublishEvent(
            TrackEventRequest(ImplementationId, "appsflyer_conversion_event", AsParameters(values), true));
    });
    tell("onAppOpenAttribution", news.appOpen, [&](const engine::ValueMap& values) {
        m_service->PublishEvent(TrackingProviderAppOpenAttributionEvent(ImplementationId, values));
        m_service->PublishEvent(
            TrackEventRequest(ImplementationId, "appsflyer_appopenttribution", AsParameters(values), false));
    });
}

// --- What it tells ---

void AppsFlyerAdapter::TrackEvent(const std::string& name, const AnalyticsParameters& parameters) {
    if (!m_milestones.Contains(name)) return;
    std::map<std::string, std::string> values;
    // The platform takes plain strings, so a parameter without a value is sent as "".
    for (const auto& [key, value] : parameters) values[key] = value.value_or("");
    platform::InstallAttribution::SendEvent(name, values);
}

// The amount counts hundredths of the currency: 1205 becomes "12.05", where :02 keeps the zero.
// USD stands in both when the currency code is missing and when it is there without a value.
void AppsFlyerAdapter::TrackRevenue(int amount, const AnalyticsParameters& parameters) {
    const std::string currency = parameters.GetOr("isoCurrencyCode", "USD").value_or("USD");
    platform::InstallAttribution::SendEvent(
        "af_purchase", {{"af_currency", currency},
                        {"af_revenue", fmt::format("{}.{:02}", amount / 100, amount % 100)},
                        {"af_quantity", "1"}});
}

} // namespace game
