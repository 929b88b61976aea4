/*
 * Keeps the chat of all dens in one table and gives it out in two ways: page by page as history,
 * and line by line to whoever holds an open line. StoreMessage does all the writing, for members'
 * words as for events that other code reports, and clears old rows as it goes. A DenListener is
 * asked again and again for what has a higher number than it last told, so both paging and
 * listening rest on message numbers that only rise. Membership is looked up anew for each request,
 * and by a listener on each turn until its line is over.
 */
#include "platform/server/DenChat.h"

#include "engine/base/Clock.h"
#include "engine/base/DateTime.h"
#include "engine/base/NumberText.h"
#include "engine/crypto/RandomBytes.h"
#include "platform/server/Accounts.h"
#include "platform/server/Competitions.h"
#include "platform/server/Dens.h"
#include "platform/server/Inbox.h"
#include "platform/server/Moderation.h"
#include "platform/server/PlainTexts.h"
#include "platform/server/Profiles.h"
#include "platform/server/RateLimit.h"
#include "platform/server/SocialRequest.h"
#include "platform/words/BlockedWords.h"

#include <atomic>

using namespace engine;

namespace platform {

// AUTOINCREMENT never gives a number twice, even when the newest rows are deleted, so a cursor or
// a listener's last number stays good. `username` holds the name as it was at the time of writing.
static const ServerTables s_chatTables("den chat",
                                       {R"(
CREATE TABLE chat_messages (
    number   INTEGER PRIMARY KEY AUTOINCREMENT,
    id       TEXT    NOT NULL UNIQUE,
    den      TEXT    NOT NULL REFERENCES dens (id) ON DELETE CASCADE,
    code     INTEGER NOT NULL,
    sender   INTEGER REFERENCES players (id) ON DELETE CASCADE,
    username TEXT    NOT NULL,
    content  TEXT    NOT NULL, -- JSON
    created  INTEGER NOT NULL,
    is_kept  INTEGER NOT NULL  -- others are only for those who listen
) STRICT)",
                                        "CREATE INDEX chat_of_den ON chat_messages (den, number)"});

// --- Writing ---

static void StoreMessage(ServerCall& call, const std::string& den, DenChat::Code code, std::int64_t sender,
                         const Json& content, bool isKept) {
    constexpr std::int64_t k_mostKept = 200, k_secondsForListeners = 60;
    call.data.Write("INSERT INTO chat_messages (id, den, code, sender, username, content, created, is_kept) "
                    "VALUES (?, ?, ?, ?, ?, ?, ?, ?)",
                    NewGuid(), den, std::int64_t(code), sender, Profiles::NameOf(call, sender),
                    JsonText(content), call.now, std::int64_t(isKept));
    // Each new message clears its own den: passing ones after 60 seconds, and all up to the 201st
    // newest kept one. With kept numbers 1 to 201, OFFSET 200 finds 1, and 200 stay. With fewer
    // kept ones the subquery is NULL, so only the age counts.
    call.data.Write(
        "DELETE FROM chat_messages WHERE den = ?1 AND ((is_kept = 0 AND created < ?2) OR number <= "
        "(SELECT number FROM chat_messages WHERE den = ?1 AND is_kept ORDER BY number DESC "
        "LIMIT 1 OFFSET ?3))",
        den, call.now - k_secondsForListeners, k_mostKept);
}

// Who it is, the server says: nobody speaks in another's name.
static Json ContentOf(const ServerCall& call, std::int64_t sender, const std::string& words) {
    const Json user = Profiles::Tell(call, sender);
    // Leader 0 becomes 3, Admin 2, Member 1, and whoever is in no den 0. The role is read at this
    // moment, so a message about joining must follow the new member row and one about leaving must
    // precede its removal.
    const int rights = Dens::Stranger - Dens::Of(call, sender).role; // as the game counts them: 3 leads
    return {{"v", "0"},
            {"m", words},
            {"u", user["display_name"]},
            {"p", user["avatar_url"]},
            {"r", std::to_string(rights)}};
}

void DenChat::Write(ServerCall& call, const std::string& den, Code code, std::int64_t player) {
    StoreMessage(call, den, code, player, ContentOf(call, player, ""), true);
}
void DenChat::Tell(ServerCall& call, const std::string& den, Code code, std::int64_t sender,
                   const Json& content) {
    // CameOntoBoard alone is kept. It therefore stands in the history and reaches its own sender
    // too, since a listener leaves out a player's own messages only if they aren't kept.
    StoreMessage(call, den, code, sender, content, code == CameOntoBoard);
}

// --- Reading ---

static Json TellMessage(const ServerDatabase::Row& row) {
    // The columns are taken by position and must stay in the order of k_readMessages.
    return {{"number", row[0].As<std::int64_t>()},
            {"id", row[1].As<std::string>()},
            {"channel", row[2].As<std::string>()},
            {"code", row[3].As<std::int64_t>()},
            {"sender_id", row[4].AsOr<std::string>("")},
            {"username", row[5].As<std::string>()},
            {"content", row[6].As<std::string>()},
            {"create_time", DateTime::FromUnixSeconds(row[7].As<std::int64_t>()).ToIsoText()}};
}
// Ends within the WHERE, so callers append their conditions with AND and give the den as the first
// parameter. The LEFT JOIN keeps messages whose sender is NULL; they are told with "" as
// sender_id.
static const std::string k_readMessages =
    "SELECT number, chat_messages.id, den, code, social_id, username, content, chat_messages.created "
    "FROM chat_messages LEFT JOIN players ON players.id = sender WHERE den = ? ";

// Goes backwards from the newest kept message. The cursor is the number of the last one told, and
// the next page takes what lies below it, so messages written meanwhile shift nothing.
static ServerReply TellHistory(ServerCall& call) {
    constexpr std::int64_t k_most = 100, k_newest = std::numeric_limits<std::int64_t>::max();
    const std::string den = Dens::Of(call, call.player).den;
    if (den.empty() || den != call.Text("channel"))
        return RefuseSocially(k_sociallyForbidden, "Only members read the chat");
    const std::int64_t before = ParseNumber<std::int64_t>(call.Text("cursor")).value_or(k_newest);
    // At least 1, so a full page is never an empty one and back() below has an element.
    const std::int64_t limit = std::clamp<std::int64_t>(call.Number("limit", 20), 1, k_most);
    Json messages = Json::array();
    for (const auto& row : call.data.Read(
             k_readMessages + "AND is_kept AND number < ? ORDER BY number DESC LIMIT ?", den, before, limit))
        messages.push_back(TellMessage(row));
    // A full page counts as a sign of more. With 40 messages and a limit of 20 the second page
    // still gives a cursor, and the third is empty and ends it.
    const bool hasMore = std::int64_t(messages.size()) == limit;
    const std::string cursor = hasMore ? std::to_string(messages.back()["number"].get<std::int64_t>()) : "";
    return Json{{"messages", messages}, {"next_cursor", cursor}};
}
static const SocialRequest s_history("channel_messages", TellHistory);

static const Moderation::Evidence s_message("message", [](const ServerCall& call, const std::string& id) {
    // Only a message from the caller's own den is found, and only if its sender still has an
    // account.
    const auto found = call.data.Read("SELECT content, social_id FROM chat_messages JOIN players "
                                      "ON players.id = sender WHERE chat_messages.id = ? AND den = ?",
                                      id, Dens::Of(call, call.player).den);
    if (found.empty()) return std::optional<Moderation::Reported>();
    return std::optional(Moderation::Reported{found[0][0].As<std::string>(), found[0][1].As<std::string>()});
});

// --- What members say ---

static ServerReply SendWords(ServerCall& call) {
    constexpr std::size_t k_longest = 500;
    const std::string den = Dens::Of(call, call.player).den;
    if (den.empty() || den != call.Text("channel"))
        return RefuseSocially(k_sociallyForbidden, "Only members write in the chat");
    if (Moderation::StateOf(call, call.player).IsMuted() || Moderation::StateOfDen(call, den).IsMuted())
        return RefuseSocially(k_sociallyForbidden, "The player may not write now");
    const Json sent = ReadJsonText(call.Text("content"));
    const std::string words =
        CutToUtf16Length(std::string(Trim(MakePlain(TextMember(sent, "m")))), k_longest);
    // Comes before the rate limit, so that empty words use up nothing of it.
    if (words.empty()) return {400, Json::object()};
    // Made once and never destroyed, so no thread that is still answering can find it gone when
    // the program ends.
    static RateLimit& s_sent = *new RateLimit(5, 1);
    if (!s_sent.Admits(std::to_string(call.player))) throw ServerRefusal{429};
    // Masked before it is stored, so history, listeners and the answer below all give the same
    // words.
    StoreMessage(call, den, DenChat::Words, call.player,
                 ContentOf(call, call.player, BlockedWords::Mask(words, "all")), true);
    // Read back, because number and id come into being only in StoreMessage. The new row is kept
    // and the newest of its den, so the clearing there can't have taken it.
    return TellMessage(
        call.data.Read(k_readMessages + "AND sender = ? ORDER BY number DESC LIMIT 1", den, call.player)
            .at(0));
}
static const SocialRequest s_sendWords("send", SendWords, {.changes = true});

// --- The open line ---

namespace {

// Shared by all who listen: each of them asks several times a second.
ServerDatabase& DataForListeners(const ServerCall& call) {
    // Opened by the first listener and never closed; later ones get the same connection, whatever
    // their own call holds.
    static ServerDatabase& s_data = *call.data.OpenForReading().release();
    return s_data;
}

// One who listens. It is asked on the connection's own thread, beside all other requests.
class DenListener {
public:
    // The listener outlives the request that made it. It copies what it needs of the call but
    // refers to `call.data`, which must live as long as the line does.
    DenListener(const ServerCall& call, std::string den, std::int64_t after)
        : m_data(DataForListeners(call)),
          m_allData(call.data),
          m_http(call.http),
          m_clockOffset(call.now - Clock::UnixSeconds()),
          m_player(call.player),
          m_den(std::move(den)),
          m_heard(after) {
        // Notifications up to now count as told, whatever `after` asks of the chat.
        m_news = m_data.Number("SELECT max(number) FROM notifications WHERE player = ?", m_player);
    }

    // The next lines, "" when there are none yet; nothing: the line ends.
    std::optional<std::string> Next() {
        // The turn before may have given a last line; only now does the line end.
        if (m_isOver) return std::nullopt;
        if (!m_data.Has("SELECT 1 FROM den_members WHERE player = ? AND den = ?", m_player, m_den)) {
            constexpr int k_removed = 999;
            m_isOver = true;
            // Both who left and who was removed have no member row any more; only the removed one
            // stands in den_closed_to and is told so.
            const bool isRemoved =
                m_data.Has("SELECT 1 FROM den_closed_to WHERE player = ? AND den = ?", m_player, m_den);
            return isRemoved ? Notification("", k_removed, "{}") : "";
        }
        ServerCall call{.http = m_http, .now = Clock::UnixSeconds() + m_clockOffset, .data = m_data};
        if (Moderation::StateOf(call, m_player).IsBanned()) {
            m_isOver = true;
            return "";
        }
        // Comes before the reading, so that what it brings can go out in this same turn.
        SettleOnceASecond(call.now);
        std::string lines;
        // In rising order, since m_heard takes the number of the last row. What exceeds 100 waits
        // for the next turn: 250 messages need three.
        for (const auto& row : m_data.Read(k_readMessages + "AND number > ? AND (is_kept OR sender <> ?) "
                                                            "ORDER BY number LIMIT 100",
                                           m_den, m_heard, m_player)) {
            m_heard = row[0].As<std::int64_t>();
            lines += Line("message", TellMessage(row));
        }
        for (const auto& row : m_data.Read("SELECT number, id, code, content FROM notifications "
                                           "WHERE player = ? AND number > ? AND code = ? ORDER BY number",
                                           m_player, m_news, std::int64_t(Inbox::DenChestOver))) {
            m_news = row[0].As<std::int64_t>();
            lines +=
                Notification(row[1].As<std::string>(), row[2].As<std::int64_t>(), row[3].As<std::string>());
        }
        return lines.empty() ? Ping() : lines;
    }

private:
    static std::string Line(const char* what, const Json& content) {
        // One JSON object with a single member on a line of its own, such as {"ping":true}.
        return JsonText({{what, content}}) + "\n";
    }
    static std::string Notification(const std::string& id, std::int64_t code, const std::string& content) {
        return Line("notification", {{"id", id}, {"code", code}, {"content", content}, {"sender_id", ""}});
    }
    // While somebody listens, nobody else may ask for anything.
    void SettleOnceASecond(std::int64_t now) {
        static std::atomic<std::int64_t> s_settled = 0;
        // The exchange lets one thread through for a second: if the last value was 999, the first
        // to bring 1000 gets 999 and settles, the next gets 1000 and returns.
        if (s_settled.exchange(now) == now) return;
        // Settling writes, so it needs m_allData instead of the connection for reading.
        ServerCall call{.http = m_http, .now = now, .data = m_allData};
        m_allData.InOneStep([&] {
            Competitions::Settle(call);
            return true;
        });
    }
    // So that the other side knows a silent line from a dead one.
    std::string Ping() {
        constexpr std::int64_t k_seconds = 15;
        // Starts at 0, so the first silent turn pings at once; after that at least 15 seconds lie
        // between two pings.
        if (Clock::UnixSeconds() < m_nextPing) return "";
        m_nextPing = Clock::UnixSeconds() + k_seconds;
        return Line("ping", true);
    }

    ServerDatabase &m_data, &m_allData;
    const HttpCall m_http;
    // What the request's time was ahead of the clock. Added to the clock on each turn, it keeps
    // the listener in the time of its request: 1000 against 400 gives 600.
    const std::int64_t m_clockOffset;
    const std::int64_t m_player;
    const std::string m_den;
    // The highest numbers told so far. Messages and notifications are numbered apart, so each
    // needs its own.
    std::int64_t m_heard, m_news, m_nextPing = 0;
    bool m_isOver = false;
};

} // namespace

// GET /social/listen?channel=DEN&after=N: first what was written after that message; without N only what is
// new.
static ServerReply Listen(ServerCall& call) {
    const std::string den = Dens::Of(call, call.player).den;
    if (den.empty() || den != call.query["channel"])
        return RefuseSocially(k_sociallyForbidden, "Only members hear the chat");
    const std::int64_t after = ParseNumber<std::int64_t>(call.query["after"]).value_or(0);
    // The highest number of all dens will do, as they share one numbering.
    const std::int64_t newest = call.data.Number("SELECT max(number) FROM chat_messages");
    const auto listener = std::make_shared<DenListener>(call, den, after > 0 ? after : newest);
    HttpReply reply;
    // The closure shares ownership, so the listener lives until the reply is done with it.
    reply.more = [listener] { return listener->Next(); };
    return reply;
}
static const SocialRequest s_listen("listen", Listen, {}, "GET");

} // namespace platform
