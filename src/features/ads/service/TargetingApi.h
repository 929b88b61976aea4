#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/json/Json.h"

#include <string>
#include <vector>

namespace game {

// What the ad engine hears of the player, to choose ads for him. Of children, and of players who didn't
// agree, it hears nothing: it is told again whenever they change their mind.
class TargetingApi {
public:
    const engine::Json& Context(); // the SDK's object, made when it is first wanted
    void Update();                 // the player has answered

    void SetPlayerId(const std::string& id) { Set("setPlayerId", {id}); }
    void SetUserAuthInfo(const std::string& networkId, const std::string& playerId,
                         const std::string& token) {
        Set("setUserAuthInfo", {networkId, playerId, token});
    }
    void SetAppNetworkUserId(const std::string& id) { Set("setAppNetworkUserId", {id}); }
    void SetFacebookInfo(const std::string& id, const std::string& token);
    void SetPqlInfo(const std::string& id, const std::string& token);
    void SetOvLiveInfo(const std::string& id, const std::string& token);

    void AddCustomTargetingParameter(const std::string& key, const std::string& value);
    void RemoveCustomTargetingParameter(const std::string& key);
    void RemoveAllCustomTargetingParameters();

private:
    using Texts = std::vector<std::string>;

    void Set(const std::string& method, const Texts& texts);
    void Tell(const std::string& method, const Texts& texts) const;
    void TellParameter(const std::string& key, const std::string& value) const;

    engine::Json m_context;
    engine::OrderedMap<std::string, Texts> m_facts; // by the SDK's method that takes them
    engine::OrderedMap<std::string, std::string> m_parameters;
};

} // namespace game
