#pragma once

#include "analytics/IAnalyticsService.h"
#include "analytics/sdk/EventBuffer.h"
#include "engine/json/Json.h"

#include <cstdint>

namespace game {

class IPersistencyService;

struct GAConfig {
    std::string IDFA = "00000000-0000-0000-0000-000000000000"; // the advertising id: this machine has none
    std::string IDFV, UserUniqueId, ApplicationId, ApplicationVersion;
    std::string Endpoint; // without a slash at its end; empty: there is no such service
    engine::OrderedMap<std::string, std::function<std::string()>> PayloadAdditions; // to every record
    static constexpr char SDKVersion[] = "4.3.0";
};

// The service that gathers what players do. It counts sessions over starts of the program, tells of installs
// and logins by itself, and turns what it is told into records that arrive once each, also after days
// offline.
class GAnalytics {
public:
    GAnalytics(GAConfig config, IPersistencyService& store);

    engine::Event<> OnSessionEnding, OnSessionEnded, OnSessionCreated;

    bool IsRecording() const; // else nobody will ever hear of what it is told
    void TrackEvent(const std::string& name, const AnalyticsParameters& parameters);
    void TrackRevenue(int amount, const AnalyticsParameters& parameters); // in hundredths
    void TrackAttribution(const std::string& attributionId);
    void SetAttributionIdField(const std::string& name); // of the provider of that id

    // While the program is paused, and after it. Who comes back within five minutes goes on with his session.
    void BeginSession();
    void EndSession();

    GAConfig& Config() { return m_config; }
    bool HasPendingEvents() const { return m_buffer && m_buffer->HasPendingEvents(); }
    void DropPendingEvents();
    void DestroyAnalyticsData(); // and tells nothing more

private:
    void TrackLogin();
    engine::Json EventDetails(const std::string& name) const;
    engine::Json Payload(const AnalyticsParameters& parameters) const;
    void Send(const char* type, engine::Json details, engine::Json payload = nullptr,
              const engine::Json& lastFields = engine::Json::object());
    void Post(const std::string& record, EventBuffer::Answer answer) const;

    GAConfig m_config;
    IPersistencyService& m_store;
    std::optional<EventBuffer> m_buffer;
    std::int64_t m_sessionIndex = 0, m_sessionStart = 0;
    bool m_isInSession = false;
    std::string m_attributionIdField = "adid";
};

} // namespace game
