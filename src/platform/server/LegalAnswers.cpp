// What players agreed to, and what they may ask for: a copy of all that is known of them, and its end.
#include "engine/base/DateTime.h"
#include "engine/crypto/Digest.h"
#include "engine/crypto/Encoding.h"
#include "engine/crypto/RandomBytes.h"
#include "engine/json/PlainText.h"
#include "platform/server/Accounts.h"
#include "platform/server/Envelope.h"
#include "platform/server/ServedFiles.h"

#include <ctime>
#include <mutex>

using namespace engine;

namespace platform {

static const ServerTables s_legalTables("legal", {R"(
CREATE TABLE consents (
    player         INTEGER PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE,
    terms_accepted INTEGER,                    -- Unix seconds
    gdpr           INTEGER,                    -- 1 accepted, 0 denied, NULL never asked; ccpa alike
    ccpa           INTEGER,
    no_attribution INTEGER NOT NULL DEFAULT 0, -- partners who brought the player hear nothing of him
    email          TEXT    NOT NULL DEFAULT '',
    email_verified INTEGER NOT NULL DEFAULT 0,
    code_hash      TEXT    NOT NULL DEFAULT '',
    code_tries     INTEGER NOT NULL DEFAULT 0,
    code_ends      INTEGER NOT NULL DEFAULT 0  -- by the real clock
) STRICT)",
                                                  R"(
CREATE TABLE letters ( -- in place of e-mails; the game fetches each once
    id     INTEGER PRIMARY KEY,
    player INTEGER NOT NULL REFERENCES players (id) ON DELETE CASCADE,
    kind   TEXT    NOT NULL CHECK (kind IN ('code', 'data')),
    text   TEXT    NOT NULL
) STRICT)"});

// Creates the row with its defaults if there is none, so [0] exists and a later UPDATE finds
// something to change. Callers use the columns by position: 0 terms, 1 e-mail, 2 verified, 3 hash,
// 4 tries, 5 end.
static std::vector<Value> ConsentsOf(const ServerCall& call) {
    call.data.Write("INSERT OR IGNORE INTO consents (player) VALUES (?)", call.player);
    return call.data.Read("SELECT terms_accepted, email, email_verified, code_hash, code_tries, code_ends "
                          "FROM consents WHERE player = ?",
                          call.player)[0];
}

static ServerReply TellLegalStatus(const ServerCall& call) {
    const std::vector<Value> row = ConsentsOf(call);
    // Time and address stay null until there is something to tell; the fields in the loop just
    // repeat what the request said.
    Json user{{"policyAcceptedTime", nullptr},
              {"email", nullptr},
              {"emailIsVerified", row[2].As<std::int64_t>() != 0}};
    for (const char* name : {"appId", "appVersion", "language", "platform", "sdkVersion", "userId"})
        user[name] = call.Text(name);
    if (row[0]) user["policyAcceptedTime"] = DateTime::FromUnixSeconds(row[0].As<std::int64_t>()).Format("o");
    if (const std::string email = row[1].As<std::string>(); !email.empty()) user["email"] = email;
    return Envelope::Answer(call, {{"userdata", user}},
                            {"userdata/appId", "userdata/appVersion", "userdata/language",
                             "userdata/platform", "responseTimestamp", "userdata/sdkVersion",
                             "userdata/userId"});
}

// Signs the request's own values anew and compares. The order of the seven is part of the
// signature, so it can't be rearranged.
static bool IsSignedLegally(const ServerCall& call) {
    return call.Text("header") ==
           Envelope::Sign(call, {call.Text("appId"), call.Text("appVersion"), call.Text("language"),
                                 call.Text("platform"), std::to_string(call.Number("requestTimestamp")),
                                 call.Text("sdkVersion"), call.Text("userId")});
}

// Runs one statement for the player, and answers as all do.
static ServerReply NoteConsent(ServerCall& call, const std::string& change) {
    // Comes before any write, so a request with a wrong signature leaves no trace in consents.
    if (!IsSignedLegally(call)) return Envelope::Refuse(Envelope::BadRequest, "The signature is wrong");
    // Called for the row it creates: without it the UPDATE would change nothing for a new player.
    ConsentsOf(call);
    // `change` becomes part of the SQL, so it may hold only fixed text or numbers, as it does
    // below, and nothing taken from a request. An empty one leaves the row as it is.
    if (!change.empty()) call.data.Write("UPDATE consents SET " + change + " WHERE player = ?", call.player);
    return TellLegalStatus(call);
}
static const ServerRequest s_acceptTerms("POST", "/legal/v2/accept", [](ServerCall& call) {
    return NoteConsent(call, "terms_accepted = " + std::to_string(call.now));
});
static const ServerRequest s_acceptConsent("POST", "/legal/v2/consent/accept",
                                           [](ServerCall& call) { return NoteConsent(call, "gdpr = 1"); });
static const ServerRequest s_denyConsent("POST", "/legal/v2/consent/deny",
                                         [](ServerCall& call) { return NoteConsent(call, "gdpr = 0"); });
// Agreeing also lets partners hear of the player again, while denying leaves that choice
// untouched.
static const ServerRequest s_acceptCcpa("POST", "/legal/v2/ccpa/accept", [](ServerCall& call) {
    return NoteConsent(call, "ccpa = 1, no_attribution = 0");
});
static const ServerRequest s_denyCcpa("POST", "/legal/v2/ccpa/deny",
                                      [](ServerCall& call) { return NoteConsent(call, "ccpa = 0"); });
static const ServerRequest s_denyAttribution("POST", "/legal/v2/ccpa/adjust/delete", [](ServerCall& call) {
    return NoteConsent(call, "no_attribution = 1");
});
static ServerReply TellAmendedTerms(ServerCall& call) {
    return Envelope::Answer(call, {{"version", TextMember(ServedFiles::Read("legal"), "amended")}},
                            {"version"});
}
static const ServerRequest s_amendedTerms("POST", "/legal/v2/legal/amended", TellAmendedTerms);

// Texts that a deployment words otherwise than the game does: by language ("English") and term.
static Json ChangedTexts(const ServerCall& call) {
    // Throws, since the result is a bare object with no place for a refusal. A language without
    // changed texts gives an empty object.
    if (!IsSignedLegally(call)) throw ServerRefusal{403};
    const Json all = ServedFiles::Read("legal").value("texts", Json::object());
    return all.value(call.Text("language"), Json::object());
}
static ServerReply TellText(ServerCall& call) {
    // `term` has to be declared first, because `text` is looked up with it. A missing text and an
    // empty one are both answered as unknown.
    const std::string term = call.Text("textKey"), text = ChangedTexts(call).value(term, std::string());
    if (text.empty()) return Envelope::Refuse(Envelope::Unknown, "There is no such text");
    return Envelope::Answer(call,
                            {{"language", call.Text("language")}, {"textKey", term}, {"textValue", text}},
                            {"language", "textKey", "textValue", "responseTimestamp"});
}
static const ServerRequest s_tellText("POST", "/legal/v2/get-text", TellText);
static const ServerRequest s_tellTexts("POST", "/legal/v2/get-language-content", [](ServerCall& call) {
    return Envelope::Answer(call, {{"languageText", ChangedTexts(call)}});
});

// --- A copy of the player's data ---

static void WriteLetter(const ServerCall& call, const char* kind, const std::string& text) {
    // At most one letter of each kind waits. A code that wasn't fetched gives way to the newer
    // one, the only one that still works.
    call.data.Write("DELETE FROM letters WHERE player = ? AND kind = ?", call.player, kind);
    call.data.Write("INSERT INTO letters (player, kind, text) VALUES (?, ?, ?)", call.player, kind, text);
}

static ServerReply SendCode(ServerCall& call) {
    constexpr std::int64_t k_seconds = 3600;
    constexpr std::size_t k_longestEmail = 254;
    const std::string email = call.Text("email");
    if (!IsSignedLegally(call) || email.empty() || email.size() > k_longestEmail)
        return Envelope::Refuse(Envelope::BadRequest, "There is no address");
    std::uint32_t number = 0;
    // Puts four random bytes together into a number; the cast keeps negative bytes from spoiling
    // the higher bits. The next line always makes six digits of it: 0 gives 100000, and 1,000,000
    // leaves 100,000 and gives 200000.
    for (const char byte : RandomBytes(4)) number = number << 8 | std::uint8_t(byte);
    const std::string code = std::to_string(100'000 + number % 900'000);
    ConsentsOf(call);
    // A new code replaces the old one, gives back all tries and takes back an earlier proof, even
    // for the same address. Its end is by the real clock, which UseCode must compare with too.
    call.data.Write("UPDATE consents SET email = ?, email_verified = 0, code_hash = ?, code_tries = 0, "
                    "code_ends = ? WHERE player = ?",
                    email, ToHex(Sha256(code)), std::time(nullptr) + k_seconds, call.player);
    WriteLetter(call, "code", code);
    return TellLegalStatus(call);
}
static const ServerRequest s_sendCode("POST", "/legal/v2/personal-data/show", SendCode, {.perHour = 20});

// The condition for a player's rows in a table, which names him in that column.
static std::string IsHis(const std::string& table, const std::string& column) {
    // Every condition returned here needs just one bound value, the player; ?1 stands for the same
    // one wherever it is repeated.
    if (column == "device") return "device IN (SELECT id FROM devices WHERE player = ?)";
    if (table == "sign_ins") // that lead to him; or to nobody yet, and he has used them
        return "account IN (SELECT value FROM ids WHERE player = ?1) OR (NOT EXISTS (SELECT 1 FROM ids "
               "WHERE ids.kind = sign_ins.kind AND value = account) AND account IN (SELECT account "
               "FROM sign_in_tokens JOIN devices ON devices.id = device WHERE player = ?1))";
    return column + " = ?" + (table == "ids" ? " AND kind <> 'push_token'" : "");
}

// "": its rows belong to nobody.
static std::string ColumnOfOwner(const std::string& table, const std::vector<std::string>& columns) {
    // `player` or `reporter` wins wherever it stands, while `device` and `sender` count only if
    // nothing was found before them. So notifications, which has both player and sender, belongs
    // to the one who receives them.
    std::string owner = table == "players" ? "id" : table == "sign_ins" ? "account" : "";
    for (const std::string& column : columns) {
        const bool isUsedAlone = column == "device" || column == "sender";
        if (column == "player" || column == "reporter" || (isUsedAlone && owner.empty())) owner = column;
    }
    return owner;
}
// Such columns are left out of the copy: of consents it tells code_tries but not code_hash.
static bool ProvesWhoSomebodyIs(const std::string& column) {
    return column.ends_with("hash") || column == "salt" || column == "push_token";
}

// All rows that belong to a player or one of his devices.
static Json AllAbout(ServerDatabase& data, std::int64_t player) {
    Json all = Json::object();
    // Goes by the schema, so a new table is included without a change here, provided that its
    // owner's column has a name that ColumnOfOwner knows. Otherwise it is silently left out.
    for (const auto& table : data.Read("SELECT name FROM sqlite_schema WHERE type = 'table'")) {
        const std::string name = table[0].As<std::string>();
        std::vector<std::string> columns;
        for (const auto& column : data.Read("SELECT name FROM pragma_table_info(?)", name))
            columns.push_back(column[0].As<std::string>());
        const std::string owner = ColumnOfOwner(name, columns);
        // Letters may hold an earlier copy, which would then be packed into the new one.
        if (owner.empty() || name == "letters" || name == "answered_calls") continue;
        std::string members; // of a JSON object: 'name', "name"
        // The columns kind and text become 'kind', "kind", 'text', "text": each name once as a key
        // and once as a column. The names come from the schema, not from the request.
        for (const std::string& column : columns)
            if (!ProvesWhoSomebodyIs(column))
                members += (members.empty() ? "'" : ", '") + column + "', \"" + column + "\"";
        const auto rows = data.Read("SELECT json_group_array(json_object(" + members + ")) FROM \"" + name +
                                        "\" WHERE " + IsHis(name, owner),
                                    player);
        // Without rows the result is an empty array, and the table isn't mentioned.
        if (Json found = ParseJson(rows[0][0].As<std::string>()); !found.empty())
            all[name] = std::move(found);
    }
    return all;
}

// Other requests don't wait while it is written: it may tell of years. But other copies do, for each takes
// much room.
static ServerReply SendCopy(ServerCall& call) {
    // Both callers have finished their own step before they come here, and their requests are
    // registered with hasOwnSteps. A step held open around this call would last as long as the
    // whole copy takes.
    static auto& s_mutex = *new std::mutex;
    const std::lock_guard lock(s_mutex);
    // The long reading has a connection of its own and ends before the step begins, so that step
    // only writes the letter.
    const std::string all = JsonText(AllAbout(*call.data.OpenForReading(), call.player));
    return call.data.InOneStep([&] {
        WriteLetter(call, "data", all);
        return TellLegalStatus(call);
    });
}

static bool UseCode(ServerCall& call) {
    constexpr std::int64_t k_mostTries = 5;
    const std::vector<Value> row = ConsentsOf(call);
    // All must hold at once: signature, address, tries left, time left and the code itself. After
    // five failures even the right code is refused until SendCode sets the tries to 0.
    const bool isRight = IsSignedLegally(call) && call.Text("email") == row[1].As<std::string>() &&
                         row[4].As<std::int64_t>() < k_mostTries &&
                         row[5].As<std::int64_t>() > std::time(nullptr) &&
                         ToHex(Sha256(call.Text("emailVerificationCode"))) == row[3].As<std::string>();
    // Success clears the hash, so a code works once. Any failure costs a try, also one from a
    // wrong address or signature.
    call.data.Write(isRight ? "UPDATE consents SET email_verified = 1, code_hash = '' WHERE player = ?"
                            : "UPDATE consents SET code_tries = code_tries + 1 WHERE player = ?",
                    call.player);
    return isRight;
}
static ServerReply VerifyCode(ServerCall& call) {
    // The step ends before the copy is made. A wrong code is returned as false and not thrown, so
    // the spent try is kept.
    const bool isRight = call.data.InOneStep([&] { return UseCode(call); });
    return isRight ? SendCopy(call) : Envelope::Refuse(Envelope::Unknown, "The code is wrong, or too old");
}
static const ServerRequest s_verifyCode("POST", "/legal/v2/personal-data/verify-email", VerifyCode,
                                        {.hasOwnSteps = true});

// Who has proved his address before needs no other code for a new copy.
static ServerReply TellUserData(ServerCall& call) {
    // Changes no consent: it is called for the check of the signature and for the status to answer
    // with.
    const ServerReply reply = call.data.InOneStep([&] { return NoteConsent(call, ""); });
    const bool isProved =
        call.data.Has("SELECT 1 FROM consents WHERE player = ? AND email_verified", call.player);
    // A wrong signature gets its refusal, and a player without a proved address just his status;
    // no copy is written for either.
    return reply.status == 200 && isProved ? SendCopy(call) : reply;
}
static const ServerRequest s_getUserData("POST", "/legal/v2/get-user-data", TellUserData,
                                         {.perHour = 20, .hasOwnSteps = true});

static ServerReply HandOutLetters(ServerCall& call) {
    // Read before they are deleted, the oldest first. Although this is a GET it changes data, and
    // is registered so.
    Json letters = Json::array();
    for (const auto& row :
         call.data.Read("SELECT kind, text FROM letters WHERE player = ? ORDER BY id", call.player))
        letters.push_back({{"kind", row[0].As<std::string>()}, {"text", row[1].As<std::string>()}});
    call.data.Write("DELETE FROM letters WHERE player = ?", call.player);
    return letters;
}
static const ServerRequest s_letters("GET", "/letters", HandOutLetters, {.changes = true});

// --- The end of it ---

static ServerReply DeletePlayer(ServerCall& call) {
    if (!IsSignedLegally(call)) return Envelope::Refuse(Envelope::BadRequest, "The signature is wrong");
    const ServerReply goodbye = call.data.InOneStep([&] {
        // Has to be told before the deletion: ConsentsOf would otherwise try to add a row for a
        // player who no longer exists.
        const ServerReply reply = TellLegalStatus(call);
        Accounts::Delete(call, call.player);
        return reply;
    });
    // Comes after the step, when the deletion already stands.
    call.data.WipeDeleted();
    return goodbye;
}
static const ServerRequest s_deletePlayer("POST", "/legal/v2/personal-data/delete", DeletePlayer,
                                          {.hasOwnSteps = true});

} // namespace platform
