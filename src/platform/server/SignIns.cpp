/*
 * Signs players in by name and password and hands out the tokens that later prove the account. A
 * sign-in looks the name up and notes a trial, hashes the password outside any database step, then
 * in a second step stores a new name or strikes out the trial, and issues a token. The table holds
 * only the token's hash, so AccountOf hashes what it is shown before it looks. ForgetSignIns finds
 * through the ids and devices tables what goes with a player.
 */
#include "platform/server/SignIns.h"

#include "engine/base/Text.h"
#include "engine/crypto/Digest.h"
#include "engine/crypto/Encoding.h"
#include "engine/crypto/RandomBytes.h"
#include "platform/server/Accounts.h"

#include <ctime>

using namespace engine;

namespace platform {

// Names are unique within a kind and ignore ASCII case: "Anna" and "anna" are one Facebook
// sign-in, while Apple may have another. wrong_passwords needs its rowid, by which SignIn strikes
// out a single try. The address comes last, and the insert in BeginTrial relies on that order.
static const ServerTables s_signInTables("sign ins",
                                         {R"(
CREATE TABLE sign_ins (
    account       TEXT PRIMARY KEY, -- the id that the game sees
    kind          TEXT NOT NULL CHECK (kind IN ('facebook', 'apple')),
    name          TEXT NOT NULL COLLATE NOCASE,
    salt          TEXT NOT NULL,
    password_hash TEXT NOT NULL,
    score         INTEGER NOT NULL DEFAULT 0,
    UNIQUE (kind, name)
) STRICT, WITHOUT ROWID)",
                                          R"(
CREATE TABLE sign_in_tokens (
    token_hash TEXT    PRIMARY KEY,
    account    TEXT    NOT NULL REFERENCES sign_ins (account) ON DELETE CASCADE,
    device     INTEGER NOT NULL REFERENCES devices (id) ON DELETE CASCADE,
    ends       INTEGER NOT NULL -- by the real clock
) STRICT, WITHOUT ROWID)",
                                          R"(
CREATE TABLE wrong_passwords (
    account TEXT    NOT NULL REFERENCES sign_ins (account) ON DELETE CASCADE,
    at      INTEGER NOT NULL
) STRICT)",
                                          "ALTER TABLE wrong_passwords ADD COLUMN address TEXT NOT NULL "
                                          "DEFAULT ''"});

// The game keeps its token: it ends only when nobody has shown it for so long.
static constexpr std::int64_t k_tokenSeconds = 60 * 24 * 3600;

// The salt is stored as hex and turned back into bytes here. With another number of rounds, no
// stored hash would match its password any more.
static std::string HashOfPassword(const std::string& password, const std::string& salt) {
    constexpr int k_rounds = 200'000;
    return ToHex(Pbkdf2(password, FromHex(salt), k_rounds));
}

// New devices cost nothing, so tries are counted by address. All addresses together have a limit far above
// it: else any of them could lock the owner out.
static bool IsGuessed(ServerCall& call, const std::string& account) {
    constexpr std::int64_t k_mostOfAddress = 10, k_mostOfAll = 1000, k_seconds = 3600;
    call.data.Write("DELETE FROM wrong_passwords WHERE at < ?", std::time(nullptr) - k_seconds);
    // total gives 0.0 where sum would give NULL for an account without tries, hence the double.
    // The check comes before the new try is noted: ten wrong ones from one address pass within the
    // hour, the eleventh is refused.
    const auto tries =
        call.data.Read("SELECT count(*), total(address = ?) FROM wrong_passwords WHERE account = ?",
                       call.http.caller, account);
    return tries[0][0].As<std::int64_t>() >= k_mostOfAll || tries[0][1].As<double>() >= k_mostOfAddress;
}

struct KnownAccount {
    std::string account, salt, passwordHash; // the hash is empty when nobody has that name yet
    std::int64_t trial = 0;
};

// Counts as a wrong password until it proves right, so that many at once don't pass uncounted.
static KnownAccount BeginTrial(ServerCall& call, const std::string& kind, const std::string& name) {
    const auto known = call.data.Read(
        "SELECT account, salt, password_hash FROM sign_ins WHERE kind = ? AND name = ?", kind, name);
    // A new name gets an id and a salt of 16 bytes, 32 hex digits, but no row yet: SignIn writes
    // it after hashing. The trial stays 0.
    if (known.empty()) return {NewGuid(), ToHex(RandomBytes(16))};
    KnownAccount found{known[0][0].As<std::string>(), known[0][1].As<std::string>(),
                       known[0][2].As<std::string>()};
    if (IsGuessed(call, found.account)) throw ServerRefusal{429};
    call.data.Write("INSERT INTO wrong_passwords VALUES (?, ?, ?)", found.account,
                    std::int64_t(std::time(nullptr)), call.http.caller);
    found.trial = call.data.LastRow();
    return found;
}

static ServerReply GiveToken(ServerCall& call, const std::string& account) {
    const std::string token = ToHex(RandomBytes(32));
    const std::int64_t now = std::time(nullptr);
    call.data.Write("DELETE FROM sign_in_tokens WHERE ends < ?", now);
    // The hash is taken of the 64 hex digits, not of the 32 bytes behind them; AccountOf must do
    // the same.
    call.data.Write("INSERT INTO sign_in_tokens VALUES (?, ?, ?, ?)", ToHex(Sha256(token)), account,
                    call.device, now + k_tokenSeconds);
    return Json{{"token", token}, {"user_id", account}};
}

static ServerReply SignIn(ServerCall& call, const std::string& kind) {
    constexpr std::size_t k_longestName = 128, k_longestPassword = 256, k_shortestNewPassword = 6;
    const std::string name = call.Text("name"), password = call.Text("password");
    if (name.empty() || password.empty() || name.size() > k_longestName ||
        password.size() > k_longestPassword)
        return {400, Json::object()};
    const KnownAccount known = call.data.InOneStep([&] { return BeginTrial(call, kind, name); });
    // The upper limits count bytes, this one characters: five letters é are ten bytes and still
    // too short.
    const bool isTooShort = ToCodePoints(password).size() < k_shortestNewPassword;
    if (isTooShort && known.passwordHash.empty()) return {422, Json::object()}; // older accounts stay open
    const std::string hash = HashOfPassword(password, known.salt);              // slow: nobody waits for it
    // The trial stays noted, and so counts against the account for an hour.
    if (!known.passwordHash.empty() && hash != known.passwordHash) return {403, Json::object()};
    return call.data.InOneStep([&] {
        const bool isNew = known.passwordHash.empty();
        if (isNew && !call.data.Write("INSERT INTO sign_ins (account, kind, name, salt, password_hash) "
                                      "VALUES (?, ?, ?, ?, ?) ON CONFLICT DO NOTHING",
                                      known.account, kind, name, known.salt, hash))
            throw ServerRefusal{503}; // somebody else took the name at the same moment
        // Only this trial goes; earlier wrong ones stay until their hour is over. For a new name
        // the number is 0, which no row has.
        call.data.Write("DELETE FROM wrong_passwords WHERE rowid = ?", known.trial);
        return GiveToken(call, known.account);
    });
}

static ServerReply SignInToFacebook(ServerCall& call) {
    return SignIn(call, "facebook");
}
static ServerReply SignInToApple(ServerCall& call) {
    return SignIn(call, "apple");
}
static const ServerRequest s_signInToFacebook("POST", "/signin/facebook", SignInToFacebook,
                                              {.perHour = 10, .hasOwnSteps = true});
static const ServerRequest s_signInToApple("POST", "/signin/apple", SignInToApple,
                                           {.perHour = 10, .hasOwnSteps = true});

// His names and passwords go with him. One that leads to no player is his if only he has used it.
static void ForgetSignIns(ServerCall& call, std::int64_t player) {
    // The player's rows in ids and devices must still be there, since both queries find his
    // accounts through them.
    call.data.Write("DELETE FROM sign_ins WHERE account IN (SELECT value FROM ids WHERE player = ?)", player);
    const auto used =
        call.data.Read("SELECT DISTINCT account FROM sign_in_tokens JOIN devices ON devices.id = device "
                       "WHERE player = ?",
                       player);
    // Say players 3 and 5 hold tokens of an account that no id names. When 3 goes, 5's token keeps
    // it; had only 3 held one, it would go.
    for (const auto& row : used)
        call.data.Write(
            "DELETE FROM sign_ins WHERE account = ? AND NOT EXISTS "
            "(SELECT 1 FROM ids WHERE ids.kind = sign_ins.kind AND value = account) AND NOT EXISTS "
            "(SELECT 1 FROM sign_in_tokens JOIN devices ON devices.id = device "
            "WHERE sign_in_tokens.account = sign_ins.account AND player <> ?)",
            row[0].As<std::string>(), player);
}
static const PlayerTies s_signInTies({.letGo = ForgetSignIns});

std::string SignIns::AccountOf(const ServerCall& call, const std::string& token) {
    const std::int64_t now = std::time(nullptr);
    // One statement checks and extends. Shown on day 59, a token is good until day 119. A foreign
    // device, an ended token and an unknown one look alike: no row.
    const auto known =
        call.data.Read("UPDATE sign_in_tokens SET ends = ? WHERE token_hash = ? AND device = ? "
                       "AND ends > ? RETURNING account",
                       now + k_tokenSeconds, ToHex(Sha256(token)), call.device, now);
    return known.empty() ? "" : known[0][0].As<std::string>();
}

std::string SignIns::NameOf(const ServerCall& call, const std::string& account) {
    const auto known = call.data.Read("SELECT name FROM sign_ins WHERE account = ?", account);
    return known.empty() ? "" : known[0][0].As<std::string>();
}

} // namespace platform
