// Who gets which variant of which experiment, and the id by which the assignment service knows a player.
#include "engine/base/Clock.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "engine/crypto/Digest.h"
#include "engine/crypto/Encoding.h"
#include "platform/Deployment.h"
#include "platform/server/Accounts.h"
#include "platform/server/ServedFiles.h"

using namespace engine;

namespace platform {

// {"uids": ["the game's id"]} gives {"the game's id": {"18": "the player's id there"}}.
static ServerReply MapPlayerId(ServerCall& call) {
    Json ids = Json::object();
    if (!call.body.is_object() || !call.body.contains("uids")) return {400, ids};
    for (const Json& id : call.body["uids"]) {
        if (!id.is_string()) continue;
        Accounts::NoteId(call.data, call.player, "user", id.get<std::string>());
        ids[id.get<std::string>()] = {{"18", Accounts::IdOf(call.data, call.player, "kvd")}};
    }
    return ids;
}
static const ServerRequest s_mapPlayerId("POST", "/kvds/map", MapPlayerId);

// "token " + Base64("hex signature|vell|player|app|expiry"). Shows that a game signs rightly, not who it is.
static bool IsSignedRightly(const std::string& authorization) {
    constexpr std::string_view kStart = "token ";
    constexpr std::int64_t kMostSecondsAhead = 39 * 3600; // the expiry may be local time
    if (!authorization.starts_with(kStart)) return false;
    std::string token;
    try {
        token = FromBase64(std::string_view(authorization).substr(kStart.size()));
    } catch (const Error&) {
        return false;
    }
    const std::vector<std::string> parts = Split(token, '|');
    if (parts.size() != 5) return false;
    const std::string key = DeploymentSetting("OVRIN_SECRET") + "|" + DeploymentSetting("OVRIN_SEED");
    const std::int64_t left = ParseNumber<std::int64_t>(parts[4]).value_or(0) - Clock::UnixSeconds();
    return parts[0] == ToHex(HmacSha256(key, token.substr(parts[0].size() + 1))) && left > 0 &&
           left <= kMostSecondsAhead;
}

// Objects and lists travel as their text.
static Json OnTheWire(const Json& variables) {
    Json flat = Json::object();
    for (const auto& [name, value] : variables.items())
        flat[name] = value.is_structured() ? Json(JsonText(value)) : value;
    return flat;
}

static ServerReply Assign(ServerCall& call) {
    if (!IsSignedRightly(call.http.headers.GetOr("authorization", ""))) return {403, Json::object()};
    if (!call.body.is_object()) return {400, Json::object()};
    const Json attributes =
        Accounts::NoteAttributes(call.data, call.player, call.body.value("attributes", Json()));

    std::vector<std::string> named;
    if (const Json asked = call.body.value("assignments", Json()); asked.is_array())
        for (const Json& one : asked) named.push_back(one.value("experiment", ""));
    const bool wantsAll = call.body.value("includeGamewideExperiments", false);

    Json data = Json::array();
    for (const ServedFiles::Experiment& experiment : ServedFiles::ExperimentsFor(call, attributes)) {
        if (!std::erase(named, experiment.id) && (!wantsAll || experiment.onlyWhenNamed)) continue;
        data.push_back({{"experiment", experiment.id},
                        {"variant", experiment.variant},
                        {"variables", OnTheWire(experiment.variables)}});
    }
    for (const std::string& missing : named)
        data.push_back({{"experiment", missing},
                        {"error", {{"code", "PLATFORM_NOT_FOUND"}, {"message", "Nothing for this player"}}}});
    return Json{{"data", data}};
}
static const ServerRequest s_assign("POST", "/optimize/v3/assignments", Assign);

} // namespace platform
