/*
 * Keeps the scores that players earn for their den in events and den chests, from registration to
 * prizes. Register copies an event's rules from the served file into the competitions table, and
 * from then on WriteRecord, ListRecords and Settle work from that copy, found by its id.
 * WriteRecord checks den and time, bounds what the game sends, stores it and answers with the
 * player's place in his den. Gains gather in the untold column until Settle has them told in the
 * den's chat. Settle also gives the prizes once the time for last points has passed, so it has to
 * be called again and again.
 */
#include "platform/server/Competitions.h"

#include "engine/base/Log.h"
#include "platform/server/Accounts.h"
#include "platform/server/DenChat.h"
#include "platform/server/Dens.h"
#include "platform/server/Inbox.h"
#include "platform/server/Profiles.h"
#include "platform/server/ServedFiles.h"
#include "platform/server/SocialRequest.h"
#include "platform/server/Wishes.h"

using namespace engine;

namespace platform {

// Register fills competitions without naming its columns, so a new column there needs a value in
// that INSERT as well. Deleting a competition takes its scores along, on which Settle relies when
// it clears out old ones. The index ranking serves RankingOf, and the partial one on told serves
// TellGains, which looks for rows with untold points.
static const ServerTables
    s_competitionTables("competitions", {R"(
CREATE TABLE competitions (
    id       TEXT    PRIMARY KEY, -- as the game names it, too
    event    TEXT    NOT NULL,
    is_chest INTEGER NOT NULL,
    rules    TEXT    NOT NULL, -- as the event was served, for it is gone when the prizes are given
    well     TEXT    NOT NULL,
    starts   INTEGER NOT NULL,
    until    INTEGER NOT NULL,
    settled  INTEGER           -- when the prizes were given
) STRICT, WITHOUT ROWID)",
                                         R"(
CREATE TABLE scores (
    competition TEXT    NOT NULL REFERENCES competitions (id) ON DELETE CASCADE,
    player      INTEGER NOT NULL REFERENCES players (id) ON DELETE CASCADE,
    den         TEXT    NOT NULL, -- counts for this one, even when it is gone
    score       INTEGER NOT NULL DEFAULT 0,
    subscore    INTEGER NOT NULL DEFAULT 0,
    healed_land INTEGER NOT NULL DEFAULT 0,
    wish        TEXT    NOT NULL DEFAULT '',
    wish_until  INTEGER NOT NULL DEFAULT 0,
    wish_paid   INTEGER NOT NULL DEFAULT 0,
    untold      INTEGER NOT NULL DEFAULT 0, -- points of which the den's chat hasn't heard yet
    told        INTEGER NOT NULL DEFAULT 0,
    created     INTEGER NOT NULL,
    changed     INTEGER NOT NULL,
    PRIMARY KEY (competition, player)
) STRICT, WITHOUT ROWID)",
                                         "CREATE INDEX ranking ON scores (competition, den, score DESC)",
                                         "CREATE INDEX untold_scores ON scores (told) WHERE untold > 0"});

namespace {

// Built either by CompetitionOf from what is served now, or by FindCompetition from the stored
// copy. The latter fills the members by position, so their order has to match its list of values.
struct Competition {
    std::string id, event;
    bool isChest = false;
    Json rules, well; // null: there is none
    std::int64_t starts = 0, until = 0;

    // A rule that is missing counts as 0, which has its own effect in each place: without "rwu"
    // any score binds a player to his den, and without "rwl" nobody is told to have come onto the
    // board.
    std::int64_t Rule(const char* name) const { return rules.value(name, std::int64_t(0)); }
};

// One row of scores without its keys. ReadScore fills it by position, so the order of the members,
// and of those of the wish, has to follow its SELECT.
struct Score {
    std::string den;
    std::int64_t score = 0, subscore = 0, healedLand = 0;
    Wishes::Wish wish;
};

} // namespace

// --- Which ones there are ---

static std::optional<Competition> CompetitionOf(const ServedFiles::Experiment& served) {
    // Chests and events are served in different shapes. The member "Config" tells them apart, and
    // the names of all other members read below depend on it.
    const bool isChest = served.variables.contains("Config");
    const Json event = served.variables.value(isChest ? "Config" : "data", Json::object());
    const Json custom = event.value(isChest ? "CustomData" : "CustomParameters", Json::object());
    // Not everything served is a competition: it has to carry rules under "competition", and a
    // chest must be marked as active besides.
    if (!custom.contains("competition") || (isChest && !event.value("IsEventActive", false))) return {};
    // at() throws when a member is missing, unlike value() above: an event with rules but without
    // an id or dates is an error and isn't passed over.
    Competition found{.event = event.at(isChest ? "DenChestEventID" : "ID").get<std::string>(),
                      .isChest = isChest,
                      .rules = custom["competition"],
                      .well = custom.value("wishingWell", Json()),
                      .starts = event.at(isChest ? "StartDate" : "StartDateTimestamp").get<std::int64_t>(),
                      .until = event.at(isChest ? "EndDate" : "EndDateTimestamp").get<std::int64_t>()};
    constexpr int k_betweenDens = 300;
    // The rule "st" is added to the base number: event "abc" with "st" 2 becomes "abc-pvpg-302",
    // and without that rule "abc-pvpg-300". The game uses the same id, so the form can't change on
    // one side alone.
    found.id = found.event + "-pvpg-" + std::to_string(k_betweenDens + found.Rule("st"));
    return found;
}

// The rules are those that the event was served with, not those that a game sends.
static std::optional<Competition> FindServed(const ServerCall& call, const std::string& event, bool isChest) {
    // Goes through what runs for this very call, so an event that isn't served to this player
    // isn't found for him, even if others take part in it.
    for (const auto& served : ServedFiles::Running(call, isChest ? "hc_den_chest" : "hc_event_"))
        if (auto found = CompetitionOf(served); found && found->event == event) return found;
    return {};
}

// Reads the copy that Register stored, so it still finds a competition whose event is no longer
// served. That is what lets late points come in and prizes be given after the end.
static std::optional<Competition> FindCompetition(const ServerCall& call, const std::string& id) {
    const auto found = call.data.Read(
        "SELECT id, event, is_chest, rules, well, starts, until FROM competitions WHERE id = ?", id);
    if (found.empty()) return {};
    const ServerDatabase::Row& row = found[0];
    const Json well = ReadJsonText(row[4].As<std::string>());
    return Competition{row[0].As<std::string>(),
                       row[1].As<std::string>(),
                       row[2].As<std::int64_t>() != 0,
                       ReadJsonText(row[3].As<std::string>()), // nobody waits for one that is damaged
                       well.empty() ? Json() : well,
                       row[5].As<std::int64_t>(),
                       row[6].As<std::int64_t>()};
}

// Nothing comes back for a player who has registered but not scored yet, since the row is first
// written by StoreScore. Callers that take value() at once rely on a row being there.
static std::optional<Score> ReadScore(const ServerCall& call, const std::string& competition,
                                      std::int64_t player) {
    const auto found =
        call.data.Read("SELECT den, score, subscore, healed_land, wish, wish_until, wish_paid FROM scores "
                       "WHERE competition = ? AND player = ?",
                       competition, player);
    if (found.empty()) return {};
    const ServerDatabase::Row& row = found[0];
    return Score{row[0].As<std::string>(),
                 row[1].As<std::int64_t>(),
                 row[2].As<std::int64_t>(),
                 row[3].As<std::int64_t>(),
                 {row[4].As<std::string>(), row[5].As<std::int64_t>(), row[6].As<std::int64_t>()}};
}

// --- Taking part ---

static SocialReply Register(ServerCall& call, const Json& sent, bool isChest) {
    constexpr int k_done = 1, k_unknownEvent = -1003, k_scoredForAnother = -1050;
    const std::string den = Dens::Of(call, call.player).den;
    // The den that the game names must be the one the server knows for the player. A game that
    // hasn't noticed a change of den is turned away before anything is written.
    if (den.empty() || den != TextMember(sent, "gid")) return {k_socialNotAllowed};
    const auto served = FindServed(call, TextMember(sent, "eid"), isChest);
    if (!served) return {k_unknownEvent};
    // The first player to register fixes rules, well and dates. For those after him the INSERT is
    // ignored, so later changes to the served file don't reach a competition that is under way.
    call.data.Write("INSERT OR IGNORE INTO competitions VALUES (?, ?, ?, ?, ?, ?, ?, NULL)", served->id,
                    served->event, std::int64_t(isChest), JsonText(served->rules), JsonText(served->well),
                    served->starts, served->until);
    // A player who changed dens takes his points along unless he is bound to the old one: by a
    // chest, by the rule "rrj", or by having reached "rwu". With "rwu" 100, a score of 40 moves to
    // the new den as a whole, while one of 100 stays and the player is refused.
    if (const auto known = ReadScore(call, served->id, call.player); known && known->den != den) {
        const bool isBound =
            isChest || served->rules.value("rrj", false) || known->score >= served->Rule("rwu");
        if (isBound) return {k_scoredForAnother};
        call.data.Write("UPDATE scores SET den = ? WHERE competition = ? AND player = ?", den, served->id,
                        call.player);
    }
    // The game gets the id back, by which write_record and comp_list2 find the competition.
    return {k_done, served->id};
}
static const SocialFunction s_registerEvent("comp_reg2", [](ServerCall& call, const Json& sent) {
    return Register(call, sent, false);
});
static const SocialFunction s_registerChest("den_chest_reg", [](ServerCall& call, const Json& sent) {
    return Register(call, sent, true);
});

// --- Lists ---

// A den's, the best first.
static std::vector<std::int64_t> RankingOf(const ServerCall& call, const std::string& competition,
                                           const std::string& den) {
    // Among equal scores the one whose row was changed first stands higher, and the player's
    // number settles what is still equal. The order is thus definite, and the list, the answer to
    // a new score and the prizes agree on the ranks.
    std::vector<std::int64_t> players;
    for (const auto& row : call.data.Read("SELECT player FROM scores WHERE competition = ? AND den = ? ORDER "
                                          "BY score DESC, changed, player",
                                          competition, den))
        players.push_back(row[0].As<std::int64_t>());
    return players;
}

// Needs a stored score, for value() throws without one. Numbers go out as texts, and the metadata
// is itself a text that holds JSON, in the same form in which WriteRecord reads it.
static Json TellRecord(const ServerCall& call, const std::string& competition, std::int64_t player,
                       int rank) {
    const Score score = ReadScore(call, competition, player).value();
    const Json metadata{
        {"gid", score.den},      {"hl", score.healedLand},
        {"wi", score.wish.goal}, {"wt", score.wish.until},
        {"wp", score.wish.paid}, {"wc", ""}}; // with which the game sends what it gained since
    return {{"leaderboard_id", competition},
            {"owner_id", Accounts::SocialIdOf(call.data, player)},
            {"username", Profiles::NameOf(call, player)},
            {"rank", std::to_string(rank)},
            {"score", std::to_string(score.score)},
            {"subscore", std::to_string(score.subscore)},
            {"metadata", JsonText(metadata)}};
}

static SocialReply ListRecords(ServerCall& call, const Json& sent) {
    constexpr int k_done = 1, k_unknown = -1040;
    const std::string id = TextMember(sent, "id"), den = Dens::Of(call, call.player).den;
    if (!FindCompetition(call, id)) return {k_unknown};
    if (den.empty()) return {k_socialNotAllowed};
    Json records = Json::array(), own = Json::array();
    for (const std::int64_t player : RankingOf(call, id, den)) {
        // The size is taken before the new record is added, so the first one gets rank 1.
        records.push_back(TellRecord(call, id, player, int(records.size()) + 1));
        if (player == call.player) own.push_back(records.back());
    }
    // The whole den fits into one answer, so both cursors stay empty. A player without a score yet
    // gets an empty "owner_records" but still sees the others.
    const Json list{{"owner_records", own}, {"records", records}, {"next_cursor", ""}, {"prev_cursor", ""}};
    return {k_done, {{"list", JsonText(list)}}};
}
static const SocialFunction s_listRecords("comp_list2", ListRecords);
static const SocialRequest s_listRecordsRules = SocialRequest::ForFunction("comp_list2");

// --- Points ---

// Those of the last moments are on their way when the event ends.
static constexpr std::int64_t k_secondsForLastPoints = 30;

// Reads the score afresh for the total "t", so a new score has to be stored before this is called.
// The message goes to the den for which the score counts.
static void TellScore(ServerCall& call, const Competition& competition, std::int64_t player,
                      DenChat::Code code, std::int64_t gained) {
    const Score score = ReadScore(call, competition.id, player).value();
    DenChat::Tell(call, score.den, code, player,
                  {{"e", competition.event},
                   {"o", Accounts::SocialIdOf(call.data, player)},
                   {"s", gained},
                   {"t", score.score}});
}

// Nobody gets more than the keenest player could earn.
static std::int64_t MostPoints(const Competition& competition, std::int64_t now) {
    constexpr std::int64_t k_day = 24 * 3600, k_chestADay = 1000, k_eventADay = 5000;
    // Each day that has begun adds a full day's share. An event allows 5000 points from its first
    // second and 10000 after 25 hours, since 1 + 25 / 24 is 2 in whole numbers; a chest allows
    // 1000 and 2000.
    return (competition.isChest ? k_chestADay : k_eventADay) * (1 + (now - competition.starts) / k_day);
}

// What a score counts: a chest's always adds up; an event's is a gain when the game knows its record, else a
// total that only ever raises it.
static std::int64_t AddUp(const Competition& competition, std::int64_t before, std::int64_t sent,
                          bool isGain) {
    enum { k_adds = 1, k_sets = 2 };
    const std::int64_t how = competition.Rule("lt");
    // With 50 points before and 20 sent as a gain, "lt" 1 gives 70 and "lt" 2 gives 20. Sent as a
    // total, the 20 leave the 50 as they are. The result may be lower than before; WriteRecord
    // sees to it that the score doesn't fall.
    if (competition.isChest || (isGain && how == k_adds)) return before + sent;
    return how == k_sets && isGain ? sent : std::max(before, sent);
}

static void StoreScore(ServerCall& call, const Competition& competition, const Score& score,
                       std::int64_t gained) {
    // Makes the row if this is the first score; the UPDATE below then fills it in either case. The
    // den is set here alone, so a known row keeps its own, which Register may change.
    call.data.Write(
        "INSERT INTO scores (competition, player, den, created, changed) VALUES (?1, ?2, ?3, ?4, ?4) "
        "ON CONFLICT DO NOTHING",
        competition.id, call.player, score.den, call.now);
    // Gains add up in untold until TellGains takes them. The time in changed moves on even when
    // the score stays the same, as after paying for a wish, which puts the player behind others
    // with equal points.
    call.data.Write("UPDATE scores SET score = ?, subscore = ?, healed_land = ?, wish = ?, wish_until = ?, "
                    "wish_paid = ?, untold = untold + ?, changed = ? WHERE competition = ? AND player = ?",
                    score.score, score.subscore, score.healedLand, score.wish.goal, score.wish.until,
                    score.wish.paid, gained, call.now, competition.id, call.player);
}

// Whatever the game sends becomes a number from 0 to most: -5 gives 0, and so does a missing
// member, a text such as "7" or a fraction such as 2.5.
static std::int64_t NumberMember(const Json& object, const char* name, std::int64_t most) {
    const auto found = object.find(name);
    const bool isNumber = found != object.end() && found->is_number_integer();
    return isNumber ? std::clamp<std::int64_t>(found->get<std::int64_t>(), 0, most) : 0;
}

// Bounds the numbers taken from one message, so that adding them to a stored score stays far from
// overflowing.
static constexpr std::int64_t k_mostAtOnce = 1'000'000;

// While it runs, and for the den that the game names: it may not know yet that the player has left that one.
static bool MayScore(const ServerCall& call, const Competition& competition, const std::string& den,
                     const Json& metadata) {
    // The end fits together with Settle, which takes a competition from until + 30 on. With until
    // at 1000, points are accepted up to 1029 and prizes are given from 1030, so no score changes
    // after its prizes. Whoever changes one bound has to change the other.
    return !den.empty() && TextMember(metadata, "gid") == den && call.now >= competition.starts &&
           call.now < competition.until + k_secondsForLastPoints;
}

// For a message that brings no points. The subscore rises by one when Wishes::Pay returns true and
// "wc" is empty; a payment that names a choice there doesn't raise it.
static void PayForWish(Score& score, const Competition& competition, const Json& metadata, std::int64_t now) {
    const Wishes::Payment payment{TextMember(metadata, "wc"), NumberMember(metadata, "wp", k_mostAtOnce)};
    const bool isNew = Wishes::Pay(score.wish, payment, competition.well, score.healedLand, score.score, now);
    score.subscore += isNew && payment.chosen.empty();
}

// What a game brings that had its score before the server.
static void AdoptWish(Score& score, const Competition& competition, const Json& metadata, std::int64_t now) {
    // The end of the wish may lie ahead of now, so its bound is twice the present time, which
    // leaves room for future ends but not for numbers without measure.
    Wishes::Adopt(score.wish,
                  {TextMember(metadata, "wi"), NumberMember(metadata, "wt", now * 2),
                   NumberMember(metadata, "wp", k_mostAtOnce)},
                  competition.well, now);
}

static ServerReply WriteRecord(ServerCall& call) {
    const auto competition = FindCompetition(call, call.Text("tournament"));
    const Json metadata = ReadJsonText(call.Text("metadata"));
    const std::string den = Dens::Of(call, call.player).den;
    if (!competition || !MayScore(call, *competition, den, metadata))
        return RefuseSocially(k_sociallyForbidden, "The player can't score there");
    const auto known = ReadScore(call, competition->id, call.player);
    Score score = known.value_or(Score{.den = den});
    // The den in the stored row decides. A player who has changed dens must register again first,
    // which either moves his score or tells him that he is bound.
    if (score.den != den) return RefuseSocially(k_sociallyForbidden, "The player scores for another den");

    const std::int64_t sent = NumberMember(call.body, "score", k_mostAtOnce), before = score.score;
    // A text under "wc", even an empty one, marks what is sent as a gain; without it the number is
    // a total. contains() has to come first, because reading a missing member of a const object
    // isn't allowed.
    const bool isGain = metadata.contains("wc") && metadata["wc"].is_string();
    const bool hasWell = competition->well.is_object();
    // Has to be set before PayForWish, which hands it on to Wishes::Pay.
    score.healedLand = NumberMember(metadata, "hl", k_mostAtOnce);
    // A gain of nothing in a competition with a well is a payment for a wish. Without a well it
    // goes the other way and leaves the score as it was.
    if (hasWell && isGain && sent == 0) {
        PayForWish(score, *competition, metadata, call.now);
    } else {
        const std::int64_t sum = AddUp(*competition, before, sent, isGain);
        // First the limit for the days so far, then the old score as the floor. On the first day
        // of an event, 4900 and a gain of 300 make 5000, not 5200.
        score.score = std::max(before, std::min(sum, MostPoints(*competition, call.now)));
        score.subscore = std::max(score.subscore, NumberMember(call.body, "subscore", k_mostAtOnce));
        // A wish is adopted with the player's first score alone; after that the server's own copy
        // counts.
        if (hasWell && !known) AdoptWish(score, *competition, metadata, call.now);
    }
    StoreScore(call, *competition, score, score.score - before);
    const std::int64_t toCome = competition->Rule("rwl");
    // True just once, when the score crosses the bound: with "rwl" 100, going from 90 to 120 tells
    // the den, going on to 150 doesn't. Such news goes out at once and doesn't wait for TellGains.
    if (!competition->isChest && before < toCome && score.score >= toCome)
        TellScore(call, *competition, call.player, DenChat::CameOntoBoard, score.score - before);

    // Read after storing, so that the new score has its place. The player is in the list, because
    // his row counts for this den, as checked above.
    const auto ranking = RankingOf(call, competition->id, den);
    const auto rank = std::find(ranking.begin(), ranking.end(), call.player) - ranking.begin() + 1;
    return Json{{"record", TellRecord(call, competition->id, call.player, int(rank))}};
}
static const SocialRequest s_writeRecord("write_record", WriteRecord, {.changes = true});

// --- What became due ---

// Many small gains are told in one.
static void TellGains(ServerCall& call) {
    constexpr std::int64_t k_secondsOfEvent = 60, k_secondsOfChest = 10;
    // A score waits until its last message is 60 seconds old, or 10 for a chest. If an event's
    // score was told at 1000, gains of 5 at 1010 and 7 at 1040 go out as one message of 12 at 1060
    // or later. As told starts at 0, a first gain needn't wait.
    for (const auto& row :
         call.data.Read("SELECT competition, player, untold FROM scores JOIN competitions "
                        "ON id = competition WHERE untold > 0 AND told <= ?1 - iif(is_chest, ?2, ?3)",
                        call.now, k_secondsOfChest, k_secondsOfEvent)) {
        const Competition competition = FindCompetition(call, row[0].As<std::string>()).value();
        const std::int64_t player = row[1].As<std::int64_t>();
        // The chat of a den isn't told of a player who has left it. His points are still marked as
        // told below, or the same row would come up again each time.
        if (Dens::Of(call, player).den == ReadScore(call, competition.id, player)->den)
            TellScore(call, competition, player,
                      competition.isChest ? DenChat::ScoredForChest : DenChat::Scored,
                      row[2].As<std::int64_t>());
        call.data.Write("UPDATE scores SET untold = 0, told = ? WHERE competition = ? AND player = ?",
                        call.now, competition.id, player);
    }
}

static Json ChestResults(const ServerCall& call, const Competition& competition, const std::string& den,
                         const std::vector<std::int64_t>& ranking) {
    Json results = Json::array();
    for (const std::int64_t player : ranking)
        results.push_back({{"rank", results.size() + 1},
                           {"score", ReadScore(call, competition.id, player)->score},
                           {"owner_id", Accounts::SocialIdOf(call.data, player)},
                           {"leaderboard_id", competition.id}});
    return {{"r", results}, {"d", den}};
}

// Each prize whose bound the value meets. One that can't be read keeps none of the others back.
static Json PrizesFor(const Json& prizes, const std::function<bool(std::int64_t bound)>& meets) {
    Json won = Json::array();
    if (!prizes.is_array()) return won;
    // The try stands inside the loop, so a prize without "s" or "r" is logged and the next one is
    // still looked at.
    for (const Json& prize : prizes) try {
            if (meets(prize.at("s").get<std::int64_t>())) won.push_back(prize.at("r"));
        } catch (const Json::exception& error) {
            Log::Exception(error, "reading a prize");
        }
    return won;
}
static Json EventResults(const ServerCall& call, const Competition& competition, std::int64_t player,
                         int rank, std::int64_t total) {
    const Score score = ReadScore(call, competition.id, player).value();
    // The den's prizes ask two things: that the den's total meets the bound, and that the player
    // himself has reached "rwu". With bounds of 100, 400 and 1000, a total of 500 wins him the
    // first two. For the prizes by rank the bound is the last rank that gets one, so rank 2 wins
    // those for 3 and for 10, but not the one for 1.
    const bool hasPart = score.score >= competition.Rule("rwu");
    const Json ofDen = PrizesFor(competition.rules.value("rws", Json()),
                                 [&](std::int64_t bound) { return hasPart && total >= bound; });
    const Json ofRank =
        PrizesFor(competition.rules.value("rwr", Json()), [&](std::int64_t last) { return rank <= last; });
    return {{"r",
             {{"id", competition.event},
              {"s", score.score},
              {"b", score.subscore},
              {"r", rank},
              {"sr", ofDen},
              {"rr", ofRank}}}};
}

static void GivePrizes(ServerCall& call, const Competition& competition) {
    for (const auto& row : call.data.Read( // sum() refuses what is too large
             "SELECT den, CAST(total(score) AS INTEGER) FROM scores WHERE competition = ? GROUP BY den",
             competition.id)) {
        const std::string den = row[0].As<std::string>();
        const std::vector<std::int64_t> ranking = RankingOf(call, competition.id, den);
        // A chest's result is the same for the whole den, so it is made once, while an event's
        // differs from player to player and is made in the loop.
        const Json ofChest = competition.isChest ? ChestResults(call, competition, den, ranking) : Json();
        int rank = 0;
        for (const std::int64_t player : ranking)
            if (competition.isChest)
                Inbox::Add(call, player, Inbox::DenChestOver, ofChest);
            else
                Inbox::Add(call, player, Inbox::EventOver,
                           EventResults(call, competition, player, ++rank, row[1].As<std::int64_t>()));
    }
}

void Competitions::Settle(ServerCall& call) {
    constexpr std::int64_t k_secondsToKeep = 30 * 24 * 3600;
    // Comes first, so that the gains still waiting are told before the den's members get their
    // results.
    TellGains(call);
    for (const auto& row : call.data.Read("SELECT id FROM competitions WHERE settled IS NULL AND until <= ?",
                                          call.now - k_secondsForLastPoints)) {
        const std::string id = row[0].As<std::string>();
        // Marked before the prizes are given, so a competition whose rules can't be read isn't
        // taken up again at the next call, and those who got their prizes before the error don't
        // get them twice.
        call.data.Write("UPDATE competitions SET settled = ? WHERE id = ?", call.now, id);
        // Competitions settled more than 30 days ago go, and their scores with them. This happens
        // when another one is settled, so they may stay longer if nothing ends.
        call.data.Write("DELETE FROM competitions WHERE settled < ?", call.now - k_secondsToKeep);
        try {
            GivePrizes(call, FindCompetition(call, id).value());
        } catch (const Json::exception& error) { // its file is wrong, for which nobody else shall wait
            Log::Exception(error, "giving the prizes of " + id);
        }
    }
}

} // namespace platform
