#pragma once

#include "analytics/IAnalyticsService.h"
#include "engine/object/Task.h"
#include "features/social/moderation/IKestrinService.h"
#include "framework/services/AbstractService.h"
#include "framework/services/IUserService.h"
#include "net/rest/RestAdapter.h"
#include "persistence/keyvalue/IPersistencyService.h"

#include <vector>

namespace game {

// Remembers what was reported when, and what the moderators said last. What they must hear is sent until they
// have.
class KestrinService : public AbstractService, public IKestrinService {
public:
    void Awake() override;
    void Start() override;

    void Report(const PlayerReport& report, Action succeeded,
                std::function<void(int errorCode)> failed) override;
    bool CanReport(ReportType type, const std::string& id) const override;
    void GetUserState(StateCallback callback) override;
    void GetGroupState(const std::string& groupId, StateCallback callback) override;
    void SetUserInformed() override { SetInformed(m_user); }
    void SetGroupInformed(const std::string& groupId) override;

private:
    // The player, or his den.
    struct Watched {
        const char *name, *stateKey, *seenKey; // as the server and the key-value store call it
        std::string groupId;
        StateData state;
        std::vector<std::string> seenIncidents; // of which the server must still hear
        bool isAsking = false;                  // or waits to ask again
        double askedAt = -1;                    // real seconds
    };

    engine::Task<> Send(PlayerReport report, Action succeeded, std::function<void(int)> failed);
    void Tell(Watched& who, const StateCallback& callback);
    engine::Task<> Fetch(Watched& who, StateCallback callback);
    void SetInformed(Watched& who);
    engine::Task<> TellSeen(Watched& who, std::string incident);
    template <class Response>
    engine::Task<std::optional<Response>> Ask(std::string path, engine::Json fields);
    void Keep(const Watched& who);
    void Read(Watched& who);

    ServiceDependency<IPersistencyService> m_persistency{this};
    ServiceDependency<IUserService> m_userService{this};
    ServiceDependency<IAnalyticsService> m_analytics{this};
    std::optional<RestAdapter> m_rest;
    Watched m_user{"user", "user_state_data", "incident_tags_to_inform"};
    Watched m_group{"group", "", "group_incident_tags_to_inform"};
};

} // namespace game
