// Messages to players: content/server/push.json. Each device gets each once.
#include "platform/server/Accounts.h"
#include "platform/server/ServedFiles.h"
#include "platform/server/SignedToken.h"

using namespace engine;

namespace platform {

// Both tables belong to devices, not players, so two devices of one player get their messages and
// keep their tags separately. The key of device and message is what makes each message come once.
static const ServerTables s_pushTables("push", {R"(
CREATE TABLE pushed_messages (
    device  INTEGER NOT NULL REFERENCES devices (id) ON DELETE CASCADE,
    message TEXT    NOT NULL, -- its name in the file
    PRIMARY KEY (device, message)
) STRICT, WITHOUT ROWID)",
                                                R"(
CREATE TABLE push_tags (
    device INTEGER NOT NULL REFERENCES devices (id) ON DELETE CASCADE,
    name   TEXT    NOT NULL,
    value  TEXT    NOT NULL,
    PRIMARY KEY (device, name)
) STRICT, WITHOUT ROWID)"});

static ServerReply KnowDevice(ServerCall& call) {
    // Both are looked up by player, not by device.
    return Json{{"token", Accounts::IdOf(call.data, call.player, "push_token")},
                {"user_id", Accounts::IdOf(call.data, call.player, "push")}};
}
static const ServerRequest s_knowDevice("POST", "/push/device", KnowDevice);

static ServerReply NoteExternalId(ServerCall& call) {
    const std::string id = call.Text("id");
    // An empty id takes the link away instead of storing an empty one.
    if (id.empty())
        call.data.Write("DELETE FROM ids WHERE player = ? AND kind = 'push_external'", call.player);
    else
        Accounts::NoteId(call.data, call.player, "push_external", id);
    return Json::object();
}
static const ServerRequest s_noteExternalId("POST", "/push/external", NoteExternalId);

static ServerReply ChangeTags(ServerCall& call) {
    constexpr std::size_t k_longest = 200;
    constexpr std::int64_t k_most = 100;
    // Reading members by name throws on anything but an object, so this comes first.
    if (!call.body.is_object()) throw ServerRefusal{400};
    const Json set = call.body.value("set", Json::object()), gone = call.body.value("delete", Json::array());
    for (const auto& [name, value] : set.items()) {
        // The limit is for name and value together, in bytes: a name of 20 leaves 180 for the
        // value.
        if (!value.is_string() || name.size() + value.get<std::string>().size() > k_longest)
            throw ServerRefusal{400};
        call.data.Write(
            "INSERT INTO push_tags VALUES (?, ?, ?) ON CONFLICT DO UPDATE SET value = excluded.value",
            call.device, name, value.get<std::string>());
    }
    // Deleting comes after setting, so a name in both lists ends up gone. Entries that are no text
    // are passed over.
    for (const Json& name : gone)
        if (name.is_string())
            call.data.Write("DELETE FROM push_tags WHERE device = ? AND name = ?", call.device,
                            name.get<std::string>());
    // Counted after both steps, so a device with 100 tags may swap one for another, but a plain
    // addition makes 101 and is refused.
    if (call.data.Number("SELECT count(*) FROM push_tags WHERE device = ?", call.device) > k_most)
        throw ServerRefusal{413};
    return Json::object();
}
static const ServerRequest s_changeTags("POST", "/push/tags", ChangeTags);

static ServerReply TellTags(ServerCall& call) {
    Json tags = Json::object();
    for (const auto& row : call.data.Read("SELECT name, value FROM push_tags WHERE device = ?", call.device))
        tags[row[0].As<std::string>()] = row[1].As<std::string>();
    return tags;
}
static const ServerRequest s_tellTags("GET", "/push/tags", TellTags);

static ServerReply TellNextMessage(ServerCall& call) {
    const Json messages = ServedFiles::Read("push");
    for (const auto& [id, message] : messages.items()) {
        // The insert is test and mark in one: it changes no row if the device had this message,
        // and the next is tried. The mark is set before the answer leaves, so a lost answer isn't
        // repeated.
        if (!call.data.Write("INSERT INTO pushed_messages VALUES (?, ?) ON CONFLICT DO NOTHING", call.device,
                             id))
            continue;
        Json told{{"notificationID", id}};
        // The message's own members are laid over the id, so a notificationID in the file would
        // win.
        told.update(message);
        return told;
    }
    // Each message was given out before, or there are none.
    return HttpReply{.status = 204};
}
static const ServerRequest s_tellNextMessage("GET", "/push/next", TellNextMessage);

static ServerReply KeepContact(ServerCall& call) {
    // Nothing is stored: the answer depends on the signature in the header alone.
    return {IsSignedRightly(call.http.headers.GetOr("authorization", "")) ? 200 : 403, Json::object()};
}
static const ServerRequest s_keepContact("PUT", "/messaging/v1/app/", KeepContact);

} // namespace platform
