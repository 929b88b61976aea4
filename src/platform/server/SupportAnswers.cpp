// Who writes to the customer support is known there: his facts lie in `server.db` for whoever answers him.
#include "platform/server/ServerRequest.h"

using namespace engine;

namespace platform {

// The player is the key, so there is one case for each, and it goes when he does.
static const ServerTables s_supportTables("support", {R"(
CREATE TABLE support_cases ( -- the last of each player
    player INTEGER PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE,
    facts  TEXT    NOT NULL, -- JSON
    unread INTEGER NOT NULL DEFAULT 0, -- answers that wait for him
    at     INTEGER NOT NULL
) STRICT)"});

static ServerReply OpenSupportCase(ServerCall& call) {
    // The unread count is left out on purpose of the columns: the replaced row starts again at its
    // default of 0, so answers to the former case no longer count.
    call.data.Write("INSERT OR REPLACE INTO support_cases (player, facts, at) VALUES (?, ?, ?)", call.player,
                    JsonText(call.body.is_object() ? call.body : Json::object()), call.now);
    return Json::object();
}
static const ServerRequest s_openSupportCase("POST", "/support/open", OpenSupportCase);

static ServerReply CountSupportAnswers(ServerCall& call) {
    const auto known = call.data.Read("SELECT unread FROM support_cases WHERE player = ?", call.player);
    // A player without a case has 0 answers. The body is the bare number as text, such as 2, not
    // JSON.
    return HttpReply{.body = std::to_string(known.empty() ? 0 : known[0][0].As<std::int64_t>()),
                     .contentType = "text/plain"};
}
static const ServerRequest s_countSupportAnswers("GET", "/support/unread", CountSupportAnswers);

} // namespace platform
