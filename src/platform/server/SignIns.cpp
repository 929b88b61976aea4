#include "platform/server/SignIns.h"

#include "engine/crypto/Digest.h"
#include "engine/crypto/Encoding.h"
#include "engine/crypto/RandomBytes.h"

#include <ctime>

using namespace engine;

namespace platform {

static const ServerTables s_signInTables("sign ins", {R"(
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
) STRICT)"});

// The game keeps its token: it ends only when nobody has shown it for so long.
static constexpr std::int64_t k_tokenSeconds = 60 * 24 * 3600;

static std::string HashOfPassword(const std::string& password, const std::string& salt) {
    constexpr int kRounds = 200'000;
    return ToHex(Pbkdf2(password, FromHex(salt), kRounds));
}

// However many devices try: new ones cost nothing.
static bool IsGuessed(ServerCall& call, const std::string& account) {
    constexpr std::int64_t kMostTries = 10, kSeconds = 3600;
    call.data.Write("DELETE FROM wrong_passwords WHERE at < ?", std::time(nullptr) - kSeconds);
    const auto tries = call.data.Read("SELECT count(*) FROM wrong_passwords WHERE account = ?", account);
    return tries[0][0].As<std::int64_t>() >= kMostTries;
}

static ServerReply SignIn(ServerCall& call, const std::string& kind) {
    constexpr std::size_t kLongestName = 128, kLongestPassword = 256;
    const std::string name = call.Text("name"), password = call.Text("password");
    if (name.empty() || password.empty() || name.size() > kLongestName || password.size() > kLongestPassword)
        return {400, Json::object()};
    const auto known = call.data.Read(
        "SELECT account, salt, password_hash FROM sign_ins WHERE kind = ? AND name = ?", kind, name);
    const std::string account = known.empty() ? NewGuid() : known[0][0].As<std::string>();
    if (known.empty()) {
        const std::string salt = ToHex(RandomBytes(16));
        call.data.Write(
            "INSERT INTO sign_ins (account, kind, name, salt, password_hash) VALUES (?, ?, ?, ?, ?)", account,
            kind, name, salt, HashOfPassword(password, salt));
    } else if (IsGuessed(call, account)) {
        return {429, Json::object()};
    } else if (HashOfPassword(password, known[0][1].As<std::string>()) != known[0][2].As<std::string>()) {
        call.data.Write("INSERT INTO wrong_passwords VALUES (?, ?)", account,
                        std::int64_t(std::time(nullptr)));
        return {403, Json::object()};
    }
    const std::string token = ToHex(RandomBytes(32));
    const std::int64_t now = std::time(nullptr);
    call.data.Write("DELETE FROM sign_in_tokens WHERE ends < ?", now);
    call.data.Write("INSERT INTO sign_in_tokens VALUES (?, ?, ?, ?)", ToHex(Sha256(token)), account,
                    call.device, now + k_tokenSeconds);
    return Json{{"token", token}, {"user_id", account}};
}

static ServerReply SignInToFacebook(ServerCall& call) {
    return SignIn(call, "facebook");
}
static ServerReply SignInToApple(ServerCall& call) {
    return SignIn(call, "apple");
}
static const ServerRequest s_signInToFacebook("POST", "/signin/facebook", SignInToFacebook, {.perHour = 10});
static const ServerRequest s_signInToApple("POST", "/signin/apple", SignInToApple, {.perHour = 10});

std::string SignIns::AccountOf(const ServerCall& call, const std::string& token) {
    const std::int64_t now = std::time(nullptr);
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
