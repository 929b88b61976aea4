// The one test of the maker's own service, as content/server/ab_test.json describes it.
#include "engine/base/Text.h"
#include "engine/crypto/Encoding.h"
#include "engine/crypto/Gzip.h"
#include "platform/server/Envelope.h"
#include "platform/server/ServedFiles.h"

using namespace engine;

namespace platform {

static const ServerTables s_testTables("ab tests", {R"(
CREATE TABLE tests (
    player INTEGER NOT NULL REFERENCES players (id) ON DELETE CASCADE,
    test   TEXT    NOT NULL,
    status TEXT    NOT NULL,
    reason TEXT    NOT NULL,
    PRIMARY KEY (player, test)
) STRICT, WITHOUT ROWID)"});

// Players keep a test. So a changed file is another test, from which those of the old one are released.
static Json CurrentTest() {
    Json test = ServedFiles::Read("ab_test");
    const std::string checksum = std::to_string(Crc32(JsonText(test)));
    test["testKey"] = test.value("testKey", "main") + "-" + checksum;
    return test;
}

static ServerReply RegisterForTest(ServerCall& call) {
    return Envelope::Answer(call, CurrentTest());
}
static const ServerRequest s_registerForTest("POST", "/ab/v2/register", RegisterForTest);

static std::string TestOf(const ServerCall& call) {
    const std::vector<std::string> parts = Split(call.path, '/'); // "", ab, v2, test, KEY
    return parts.size() > 4 ? UnescapeUrl(parts[4]) : "";
}

static ServerReply TellTestStatus(ServerCall& call) {
    const Json test = CurrentTest();
    const bool isCurrent = test["testKey"] == TestOf(call);
    return Envelope::Answer(
        call, {{"testStatus", isCurrent ? test.value("testStatus", "PUBLISHED") : "USERS_RELEASED"}});
}
static const ServerRequest s_testStatus("GET", "/ab/v2/test/", TellTestStatus);

static ServerReply NoteTestStatus(ServerCall& call) {
    constexpr std::size_t k_longest = 200;
    const std::string test = TestOf(call), status = call.Text("testInstanceStatus");
    if (!call.path.ends_with("/notify-status") || status.empty() || test.size() + status.size() > k_longest)
        return Envelope::Refuse(Envelope::BadRequest, "No such request");
    constexpr int k_mostKept = 20;
    call.data.Write(
        "DELETE FROM tests WHERE player = ?1 AND (SELECT count(*) FROM tests WHERE player = ?1) >= ?2",
        call.player, std::int64_t(k_mostKept));
    call.data.Write("INSERT OR REPLACE INTO tests VALUES (?, ?, ?, ?)", call.player, test, status,
                    call.Text("reason").substr(0, k_longest));
    return Envelope::Answer(call, {{"testKey", test}, {"testInstanceStatus", status}});
}
static const ServerRequest s_noteTestStatus("POST", "/ab/v2/test/", NoteTestStatus);

} // namespace platform
