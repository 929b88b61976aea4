// Messages to players: content/server/push.json. Each device gets each once.
#include "platform/server/Accounts.h"
#include "platform/server/ServedFiles.h"
#include "platform/server/SignedToken.h"

using namespace engine;

namespace platform {

static const ServerTables s_pushTables("push", {R"(
CREATE TABLE pushed_messages (
    device  INTEGER NOT NULL REFERENCES devices (id) ON DELETE CASCADE,
    message TEXT    NOT NULL, -- its name in the file
    PRIMARY KEY (device, message)
) STRICT, WITHOUT ROWID)"});

static ServerReply KnowDevice(ServerCall& call) {
    return Json{{"token", Accounts::IdOf(call.data, call.player, "push_token")},
                {"user_id", Accounts::IdOf(call.data, call.player, "push")}};
}
static const ServerRequest s_knowDevice("POST", "/push/device", KnowDevice);

static ServerReply NoteExternalId(ServerCall& call) {
    if (const std::string id = call.Text("id"); !id.empty())
        Accounts::NoteId(call.data, call.player, "push_external", id);
    return Json::object();
}
static const ServerRequest s_noteExternalId("POST", "/push/external", NoteExternalId);

static ServerReply TellNextMessage(ServerCall& call) {
    const Json messages = ServedFiles::Read("push");
    for (const auto& [id, message] : messages.items()) {
        if (!call.data.Write("INSERT INTO pushed_messages VALUES (?, ?) ON CONFLICT DO NOTHING", call.device,
                             id))
            continue;
        Json told{{"notificationID", id}};
        told.update(message);
        return told;
    }
    return HttpReply{.status = 204};
}
static const ServerRequest s_tellNextMessage("GET", "/push/next", TellNextMessage);

static ServerReply KeepContact(ServerCall& call) {
    return {IsSignedRightly(call.http.headers.GetOr("authorization", "")) ? 200 : 403, Json::object()};
}
static const ServerRequest s_keepContact("PUT", "/messaging/v1/app/", KeepContact);

} // namespace platform
