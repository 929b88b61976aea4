// Codes that anybody may type in, and gifts that wait for a player: content/server/codes.json and gifts.json.
#include "engine/base/Text.h"
#include "platform/server/Accounts.h"
#include "platform/server/Envelope.h"
#include "platform/server/ServedFiles.h"

using namespace engine;

namespace platform {

// --- Codes ---

// Each is good once for every player. Nobody tells the server that the goods arrived, so whoever asks again
// is answered again: the game knows which codes it has had.
static ServerReply RedeemCode(ServerCall& call) {
    const Json codes = ServedFiles::Read("codes");
    const std::string typed = ToUpper(call.Text("value"));
    const auto found = codes.find(typed);
    if (found == codes.end()) return Envelope::Refuse(Envelope::Unknown, "There is no such code");
    Json code = *found;
    code.update({{"value", typed}, {"appId", call.Text("appId")}, {"platform", call.Text("platform")}});
    return Envelope::Answer(
        call, {{"code", code}},
        {"responseTimestamp", "code/amount", "code/appId", "code/platform", "code/product", "code/value"});
}
static const ServerRequest s_redeemCode("POST", "/crm/v1/redeem/code", RedeemCode, {.perHour = 10});

// --- Gifts ---

static const ServerTables s_giftTables("gifts", {R"(
CREATE TABLE redeemed_gifts (
    player INTEGER NOT NULL REFERENCES players (id) ON DELETE CASCADE,
    gift   TEXT    NOT NULL, -- its name in the file
    PRIMARY KEY (player, gift)
) STRICT, WITHOUT ROWID)"});

// Those that the player hasn't had. All wait until the game says that it has given and saved them.
static ServerReply TellGifts(ServerCall& call) {
    constexpr int k_gameConfirms = 1;
    const Json gifts = ServedFiles::Read("gifts");
    Json waiting = Json::array();
    for (const auto& [id, gift] : gifts.items()) {
        if (!call.data.Read("SELECT 1 FROM redeemed_gifts WHERE player = ? AND gift = ?", call.player, id)
                 .empty())
            continue;
        Json told{{"id", id}, {"amount", 1}, {"status", "WAITING"}, {"redeemNotifType", k_gameConfirms}};
        told.update(gift);
        waiting.push_back(told);
    }
    const int count = int(waiting.size());
    return Envelope::AnswerSigned(call, {{"gifts", waiting}},
                                  {std::to_string(call.now), std::to_string(count)});
}
static const ServerRequest s_tellGifts("POST", "/crm/v1/redeem/gift", TellGifts);

static ServerReply ConfirmGifts(ServerCall& call) {
    const Json gifts = ServedFiles::Read("gifts");
    const Json ids = call.body.is_object() ? call.body.value("ids", Json::array()) : Json::array();
    for (const Json& id : ids)
        if (id.is_string() && gifts.contains(id.get<std::string>()))
            call.data.Write("INSERT INTO redeemed_gifts VALUES (?, ?) ON CONFLICT DO NOTHING", call.player,
                            id.get<std::string>());
    return Envelope::Answer(call, Json::object());
}
static const ServerRequest s_confirmGifts("POST", "/crm/v1/redeem/gift/status", ConfirmGifts);

// --- What is known of the player ---

static ServerReply TellAttributes(ServerCall& call) {
    constexpr std::string_view k_start = "request.custom.";
    const Json all = Accounts::NoteAttributes(call.data, call.player, Json());
    Json known = Json::object();
    for (const auto& [name, value] : all.items())
        if (name.starts_with(k_start)) known[name.substr(k_start.size())] = value;
    const std::string count = std::to_string(known.size());
    return Envelope::AnswerSigned(call, {{"data", known}}, {std::to_string(call.now), count});
}
static const ServerRequest s_tellAttributes("POST", "/crm/v1/user-attributes", TellAttributes);

// To which groups he belongs: content/server/segments.json.
static ServerReply TellSegments(ServerCall& call) {
    const Json known = Accounts::NoteAttributes(call.data, call.player, Json());
    Json segments = Json::array();
    const Json all = ServedFiles::Read("segments");
    for (const auto& [name, when] : all.items())
        if (ServedFiles::IsFor(when, known)) segments.push_back(name);
    const std::string count = std::to_string(segments.size());
    return Envelope::AnswerSigned(call, {{"userSegments", segments}}, {std::to_string(call.now), count});
}
static const ServerRequest s_tellSegments("POST", "/crm/v1/user-segmentation/segments", TellSegments);

} // namespace platform
