// What Facebook tells the game of a player who signed in. His friends there are those whom he has here.
#include "engine/base/NumberText.h"
#include "engine/crypto/Digest.h"
#include "engine/draw/gpu/Image.h"
#include "platform/server/Friends.h"
#include "platform/server/Profiles.h"
#include "platform/server/SignIns.h"

using namespace engine;

namespace platform {

// A plain colour, different for each player.
static HttpReply GraphPicture(const std::string& account) {
    constexpr int k_pixels = 200;
    const std::string digest = Md5(account);
    // Three bytes of the digest give red, green and blue between 0.4 (byte 0) and about 0.9 (byte
    // 255), so the same account has the same colour each time. Without the cast, bytes above 127
    // could count as negative.
    const auto part = [&](int i) { return 0.4f + float(std::uint8_t(digest[std::size_t(i)])) / 512; };
    const Image picture(k_pixels, k_pixels, {part(0), part(1), part(2), 1});
    return {.body = picture.EncodePng(), .contentType = "image/png"};
}

// By their camps' names: those with which they sign in are nobody else's business.
static Json FriendsOnFacebook(ServerCall& call) {
    Json friends = Json::array();
    // The join leaves out friends who have no id of this kind. One direction is enough, for a
    // friendship has a row on both sides.
    const auto accounts =
        call.data.Read("SELECT ids.value, other FROM relations JOIN ids ON ids.player = relations.other "
                       "WHERE relations.player = ? AND relations.state = ? AND ids.kind = 'facebook'",
                       call.player, int(Friends::AreFriends));
    for (const auto& row : accounts)
        friends.push_back(
            {{"id", row[0].As<std::string>()}, {"name", Profiles::NameOf(call, row[1].As<std::int64_t>())}});
    return friends;
}

static ServerReply AnswerGraph(ServerCall& call) {
    const std::string account = SignIns::AccountOf(call, call.BearerToken());
    if (account.empty()) return {403, Json::object()};
    // Leaves what follows the registered prefix: "/graph/me/friends" becomes "me/friends".
    const std::string path = call.path.substr(std::string_view("/graph/").size());
    const Json self{{"id", account}, {"name", SignIns::NameOf(call, account)}};
    if (path == "me") return self;
    if (path == "me/friends") return Json{{"data", FriendsOnFacebook(call)}};
    if (path == "me/permissions")
        return Json{{"data", {{{"permission", "public_profile"}}, {{"permission", "user_friends"}}}}};
    // The account is taken from the path and not from the token, so friends' pictures can be had
    // as well.
    if (path.ends_with("/picture")) return GraphPicture(path.substr(0, path.find('/')));
    if (!path.ends_with("/scores")) return {404, Json::object()};
    // The score told is that of the token's account, whatever stands before "/scores". at(0)
    // counts on a row in sign_ins for it.
    const auto score = call.data.Read("SELECT score FROM sign_ins WHERE account = ?", account);
    return Json{{"data", {{{"score", score.at(0)[0].As<std::int64_t>()}, {"user", self}}}}};
}
static const ServerRequest s_graph("GET", "/graph/", AnswerGraph);

static ServerReply PostScore(ServerCall& call) {
    const std::string account = SignIns::AccountOf(call, call.BearerToken());
    const auto score = ParseNumber<std::int64_t>(call.Text("score"));
    if (account.empty()) return {403, Json::object()};
    // Tests whether there is a number, not its value, so a score of 0 is stored. A lower score
    // replaces a higher one too.
    if (!score) return {400, Json::object()};
    call.data.Write("UPDATE sign_ins SET score = ? WHERE account = ?", *score, account);
    return Json{{"success", true}};
}
static const ServerRequest s_postScore("POST", "/graph/me/scores", PostScore);

} // namespace platform
