/*
 * Keeps the notifications that wait for players. Other code adds them or takes requests back; the
 * game lists them in pages, going on from the number of the last one it got, and deletes them by
 * id. Room is kept bounded in two ways: a full share of gifts or requests refuses the new one,
 * while other news push out older ones. Listing also drops what is over 30 days old.
 */
#include "platform/server/Inbox.h"

#include "engine/crypto/RandomBytes.h"
#include "platform/server/Accounts.h"
#include "platform/server/SocialRequest.h"

using namespace engine;

namespace platform {

static const ServerTables s_inboxTables("inbox", {R"(
CREATE TABLE notifications (
    number  INTEGER PRIMARY KEY AUTOINCREMENT, -- a listing goes on behind the last one
    id      TEXT    NOT NULL UNIQUE,
    player  INTEGER NOT NULL REFERENCES players (id) ON DELETE CASCADE,
    code    INTEGER NOT NULL,
    content TEXT    NOT NULL, -- JSON
    sender  INTEGER REFERENCES players (id) ON DELETE CASCADE,
    created INTEGER NOT NULL
) STRICT)",
                                                  "CREATE INDEX inbox ON notifications (player, number)"});

bool Inbox::Add(ServerCall& call, std::int64_t player, Code code, const Json& content, std::int64_t sender) {
    // The shares add up to one page: 40 gifts, 40 requests and 20 others make 100.
    constexpr std::int64_t k_mostOfAKind = 40, k_mostOthers = 20; // a first listing shows 100
    // Gifts and requests are counted apart, so many of one don't keep the other out. For the rest,
    // `code = Accepted` sorts as 1 and thus last, so accepted requests are deleted first, then the
    // oldest. Skipping 19 rows leaves room for the new one as the twentieth.
    if (code == Gift || code == Request) {
        if (call.data.Number("SELECT count(*) FROM notifications WHERE player = ? AND code = ?", player,
                             std::int64_t(code)) >= k_mostOfAKind)
            return false;
    } else // what pays goes last
        call.data.Write(
            "DELETE FROM notifications WHERE number IN (SELECT number FROM notifications "
            "WHERE player = ? AND code NOT IN (?, ?) ORDER BY code = ?, number DESC LIMIT -1 OFFSET ?)",
            player, std::int64_t(Gift), std::int64_t(Request), std::int64_t(Accepted), k_mostOthers - 1);
    // A sender of 0 means nobody and becomes NULL, which the reference to players admits.
    call.data.Write("INSERT INTO notifications (id, player, code, content, sender, created) "
                    "VALUES (?, ?, ?, ?, NULLIF(?, 0), ?)",
                    NewGuid(), player, std::int64_t(code), JsonText(content), sender, call.now);
    return true;
}

void Inbox::TakeBackRequest(ServerCall& call, std::int64_t from, std::int64_t to) {
    // The inbox belongs to the one who was asked, so `to` is the player and `from` the sender.
    // Without such a request nothing happens.
    call.data.Write("DELETE FROM notifications WHERE player = ? AND sender = ? AND code = ?", to, from,
                    std::int64_t(Request));
}

static ServerReply ListInbox(ServerCall& call) {
    constexpr std::int64_t k_secondsToKeep = 30 * 24 * 3600, k_most = 100;
    call.data.Write("DELETE FROM notifications WHERE player = ? AND created < ?", call.player,
                    call.now - k_secondsToKeep);
    // Moves along with the rows below. When there is nothing new it goes back as it came, so the
    // game can ask again with it.
    std::string cursor = call.Text("cursor");
    Json notifications = Json::array();
    // The LEFT JOIN keeps news without a sender. A limit of 0 becomes 1, and 500 becomes 100.
    for (const auto& row : call.data.Read(
             "SELECT number, notifications.id, code, content, social_id FROM notifications "
             "LEFT JOIN players ON players.id = sender WHERE player = ? AND number > CAST(? AS INTEGER) "
             "ORDER BY number LIMIT ?",
             call.player, cursor, std::clamp<std::int64_t>(call.Number("limit", k_most), 1, k_most))) {
        cursor = std::to_string(row[0].As<std::int64_t>());
        notifications.push_back({{"id", row[1].As<std::string>()},
                                 {"code", row[2].As<std::int64_t>()},
                                 {"content", row[3].As<std::string>()},
                                 {"sender_id", row[4].AsOr<std::string>("")}});
    }
    return Json{{"notifications", notifications}, {"cursor", cursor}};
}
static const SocialRequest s_listInbox("notifications", ListInbox);

static ServerReply EmptyInbox(ServerCall& call) {
    // The player is part of the condition, so an id from somebody else's inbox deletes nothing.
    for (const std::string& id : TextsIn(call.body.value("ids", Json())))
        call.data.Write("DELETE FROM notifications WHERE player = ? AND id = ?", call.player, id);
    return Json::object();
}
static const SocialRequest s_emptyInbox("delete_notifications", EmptyInbox, {.changes = true});

} // namespace platform
