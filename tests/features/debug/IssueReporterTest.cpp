/*
 * Sends issues to a tracker and checks that texts and files arrive whole and that account details
 * go to the configured address alone. Calls return an answer at once and settle it later, so each
 * test waits through Await before it looks at the outcome.
 */
#include "features/debug/IssueReporter.h"

#include "engine/json/Json.h"
#include "engine/net/HttpServer.h"
#include "tests/ServedGame.h"

#include <mutex>

namespace game {
namespace {

using namespace IssueReporter;

class IssueReporterTest : public ServedGameTest {
protected:
    // Value may be read only after the result has settled; Comes waits for that and fails the test
    // if it doesn't happen.
    Outcome Await(const Answer& answer) {
        EXPECT_TRUE(Comes([&] { return answer.Result().IsSettled(); }));
        return answer.Result().Value();
    }
};

TEST_F(IssueReporterTest, AReportArrivesWithItsFiles) {
    Start();
    // Quotes in the title and a line break in the file name would break the request if they were
    // written out unescaped.
    const Outcome made =
        Await(CreateIssueWithAttachments({.projectKey = "HALCYRA", .issueType = "Bug"}, "It \"broke\"",
                                         "Here", {{"a\"b\r\n.txt", "text/plain", "the log"}}));
    EXPECT_TRUE(made.isGood) << made.text;
    EXPECT_EQ(made.text, "HALCYRA-1");
    // The issue key becomes part of a path, so one that contains a path of its own is turned down.
    EXPECT_FALSE(Await(AttachFiles("HALCYRA-1/../x", {{"a.txt", "text/plain", "b"}})).isGood);
}

TEST_F(IssueReporterTest, ThePasswordGoesToTheTrackerOnly) {
    std::mutex lock;
    // Counted under the lock, as the server may call from a thread of its own.
    int calls = 0;
    const engine::HttpServer stranger([&](const engine::HttpCall&) {
        const std::lock_guard guard(lock);
        ++calls;
        return engine::HttpReply{.body = "{}"};
    });
    SetAccountCredentials("me", "secret");
    EXPECT_FALSE(Await(GetMetadata(stranger.Address() + "/rest/api/2/issue/createmeta")).isGood);
    setenv("HALCYRA_TRACKER_URL", "http://tracker.example", 1);
    EXPECT_FALSE(Await(GetPermissions()).isGood);
    setenv("HALCYRA_TRACKER_URL", stranger.Address().c_str(), 1);
    EXPECT_TRUE(Await(GetPermissions()).isGood);
    // Just the last request arrived: the first was stopped because the stranger wasn't the tracker
    // yet.
    EXPECT_EQ(calls, 1);
}

} // namespace
} // namespace game
