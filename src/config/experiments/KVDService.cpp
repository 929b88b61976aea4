#include "config/experiments/KVDService.h"

#include "engine/json/JsonMapping.h"
#include "platform/server/LocalServer.h"

using namespace engine;

namespace game {

constexpr char k_kvdKey[] = "ovrin_kvd";

Promise<std::string> KVDService::GetKVD() {
    const std::string known = m_persistency->GetString(k_kvdKey);
    if (!known.empty()) return Promise<std::string>::Resolved(known);
    if (m_request && !m_request->IsSettled()) return *m_request;
    constexpr int k_networkOfUserIds = 50;
    const std::string userId = m_user->GetUserId();
    const Json body{{"fromNetwork", k_networkOfUserIds}, {"uids", {userId}}};
    m_request = m_http
                    .Post(platform::LocalServer::AddressOf("OVRIN", "") + "/kvds/map", JsonText(body),
                          {{"Content-Type", "application/json"}})
                    .Then([this, isAlive = m_isAlive, userId](const ResponseData& response) {
                        return *isAlive ? Read(response, userId) : "";
                    });
    return *m_request;
}

std::string KVDService::Read(const ResponseData& response, const std::string& userId) {
    constexpr char k_networkOfPlayerIds[] = "18";
    if (response.ErrorType != HttpError::None) {
        Log().Warn("Request error: {0} Payload : {1}", response.ErrorType, response.Body);
        return "";
    }
    std::string id;
    try {
        using IdsByNetwork = OrderedMap<std::string, std::string>;
        const auto players = FromJson<OrderedMap<std::string, IdsByNetwork>>(ParseJson(response.Body));
        id = players.GetOr(userId, {}).GetOr(k_networkOfPlayerIds, "");
    } catch (const JsonError& error) {
        Log().Warn("No player id: {0}", error.what());
    }
    if (id.empty()) return "";
    m_persistency->SetString(k_kvdKey, id, true);
    m_analytics->TrackEvent("link_id", {{"type", "ovrin_kvd"}, {"linked_id", id}});
    return id;
}

} // namespace game
