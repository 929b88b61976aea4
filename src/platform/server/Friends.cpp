/*
 * Answers the social requests that list, add, delete and block friends, all on one table of
 * relations seen from one player's side. A handler finds the named player, decides by the state
 * that StateOf reads, then writes rows and keeps the waiting request in the Inbox in step with
 * them. Friendship takes two calls of the same request: the first leaves HasAsked on the caller's
 * row and WasAsked on the other's, and the second, from the other player, finds his WasAsked and
 * turns both rows into AreFriends.
 */
#include "platform/server/Friends.h"

#include "platform/server/Accounts.h"
#include "platform/server/Inbox.h"
#include "platform/server/Profiles.h"
#include "platform/server/RateLimit.h"
#include "platform/server/SocialRequest.h"

using namespace engine;

namespace platform {

// Friends and requests have a row on both sides, a block only on the blocker's.
static const ServerTables s_friendTables("friends",
                                         {R"(
CREATE TABLE relations (
    player INTEGER NOT NULL REFERENCES players (id) ON DELETE CASCADE,
    other  INTEGER NOT NULL REFERENCES players (id) ON DELETE CASCADE,
    state  INTEGER NOT NULL CHECK (state BETWEEN 0 AND 3),
    since  INTEGER NOT NULL,
    PRIMARY KEY (player, other),
    CHECK (player <> other)
) STRICT, WITHOUT ROWID)",
                                          "CREATE INDEX relations_back ON relations (other, state)"});

// Reads one direction; swapping the two players gives the other one's view. None is 4 and can't be
// stored, for the CHECK admits 0 to 3: it stands for a missing row.
Friends::State Friends::StateOf(const ServerCall& call, std::int64_t player, std::int64_t other) {
    const auto found =
        call.data.Read("SELECT state FROM relations WHERE player = ? AND other = ?", player, other);
    return found.empty() ? None : State(found[0][0].As<std::int64_t>());
}

// Writes one side, so a friendship takes two calls. The primary key makes REPLACE overwrite the
// earlier state, and `since` starts anew.
static void Relate(ServerCall& call, std::int64_t player, std::int64_t other, Friends::State state) {
    call.data.Write("INSERT OR REPLACE INTO relations VALUES (?, ?, ?, ?)", player, other,
                    std::int64_t(state), call.now);
}
// Blocks stay: they are the other one's.
static void ForgetRelation(ServerCall& call, std::int64_t player, std::int64_t other) {
    // The caller's own row goes whatever its state, so deleting somebody also lifts a block that
    // the caller had set on him.
    call.data.Write("DELETE FROM relations WHERE player = ? AND other = ?", player, other);
    call.data.Write("DELETE FROM relations WHERE player = ? AND other = ? AND state <> ?", other, player,
                    std::int64_t(Friends::Blocks));
    // Either of the two may have asked, and a request left in an inbox would outlive its relation.
    Inbox::TakeBackRequest(call, player, other);
    Inbox::TakeBackRequest(call, other, player);
}

static const PlayerTies s_friendTies({.misses = [](ServerCall& call, std::int64_t player) {
    return call.data.Has("SELECT 1 FROM relations WHERE player = ? AND state = ?", player,
                         std::int64_t(Friends::AreFriends));
}});

static ServerReply ListFriends(ServerCall& call) {
    constexpr std::int64_t k_most = 1000;
    Json friends = Json::array();
    // The order of the enum sorts the list: friends (0), then asked (1), was asked (2) and blocks
    // (3), the oldest first in each. Past the limit, the blocks are cut first.
    for (const auto& row :
         call.data.Read("SELECT other, state FROM relations WHERE player = ? ORDER BY state, since LIMIT ?",
                        call.player, k_most))
        friends.push_back({{"state", row[1].As<std::int64_t>()},
                           {"user", Profiles::TellPlainly(call, row[0].As<std::int64_t>())}});
    return Json{{"friends", friends}};
}
static const SocialRequest s_listFriends("friends", ListFriends);

// Whom the call names, by id or in place of a name; 0: nobody. The game names one at a time.
static std::int64_t NamedPlayer(const ServerCall& call) {
    // Ids go before user names, but both are looked up as social_id, and just the first text of
    // the list counts. The caller never finds himself, which the CHECK on relations would refuse.
    for (const char* list : {"ids", "usernames"})
        if (const auto named = TextsIn(call.body.value(list, Json())); !named.empty())
            return call.data.Number("SELECT id FROM players WHERE social_id = ? AND id <> ?", named[0],
                                    call.player);
    return 0;
}

static bool HasRoomForRelation(const ServerCall& call, std::int64_t player) {
    constexpr std::int64_t k_most = 1000; // the game reads one page
    // Rows of every state count, so blocks and open requests take up room too.
    return call.data.Number("SELECT count(*) FROM relations WHERE player = ?", player) < k_most;
}

static ServerReply AskToBeFriends(ServerCall& call, std::int64_t other) {
    static RateLimit& s_requests = *new RateLimit(RateLimit::PerHour(20));
    if (!s_requests.Admits(std::to_string(call.player))) throw ServerRefusal{429};
    // Inbox::Add stands last because it writes: it is reached only when both sides have room, and
    // when it refuses, neither relation is written.
    if (!HasRoomForRelation(call, call.player) || !HasRoomForRelation(call, other) ||
        !Inbox::Add(call, other, Inbox::Request, Json::object(), call.player))
        return RefuseSocially(k_tooManyThere, "There is no room for another request");
    Relate(call, call.player, other, Friends::HasAsked);
    Relate(call, other, call.player, Friends::WasAsked);
    return Json::object();
}
static ServerReply AcceptFriend(ServerCall& call, std::int64_t other) {
    // Both rows have stood since the request and are replaced, so nobody's count grows and no room
    // needs checking.
    Relate(call, call.player, other, Friends::AreFriends);
    Relate(call, other, call.player, Friends::AreFriends);
    // The request came from the other player, hence this order of arguments; the news of the
    // acceptance goes the opposite way.
    Inbox::TakeBackRequest(call, other, call.player);
    Inbox::Add(call, other, Inbox::Accepted, Json::object(), call.player);
    return Json::object();
}
static ServerReply AddFriend(ServerCall& call) {
    if (!Profiles::Has(call, call.player)) return RefuseSocially(k_sociallyForbidden, "Choose a name first");
    const std::int64_t other = NamedPlayer(call);
    // This looks from the other one's side. Whoever is blocked gets the same answer as for an
    // unknown name.
    if (!other || Friends::StateOf(call, other, call.player) == Friends::Blocks)
        return RefuseSocially(k_unknownSocially, "There is no such player");
    // Asking again while the request is open changes nothing and sends no second notification. The
    // default covers None and also the caller's own block, which HasAsked then replaces.
    switch (Friends::StateOf(call, call.player, other)) {
    case Friends::AreFriends:
    case Friends::HasAsked:
        return Json::object();
    case Friends::WasAsked:
        return AcceptFriend(call, other);
    default:
        return AskToBeFriends(call, other);
    }
}
static const SocialRequest s_addFriends("add_friends", AddFriend, {.changes = true});

static ServerReply DeleteFriend(ServerCall& call) {
    // A name that leads to nobody still gets the plain answer, as there is nothing to delete.
    if (const std::int64_t other = NamedPlayer(call)) ForgetRelation(call, call.player, other);
    return Json::object();
}
static const SocialRequest s_deleteFriends("delete_friends", DeleteFriend, {.changes = true});

static ServerReply BlockFriend(ServerCall& call) {
    const std::int64_t other = NamedPlayer(call);
    if (!other) return RefuseSocially(k_unknownSocially, "There is no such player");
    // Must come before Relate: it deletes the caller's row in any state, and so would take the new
    // block along.
    ForgetRelation(call, call.player, other);
    Relate(call, call.player, other, Friends::Blocks);
    return Json::object();
}
static const SocialRequest s_blockFriends("block_friends", BlockFriend, {.changes = true});

} // namespace platform
