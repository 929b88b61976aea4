// Gifts between friends, and invitations that were shared outside the game.
#include "platform/server/Friends.h"
#include "platform/server/Inbox.h"
#include "platform/server/Profiles.h"
#include "platform/server/SocialRequest.h"

#include <set>

using namespace engine;

namespace platform {

// What may be sent is counted for a day from the first one on.
static constexpr std::int64_t k_giftDay = 24 * 3600;
// One that ends later than this began while the clock was wrong. A corrected second changes nothing.
static constexpr std::int64_t k_latestEnd = 2 * k_giftDay;
// Both bounds matter. With now = 1,000,000 an end at 1,086,400 is running, one at 1,000,000 is
// over, and one beyond 1,172,800 doesn't count.
static bool IsRunning(const ServerCall& call, std::int64_t until) {
    return until > call.now && until <= call.now + k_latestEnd;
}

// Recipients refer to the period's row and not straight to the player, so deleting the period
// clears them, and the period has to be written first.
static const ServerTables s_friendGiftTables("gifts between friends", {R"(
CREATE TABLE gift_periods (
    player INTEGER PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE,
    until  INTEGER NOT NULL
) STRICT)",
                                                                       R"(
CREATE TABLE gift_recipients ( -- of the running period
    player    INTEGER NOT NULL REFERENCES gift_periods (player) ON DELETE CASCADE,
    recipient INTEGER NOT NULL REFERENCES players (id) ON DELETE CASCADE,
    PRIMARY KEY (player, recipient)
) STRICT, WITHOUT ROWID)",
                                                                       R"(
CREATE TABLE invites (
    player  INTEGER PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE,
    sent    INTEGER NOT NULL DEFAULT 0, -- since the last friend dragon
    claimed INTEGER NOT NULL DEFAULT 0, -- friend dragons
    today   INTEGER NOT NULL DEFAULT 0, -- until then
    until   INTEGER NOT NULL DEFAULT 0
) STRICT)"});

// --- Gifts ---

static Json CountGifts(const ServerCall& call) {
    // Stays 0 for a player who has sent nothing yet, which IsRunning takes as over.
    const std::int64_t until =
        call.data.Number("SELECT until FROM gift_periods WHERE player = ?", call.player);
    Json recipients = Json::array();
    // The rows of an ended period stay until the next gift is sent, so they are passed over here.
    // The end is stored in seconds and told in milliseconds.
    if (IsRunning(call, until))
        for (const auto& row : call.data.Read(
                 "SELECT social_id FROM gift_recipients JOIN players ON id = recipient WHERE player = ?",
                 call.player))
            recipients.push_back(row[0].As<std::string>());
    return {{"recipients", recipients}, {"reset_timestamp", until * 1000}};
}

// The game draws one of these.
static bool IsFriendGift(const std::string& kind) {
    static const auto& s_kinds = *new std::set<std::string>{"Dreamflower_1",
                                                            "Dreamflower_2",
                                                            "Dreamflower_3",
                                                            "Magic_Coin_1_Root",
                                                            "Life_Orb_1_Root",
                                                            "Green_Tree_1",
                                                            "Green_Tree_2",
                                                            "Elder_Tree_1",
                                                            "Autumn_Tree_Leaf",
                                                            "Dragon_Friend_0",
                                                            "Dragon_Friend_0_Fragment"};
    return s_kinds.contains(kind);
}

// Checks that only read come first, then the inbox, then the record of the gift, so a refused gift
// doesn't count against the day. An unknown kind gets the same code as somebody who is no friend.
static SocialReply SendGift(ServerCall& call, const Json& sent) {
    enum { k_done = 0, k_noFriend = -1, k_inboxFull = -2, k_noMoreToday = -3, k_sentAlready = -4 };
    constexpr std::int64_t k_mostADay = 5;
    const std::string kind = TextMember(sent, "gift_id");
    const std::int64_t friendId = Profiles::Find(call, TextMember(sent, "user_id"));
    if (!friendId || !IsFriendGift(kind) ||
        Friends::StateOf(call, call.player, friendId) != Friends::AreFriends)
        return {k_noFriend};

    // The last day's recipients go with it.
    call.data.Write("DELETE FROM gift_periods WHERE player = ? AND (until <= ? OR until > ?)", call.player,
                    call.now, call.now + k_latestEnd);
    // Outdated periods are gone by now, so whatever is found belongs to the running one and needs
    // no look at the time. Coming before the count, it answers -4 for a repeated friend even on a
    // full day.
    if (call.data.Has("SELECT 1 FROM gift_recipients WHERE player = ? AND recipient = ?", call.player,
                      friendId))
        return {k_sentAlready};
    // The fifth gift still finds four rows and passes; the sixth finds five and is refused.
    if (call.data.Number("SELECT count(*) FROM gift_recipients WHERE player = ?", call.player) >= k_mostADay)
        return {k_noMoreToday};
    // The last thing that can refuse, because it already puts the gift into the friend's inbox.
    if (!Inbox::Add(call, friendId, Inbox::Gift, {{"gift_id", kind}}, call.player)) return {k_inboxFull};
    // IGNORE keeps the end that the first gift set, so later ones don't prolong the period: after
    // gifts at 10:00 and 20:00 it still ends at 10:00 the next day.
    call.data.Write("INSERT OR IGNORE INTO gift_periods VALUES (?, ?)", call.player, call.now + k_giftDay);
    call.data.Write("INSERT INTO gift_recipients VALUES (?, ?)", call.player, friendId);
    return {k_done, CountGifts(call)};
}
static const SocialFunction s_sendGift("send_gift", SendGift);

// --- Invitations ---

static constexpr std::int64_t k_countedInvitesADay = 4;

// Only reads, so asking starts no period. `today` is reset by the next invitation and may be left
// from an earlier day; therefore the day is full only while the period runs.
static Json CountInvites(const ServerCall& call) {
    const auto known =
        call.data.Read("SELECT claimed, sent, until, today FROM invites WHERE player = ?", call.player);
    // The columns are numbered as in the SELECT, not as in the table. A player without a row gets
    // zeros.
    const auto at = [&](int column) { return known.empty() ? 0 : known[0][column].As<std::int64_t>(); };
    return {{"rewards_claimed", at(0)},
            {"invites_sent", at(1)},
            {"reset_timestamp", at(2) * 1000},
            {"is_day_full", at(3) >= k_countedInvitesADay && IsRunning(call, at(2))}};
}

static SocialReply NoteInvite(ServerCall& call, const Json&) {
    constexpr int k_noMoreToday = -3;
    // A new row has until = 0, which the next statement takes for an ended period and so starts
    // the first one.
    call.data.Write("INSERT OR IGNORE INTO invites (player) VALUES (?)", call.player);
    // Restarts the day's count only. `sent` goes on across days until a dragon is claimed.
    call.data.Write("UPDATE invites SET today = 0, until = ? WHERE player = ? AND (until <= ? OR until > ?)",
                    call.now + k_giftDay, call.player, call.now, call.now + k_latestEnd);
    // The limit stands in the condition, so test and count are one statement. The fifth invitation
    // of a period changes no row, raises neither counter and is answered with -3.
    const int counted = call.data.Write(
        "UPDATE invites SET today = today + 1, sent = sent + 1 WHERE player = ? AND today < ?", call.player,
        k_countedInvitesADay);
    // Read after the update, so the answer includes this invitation; a refused one learns the end
    // of the period too.
    const Json counts = CountInvites(call);
    return {counted ? 0 : k_noMoreToday,
            {{"timestamp", counts["reset_timestamp"]}, {"is_day_full", counts["is_day_full"]}}};
}
static const SocialFunction s_noteInvite("send_social_network_invite", NoteInvite);

static SocialReply ClaimFriendDragon(ServerCall& call, const Json&) {
    // Needs four counted invitations and sets them to zero, so a surplus is lost: six sent give
    // one dragon and leave none. As condition and change are one statement, the same four can't
    // pay twice. Without a row nothing changes, and the claim is refused.
    const int claimed = call.data.Write(
        "UPDATE invites SET claimed = claimed + 1, sent = 0 WHERE player = ? AND sent >= 4", call.player);
    return {claimed ? 0 : k_socialNotAllowed};
}
static const SocialFunction s_claimFriendDragon("claim_social_reward", ClaimFriendDragon);

// --- What counts of both ---

static SocialReply TellCounters(ServerCall& call, const Json&) {
    return {0, {{"gifts", CountGifts(call)}, {"invite", CountInvites(call)}}};
}
static const SocialFunction s_tellCounters("get_metadata", TellCounters);
static const SocialRequest s_tellCountersRules = SocialRequest::ForFunction("get_metadata");

} // namespace platform
