#include "platform/server/CloudSaves.h"

#include "platform/server/Accounts.h"
#include "platform/server/ServerFunction.h"
#include "platform/server/SignIns.h"

#include <ctime>

using namespace engine;

namespace platform {

static const ServerTables
    s_cloudSaveTables("cloud saves",
                      {R"(
-- A value that is a JSON object of texts has a row for each, so that a part can be replaced. Others have one row, with
-- the member ''.
CREATE TABLE cloud_data (
    player  INTEGER NOT NULL REFERENCES players (id) ON DELETE CASCADE,
    key     TEXT    NOT NULL, -- "save_data"
    member  TEXT    NOT NULL,
    value   TEXT    NOT NULL,
    PRIMARY KEY (player, key, member)
) STRICT)",
                       R"(
CREATE TABLE handed_saves ( -- only with such a row may a device join that player, or take his sign-in
    device  INTEGER PRIMARY KEY REFERENCES devices (id) ON DELETE CASCADE,
    player  INTEGER NOT NULL REFERENCES players (id) ON DELETE CASCADE,
    account TEXT    NOT NULL REFERENCES sign_ins (account) ON DELETE CASCADE,
    kind    TEXT    NOT NULL,
    ends    INTEGER NOT NULL -- by the real clock
) STRICT)",
                       // The player has said that his own game shall take the other one's place.
                       "ALTER TABLE handed_saves ADD COLUMN is_replaced INTEGER NOT NULL DEFAULT 0"});

static constexpr char k_saveKey[] = "save_data", k_metadataMember[] = "save_metadata";

// --- Who writes ---

static bool IsWriter(const ServerCall& call) {
    const auto found =
        call.data.Read("SELECT 1 FROM players JOIN ids ON player = players.id "
                       "WHERE players.id = ? AND save_device = ? AND kind IN ('facebook', 'apple')",
                       call.player, call.device);
    return !found.empty();
}
static void MakeWriter(ServerCall& call) {
    call.data.Write("UPDATE players SET save_device = ? WHERE id = ?", call.device, call.player);
    call.data.Write("DELETE FROM handed_saves WHERE device = ?", call.device);
}

// The sign-in must still lead there: another device may have been quicker.
CloudSaves::Handed CloudSaves::HandedTo(const ServerCall& call) {
    const auto found = call.data.Read("SELECT handed_saves.player, account, is_replaced FROM handed_saves "
                                      "JOIN ids ON ids.kind = handed_saves.kind AND value = account "
                                      "AND ids.player = handed_saves.player WHERE device = ? AND ends > ?",
                                      call.device, std::int64_t(std::time(nullptr)));
    if (found.empty()) return {};
    return {found[0][0].As<std::int64_t>(), found[0][1].As<std::string>(),
            found[0][2].As<std::int64_t>() != 0};
}

void CloudSaves::ReplaceHanded(ServerCall& call) {
    call.data.Write("UPDATE handed_saves SET is_replaced = 1 WHERE device = ?", call.device);
}

static bool IsReachable(const ServerCall& call, std::int64_t player) {
    return !call.data.Read("SELECT 1 FROM devices WHERE player = ?", player).empty() ||
           !call.data.Read("SELECT 1 FROM ids WHERE player = ? AND kind IN ('facebook', 'apple')", player)
                .empty();
}

bool CloudSaves::Join(ServerCall& call) {
    const Handed handed = HandedTo(call);
    if (!handed.player) return false;
    const std::int64_t before = std::exchange(call.player, handed.player);
    if (before != handed.player) {
        call.data.Write("UPDATE devices SET player = ? WHERE id = ?", handed.player, call.device);
        if (!IsReachable(call, before)) {
            call.data.Write("UPDATE ids SET player = ? WHERE player = ? AND kind = 'user'", handed.player,
                            before);
            Accounts::Delete(call, before);
        }
    }
    MakeWriter(call);
    return true;
}

static BackendReply TellWhetherActive(ServerCall& call, const Json&) {
    const bool isActive = IsWriter(call);
    return {{{"isActive", isActive},
             {"reason", isActive ? Json() : Json("another device goes on with the game")}}};
}
static const BackendEvent s_isPlayerActive("isPlayerActive", TellWhetherActive);

// --- Storing ---

static bool HasSave(const ServerCall& call, std::int64_t player) {
    return !call.data.Read("SELECT 1 FROM cloud_data WHERE player = ? AND key = ?", player, k_saveKey)
                .empty();
}

static Json TextsIn(const std::string& text) {
    if (text.empty()) return {};
    try {
        Json value = ParseJson(text, "text", k_mostServedValues);
        const auto isText = [](const Json& member) { return member.is_string(); };
        if (value.is_object() && !value.contains("") && std::all_of(value.begin(), value.end(), isText))
            return value;
    } catch (const JsonError&) {
    }
    return Json::object({{"", text}});
}
void CloudSaves::ReadSentValue(ServerCall& call) {
    if (!call.body.is_object() || !call.body["attributes"].is_object()) return;
    Json& value = call.body["attributes"]["dataValue"];
    value = value.is_string() ? TextsIn(value.get_ref<const std::string&>()) : Json();
}

static void StoreMember(ServerCall& call, const std::string& key, const std::string& member,
                        const std::string& text) {
    call.data.Write("INSERT OR REPLACE INTO cloud_data VALUES (?, ?, ?, ?)", call.player, key, member, text);
}

static double SizeOfValues(const ServerCall& call, const std::string& key) {
    const auto size = call.data.Read(
        "SELECT total(length(CAST(member || value AS BLOB))) FROM cloud_data WHERE player = ? AND key = ?",
        call.player, key);
    return size[0][0].As<double>();
}
static double SizeOf(const Json& texts) {
    double size = 0;
    for (const auto& [member, text] : texts.items())
        size += double(member.size() + text.get_ref<const std::string&>().size());
    return size;
}

// The save has a limit of its own, and shares it with nothing. What replaces a key makes room by that.
static bool HasRoomFor(const ServerCall& call, const std::string& key, double size, bool isPart) {
    const bool isSave = key == k_saveKey;
    const double mostBytes = isSave ? CloudSaves::k_mostBytes : 64 << 10; // of one player
    const auto kept = call.data.Read( // in bytes: the length of a text ends at its first NUL
        "SELECT total(length(CAST(key || member || value AS BLOB))) FROM cloud_data "
        "WHERE player = ? AND key <> ? AND (key = ?) = ?",
        call.player, isPart ? "" : key, std::string(k_saveKey), std::int64_t(isSave));
    return kept[0][0].As<double>() + double(key.size()) + size <= mostBytes;
}

// An empty value clears what there was. Gives the type of the error, or "": then all of it is stored.
static std::string StoreValue(ServerCall& call, const Json& sent, bool isPart) {
    const std::string key = TextMember(sent, "dataKey");
    if (key.empty()) return "ERROR_INVALID_DATA";
    const Json& texts = sent.at("dataValue");
    const bool isSave = key == k_saveKey, hasNames = !texts.contains("");
    if ((isPart && texts.is_null()) || ((isPart || isSave) && !hasNames)) return "ERROR_INVALID_DATA";
    const double size = SizeOf(texts);
    if (!HasRoomFor(call, key, size, isPart)) return "ERROR_TOO_MUCH_DATA";

    const double before = SizeOfValues(call, key);
    const std::string replaced = isPart ? " AND member = ''" : "";
    call.data.Write("DELETE FROM cloud_data WHERE player = ? AND key = ?" + replaced, call.player, key);
    for (const auto& [member, text] : texts.items()) StoreMember(call, key, member, text.get<std::string>());
    if (isSave && !call.HasRoomToReplace(before, isPart ? SizeOfValues(call, key) : size))
        throw ServerRefusal{503};
    return "";
}

// Whoever sends his whole game in place of the one that he was handed takes over the sign-in that led to it.
static void TakeSignIn(ServerCall& call, const std::string& account) {
    call.data.Write("UPDATE ids SET player = ? WHERE value = ? AND kind IN ('facebook', 'apple')",
                    call.player, account);
    MakeWriter(call);
}

static BackendReply SetGameData(ServerCall& call, const Json& sent) {
    const bool isSave = TextMember(sent, "dataKey") == k_saveKey;
    const CloudSaves::Handed handed = CloudSaves::HandedTo(call);
    const bool replaces = isSave && handed.isReplaced && !sent.at("dataValue").is_null();
    if (isSave && !replaces && !IsWriter(call)) return {.error = "ERROR_PLAYER_NOT_FOUND"};
    const std::string error = StoreValue(call, sent, false);
    if (error.empty() && replaces) TakeSignIn(call, handed.account);
    return {.error = error};
}
static const BackendEvent s_setGameData("setGameData", SetGameData);

static BackendReply SetGameDataPartially(ServerCall& call, const Json& sent) {
    if (TextMember(sent, "dataKey") == k_saveKey && !IsWriter(call))
        return {.error = "ERROR_PLAYER_NOT_FOUND"};
    return {.error = StoreValue(call, sent, true)};
}
static const BackendEvent s_setGameDataPartially("setGameDataPartially", SetGameDataPartially);

// --- Reading ---

// Empty when nothing is stored.
static Json ReadMembers(const ServerCall& call, std::int64_t player, const std::string& key) {
    Json members = Json::object();
    for (const auto& row : call.data.Read(
             "SELECT member, value FROM cloud_data WHERE player = ? AND key = ? ORDER BY rowid", player, key))
        members[row[0].As<std::string>()] = row[1].As<std::string>();
    return members;
}

static BackendReply GetGameData(ServerCall& call, const Json& sent) {
    const std::string key = TextMember(sent, "dataKey");
    const Json members = ReadMembers(call, call.player, key);
    if (members.empty()) return {};
    return {{{key, members.contains("") ? members[""] : Json(JsonText(members))}}};
}
static const BackendEvent s_getGameData("getGameData", GetGameData);

// --- Signing in ---

static std::int64_t PlayerOf(const ServerCall& call, const std::string& kind, const std::string& account) {
    const auto found = call.data.Read("SELECT player FROM ids WHERE kind = ? AND value = ?", kind, account);
    return found.empty() ? 0 : found[0][0].As<std::int64_t>();
}

// Links the account to the player, or hands over the game that lies there already: then the game asks which
// of the two shall go on, and until it has answered, both stay as they are.
static BackendReply SyncWith(ServerCall& call, const std::string& kind, const std::string& account) {
    constexpr std::int64_t k_secondsToChoose = 3600;
    if (account.empty()) return {.error = "ERROR_INVALID_ACCOUNT"};
    const auto own = call.data.Read("SELECT value FROM ids WHERE player = ? AND kind = ?", call.player, kind);
    if (!own.empty() && own[0][0].As<std::string>() != account)
        return {.error = "ALREADY_CONNECTED_WITH_SAME_AUTH_TYPE_DIFFERENT_ID"};
    std::int64_t owner = PlayerOf(call, kind, account);
    if (!owner || !HasSave(call, owner)) {
        const bool mayReplace = IsWriter(call) || !HasSave(call, call.player);
        call.data.Write("INSERT OR REPLACE INTO ids VALUES (?, ?, ?)", kind, account, call.player);
        if (mayReplace) {
            MakeWriter(call);
            return {};
        }
        owner = call.player; // another of his devices went on with his game
    }
    call.data.Write("INSERT OR REPLACE INTO handed_saves VALUES (?, ?, ?, ?, ?, ?)", call.device, owner,
                    account, kind, std::time(nullptr) + k_secondsToChoose, std::int64_t(kind == "apple"));
    Json files = ReadMembers(call, owner, k_saveKey);
    const std::string metadata = files.value(k_metadataMember, "");
    files.erase(k_metadataMember);
    return {{{k_saveKey, JsonText(files)}, {k_metadataMember, metadata}}};
}

static BackendReply SyncWithFacebook(ServerCall& call, const Json& sent) {
    return SyncWith(call, "facebook", SignIns::AccountOf(call, TextMember(sent, "accessToken")));
}
static BackendReply SyncWithApple(ServerCall& call, const Json& sent) {
    const std::string proved = SignIns::AccountOf(call, TextMember(sent, "identityToken"));
    return SyncWith(call, "apple", proved == TextMember(sent, "appleUserID") ? proved : "");
}
static const BackendEvent s_syncWithFacebook("syncDataWithFacebookAuth", SyncWithFacebook);
static const BackendEvent s_syncWithApple("syncDataWithAppleAuth", SyncWithApple);

} // namespace platform
