// The social backend: sessions, and which sign-in leads to an account.
#include "engine/base/Text.h"
#include "engine/crypto/Digest.h"
#include "engine/crypto/Encoding.h"
#include "engine/crypto/RandomBytes.h"
#include "platform/server/Accounts.h"
#include "platform/server/CloudSaves.h"
#include "platform/server/Competitions.h"
#include "platform/server/Moderation.h"
#include "platform/server/Profiles.h"
#include "platform/server/SecretFile.h"
#include "platform/server/SignIns.h"
#include "platform/server/SocialRequest.h"

#include <ctime>
#include <set>

using namespace engine;

namespace platform {

// The code in the body tells the reasons apart; the HTTP status is coarser. k_signInInUse gives
// 409 with code 6, while k_badToken and k_sociallyForbidden both give 403.
ServerReply RefuseSocially(SocialFault code, const std::string& message) {
    const int status = code == k_signInInUse ? 409 : code == k_denIsFull ? 400 : 403;
    return {status, Json{{"code", int(code)}, {"message", message}}};
}

// --- Sessions ---

static const std::string& SocialKey() {
    // Never freed: the server answers until the program has ended.
    static const std::string& key = *new std::string([] {
        // A stored key of fewer than 32 characters doesn't count and is replaced, which ends the
        // sessions signed with it. A new one has 64 hex digits.
        if (const auto known = SecretFile::Read("server_key"); known && known->size() >= 32) return *known;
        const std::string made = ToHex(RandomBytes(32));
        SecretFile::Write("server_key", made); // else all sign in anew after the next start
        return made;
    }());
    return key;
}
static std::string SignToken(const std::string& text) {
    return ToHex(HmacSha256(SocialKey(), text));
}

// The token names user and end, which the game reads, too. Whose game it is, the device's session says: a
// token that somebody else got hold of is worth nothing to him.
static ServerReply BeginSocialSession(ServerCall& call) {
    constexpr std::int64_t k_seconds = 30 * 24 * 3600;
    const Json says{{"uid", Accounts::SocialIdOf(call.data, call.player)},
                    {"exp", std::time(nullptr) + k_seconds}};
    // What is signed is the Base64 text, not the JSON, so the check needn't write the JSON again
    // in just the same way. Base64 has no dot, so the one between text and signature splits them
    // cleanly.
    const std::string text = ToBase64(JsonText(says));
    return Json{{"token", text + "." + SignToken(text)}, {"user_id", says["uid"]}};
}
static const ServerRequest s_beginSocialSession("POST", "/social/session", BeginSocialSession);

static bool HasSocialSession(const ServerCall& call) {
    const std::vector<std::string> parts = Split(call.BearerToken(), '.');
    // The signature comes first: what is decoded and parsed below is then only what this server
    // has signed.
    if (parts.size() != 2 || SignToken(parts[0]) != parts[1]) return false;
    const Json says = ParseJson(FromBase64(parts[0]));
    // The id is worked out anew for the player whose device asks. A device that has joined another
    // player's game therefore needs a new session, even if the old one has days left.
    return says.at("uid") == Accounts::SocialIdOf(call.data, call.player) &&
           says.at("exp") > std::time(nullptr);
}

static std::string FacebookOf(const ServerCall& call) {
    const auto known =
        call.data.Read("SELECT value FROM ids WHERE player = ? AND kind = 'facebook'", call.player);
    return known.empty() ? "" : known[0][0].As<std::string>();
}

// --- Requests ---

static constexpr std::string_view k_functions = "/social/rpc/";

// Requests register from constructors of static objects, whose order across source files isn't
// fixed. Inside a function, the map is made at its first use, whichever comes first.
static std::map<std::string, SocialRequest::Answer>& SocialRequestsByPath() {
    static std::map<std::string, SocialRequest::Answer> all;
    return all;
}

// Whoever is banned still has an account; but he meets nobody.
static bool ConcernsOthers(const std::string& path) {
    // A path that isn't listed counts as concerning others. A new request that banned players may
    // still use must be added here, with its full path.
    static const auto& s_own = *new std::set<std::string>{"/social/account",
                                                          "/social/link_facebook",
                                                          "/social/rpc/set_ombrevia_id",
                                                          "/social/rpc/is_child",
                                                          "/social/rpc/get_metadata",
                                                          "/social/rpc/unlink_facebook",
                                                          "/social/rpc/hijack_facebook_link",
                                                          "/social/rpc/set_as_secondary_device"};
    return !s_own.contains(path);
}

static ServerReply AnswerSocialFunction(ServerCall& call) {
    // From "/social/rpc/is_child" this leaves "is_child", the name under which the function was
    // registered.
    const auto answer = SocialFunction::Find(call.path.substr(k_functions.size()));
    if (!answer) return RefuseSocially(k_unknownSocially, "There is no such function");
    const SocialReply reply = answer(call, call.body.is_object() ? call.body : Json::object());
    // The function's own status travels in the body, so a negative one still comes with an
    // ordinary HTTP answer. AskSocially unwraps this form again.
    return Json{{"status_code", reply.status}, {"payload", reply.payload}};
}
// The ban is checked before anything is settled or answered. Functions branch off before the map
// is asked, because the map may hold a null answer for them.
static ServerReply AnswerSocially(ServerCall& call) {
    if (ConcernsOthers(call.path) && Moderation::StateOf(call, call.player).IsBanned())
        return RefuseSocially(k_sociallyForbidden, "The player is banned");
    Competitions::Settle(call);
    if (call.path.starts_with(k_functions)) return AnswerSocialFunction(call);
    if (!call.body.is_object()) call.body = Json::object();
    return SocialRequestsByPath().at(call.path)(call);
}
// Only requests from outside pass through here. AskSocially enters one step later, so its callers
// need no social token, but a ban still stops them.
static ServerReply AnswerWhoIsSignedIn(ServerCall& call) {
    return HasSocialSession(call) ? AnswerSocially(call) : RefuseSocially(k_badToken, "Sign in again");
}

// Builds a second call for the same player, device and time on the same database, so what the
// answer writes lands where the caller works. The name must be a registered one: for an unknown
// request the map's at throws.
std::optional<Json> AskSocially(const ServerCall& call, const std::string& name, const Json& body) {
    ServerCall asked{.http = call.http,
                     .path = "/social/" + name,
                     .body = body,
                     .player = call.player,
                     .device = call.device,
                     .now = call.now,
                     .data = call.data};
    const ServerReply reply = AnswerSocially(asked);
    const Json told = ParseJson(reply.body);
    if (reply.status != 200) return {};
    // Plain requests have no status_code and are given whole. For functions a negative status
    // means nothing: is_child answers -3 for a grown player, so the caller gets no value rather
    // than a payload.
    if (!told.contains("status_code")) return told;
    return told["status_code"] >= 0 ? std::optional(told["payload"]) : std::nullopt;
}

SocialRequest::SocialRequest(const char* name, Answer answer, ServerRequest::Rules rules, const char* method)
    : m_request(method, (std::string("/social/") + name).c_str(), AnswerWhoIsSignedIn, rules) {
    // The key is read back from the request, so it is the same path that the server's request
    // carries. The server itself only knows AnswerWhoIsSignedIn; the real answer is found here.
    SocialRequestsByPath()[m_request.path] = answer;
}
// The null answer is never called, since AnswerSocially sends paths under /social/rpc/ to
// SocialFunction. Returning the object works without a copy, which the class forbids, because it
// is built in the caller's place.
SocialRequest SocialRequest::ForFunction(const char* name, ServerRequest::Rules rules) {
    return SocialRequest((std::string("rpc/") + name).c_str(), nullptr, rules);
}
static const SocialRequest s_socialFunctions("rpc/", nullptr, {.changes = true});

// Entries that aren't text are passed over and don't use up the limit: with a most of 2, the list
// 7, "a", "b", "c" gives "a" and "b". What isn't a list gives none.
std::vector<std::string> TextsIn(const Json& list, std::size_t most) {
    std::vector<std::string> texts;
    if (list.is_array())
        for (const Json& one : list)
            if (one.is_string() && texts.size() < most) texts.push_back(one.get<std::string>());
    return texts;
}

Json ReadJsonText(const std::string& text) {
    try {
        const Json json = ParseJson(text, "text", k_mostServedValues);
        // Valid JSON that is a list or a number falls through to the empty object, so callers can
        // look up members without asking for the type.
        if (json.is_object()) return json;
    } catch (const JsonError&) { // as good as nothing
    }
    return Json::object();
}

// --- The account ---

static ServerReply TellSocialAccount(ServerCall& call) {
    return Json{{"user", Profiles::TellPlainly(call, call.player)}, {"facebook_id", FacebookOf(call)}};
}
static const SocialRequest s_socialAccount("account", TellSocialAccount);

static SocialReply SetOmbreviaId(ServerCall& call, const Json& sent) {
    const std::string id = TextMember(sent, "ombrevia_id");
    Accounts::NoteId(call.data, call.player, "user", id);
    return {id.empty() ? k_socialNotAllowed : 1};
}
static const SocialFunction s_setOmbreviaId("set_ombrevia_id", SetOmbreviaId);

static SocialReply TellWhetherChild(ServerCall& call, const Json&) {
    constexpr int k_yes = 1, k_no = -3;
    const auto player = call.data.Read("SELECT is_child FROM players WHERE id = ?", call.player);
    return {player.at(0)[0].As<std::int64_t>() ? k_yes : k_no};
}
static const SocialFunction s_isChild("is_child", TellWhetherChild);

// --- Which sign-in leads here ---

static std::int64_t PlayerWithFacebook(const ServerCall& call, const std::string& account) {
    const auto found =
        call.data.Read("SELECT player FROM ids WHERE kind = 'facebook' AND value = ?", account);
    // 0 stands for nobody; MayTake tests for it.
    return found.empty() ? 0 : found[0][0].As<std::int64_t>();
}
// It passes to this player with his whole game, so that until then it still leads to the other one.
static bool MayTake(const ServerCall& call, const std::string& account) {
    // Three cases pass: nobody has the account, this player has it, or another has it and his game
    // was handed to this one under the same account. An empty account, from a token that proves
    // nothing, never passes.
    const std::int64_t owner = PlayerWithFacebook(call, account);
    return !account.empty() &&
           (!owner || owner == call.player || CloudSaves::HandedTo(call).account == account);
}

static ServerReply LinkFacebook(ServerCall& call) {
    const std::string account = SignIns::AccountOf(call, call.Text("token")), own = FacebookOf(call);
    if (account.empty()) return {400, Json::object()};
    // A player has one Facebook account at a time. If his is A and the token proves B, he is
    // refused even when B is free, and must unlink A first. Linking A again is allowed.
    if (!MayTake(call, account) || (!own.empty() && own != account))
        return RefuseSocially(k_signInInUse, "It belongs to another player");
    Accounts::NoteId(call.data, call.player, "facebook", account); // keeps who has it
    return Json::object();
}
static const SocialRequest s_linkFacebook("link_facebook", LinkFacebook);

static SocialReply HijackFacebookLink(ServerCall& call, const Json& sent) {
    // A bad token gives an empty account, which MayTake refuses, so nothing is replaced without
    // proof.
    if (!MayTake(call, SignIns::AccountOf(call, TextMember(sent, "fb_token")))) return {k_socialNotAllowed};
    CloudSaves::ReplaceHanded(call);
    return {0};
}
static const SocialFunction s_hijackFacebookLink("hijack_facebook_link", HijackFacebookLink);

// Not the only way to a game that is kept here.
static SocialReply UnlinkFacebook(ServerCall& call, const Json&) {
    // Needed means that a save is kept and no Apple sign-in leads to it. Without a save, the link
    // may go even if it is the only one.
    const bool isNeeded =
        !call.data.Read("SELECT 1 FROM cloud_data WHERE player = ? AND key = 'save_data'", call.player)
             .empty() &&
        call.data.Read("SELECT 1 FROM ids WHERE player = ? AND kind = 'apple'", call.player).empty();
    if (isNeeded) return {k_socialNotAllowed};
    // Only the tie to the player goes. Name and password stay in sign_ins, so the same account can
    // be linked again.
    call.data.Write("DELETE FROM ids WHERE player = ? AND kind = 'facebook'", call.player);
    return {0};
}
static const SocialFunction s_unlinkFacebook("unlink_facebook", UnlinkFacebook);

// Tag and id in the request are public, so they open nothing: the device joins whose game it was handed.
static SocialReply SetAsSecondaryDevice(ServerCall& call, const Json&) {
    constexpr int k_isThereAlready = -4;
    // Read before Join, which may move the call to another player; afterwards the two can't be
    // compared.
    const std::int64_t before = call.player;
    if (!CloudSaves::Join(call)) return {k_socialNotAllowed};
    return {call.player == before ? k_isThereAlready : 0};
}
static const SocialFunction s_setAsSecondaryDevice("set_as_secondary_device", SetAsSecondaryDevice);

} // namespace platform
