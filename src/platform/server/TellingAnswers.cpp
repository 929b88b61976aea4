// What players do, as the game tells it: kept for those who make the game, and for tests that read it back.
#include "engine/crypto/Digest.h"
#include "engine/crypto/Encoding.h"
#include "platform/server/Accounts.h"
#include "platform/server/ServerRequest.h"

using namespace engine;

namespace platform {

static const ServerTables s_toldTables("telling", {
                                                      R"(
CREATE TABLE told_events ( -- analytics records as they came, in their order; for 30 days
    id     INTEGER PRIMARY KEY,
    device INTEGER NOT NULL REFERENCES devices (id) ON DELETE CASCADE,
    hash   TEXT    NOT NULL, -- of the record: after a lost answer it comes again, and counts once
    record TEXT    NOT NULL,
    at     INTEGER NOT NULL,
    UNIQUE (device, hash)
) STRICT)",
                                                      "CREATE INDEX told_by_age ON told_events (at)"});

// A record that comes again may say that it was late. Nothing else of it changes.
static std::string Fingerprint(Json record) {
    if (const auto payload = record.find("p"); payload != record.end() && payload->is_object())
        payload->erase("o");
    return Sha256(JsonText(record));
}

static ServerReply KeepEvent(ServerCall& call) {
    constexpr std::int64_t kKeptSeconds = 30 * 86400;
    if (!call.body.is_object() || call.body.value("e", "").empty()) return HttpReply{.status = 400};
    call.data.Write("INSERT OR IGNORE INTO told_events (device, hash, record, at) VALUES (?, ?, ?, ?)",
                    call.device, ToHex(Fingerprint(call.body)), JsonText(call.body), call.now);
    call.data.Write("DELETE FROM told_events WHERE at < ?", call.now - kKeptSeconds);
    return HttpReply{.body = "ok", .contentType = "text/plain"};
}
static const ServerRequest s_keepEvent("POST", "/analytics/", KeepEvent, {.isUnlimited = true});

// --- Where players come from: nobody advertises for this one ---

static ServerReply StartAttribution(ServerCall& call) {
    return Json{{"id", Accounts::IdOf(call.data, call.player, "attribution")},
                {"conversion", R"({"af_status":"Organic"})"},
                {"open", nullptr}};
}
static const ServerRequest s_startAttribution("POST", "/attribution/start", StartAttribution);
static const ServerRequest s_attributionEvent("POST", "/attribution/event",
                                              [](ServerCall&) { return ServerReply(Json::object()); });

} // namespace platform
