// Who gets which variant of which experiment, and the id by which the assignment service knows a player.
#include "engine/json/PlainText.h"
#include "platform/server/Accounts.h"
#include "platform/server/Dens.h"
#include "platform/server/ServedFiles.h"
#include "platform/server/SignedToken.h"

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
    Json attributes = Accounts::NoteAttributes(call.data, call.player, call.body.value("attributes", Json()));
    attributes["request.custom.den.id"] = Dens::Of(call, call.player).den;

    std::vector<std::string> named;
    if (const Json asked = call.body.value("assignments", Json()); asked.is_array())
        for (const Json& one : asked) named.push_back(TextMember(one, "experiment"));
    const bool wantsAll = call.body.value("includeGamewideExperiments", Json()) == true;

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
