/*
 * Keeps the dens, their members and those a den has removed, and answers the game's requests to
 * found, change, find, join, leave, close and run them. Nearly every request first asks Dens::Of
 * for the caller's den and role, and compares that den with the one named in the request. Roles
 * are numbers in which less means more rights, so a check such as `role > Admin` also turns away
 * strangers. The tables carry part of the rules: one den for each player, unique names, and a
 * trigger that finds a new leader or deletes an empty den. Joining and leaving are also written to
 * the den's chat.
 */
#include "platform/server/Dens.h"

#include "engine/base/DateTime.h"
#include "engine/base/NumberText.h"
#include "engine/crypto/RandomBytes.h"
#include "platform/server/Accounts.h"
#include "platform/server/DenChat.h"
#include "platform/server/Moderation.h"
#include "platform/server/PlainTexts.h"
#include "platform/server/Profiles.h"
#include "platform/server/SocialRequest.h"
#include "platform/words/BlockedWords.h"
#include "platform/words/PlayerNames.h"

using namespace engine;

namespace platform {

// NOCASE makes names that differ only in the case of ASCII letters the same, in the UNIQUE rule as
// in each `name = ?`. The trigger runs after any member row goes: an empty den is deleted, one
// without a leader gets the member with the best role, and among equals the one who joined first.
// If a leader goes, an admin who joined last week comes before a member of a year. It reacts to
// deleted rows only, not to a changed role, so SetRole must guard the last leader itself.
static const ServerTables s_denTables("dens", {R"(
CREATE TABLE dens (
    id          TEXT    PRIMARY KEY, -- its chat has the same
    name        TEXT    NOT NULL UNIQUE COLLATE NOCASE,
    description TEXT    NOT NULL,
    language    TEXT    NOT NULL,
    is_hidden   INTEGER NOT NULL,
    min_power   INTEGER NOT NULL,
    play_type   INTEGER NOT NULL,
    emblem      TEXT    NOT NULL,
    message     TEXT    NOT NULL, -- of the day
    created     INTEGER NOT NULL
) STRICT, WITHOUT ROWID)",
                                               R"(
CREATE TABLE den_members (
    player INTEGER PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE, -- one den each
    den    TEXT    NOT NULL REFERENCES dens (id) ON DELETE CASCADE,
    role   INTEGER NOT NULL CHECK (role BETWEEN 0 AND 2),
    joined INTEGER NOT NULL
) STRICT)",
                                               "CREATE INDEX members_of_den ON den_members (den, joined)",
                                               R"(
CREATE TABLE den_closed_to ( -- whom the den removed
    den    TEXT    NOT NULL REFERENCES dens (id) ON DELETE CASCADE,
    player INTEGER NOT NULL REFERENCES players (id) ON DELETE CASCADE,
    PRIMARY KEY (den, player)
) STRICT, WITHOUT ROWID)",
                                               // However a leader goes, also with his account.
                                               R"(
CREATE TRIGGER den_goes_on AFTER DELETE ON den_members BEGIN
    DELETE FROM dens WHERE id = old.den AND NOT EXISTS (SELECT 1 FROM den_members WHERE den = old.den);
    UPDATE den_members SET role = 0
    WHERE player = (SELECT player FROM den_members WHERE den = old.den ORDER BY role, joined LIMIT 1)
      AND NOT EXISTS (SELECT 1 FROM den_members WHERE den = old.den AND role = 0);
END)"});

// Without a row the result is "" and Stranger, which is above every other role and so fails each
// check for rights.
Dens::Membership Dens::Of(const ServerCall& call, std::int64_t player) {
    const auto found = call.data.Read("SELECT den, role FROM den_members WHERE player = ?", player);
    return found.empty() ? Membership()
                         : Membership{found[0][0].As<std::string>(), Role(found[0][1].As<std::int64_t>())};
}
std::vector<std::int64_t> Dens::MembersOf(const ServerCall& call, const std::string& den) {
    std::vector<std::int64_t> members;
    for (const auto& row :
         call.data.Read("SELECT player FROM den_members WHERE den = ? ORDER BY joined", den))
        members.push_back(row[0].As<std::int64_t>());
    return members;
}

// JoinDen refuses at this number, and FindDens puts dens that have reached it last.
static constexpr std::int64_t k_mostMembers = 30;

// Who leads it next, the table sees to.
static const PlayerTies s_denTies({.misses = [](ServerCall& call, std::int64_t player) {
    return !Dens::Of(call, player).den.empty();
}});

// --- What it tells of itself ---

static bool IsClosedTo(const ServerCall& call, const std::string& den, std::int64_t player) {
    return call.data.Has("SELECT 1 FROM den_closed_to WHERE den = ? AND player = ?", den, player);
}

// Nobody learns of others to whom it is closed.
static Json TellDen(const ServerCall& call, const std::string& id) {
    const auto found = call.data.Read("SELECT name, description, language, is_hidden, min_power, play_type, "
                                      "emblem, message, created FROM dens WHERE id = ?",
                                      id);
    if (found.empty()) return {};
    const ServerDatabase::Row& row = found[0];
    Json closedTo = Json::array();
    // The list holds the caller at most, so he can see that it is closed to him but not who else
    // was removed.
    if (IsClosedTo(call, id, call.player)) closedTo.push_back(Accounts::SocialIdOf(call.data, call.player));
    const Json metadata{{"h", row[3].As<std::int64_t>() != 0}, {"dp", row[4].As<std::int64_t>()},
                        {"pt", row[5].As<std::int64_t>()},     {"em", row[6].As<std::string>()},
                        {"mo", row[7].As<std::string>()},      {"blk", closedTo}};
    // The metadata goes out as JSON text inside the JSON, and the time as {"seconds": n}.
    return {{"id", id},
            {"name", row[0].As<std::string>()},
            {"description", row[1].As<std::string>()},
            {"lang_tag", row[2].As<std::string>()},
            {"create_time", {{"seconds", row[8].As<std::int64_t>()}}},
            {"metadata", JsonText(metadata)}};
}

static ServerReply TellOwnDen(ServerCall& call) {
    Json dens = Json::array();
    if (const std::string own = Dens::Of(call, call.player).den; !own.empty()) {
        Json den = TellDen(call, own);
        // This answer has the time as ISO text, so the form that TellDen gives is replaced.
        den["create_time"] =
            DateTime::FromUnixSeconds(den["create_time"]["seconds"].get<std::int64_t>()).ToIsoText();
        dens.push_back(den);
    }
    return Json{{"groups", dens}};
}
static const SocialRequest s_ownDen("my_groups", TellOwnDen);

// Leaders come first, then admins, then members, each by the time they joined. An unknown den
// gives an empty list rather than a refusal.
static ServerReply TellMembers(ServerCall& call) {
    Json members = Json::array();
    for (const auto& row :
         call.data.Read("SELECT player, role, seen FROM den_members JOIN players ON id = player "
                        "WHERE den = ? ORDER BY role, joined",
                        call.Text("id"))) {
        Json user = Profiles::TellPlainly(call, row[0].As<std::int64_t>());
        // The time the player was last seen, not that of a change to his profile.
        user["update_time"] = DateTime::FromUnixSeconds(row[2].As<std::int64_t>()).ToIsoText();
        members.push_back({{"state", row[1].As<std::int64_t>()}, {"user", user}});
    }
    return Json{{"members", members}};
}
static const SocialRequest s_members("group_users", TellMembers);

static const Moderation::Evidence s_den("group", [](const ServerCall& call, const std::string& id) {
    // The whole den is the evidence, as the JSON text that TellDen makes, so name, description and
    // message of the day are all in it.
    const Json den = TellDen(call, id);
    return den.is_null() ? std::nullopt : std::optional(Moderation::Reported{.text = JsonText(den)});
});

// --- Founding and changing ---

struct DenProfile {
    std::string name, description, language, emblem, message;
    std::int64_t isHidden = 0, minPower = 0, playType = 0;

    explicit DenProfile(const Json& sent)
        : name(TextMember(sent, "name")),
          description(TextMember(sent, "desc")),
          language(TextMember(sent, "lang")) {
        const Json facts = sent.contains("meta") && sent["meta"].is_object() ? sent["meta"] : Json::object();
        emblem = TextMember(facts, "em"), message = TextMember(facts, "mo");
        // Only a true hides the den; 1 or "true" leaves it open.
        isHidden = facts.value("h", Json()) == Json(true);
        const auto number = [&](const char* key) {
            const Json value = facts.value(key, Json());
            // Anything but a whole number counts as 0, also 2.5 or "300".
            return value.is_number_integer() ? value.get<std::int64_t>() : 0;
        };
        minPower = number("dp"), playType = number("pt");
    }

    // Description and message are measured in UTF-16 units, so a sign beyond the basic plane
    // counts twice and 70 of them fill the 140. Emblem and language are measured in bytes. The
    // power may be 0 to 1,000,000, both included, the play type 0, 1 or 2.
    bool IsGood() const {
        constexpr std::size_t k_longestText = 140, k_longestCode = 40;
        constexpr std::int64_t k_mostPower = 1'000'000, k_playTypes = 3;
        const auto isText = [](const std::string& text) {
            return Utf16Length(text) <= k_longestText && IsPlainText(text) &&
                   text.find('%') == std::string::npos && !BlockedWords::AreIn(text);
        };
        return IsGoodName() && isText(description) && isText(message) && emblem.size() <= k_longestCode &&
               IsPlainText(emblem) && language.size() <= k_longestCode && IsPlainText(language) &&
               minPower >= 0 && minPower <= k_mostPower && playType >= 0 && playType < k_playTypes;
    }

private:
    bool IsGoodName() const { // letters and digits
        constexpr std::size_t k_shortest = 3, k_longest = 24;
        const std::size_t length = Utf16Length(name);
        const std::u32string letters = ToCodePoints(name);
        const auto isGood = [](char32_t letter) {
            // Below 0x80 only letters and digits pass, so no spaces or punctuation; above it
            // MayHold decides alone. The order also keeps isalnum from values it isn't defined
            // for.
            return PlayerNames::MayHold(letter) && (letter >= 0x80 || std::isalnum(int(letter)));
        };
        return length >= k_shortest && length <= k_longest && IsPlainText(name) &&
               !BlockedWords::AreIn(name) && std::all_of(letters.begin(), letters.end(), isGood);
    }
};

// The results the game gets from the functions below; FindDens and SetRole answer with k_denDone
// as well.
static constexpr int k_denDone = 1, k_denNameTaken = 500, k_denTextsRefused = -1003;

// ChangeDen names its own den here, so a den can keep its name or change only the case of its
// letters.
static bool IsDenNameTaken(const ServerCall& call, const std::string& name, const std::string& byOtherThan) {
    return call.data.Has("SELECT 1 FROM dens WHERE name = ? AND id <> ?", name, byOtherThan);
}

// The caller must have a profile and be in no den. Texts are judged before the name is looked up,
// so a bad name is reported as refused, not as taken.
static SocialReply FoundDen(ServerCall& call, const Json& sent) {
    if (!Dens::Of(call, call.player).den.empty() || !Profiles::Has(call, call.player))
        return {k_socialNotAllowed};
    const DenProfile den(sent);
    if (!den.IsGood()) return {k_denTextsRefused};
    if (IsDenNameTaken(call, den.name, "")) return {k_denNameTaken};
    const std::string id = NewGuid();
    // The den must be there before its first member, whose row refers to it. The values follow the
    // order of the table's columns.
    call.data.Write("INSERT INTO dens VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?)", id, den.name, den.description,
                    den.language, den.isHidden, den.minPower, den.playType, den.emblem, den.message,
                    call.now);
    call.data.Write("INSERT INTO den_members VALUES (?, ?, ?, ?)", call.player, id,
                    std::int64_t(Dens::Leader), call.now);
    return {k_denDone, TellDen(call, id)};
}
static const SocialFunction s_foundDen("create_group", FoundDen);

// Leaders and admins may do this, for their own den only. All the facts are written anew, so one
// that wasn't sent isn't left as it was: without "dp" the least power becomes 0.
static SocialReply ChangeDen(ServerCall& call, const Json& sent) {
    const auto [id, role] = Dens::Of(call, call.player);
    if (role > Dens::Admin || TextMember(sent, "id") != id) return {k_socialNotAllowed};
    const DenProfile den(sent);
    if (!den.IsGood()) return {k_denTextsRefused};
    if (IsDenNameTaken(call, den.name, id)) return {k_denNameTaken};
    call.data.Write("UPDATE dens SET name = ?, description = ?, language = ?, is_hidden = ?, min_power = ?, "
                    "play_type = ?, emblem = ?, message = ? WHERE id = ?",
                    den.name, den.description, den.language, den.isHidden, den.minPower, den.playType,
                    den.emblem, den.message, id);
    return {k_denDone, TellDen(call, id)};
}
static const SocialFunction s_changeDen("update_group", ChangeDen);

// --- Finding ---

// Hidden ones are found by their whole name only, and none by whom it removed.
static SocialReply FindDens(ServerCall& call, const Json& sent) {
    constexpr std::int64_t k_most = 50;
    // The game sends a pattern and the search wants the bare part: "%wolf%" becomes "wolf". A lone
    // "%" is gone after the first step, and the second finds nothing to remove.
    std::string part = TextMember(sent, "name"); // "%part%"
    if (part.starts_with('%')) part.erase(0, 1);
    if (part.ends_with('%')) part.pop_back();
    const auto number = [&](const char* key, std::int64_t fallback) {
        const Json value = sent.value(key, Json());
        return value.is_number_integer() ? value.get<std::int64_t>() : fallback;
    };
    const std::int64_t limit = std::clamp<std::int64_t>(number("limit", k_most), 1, k_most);
    // The cursor counts the dens to skip, so it is the place in the list and not an id.
    const std::int64_t skipped = ParseNumber<std::int64_t>(TextMember(sent, "cursor")).value_or(0);
    // Each filter has a value that turns it off: "" for name and language, 0 or less for power,
    // below 0 for the play type. `members >= ?6` is 0 or 1, so full dens come last: 30, 12 and 29
    // members are listed as 29, 12, 30. The id settles ties, so that pages keep one order.
    const auto found = call.data.Read(
        "SELECT id, (SELECT count(*) FROM den_members WHERE den = id) AS members FROM dens "
        "WHERE (?1 = '' OR instr(lower(name), lower(?1))) AND (is_hidden = 0 OR name = ?1) "
        "AND (?2 = '' OR language = ?2) AND (?3 <= 0 OR min_power <= ?3) AND (?4 < 0 OR play_type = ?4) "
        "AND NOT EXISTS (SELECT 1 FROM den_closed_to WHERE den = id AND player = ?5) "
        "ORDER BY members >= ?6, members DESC, id LIMIT ?7 OFFSET ?8",
        part, TextMember(sent, "lang"), number("dp", 0), number("pt", -1), call.player, k_mostMembers, limit,
        skipped);
    Json dens = Json::array();
    for (const auto& row : found) dens.push_back(TellDen(call, row[0].As<std::string>()));
    const bool hasMore = std::int64_t(found.size()) == limit;
    // After a full first page of 50 the cursor is "50"; a shorter page gives "" and ends the
    // search.
    return {k_denDone, {{"searchResults", dens}, {"cursor", hasMore ? std::to_string(skipped + limit) : ""}}};
}
static const SocialFunction s_findDens("search_group", FindDens);
static const SocialRequest s_findDensRules = SocialRequest::ForFunction("search_group");

// --- Coming and going ---

static ServerReply JoinDen(ServerCall& call) {
    const std::string den = call.Text("id"), own = Dens::Of(call, call.player).den;
    // Asking again after having joined succeeds, without a second row or a second message in the
    // chat.
    if (!den.empty() && own == den) return Json::object();
    const auto known = call.data.Read("SELECT min_power FROM dens WHERE id = ?", den);
    // A den that is closed to the player gets the same answer as one that doesn't exist.
    if (known.empty() || IsClosedTo(call, den, call.player))
        return RefuseSocially(k_unknownSocially, "There is no such den");
    const std::int64_t power =
        call.data.Number("SELECT dragon_power FROM profiles WHERE player = ?", call.player);
    // The least power itself is enough: with 500 wanted, 499 is refused and 500 may join. Whoever
    // is in another den must leave it first.
    if (!own.empty() || !Profiles::Has(call, call.player) || power < known[0][0].As<std::int64_t>())
        return RefuseSocially(k_sociallyForbidden, "The player can't join");
    // The 30th may still come in, as 29 are counted then; the 31st is refused.
    if (std::int64_t(Dens::MembersOf(call, den).size()) >= k_mostMembers)
        return RefuseSocially(k_denIsFull, "The den is full");
    call.data.Write("INSERT INTO den_members VALUES (?, ?, ?, ?)", call.player, den,
                    std::int64_t(Dens::Member), call.now);
    // Follows the new row, so the message already shows the rights of a member.
    DenChat::Write(call, den, DenChat::Joined, call.player);
    return Json::object();
}
static const SocialRequest s_joinDen("join_group", JoinDen, {.changes = true});

static void RemoveMember(ServerCall& call, const std::string& den, std::int64_t player) {
    // Comes before the deletion: the message still shows the role he had, and the den surely
    // exists. When the last member goes, the trigger deletes the den, and its chat goes with it.
    DenChat::Write(call, den, DenChat::Left, player);
    call.data.Write("DELETE FROM den_members WHERE player = ?", player);
}

// Whoever isn't there has left: else the game would keep the den.
static ServerReply LeaveDen(ServerCall& call) {
    const std::string den = Dens::Of(call, call.player).den;
    // A leader may leave too; the trigger then names the next one.
    if (!den.empty() && den == call.Text("id")) RemoveMember(call, den, call.player);
    return Json::object();
}
static const SocialRequest s_leaveDen("leave_group", LeaveDen, {.changes = true});

static ServerReply CloseDen(ServerCall& call) {
    const auto [den, role] = Dens::Of(call, call.player);
    if (den != call.Text("id")) return Json::object(); // closed already
    // Others must leave or be removed first, so closing never takes a den from anybody but its
    // leader.
    if (role != Dens::Leader || Dens::MembersOf(call, den).size() > 1)
        return RefuseSocially(k_sociallyForbidden, "Only a leader who is alone closes the den");
    // Takes the leader's member row, the chat and the list of the removed along, as all of them
    // refer to the den with ON DELETE CASCADE.
    call.data.Write("DELETE FROM dens WHERE id = ?", den);
    return Json::object();
}
static const SocialRequest s_closeDen("delete_group", CloseDen, {.changes = true});

// --- Who may do what ---

static std::int64_t FindFellow(const ServerCall& call, const std::string& den, const std::string& socialId) {
    return call.data.Number("SELECT player FROM den_members JOIN players ON id = player "
                            "WHERE den = ? AND social_id = ?",
                            den, socialId);
}

static ServerReply RemoveFellow(ServerCall& call) {
    const auto [den, role] = Dens::Of(call, call.player);
    const std::vector<std::string> named = TextsIn(call.body.value("ids", Json()));
    // Only the first of the ids counts.
    const std::int64_t fellow = named.empty() ? 0 : FindFellow(call, den, named[0]);
    // Rights are checked before it is told whether the fellow is there, so others can't find out.
    // Nobody removes himself this way; that is what leaving is for.
    if (role > Dens::Admin || den != call.Text("id") || fellow == call.player)
        return RefuseSocially(k_sociallyForbidden, "The player may not remove him");
    if (!fellow) return Json::object(); // gone already
    RemoveMember(call, den, fellow);
    // The caller remains a member, so the den is still there for this row to refer to. The row
    // keeps the player from joining again, hides the den from his searches and tells his open line
    // that he was removed.
    call.data.Write("INSERT OR IGNORE INTO den_closed_to VALUES (?, ?)", den, fellow);
    return Json::object();
}
static const SocialRequest s_removeFellow("kick", RemoveFellow, {.changes = true});

// Admins may promote; only leaders demote, also themselves, as long as one is left.
static SocialReply SetRole(ServerCall& call, const Json& sent) {
    const auto [den, role] = Dens::Of(call, call.player);
    const std::int64_t fellow = FindFellow(call, den, TextMember(sent, "user_id"));
    const Json value = sent.value("value", Json());
    if (!fellow || TextMember(sent, "group_id") != den || !value.is_number_integer())
        return {k_socialNotAllowed};
    const auto wanted = value.get<std::int64_t>(), before = std::int64_t(Dens::Of(call, fellow).role);
    // A higher number is a demotion and needs a leader; anything else needs an admin. For an
    // admin, making a member (2) an admin (1) compares 1 > 1 and passes, while the way back
    // compares 1 > 0 and is refused.
    if (wanted < Dens::Leader || wanted > Dens::Member ||
        role > (wanted > before ? Dens::Leader : Dens::Admin))
        return {k_socialNotAllowed};
    const bool hasOtherLeader =
        call.data.Has("SELECT 1 FROM den_members WHERE den = ? AND role = 0 AND player <> ?", den, fellow);
    // Unless he becomes or stays leader, there must be another one. The trigger doesn't see a
    // changed role, so without this the den could be left with no leader.
    if (wanted != Dens::Leader && !hasOtherLeader) return {k_socialNotAllowed};
    call.data.Write("UPDATE den_members SET role = ? WHERE player = ?", wanted, fellow);
    return {k_denDone};
}
static const SocialFunction s_setRole("set_group_user_role", SetRole);

} // namespace platform
