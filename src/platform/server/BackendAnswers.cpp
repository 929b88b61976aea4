// The game's own backend: signing in, and its events.
#include "platform/server/Accounts.h"
#include "platform/server/CloudSaves.h"
#include "platform/server/ServedFiles.h"
#include "platform/server/ServerFunction.h"

using namespace engine;

namespace platform {

static ServerReply GreetGame(ServerCall&) {
    return Json::object();
}
static const ServerRequest s_backendGreeting("GET", "/backend/", GreetGame);

static ServerReply LogInToBackend(ServerCall& call) {
    const bool isNew =
        call.data.Read("SELECT 1 FROM ids WHERE player = ? AND kind = 'backend'", call.player).empty();
    return Json{{"userId", Accounts::IdOf(call.data, call.player, "backend")}, {"newPlayer", isNew}};
}
static const ServerRequest s_logInToBackend("POST", "/backend/login", LogInToBackend);

static ServerReply AnswerBackendEvent(ServerCall& call) {
    const auto answer = BackendEvent::Find(call.Text("key"));
    Json sent = call.body.is_object() ? std::move(call.body["attributes"]) : Json();
    if (!sent.is_object()) sent = Json::object();
    const BackendReply reply = answer ? answer(call, sent) : BackendReply{.error = "ERROR_UNKNOWN_EVENT"};
    if (!reply.error.empty())
        return Json{{"errors", {{"result", {{"status", "error"}, {"type", reply.error}}}}}};
    return Json{{"scriptData", {{"result", {{"status", "success"}, {"type", "OK"}, {"data", reply.data}}}}}};
}
static const ServerRequest s_backendEvent("POST", "/backend/event", AnswerBackendEvent,
                                          {.mostBytes = CloudSaves::k_mostBytes,
                                           .prepare = CloudSaves::ReadSentValue});

static BackendReply MapUser(ServerCall& call, const Json& sent) {
    Accounts::NoteId(call.data, call.player, "user", TextMember(sent, "ombreviaUserID"));
    return {};
}
static const BackendEvent s_mapUser("mapUserWithOmbrevia", MapUser);

static BackendReply TellServerTime(ServerCall& call, const Json& sent) {
    return {{{"callbackPayload", TextMember(sent, "callbackPayload")},
             {"serverUTCAsS", call.now},
             {"serverUTCAsMS", call.now * 1000}}};
}
static const BackendEvent s_serverTime("getCurrentServerUTC", TellServerTime);

static BackendReply TellAppSettings(ServerCall&, const Json&) {
    const Json settings = ServedFiles::Read("hc_settings").at("variables");
    return {{{"settings",
              {{"currentVersion", settings.value("version", "")},
               {"forceUpdate", settings.value("force_update", false)},
               {"dataMap", Json::object()}}}}};
}
static const BackendEvent s_appSettings("commonGetApplicationSettings", TellAppSettings);

static BackendReply TellClientIp(ServerCall& call, const Json&) {
    return {{{"callbackPayload", ""}, {"clientIP", call.http.caller}}};
}
static const BackendEvent s_clientIp("getClientIP", TellClientIp);

} // namespace platform
