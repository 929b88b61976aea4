// The makers' issue tracker, as far as the developers' menu uses it; their wiki is elsewhere. What was
// reported lies in `server.db`.
#include "engine/crypto/Encoding.h"
#include "platform/server/ServerRequest.h"

using namespace engine;

namespace platform {

// Files hang on issues and issues on players, so whatever is deleted takes along what lies below
// it. The id of a file is also its rowid, by which old files are dropped.
static const ServerTables s_trackerTables("tracker", {R"(
CREATE TABLE tracker_issues (
    id     INTEGER PRIMARY KEY,
    player INTEGER NOT NULL REFERENCES players (id) ON DELETE CASCADE,
    fields TEXT    NOT NULL, -- JSON
    at     INTEGER NOT NULL
) STRICT)",
                                                      R"(
CREATE TABLE tracker_files ( -- as they came: a multipart form, in Base64
    id    INTEGER PRIMARY KEY,
    issue INTEGER NOT NULL REFERENCES tracker_issues (id) ON DELETE CASCADE,
    form  TEXT    NOT NULL
) STRICT)"});

static const std::string k_issueKeyStart = "HALCYRA-", k_issuePath = "/rest/api/2/issue/";

static ServerReply CreateTrackerIssue(ServerCall& call) {
    if (!call.body.is_object() || !call.body.contains("fields")) throw ServerRefusal{400};
    if (!call.HasRoom()) throw ServerRefusal{507};
    call.data.Write("INSERT INTO tracker_issues (player, fields, at) VALUES (?, ?, ?)", call.player,
                    JsonText(call.body["fields"]), call.now);
    // The row number becomes the key: row 7 is HALCYRA-7. It must be read before anything else is
    // inserted.
    return ServerReply(201, {{"key", k_issueKeyStart + std::to_string(call.data.LastRow())}});
}
static const ServerRequest s_createIssue("POST", "/rest/api/2/issue", CreateTrackerIssue, {.perHour = 60});

// To one's own issue: .../issue/HALCYRA-7/attachments
static ServerReply AttachToTrackerIssue(ServerCall& call) {
    const std::string key = call.path.substr(k_issuePath.size());
    const std::string end = "/attachments";
    if (!key.starts_with(k_issueKeyStart) || !key.ends_with(end)) throw ServerRefusal{404};
    // HALCYRA-7/attachments has 21 characters; without the 8 in front and the 12 behind, 1 is
    // left: "7". The two can't overlap, as the end holds no hyphen, so the length is never
    // negative.
    const std::string id =
        key.substr(k_issueKeyStart.size(), key.size() - k_issueKeyStart.size() - end.size());
    // Another player's issue gets the same 404 as one that doesn't exist.
    if (!call.data.Has("SELECT 1 FROM tracker_issues WHERE id = ? AND player = ?", id, call.player))
        throw ServerRefusal{404};
    if (!call.HasRoom()) throw ServerRefusal{507};
    call.data.Write("INSERT INTO tracker_files (issue, form) VALUES (?, ?)", id, ToBase64(call.http.body));
    // A picture and a log each; older ones go, or strangers fill the disk.
    constexpr int k_mostFiles = 60;
    // The limit is for all issues together, not for each: when file 61 comes, file 1 goes.
    call.data.Write("DELETE FROM tracker_files WHERE rowid <= ?", call.data.LastRow() - k_mostFiles);
    return Json::array();
}
// The 8 MiB are those of the form as sent; in Base64 it takes a third more in the table.
static const ServerRequest s_attachToIssue("POST", "/rest/api/2/issue/", AttachToTrackerIssue,
                                           {.mostBytes = 8 << 20, .perHour = 60});

} // namespace platform
