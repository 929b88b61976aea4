#include "platform/server/Accounts.h"

#include "engine/crypto/Digest.h"
#include "engine/crypto/Encoding.h"
#include "engine/crypto/RandomBytes.h"
#include "platform/server/RateLimit.h"
#include "platform/server/SocialRequest.h"

#include <ctime>

using namespace engine;

namespace platform {

// Columns named "ends" belong to proofs and follow the real clock; other times can be moved by tests.
static const ServerTables s_accountTables("accounts",
                                          {R"(
CREATE TABLE players (
    id          INTEGER PRIMARY KEY,          -- never leaves the server
    social_id   TEXT    NOT NULL UNIQUE,      -- the only id that other players see
    created     INTEGER NOT NULL,
    seen        INTEGER NOT NULL,
    is_child    INTEGER NOT NULL DEFAULT 0,
    attributes  TEXT    NOT NULL DEFAULT '{}',
    save_device INTEGER REFERENCES devices (id) ON DELETE SET NULL -- the one that may write the cloud save
) STRICT)",
                                           R"(
CREATE TABLE devices ( -- a data folder with its secret
    id             INTEGER PRIMARY KEY,
    player         INTEGER NOT NULL REFERENCES players (id) ON DELETE CASCADE,
    secret_hash    TEXT    NOT NULL UNIQUE,
    device_id      TEXT    NOT NULL, -- the machine's own; proves nothing
    attribution_id TEXT    NOT NULL DEFAULT '',
    push_token     TEXT    NOT NULL DEFAULT '',
    push_tags      TEXT    NOT NULL DEFAULT '{}'
) STRICT)",
                                           "CREATE INDEX devices_of_player ON devices (player)",
                                           R"(
CREATE TABLE ids (
    kind   TEXT    NOT NULL CHECK (kind IN ('user', 'kvd', 'backend', 'facebook', 'apple')),
    value  TEXT    NOT NULL,
    player INTEGER NOT NULL REFERENCES players (id) ON DELETE CASCADE,
    PRIMARY KEY (kind, value)
) STRICT, WITHOUT ROWID)",
                                           "CREATE INDEX ids_of_player ON ids (player, kind)",
                                           R"(
CREATE TABLE sessions (
    token_hash TEXT    PRIMARY KEY, -- the token itself is stored nowhere
    device     INTEGER NOT NULL REFERENCES devices (id) ON DELETE CASCADE,
    ends       INTEGER NOT NULL
) STRICT, WITHOUT ROWID)",
                                           "CREATE INDEX sessions_of_device ON sessions (device, ends)",
                                           // The kinds of ids grow with the services.
                                           R"(
CREATE TABLE all_ids (
    kind   TEXT    NOT NULL,
    value  TEXT    NOT NULL,
    player INTEGER NOT NULL REFERENCES players (id) ON DELETE CASCADE,
    PRIMARY KEY (kind, value)
) STRICT, WITHOUT ROWID)",
                                           "INSERT INTO all_ids SELECT * FROM ids", "DROP TABLE ids",
                                           "ALTER TABLE all_ids RENAME TO ids",
                                           "CREATE INDEX ids_of_player ON ids (player, kind)"});

static std::string HashOf(const std::string& secret) {
    return ToHex(Sha256(secret));
}
static std::int64_t RealNow() {
    return std::time(nullptr);
}

// Anybody may come, so he who asks for many players would fill the disk.
static void AdmitNewPlayer(const ServerCall& call) {
    static RateLimit& s_newPlayers = *new RateLimit(RateLimit::PerHour(20));
    if (!call.IsFromThisMachine() && !s_newPlayers.Admits(call.http.caller)) throw ServerRefusal{429};
    if (!call.HasRoom()) throw ServerRefusal{503};
}

static std::int64_t MakeDevice(ServerCall& call, const std::string& secret) {
    constexpr std::size_t k_longestName = 200;
    AdmitNewPlayer(call);
    call.data.Write("INSERT INTO players (social_id, created, seen) VALUES (?, ?, ?)", NewGuid(), call.now,
                    call.now);
    call.data.Write("INSERT INTO devices (player, secret_hash, device_id) VALUES (?, ?, ?)",
                    call.data.LastRow(), HashOf(secret), call.Text("device").substr(0, k_longestName));
    return call.data.LastRow();
}

// The secret proves whose the device is. One that nobody has shown before makes a new player.
static ServerReply BeginSession(ServerCall& call) {
    constexpr std::int64_t k_seconds = 24 * 3600, k_mostOfOneDevice = 20;
    const std::string secret = call.Text("secret");
    if (secret.size() < 32) return {400, Json::object()};
    const auto known = call.data.Read("SELECT id FROM devices WHERE secret_hash = ?", HashOf(secret));
    const std::int64_t device = known.empty() ? MakeDevice(call, secret) : known[0][0].As<std::int64_t>();
    const std::string token = ToHex(RandomBytes(32));
    call.data.Write("DELETE FROM sessions WHERE ends < ?", RealNow());
    call.data.Write(
        "DELETE FROM sessions WHERE token_hash IN (SELECT token_hash FROM sessions WHERE device = ? "
        "ORDER BY ends DESC LIMIT -1 OFFSET ?)",
        device, k_mostOfOneDevice - 1);
    call.data.Write("INSERT INTO sessions VALUES (?, ?, ?)", HashOf(token), device, RealNow() + k_seconds);
    return Json{{"session", token}, {"ends", RealNow() + k_seconds}};
}
static const ServerRequest s_beginSession("POST", "/device", BeginSession, {.isPublic = true});

namespace Accounts {

Asker BySession(ServerDatabase& data, const std::string& session) {
    const auto found = data.Read("SELECT player, device FROM sessions JOIN devices ON devices.id = device "
                                 "WHERE token_hash = ? AND ends > ?",
                                 HashOf(session), RealNow());
    return found.empty() ? Asker() : Asker{found[0][0].As<std::int64_t>(), found[0][1].As<std::int64_t>()};
}

void NoteId(ServerDatabase& data, std::int64_t player, const std::string& kind, const std::string& value) {
    constexpr std::size_t k_longest = 200;
    constexpr std::int64_t k_mostOfAKind = 20;
    if (value.empty() || value.size() > k_longest) return;
    data.Write(
        "INSERT INTO ids SELECT ?, ?, ? WHERE (SELECT count(*) FROM ids WHERE player = ? AND kind = ?) < ? "
        "ON CONFLICT DO NOTHING",
        kind, value, player, player, kind, k_mostOfAKind);
}

std::string IdOf(ServerDatabase& data, std::int64_t player, const std::string& kind) {
    const auto known = data.Read("SELECT value FROM ids WHERE player = ? AND kind = ?", player, kind);
    if (!known.empty()) return known[0][0].As<std::string>();
    const std::string made = NewGuid();
    NoteId(data, player, kind, made);
    return made;
}

std::string SocialIdOf(ServerDatabase& data, std::int64_t player) {
    return data.Read("SELECT social_id FROM players WHERE id = ?", player).at(0)[0].As<std::string>();
}

Json NoteAttributes(ServerDatabase& data, std::int64_t player, const Json& told) {
    constexpr std::size_t k_mostBytes = 64 << 10; // each request reads and writes them all
    const std::string text =
        data.Read("SELECT attributes FROM players WHERE id = ?", player).at(0)[0].As<std::string>();
    Json all = ReadJsonText(text);
    if (told.is_object()) {
        for (const char* passing : {"abtest.key", "abtest.variant", "den.hash"}) // he may have left both
            all.erase(std::string("request.custom.") + passing);
        all.update(told);
    }
    const std::string now = JsonText(all);
    if (now.size() > k_mostBytes) throw ServerRefusal{413};
    if (now != text) data.Write("UPDATE players SET attributes = ? WHERE id = ?", now, player);
    return all;
}

// --- Coming and going ---

static std::vector<PlayerTies::Functions>& AllPlayerTies() {
    static std::vector<PlayerTies::Functions> all;
    return all;
}

void Delete(ServerCall& call, std::int64_t player) {
    for (const auto& ties : AllPlayerTies())
        if (ties.letGo) ties.letGo(call, player);
    call.data.Write("DELETE FROM players WHERE id = ?", player);
}

void NoteSeen(const ServerCall& call) {
    constexpr std::int64_t k_seconds = 60;
    call.data.Write("UPDATE players SET seen = ? WHERE id = ? AND abs(seen - ?) >= ?", call.now, call.player,
                    call.now, k_seconds);
}

void ForgetOldPlayers(ServerCall& call) {
    constexpr std::int64_t k_secondsBetween = 3600, k_secondsKept = 90 * 86400;
    static std::int64_t s_next = 0;
    if (call.now < s_next) return;
    s_next = call.now + k_secondsBetween;
    const auto old =
        call.data.Read("SELECT id FROM players WHERE seen < ? AND NOT EXISTS "
                       "(SELECT 1 FROM ids WHERE player = players.id AND kind IN ('facebook', 'apple'))",
                       call.now - k_secondsKept);
    for (const auto& row : old) {
        const auto player = row[0].As<std::int64_t>();
        const auto misses = [&](const auto& ties) { return ties.misses && ties.misses(call, player); };
        const auto& ties = AllPlayerTies();
        if (std::none_of(ties.begin(), ties.end(), misses)) Delete(call, player);
    }
}

} // namespace Accounts

PlayerTies::PlayerTies(Functions functions) {
    Accounts::AllPlayerTies().push_back(functions);
}

} // namespace platform
