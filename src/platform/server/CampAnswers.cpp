// Copies of the players' camps, for those who visit them: everybody but whom the owner has blocked.
#include "engine/crypto/Encoding.h"
#include "engine/crypto/Gzip.h"
#include "platform/server/Profiles.h"
#include "platform/server/SocialRequest.h"

using namespace engine;

namespace platform {

static const ServerTables s_campTables("camps", {R"(
CREATE TABLE camps (
    player  INTEGER PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE,
    camp    TEXT    NOT NULL, -- packed, as it was sent
    dragons TEXT    NOT NULL,
    changed INTEGER NOT NULL
) STRICT)"});

// Whoever visits unpacks it, with limits.
static bool IsPacked(const std::string& text) {
    try {
        return IsGzip(FromBase64(text));
    } catch (const FormatError&) {
        return false;
    }
}

static SocialReply UploadCamp(ServerCall& call, const Json& sent) {
    const Json files = sent.value("data", Json());
    const std::string camp = TextMember(files, "Level_Home"), dragons = TextMember(files, "_ownedMonsters");
    const auto before =
        call.data.Number("SELECT length(camp) + length(dragons) FROM camps WHERE player = ?", call.player);
    const bool hasRoom = call.HasRoomToReplace(double(before), double(camp.size() + dragons.size()));
    if (!IsPacked(camp) || !IsPacked(dragons) || !hasRoom) return {k_socialNotAllowed};
    call.data.Write("INSERT OR REPLACE INTO camps VALUES (?, ?, ?, ?)", call.player, camp, dragons, call.now);
    return {1};
}
static const SocialFunction s_uploadCamp("save_upload", UploadCamp);
static const SocialRequest s_uploadCampRules =
    SocialRequest::ForFunction("save_upload", {.mostBytes = 1 << 20});

static SocialReply VisitCamp(ServerCall& call, const Json& sent) {
    constexpr int k_nobody = -1010;
    const std::int64_t player = Profiles::Find(call, TextMember(sent, "userId"));
    const auto found = call.data.Read("SELECT camp, dragons FROM camps WHERE player = ?", player);
    if (found.empty()) return {k_nobody};
    return {1, {{"camp", found[0][0].As<std::string>()}, {"dragons", found[0][1].As<std::string>()}}};
}
static const SocialFunction s_visitCamp("friend_visit", VisitCamp);
static const SocialRequest s_visitCampRules = SocialRequest::ForFunction("friend_visit");

} // namespace platform
