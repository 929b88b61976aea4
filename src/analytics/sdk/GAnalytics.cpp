/*
 * Turns what the game reports into JSON records and gives them to a buffer, which calls back into
 * Post to send them. The public calls build details and a payload, Send adds time, user and
 * session, and Post answers whether a record is done with. The session's number and times are kept
 * in the key-value store, so a new start can go on with the last session. Records are made only
 * while there is a buffer, which needs an endpoint, and while tracking is allowed.
 */
#include "analytics/sdk/GAnalytics.h"

#include "analytics/Track.h"
#include "engine/base/Clock.h"
#include "engine/base/IsRecent.h"
#include "engine/store/Files.h"
#include "framework/logging/Logger.h"
#include "net/HttpAdapter.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "platform/device/Device.h"

namespace game {

using engine::Json;

// These names are what earlier starts stored under. With another name here, a player's install
// would be sent again and his sessions would be counted from the beginning.
static constexpr char k_installSent[] = "vell_analytics_installSent";
static constexpr char k_sessionIndex[] = "vell_analytics_lastSessionIndex";
static constexpr char k_sessionStart[] = "vell_analytics_lastSessionStartTime";
static constexpr char k_sessionEnd[] = "vell_analytics_lastSessionEndTime";
static constexpr char k_platform[] = "android"; // as this build counts

static Logger& s_sdkLog = Logger::Factory::Create<GAnalytics>();

GAnalytics::GAnalytics(GAConfig config, IPersistencyService& store)
    : m_config(std::move(config)), m_store(store) {
    // The callback holds this, so the object must stay where it was made. The buffer has to be
    // there before the first record, because IsRecording is false without it.
    if (!m_config.Endpoint.empty())
        m_buffer.emplace(engine::Files::DataFolder() / "vell_analytics_buffer",
                         [this](const std::string& record, EventBuffer::Answer answer) {
                             Post(record, std::move(answer));
                         });
    // Comes before the records below, since Send writes the session's number and age into them.
    // This first call sends no login itself, so the one at the end isn't doubled.
    BeginSession();
    // The flag is set only where the record could be made: a start that may not record leaves it
    // unset, and a later one that may sends the install.
    if (IsRecording() && !m_store.GetBool(k_installSent)) {
        Send("i", {{"idfa_gaid", m_config.IDFA},
                   {"idfv", m_config.IDFV},
                   {"device", platform::Device::Model()},
                   {"os", platform::Device::OperatingSystem()},
                   {"app_version", m_config.ApplicationVersion},
                   {"tz", engine::Clock::LocalOffset().ToText()}});
        m_store.SetBool(k_installSent, true, true);
    }
    TrackLogin();
}

void GAnalytics::TrackLogin() {
    // This record has no payload, so it gets neither the configured additions nor the online mark.
    // The post_login event after it has both.
    Send("l", {{"app_version", m_config.ApplicationVersion}, {"sdk_version", GAConfig::SDKVersion}});
    Send("c", EventDetails("post_login"),
         Payload({{"idfa", m_config.IDFA},
                  {"idfv", m_config.IDFV},
                  {"platform", k_platform},
                  {"app_version", m_config.ApplicationVersion},
                  {"sdk_version", GAConfig::SDKVersion},
                  {"v", "1"}}),
         {{"idfa_authorized", "False"}});
}

// --- Sessions ---

void GAnalytics::BeginSession() {
    constexpr std::int64_t k_isNewSessionAfterSecs = 300;
    if (std::exchange(m_isInSession, true)) return;
    const std::int64_t now = engine::Clock::UnixSeconds(), before = m_sessionIndex;
    m_sessionStart = m_store.GetLong(k_sessionStart);
    m_sessionIndex = m_store.GetLong(k_sessionIndex);
    // Say session 7 ended at 1000. Back at 1100, it keeps its number and its start. Back at 2000,
    // session 8 begins, with 2000 as its start.
    const bool goesOn =
        m_sessionStart > 0 && engine::IsRecent(m_store.GetLong(k_sessionEnd), k_isNewSessionAfterSecs, now);
    if (!goesOn) {
        m_sessionStart = now;
        m_store.SetLong(k_sessionStart, m_sessionStart);
        m_store.SetLong(k_sessionIndex, ++m_sessionIndex, true);
    }
    // The number in memory is 0 until the first call, and there the constructor sends the login.
    // Later a changed number means that the player was away too long, which counts as a new login.
    if (before != 0 && before != m_sessionIndex) TrackLogin();
    OnSessionCreated();
}

void GAnalytics::EndSession() {
    if (!m_isInSession) return;
    // Listeners hear this while the session still counts as running, and OnSessionEnded once it
    // doesn't. The time stored between them is what BeginSession measures the absence from.
    OnSessionEnding();
    m_store.SetLong(k_sessionEnd, engine::Clock::UnixSeconds());
    m_isInSession = false;
    OnSessionEnded();
}

// --- Records ---

bool GAnalytics::IsRecording() const {
    return m_buffer && Track::IsAllowed();
}

void GAnalytics::TrackEvent(const std::string& name, const AnalyticsParameters& parameters) {
    Send("c", EventDetails(name), Payload(parameters));
}
Json GAnalytics::EventDetails(const std::string& name) const {
    return {{"ev", name}, {"app_version", m_config.ApplicationVersion}};
}

void GAnalytics::TrackRevenue(int amount, const AnalyticsParameters& parameters) {
    Send("r", {{"amount", std::to_string(amount)}, {"app_version", m_config.ApplicationVersion}},
         Payload(parameters));
}

void GAnalytics::TrackAttribution(const std::string& attributionId) {
    TrackEvent("id_mapping", {{m_attributionIdField, attributionId},
                              {"idfa", m_config.IDFA},
                              {"idfv", m_config.IDFV},
                              {"platform", k_platform},
                              {"attr_platform", ""}});
}

void GAnalytics::SetAttributionIdField(const std::string& name) {
    m_attributionIdField = name;
}

Json GAnalytics::Payload(const AnalyticsParameters& parameters) const {
    Json payload = Json::object();
    // A parameter without a value is sent as null. Its key still counts as taken, so no addition
    // fills it.
    for (const auto& [key, value] : parameters) payload[key] = value ? Json(*value) : Json();
    for (const auto& [key, text] : m_config.PayloadAdditions)
        if (!payload.contains(key))
            payload[key] = text();
        else
            s_sdkLog.Warn(
                "Key collusion on key: {0}. Ignoring payload addition, continue with parameter provided.",
                key);
    return payload;
}

void GAnalytics::Send(const char* type, Json details, Json payload, const Json& lastFields) {
    if (!IsRecording()) return;
    const std::int64_t now = engine::Clock::UnixSeconds();
    if (!payload.is_null()) {
        // MarkedAsOffline searches the finished text for these two fields side by side, in this
        // order. That is why lastFields are added after them and not between.
        payload["o"] = m_buffer->IsOnline() ? "1" : "0";
        payload["t"] = std::to_string(now);
        payload.update(lastFields);
    }
    const Json session{{"i", std::to_string(m_sessionIndex)}, {"st", std::to_string(now - m_sessionStart)}};
    const Json record{
        {"t", now},     {"u", m_config.UserUniqueId}, {"a", m_config.ApplicationId}, {"e", type},
        {"s", session}, {"d", std::move(details)},    {"p", std::move(payload)}};
    m_buffer->Send(engine::JsonText(record));
}

// --- The way out ---

// The last record didn't arrive, so this one is late, or was written while there was no network.
static std::string MarkedAsOffline(std::string record) {
    constexpr std::string_view online = R"("o":"1","t":")";
    // The text "o":"1","t":"1700 becomes "o":"0","t":"1700, with the length unchanged. A record
    // written offline has no such text and stays as it is.
    const std::size_t place = record.rfind(online);
    if (place != std::string::npos) record[place + online.find('1')] = '0';
    return record;
}

// A record that the service can't take won't get better, and all others wait behind it.
static bool IsRefusedForGood(const ResponseData& response) {
    constexpr int k_badRequest = 400, k_tooLarge = 413;
    return response.StatusCode == k_badRequest || response.StatusCode == k_tooLarge;
}

void GAnalytics::Post(const std::string& record, EventBuffer::Answer answer) const {
    constexpr float k_timeout = 30;
    // Found by its text, so "ev" must stay the first field of EventDetails, and the name must
    // match the one in TrackAttribution.
    const bool isAttribution = record.find(R"("d":{"ev":"id_mapping")") != std::string::npos;
    const std::string url = m_config.Endpoint + (isAttribution ? "/id-mapping" : "/");
    HttpAdapter(k_timeout)
        .Post(url, m_buffer->IsOnline() ? record : MarkedAsOffline(record))
        .Then([answer](const ResponseData& response) {
            // A status without an error isn't enough: a page from some network's login portal,
            // say, lacks the body "ok" and leaves the record waiting.
            const bool accepted = response.ErrorType == HttpError::None && response.Body == "ok";
            if (IsRefusedForGood(response))
                s_sdkLog.Error("An event was refused and is left out. Code: {0}", response.StatusCode);
            else if (!accepted)
                s_sdkLog.Warn("There was an error sending event, event will be buffered in local storage. "
                              "Details: {0} Code: {1}",
                              response.ErrorMessage, response.StatusCode);
            answer(accepted || IsRefusedForGood(response));
        });
}

void GAnalytics::DropPendingEvents() {
    if (m_buffer) m_buffer->DeleteAll();
}

void GAnalytics::DestroyAnalyticsData() {
    s_sdkLog.Warn("Analytics data will be destroyed");
    // Ending the session writes its end to the store, so it has to come before the keys are
    // removed. Without a buffer, Send drops whatever is told from here on.
    EndSession();
    if (m_buffer) m_buffer->DeleteAll();
    m_buffer.reset();
    for (const char* key : {k_installSent, k_sessionIndex, k_sessionStart, k_sessionEnd}) m_store.Remove(key);
}

} // namespace game
