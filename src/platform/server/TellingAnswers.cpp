// What players do, as the game tells it: kept for those who make the game, and for tests that read it back.
#include "engine/crypto/Digest.h"
#include "engine/crypto/Encoding.h"
#include "platform/server/Accounts.h"
#include "platform/server/RateLimit.h"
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

// Many times what a day of playing tells.
static void AdmitBytes(const ServerCall& call) {
    constexpr double k_mostOfDevice = 16 << 20, k_mostOfAddress = 64 << 20;
    static auto& s_ofDevice = *new RateLimit(RateLimit::PerDay(k_mostOfDevice));
    static auto& s_ofAddress = *new RateLimit(RateLimit::PerDay(k_mostOfAddress));
    const auto bytes = double(call.http.body.size());
    const bool isAdmitted = s_ofDevice.Admits(std::to_string(call.device), bytes) &&
                            (call.IsFromThisMachine() || s_ofAddress.Admits(call.http.caller, bytes));
    if (!isAdmitted) throw ServerRefusal{429};
    if (!call.HasRoom()) throw ServerRefusal{503};
}

static ServerReply KeepEvent(ServerCall& call) {
    constexpr std::int64_t k_keptSeconds = 30 * 86400;
    if (call.Text("e").empty()) return HttpReply{.status = 400};
    AdmitBytes(call);
    call.data.Write(
        "INSERT INTO told_events (device, hash, record, at) VALUES (?, ?, ?, ?) ON CONFLICT DO NOTHING",
        call.device, ToHex(Fingerprint(call.body)), JsonText(call.body), call.now);
    call.data.Write("DELETE FROM told_events WHERE at < ?", call.now - k_keptSeconds);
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
