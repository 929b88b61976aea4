// Reports, and what came of them.
#include "engine/base/Text.h"
#include "platform/Deployment.h"
#include "platform/server/Accounts.h"
#include "platform/server/Dens.h"
#include "platform/server/Envelope.h"
#include "platform/server/Moderation.h"

using namespace engine;

namespace platform::Moderation {

// People read and write these tables by hand. So both name players by the id that others see.
static const ServerTables s_moderationTables("moderation", {R"(
CREATE TABLE reports (
    id       INTEGER PRIMARY KEY,
    kind     TEXT    NOT NULL CHECK (kind IN ('user', 'group', 'message')),
    target   TEXT    NOT NULL, -- a player's social id, a den's or a message's
    author   TEXT    NOT NULL, -- the player behind it; "" for a den
    reporter INTEGER REFERENCES players (id) ON DELETE SET NULL,
    reason   TEXT    NOT NULL,
    words    TEXT    NOT NULL,
    evidence TEXT    NOT NULL, -- the name or message as it was then
    at       INTEGER NOT NULL
) STRICT)",
                                                            R"(
CREATE INDEX reports_of_target ON reports (kind, target, reporter, at))",
                                                            R"(
CREATE TABLE sanctions ( -- who has no row may do everything
    kind     TEXT    NOT NULL DEFAULT 'user' CHECK (kind IN ('user', 'group')),
    target   TEXT    NOT NULL, -- a player's social id, or a den's
    state    TEXT    NOT NULL CHECK (state IN ('WARNED', 'MUTED', 'MUTED_PERMANENTLY', 'BANNED', 'BANNED_PERMANENTLY')),
    until    INTEGER,          -- Unix seconds
    reason   TEXT    NOT NULL DEFAULT 'other',
    incident TEXT    NOT NULL UNIQUE DEFAULT (hex(randomblob(8))),
    informed INTEGER NOT NULL DEFAULT 0,
    PRIMARY KEY (kind, target)
) STRICT)",
                                                            R"(
CREATE TRIGGER forget_moderation_of_player AFTER DELETE ON players BEGIN
    DELETE FROM reports WHERE author = old.social_id;
    DELETE FROM sanctions WHERE kind = 'user' AND target = old.social_id;
END)"});

// --- What was reported ---

static std::map<std::string, Evidence::Find>& AllEvidence() {
    // Evidence objects may be made while other files' statics are being set up, in no fixed order
    // between files. A map inside the function exists as soon as the first of them asks for it.
    static std::map<std::string, Evidence::Find> all;
    return all;
}
Evidence::Evidence(const char* kind, Find find) {
    // A second finder for the same kind would replace the first.
    AllEvidence()[kind] = find;
}
// A registered finder decides whether the thing exists. For a kind without one, any target is
// taken as existing, with no text kept; a reported user is then his own author, and other kinds
// get "".
static std::optional<Reported> FindReported(const ServerCall& call, const std::string& kind,
                                            const std::string& target) {
    if (const auto found = AllEvidence().find(kind); found != AllEvidence().end())
        return found->second(call, target);
    return Reported{.author = kind == "user" ? target : ""};
}

template <std::size_t n> static std::string CutText(const std::string& text) {
    // The limit counts UTF-16 units, not bytes: an emoji outside the basic plane takes two of
    // them.
    return CutToUtf16Length(text, n);
}

// Stores a report with a copy of what was reported, so later changes to the name or message don't
// alter the evidence. The author is stored too, because the trigger on players deletes reports by
// it.
static ServerReply TakeReport(ServerCall& call, const std::string& kind, const char* idMember) {
    constexpr std::int64_t k_secondsBetween = 86400;
    const std::string target = call.Text(idMember);
    const std::optional<Reported> reported = FindReported(call, kind, target);
    // An empty target is refused here even when its kind has no finder, which would have let it
    // pass.
    if (target.empty() || !reported)
        return Envelope::Refuse(Envelope::Unknown, "Nobody knows what is reported");
    // Counts per reporter and target, so others may still report the same thing. A report made at
    // 100000 blocks a second one up to 186399; at 186400 it is accepted again.
    const auto known =
        call.data.Read("SELECT 1 FROM reports WHERE kind = ? AND target = ? AND reporter = ? AND at > ?",
                       kind, target, call.player, call.now - k_secondsBetween);
    if (known.empty()) // once a day is enough
        call.data.Write("INSERT INTO reports (kind, target, author, reporter, reason, words, evidence, at) "
                        "VALUES (?, ?, ?, ?, ?, ?, ?, ?)",
                        kind, target, reported->author, call.player,
                        CutText<40>(call.Text("reportingReasonId")),
                        CutText<500>(call.Text("reportingReason")), reported->text, call.now);
    // A repeat gets the same answer as a report that was written, so the game needn't tell them
    // apart.
    return Envelope::Answer(call, Json::object());
}
// Limits are kept by path, so each of the three kinds has its own 30 per hour, not 30 together.
static constexpr ServerRequest::Rules k_reportRules{.perHour = 30};
static const ServerRequest s_reportUser(
    "POST", "/moderation/user/report",
    [](ServerCall& call) { return TakeReport(call, "user", "reportedUserId"); }, k_reportRules);
static const ServerRequest s_reportGroup(
    "POST", "/moderation/group/report",
    [](ServerCall& call) { return TakeReport(call, "group", "reportedGroupId"); }, k_reportRules);
static const ServerRequest s_reportMessage(
    "POST", "/moderation/message/report",
    [](ServerCall& call) { return TakeReport(call, "message", "reportedMessageId"); }, k_reportRules);

// --- What came of it ---

static State ReadState(const ServerCall& call, const std::string& kind, const std::string& target) {
    // Rows that have ended stay in the table and are merely passed over. No until means no end,
    // and a sanction whose until equals now is already over. The primary key allows one row per
    // kind and target, so the first row is the only one.
    const auto found = call.data.Read("SELECT state, until, reason, incident, informed FROM sanctions "
                                      "WHERE kind = ? AND target = ? AND (until IS NULL OR until > ?)",
                                      kind, target, call.now);
    // The default State is "CLEAR", so having no row and having an ended one look the same to
    // callers.
    if (found.empty()) return {};
    const auto& row = found[0];
    State state{.name = row[0].As<std::string>(),
                .reason = row[2].As<std::string>(),
                .incident = row[3].As<std::string>(),
                .isInformed = row[4].As<std::int64_t>() != 0};
    // Left unset for a sanction without an end; TellState then sends an empty value instead of a
    // time.
    if (row[1]) state.until = row[1].As<std::int64_t>();
    return state;
}
State StateOf(const ServerCall& call, std::int64_t player) {
    // The table knows players by their social id, so the internal number must be turned into it
    // first.
    return ReadState(call, "user", Accounts::SocialIdOf(call.data, player));
}
State StateOfDen(const ServerCall& call, const std::string& den) {
    return ReadState(call, "group", den);
}

static Json Optional(const std::optional<std::int64_t>& number) {
    return number ? Json(*number) : Json();
}
static ServerReply TellState(ServerCall& call, const State& state) {
    return Envelope::Answer(call,
                            {{"state", state.name},
                             {"expireTimestamp", Optional(state.until)},
                             {"reasonId", state.reason},
                             {"incidentTag", state.incident},
                             {"isInformed", state.isInformed}},
                            {"responseTimestamp", "state"});
}

// $HALCYRA_PLAYERS_STATE, "MUTED:90" for ninety minutes, shows developers the notices in their own game.
static void ApplySetting(ServerCall& call) {
    // Read once per run and kept on the heap, so it is never destroyed while the program ends.
    static std::string& setting = *new std::string(DeploymentSetting("PLAYERS_STATE"));
    if (setting.empty()) return;
    // The exchange empties the setting, so it strikes once: only the first player who asks for his
    // state gets the sanction, and one that has been cleared doesn't return until the next start.
    const std::vector<std::string> parts = Split(std::exchange(setting, ""), ':');
    // A missing or unreadable number gives 0, which NULLIF turns into no end at all. "MUTED:90"
    // ends at now + 5400.
    const std::int64_t minutes = parts.size() > 1 ? std::atoll(parts[1].c_str()) : 0;
    // Replaces the player's whole row, so the new one gets a fresh incident and informed = 0 from
    // the defaults. The table's CHECK accepts only its five state names.
    call.data.Write("INSERT OR REPLACE INTO sanctions (target, state, until, reason) "
                    "VALUES (?, ?, NULLIF(?, 0), 'inappropriate_name')",
                    Accounts::SocialIdOf(call.data, call.player), parts[0],
                    minutes ? call.now + minutes * 60 : 0);
}

static ServerReply TellUserState(ServerCall& call) {
    // Before the state is read, so that this very answer already shows the sanction.
    ApplySetting(call);
    return TellState(call, StateOf(call, call.player));
}
static const ServerRequest s_userState("POST", "/moderation/user/get-state", TellUserState);
// A den's sanction is its leader's business.
static std::string OwnDen(const ServerCall& call) {
    const Dens::Membership own = Dens::Of(call, call.player);
    // Members who don't lead get "", the same as players without a den.
    return own.role == Dens::Leader ? own.den : "";
}
static const ServerRequest s_groupState("POST", "/moderation/group/get-state", [](ServerCall& call) {
    // Asking about a den one doesn't lead is answered with "CLEAR", not refused, so its real state
    // isn't given away.
    return TellState(call, call.Text("groupId") == OwnDen(call) ? StateOfDen(call, OwnDen(call)) : State());
});

// A warning is done with once it was read. One that nobody knows is over, too: else the game would ask for
// ever.
static ServerReply NoteInformed(ServerCall& call, const std::string& kind) {
    // Ends a warning or marks another sanction as read, then tells the state before and after. A
    // warning goes from "WARNED" to "CLEAR"; a mute stays "MUTED" with informed set, and an
    // unknown incident gives "CLEAR" twice.
    const std::string incident = call.Text("incidentTag");
    const std::string target = kind == "user" ? Accounts::SocialIdOf(call.data, call.player) : OwnDen(call);
    // Kind and target must fit as well as the incident, so a player can settle only his own
    // sanction, or that of the den he leads.
    const auto known =
        call.data.Read("SELECT state, until FROM sanctions WHERE incident = ? AND kind = ? AND target = ?",
                       incident, kind, target);
    const std::string before = known.empty() ? "CLEAR" : known[0][0].As<std::string>();
    const bool isDone = known.empty() || before == "WARNED";
    // The incident alone is enough to name the row here: the column is unique, and the read above
    // has shown that it belongs to the asker.
    if (!known.empty())
        call.data.Write(before == "WARNED" ? "DELETE FROM sanctions WHERE incident = ?"
                                           : "UPDATE sanctions SET informed = 1 WHERE incident = ?",
                        incident);
    // isDone is tested first because it is also true when nothing was found; known[0] would not
    // exist then.
    const Json until = isDone || !known[0][1] ? Json() : Json(known[0][1].As<std::int64_t>());
    return Envelope::Answer(call, {{"incidentTag", incident},
                                   {"previousState", before},
                                   {"newState", isDone ? "CLEAR" : before},
                                   {"expireTimestamp", until}});
}
static const ServerRequest s_userInformed("POST", "/moderation/user/informed",
                                          [](ServerCall& call) { return NoteInformed(call, "user"); });
static const ServerRequest s_groupInformed("POST", "/moderation/group/informed",
                                           [](ServerCall& call) { return NoteInformed(call, "group"); });

} // namespace platform::Moderation
