/*
 * Stores one row for each player who has chosen a camp name, and tells players as JSON to others
 * and to the older events. Find turns a public id into a player's number and hides those who block
 * the asker; Tell then joins the id, the row and the state of moderation. CreateProfile has to
 * come first: UpdateAccount and UpdateStats refuse a player without a row. Name and picture are
 * checked on their way in, never on their way out, so each new way to write them needs the same
 * checks.
 */
#include "platform/server/Profiles.h"

#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "engine/crypto/RandomBytes.h"
#include "platform/server/Friends.h"
#include "platform/server/Moderation.h"
#include "platform/server/PlainTexts.h"
#include "platform/server/RateLimit.h"
#include "platform/server/SocialRequest.h"
#include "platform/words/BlockedWords.h"
#include "platform/words/PlayerNames.h"

using namespace engine;

namespace platform {

// The defaults let CreateProfile insert a row without any progress. UNIQUE on the tag is the last
// guard behind the search in MakeTag, and the row goes when its player does.
static const ServerTables s_profileTables("profiles", {R"(
CREATE TABLE profiles ( -- there is none before the player chose a camp name
    player             INTEGER PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE,
    tag                TEXT    NOT NULL UNIQUE, -- by which friends find him
    display_name       TEXT    NOT NULL,
    avatar_url         TEXT    NOT NULL,
    best_level         TEXT    NOT NULL DEFAULT '',
    dragon_power       INTEGER NOT NULL DEFAULT 0,
    dragons_discovered INTEGER NOT NULL DEFAULT 0,
    score              INTEGER NOT NULL DEFAULT 0,
    stars              INTEGER NOT NULL DEFAULT 0
) STRICT)"});

bool Profiles::Has(const ServerCall& call, std::int64_t player) {
    return call.data.Has("SELECT 1 FROM profiles WHERE player = ?", player);
}
std::string Profiles::NameOf(const ServerCall& call, std::int64_t player) {
    return call.data.Text("SELECT display_name FROM profiles WHERE player = ?", player);
}

Json Profiles::Tell(const ServerCall& call, std::int64_t player) {
    const std::string id = call.data.Text("SELECT social_id FROM players WHERE id = ?", player);
    // Name and picture are there even without a profile, but the tag and the figures are not.
    // Readers need defaults for them, as OlderProfile has.
    Json user{{"id", id}, {"display_name", ""}, {"avatar_url", ""}};
    Json metadata{{"ombrevia_id", id}};
    const auto found = call.data.Read("SELECT display_name, avatar_url, tag, best_level, dragon_power, "
                                      "dragons_discovered, score, stars FROM profiles WHERE player = ?",
                                      player);
    if (!found.empty()) {
        // Columns are read by their place, so this must follow the order in the SELECT.
        const ServerDatabase::Row& row = found[0];
        user["display_name"] = row[0].As<std::string>(), user["avatar_url"] = row[1].As<std::string>();
        metadata["tag"] = row[2].As<std::string>(), metadata["best_level"] = row[3].As<std::string>();
        metadata["dragon_power"] = row[4].As<std::int64_t>();
        metadata["dragons_discovered"] = row[5].As<std::int64_t>();
        metadata["score"] = row[6].As<std::int64_t>(), metadata["stars"] = row[7].As<std::int64_t>();
    }
    const Moderation::State state = Moderation::StateOf(call, player);
    metadata["muted"] = state.IsMuted();
    // Only the permanent ban disables a player in the eyes of others; other states of moderation
    // don't.
    metadata["disabled"] = state.name == "BANNED_PERMANENTLY";
    user["metadata"] = metadata;
    return user;
}
Json Profiles::TellPlainly(const ServerCall& call, std::int64_t player) {
    Json user = Tell(call, player);
    // The object is replaced by its own text under the same name, so readers must parse it before
    // they look anything up.
    user["metadata"] = JsonText(user["metadata"]);
    return user;
}

std::int64_t Profiles::Find(const ServerCall& call, const std::string& socialId) {
    const std::int64_t found = call.data.Number("SELECT id FROM players WHERE social_id = ?", socialId);
    // The found player comes first and the asker second, since it matters who blocks whom. Blocked
    // and unknown both give 0, so the asker can't tell that he was blocked.
    return found && Friends::StateOf(call, found, call.player) != Friends::Blocks ? found : 0;
}

static const Moderation::Evidence s_userEvidence("user", [](const ServerCall& call, const std::string& id) {
    // Also one who has blocked whoever he was unkind to.
    const std::int64_t player = call.data.Number("SELECT id FROM players WHERE social_id = ?", id);
    // The empty type is spelled out because both returns of the lambda must have the same type.
    if (!player) return std::optional<Moderation::Reported>();
    return std::optional(Moderation::Reported{Profiles::NameOf(call, player), id});
});

// --- One's own ---

static constexpr int k_profileRefused = -1003;

static std::string MakeTag(ServerCall& call) {
    // There are 32 letters and a byte has 256 values, so the remainder favours none of them. A
    // byte of 200 gives 200 % 32 = 8, the letter A.
    constexpr std::string_view k_letters = "23456789ABCDEFGHJKLMNPQRSTUVWXYZ"; // none that looks like another
    std::string tag;
    // Ten letters rarely meet a tag that is taken; if they do, all ten are drawn anew.
    do {
        tag.clear();
        for (const char byte : RandomBytes(10))
            tag += k_letters[static_cast<unsigned char>(byte) % k_letters.size()];
    } while (call.data.Has("SELECT 1 FROM profiles WHERE tag = ?", tag));
    return tag;
}

static bool IsGoodCampName(const std::string& name) {
    constexpr std::size_t k_longest = 16;
    // Blanks alone count as empty, but the length is that of the whole name, blanks included. It
    // is counted in UTF-16 units, so a letter above U+FFFF takes two of the sixteen.
    return !Trim(name).empty() && Utf16Length(name) <= k_longest && IsPlainText(name) &&
           PlayerNames::IsValidCampName(name) && !BlockedWords::AreIn(name);
}
// So that no game ever fetches an address that another player chose.
static bool IsPortrait(const std::string& name) {
    constexpr std::string_view k_start = "Profile_picture_";
    const auto number =
        name.starts_with(k_start) ? ParseNumber<int>(name.substr(k_start.size())) : std::nullopt;
    // No picture at all is allowed. Profile_picture_7 passes, while Profile_picture_11 and any web
    // address don't.
    return name.empty() || (number && *number >= 1 && *number <= 10);
}

// Again, it gives the same tag: the first answer may have got lost.
static SocialReply CreateProfile(ServerCall& call, const Json& sent) {
    const std::string name = TextMember(sent, "display_name"), picture = TextMember(sent, "avatar_url");
    if (!IsGoodCampName(name) || !IsPortrait(picture)) return {k_profileRefused};
    // A player who has a row keeps his tag and his progress: the conflict changes only name and
    // picture, and the newly made tag is dropped.
    call.data.Write("INSERT INTO profiles (player, tag, display_name, avatar_url) VALUES (?, ?, ?, ?) "
                    "ON CONFLICT (player) DO UPDATE SET display_name = excluded.display_name, "
                    "avatar_url = excluded.avatar_url",
                    call.player, MakeTag(call), name, picture);
    // Read back from the table, since the tag made above isn't the valid one if there was a row
    // already.
    return {0, {{"tag", call.data.Text("SELECT tag FROM profiles WHERE player = ?", call.player)}}};
}
static const SocialFunction s_createProfile("create_profile", CreateProfile);

static SocialReply UpdateAccount(ServerCall& call, const Json& sent) {
    // Without the question for a row, this would create a profile. Only the status is passed on,
    // so the tag isn't told.
    return Profiles::Has(call, call.player) ? SocialReply{CreateProfile(call, sent).status}
                                            : SocialReply{k_socialNotAllowed};
}
static const SocialFunction s_updateAccount("update_account", UpdateAccount);

static SocialReply UpdateStats(ServerCall& call, const Json& sent) {
    const auto number = [&](const char* name) {
        constexpr std::int64_t k_most = 1'000'000; // he may say what he likes, but lists must stay readable
        // A missing member, a text or a fraction such as 3.5 becomes 0. Whole numbers are held
        // within bounds: -5 becomes 0, and 2,000,000 becomes 1,000,000.
        const auto member = sent.find(name);
        return member != sent.end() && member->is_number_integer()
                   ? std::clamp<std::int64_t>(member->get<std::int64_t>(), 0, k_most)
                   : 0;
    };
    constexpr std::size_t k_longestLevel = 64;
    // The number of rows tells whether there is a profile. Sending the same figures again still
    // counts as one row, so 0 can only mean that there is none.
    const int changed = call.data.Write(
        "UPDATE profiles SET best_level = ?, dragon_power = ?, dragons_discovered = ?, score = ?, stars = ? "
        "WHERE player = ?",
        CutToUtf16Length(TextMember(sent, "best_level"), k_longestLevel), number("dragon_power"),
        number("dragons_discovered"), number("score"), number("stars"), call.player);
    return {changed ? 0 : k_socialNotAllowed};
}
static const SocialFunction s_updateStats("update_user_stats", UpdateStats);

// --- Those of others ---

static ServerReply TellUsers(ServerCall& call) {
    Json users = Json::array();
    // Unknown ids and those of players who block the asker are skipped without an error.
    for (const std::string& id : TextsIn(call.body.value("ids", Json())))
        if (const std::int64_t player = Profiles::Find(call, id))
            users.push_back(Profiles::TellPlainly(call, player));
    return Json{{"users", users}};
}
static const SocialRequest s_users("users", TellUsers);

static SocialReply FindByTag(ServerCall& call, const Json& sent) {
    constexpr int k_nobody = -1030;
    // Five searches at once pass, a sixth is refused with 429, and each second gives one back. It
    // is made with new and never destroyed, so it outlives whatever still runs at exit.
    static RateLimit& s_searches = *new RateLimit(5, 1); // nobody shall try all tags
    if (!s_searches.Admits(std::to_string(call.player))) throw ServerRefusal{429};
    // Tags hold capitals and digits only, so one typed in small letters or with blanks around it
    // is still found.
    const std::string id =
        call.data.Text("SELECT social_id FROM players JOIN profiles ON player = id WHERE tag = ?",
                       ToUpper(Trim(TextMember(sent, "tag"))));
    // The way back through the public id applies the rule on blocking, so a tag is no way around
    // it.
    const std::int64_t player = Profiles::Find(call, id);
    if (!player) return {k_nobody};
    return {0, {{"user", Json::array({Profiles::Tell(call, player)})}}};
}
static const SocialFunction s_findByTag("find_user_by_tag", FindByTag);
static const SocialRequest s_findByTagRules = SocialRequest::ForFunction("find_user_by_tag");

// Some of those who played last, and whom the player doesn't know yet.
static SocialReply FindSuggestions(ServerCall& call, const Json&) {
    // The inner query takes the 50 seen last, the outer one draws 5 of them at random, so that
    // repeated calls differ. A relation in either direction, of whatever kind, rules a player out.
    constexpr std::int64_t k_recent = 50, k_wanted = 5;
    Json users = Json::array();
    for (const auto& row : call.data.Read(
             "SELECT id FROM (SELECT id FROM players JOIN profiles ON player = id WHERE id <> ?1 AND NOT "
             "EXISTS "
             "(SELECT 1 FROM relations WHERE (player = ?1 AND other = id) OR (player = id AND other = ?1)) "
             "ORDER BY seen DESC LIMIT ?2) ORDER BY random() LIMIT ?3",
             call.player, k_recent, k_wanted))
        users.push_back(Profiles::Tell(call, row[0].As<std::int64_t>()));
    return {0, {{"users", users}}};
}
static const SocialFunction s_findSuggestions("find_random_suggestions", FindSuggestions);
static const SocialRequest s_findSuggestionsRules = SocialRequest::ForFunction("find_random_suggestions");

} // namespace platform
