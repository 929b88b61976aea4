/*
 * Exercises the local server through real web requests, and its database and secret files by
 * damaging them on disk. Ask() sends a POST and runs frames until the answer is there. Count()
 * does so on a counting route registered below, so a request carried out twice or not at all shows
 * up as a wrong number. The tests about damage put broken files into the data folder first, then
 * let the server or a ServerDatabase open them and look at what is left on disk.
 */
#include "platform/server/LocalServer.h"

#include "engine/json/Json.h"
#include "engine/object/Promise.h"
#include "engine/store/Files.h"
#include "platform/server/SecretFile.h"
#include "platform/server/ServerRequest.h"
#include "tests/Answers.h"
#include "tests/FullDisk.h"
#include "tests/GameTest.h"

namespace platform {
namespace {

using engine::Json;

// The count lives as long as the process and nothing here sets it back, so a test that expects 1
// has to be the first in its process to ask.
ServerReply CountUp(ServerCall& call) {
    static int s_count = 0;
    return Json{{"count", ++s_count}, {"player", call.player}};
}
const ServerRequest s_countUp("POST", "/test/count", CountUp, {.changes = true});

class LocalServerTest : public GameTest {
protected:
    // A value inherited from the shell would send the requests to some other server.
    LocalServerTest() { unsetenv("HALCYRA_SERVER"); }

    engine::WebResponse Ask(const std::string& path, const std::string& body = "") {
        const auto answer =
            engine::FetchWeb({.url = LocalServer::Address() + path, .method = "POST", .body = body});
        // The answer settles only while frames run, so waiting without them would never end.
        while (!answer.IsSettled()) {
            Frames();
            AwaitAnswers();
        }
        return answer.Value();
    }
    int Count() { return Json::parse(Ask("/test/count").body).at("count"); }
};

TEST_F(LocalServerTest, WhatIsAskedAgainAfterACutIsDoneOnce) {
    EXPECT_EQ(Count(), 1);
    LocalServer::Next("/test/count", {.cutAfter = 0});
    // A 3 here would mean that the request, asked again after the cut, had run CountUp a second
    // time.
    EXPECT_EQ(Count(), 2);
    LocalServer::Next("/test/count", {.cutAfter = 40});
    EXPECT_EQ(Count(), 3);
    LocalServer::Next("/test/count", {.twice = true});
    EXPECT_EQ(Count(), 4);
}

TEST_F(LocalServerTest, OnlyTheSessionSaysWhoAsks) {
    const Json known = Json::parse(Ask("/test/count").body);
    EXPECT_GT(known.at("player").get<int>(), 0);
    // The body claims to come from another user. The player must stay the one the session belongs
    // to.
    EXPECT_EQ(Json::parse(Ask("/test/count", R"({"userId": "another"})").body).at("player"),
              known.at("player"));
    EXPECT_EQ(Ask("/test/count", "{").status, 400);
    // 70 << 10 is 71680 bytes, which must be refused for its size before anybody cares that blanks
    // are no JSON.
    EXPECT_EQ(Ask("/test/count", std::string(70 << 10, ' ')).status, 413);
    EXPECT_EQ(Ask("/test/nothing").status, 404);
}

// This one does, and a crash at its end fails the test.
TEST_F(LocalServerTest, TheProgramMayEndWhileTheServerJudgesTexts) {
    const std::string path = "/profanityfilter/filterOut";
    EXPECT_EQ(Ask(path, R"({"text": "meadow"})").status, 200);
    // Seven letters at a time, this ends at 558 * 7 = 3906 characters.
    std::string text;
    while (text.size() < 3900) text += "meadow ";
    const std::size_t before = LocalServer::Calls().size();
    // Nobody waits for these answers. The loop below ends once the server has noted four more
    // calls, so the test can be over while texts are still being judged.
    for (int i = 0; i < 4; ++i)
        engine::FetchWeb(
            {.url = LocalServer::Address() + path, .method = "POST", .body = Json{{"text", text}}.dump()})
            .Forget();
    while (LocalServer::Calls().size() < before + 4) AwaitAnswers();
}

// Else no service would ever answer again. Nobody else on the machine may read it.
TEST_F(LocalServerTest, ADamagedFileMakesRoomForANewOne) {
    const auto file = DataFolder() / "server.db";
    // The write-ahead log is spoilt as well, since SQLite would read it together with the main
    // file.
    for (const char* ending : {"", "-wal"}) engine::Files::Write(file.string() + ending, "no database");
    EXPECT_EQ(Count(), 1);
    EXPECT_TRUE(engine::Files::Exists(file.string() + ".damaged"));
    for (const char* ending : {"", "-wal", "-shm"})
        EXPECT_EQ(std::filesystem::status(file.string() + ending).permissions(),
                  std::filesystem::perms(0600));
}

TEST_F(LocalServerTest, AFileWithoutItsEndOrAFolderMakesRoomToo) {
    const auto file = DataFolder() / "another.db";
    // Opened and closed at once, this leaves a whole database behind, which the next line cuts in
    // half.
    ServerDatabase(file.string());
    std::filesystem::resize_file(file, std::filesystem::file_size(file) / 2);
    EXPECT_TRUE(ServerDatabase(file.string()).HasRoom());
    engine::Files::Delete(file);
    std::filesystem::create_directory(file);
    EXPECT_TRUE(ServerDatabase(file.string()).HasRoom());
    // The cut file has already been put aside as .damaged, so the folder gets a numbered name and
    // neither replaces the other.
    EXPECT_TRUE(engine::Files::Exists(file.string() + ".damaged2"));
}

TEST_F(LocalServerTest, WithoutItsVersionsAndWithThingsOfNobodyItAnswersAllTheSame) {
    const auto file = DataFolder() / "another.db";
    // Player 7 must exist: the UPDATE below needs a row to spoil, and the den member is then wrong
    // only because of his den.
    ServerDatabase(file.string())
        .Write("INSERT INTO players (id, social_id, created, seen) VALUES (7, 'anna', 0, 0)");
    engine::SqliteConnection damaged(file.string());
    damaged.Execute("INSERT INTO den_members VALUES (7, 'a den that is gone', 0, 0)");
    damaged.Execute("UPDATE players SET save_device = 5");
    damaged.Execute("INSERT INTO ids VALUES ('user', 'somebody who is gone', 99)");
    damaged.Execute("DROP TABLE modules");
    ServerDatabase data(file.string());
    // Opening mends what points to nothing: a reference inside a row that is still good becomes
    // NULL, while rows that belong to nobody are deleted.
    EXPECT_TRUE(data.Has("SELECT 1 FROM players WHERE save_device IS NULL"));
    EXPECT_FALSE(data.Has("SELECT 1 FROM den_members"));
    EXPECT_FALSE(data.Has("SELECT 1 FROM ids"));
}

TEST_F(LocalServerTest, ADamagedFileOfSeveralPlayersStaysWhereItIs) {
    const auto file = DataFolder() / "server.db";
    engine::Files::Write(file, "no database");
    // Unlike the player's own server, this one must throw and leave the file untouched instead of
    // beginning a new one.
    EXPECT_THROW(LocalServer::Serve(0, false), engine::SqliteDamage);
    EXPECT_EQ(engine::Files::Read(file), "no database");
}

TEST_F(LocalServerTest, AFolderWhereASecretBelongsMakesRoom) {
    // The folder has something in it, so removing it the way one removes an empty folder would
    // fail.
    std::filesystem::create_directories(DataFolder() / "server_key" / "something");
    EXPECT_EQ(SecretFile::Read("server_key"), std::nullopt);
    EXPECT_TRUE(SecretFile::Write("server_key", "secret"));
    EXPECT_EQ(SecretFile::Read("server_key"), "secret");
}

TEST_F(LocalServerTest, WhatWasDeletedIsWipedOnceNobodyReadsIt) {
    const auto file = DataFolder() / "another.db";
    ServerDatabase data(file.string());
    const auto write = [&](const char* sql) { data.InOneStep([&] { return data.Write(sql); }); };
    // Searches the raw bytes of file and log, because a deleted row can outlive its DELETE in
    // either of them.
    const auto isStillThere = [&] {
        const std::string all = engine::Files::Read(file) + engine::Files::Read(file.string() + "-wal");
        return all.find("Anna") != all.npos;
    };
    write("CREATE TABLE names (name TEXT)");
    write("INSERT INTO names VALUES ('Anna')");
    {
        const auto reader = data.OpenForReading();
        // BEGIN alone takes no snapshot in SQLite. The SELECT does, and from then on the old pages
        // must stay for this reader.
        reader->Write("BEGIN");
        reader->Read("SELECT * FROM names");
        write("DELETE FROM names");
        data.WipeDeleted();
        EXPECT_TRUE(isStillThere());
    }
    // The reader is gone by now, so this ordinary write is enough to wipe what WipeDeleted() had
    // to leave.
    write("INSERT INTO names VALUES ('Bert')");
    EXPECT_FALSE(isStillThere());
    const FullDisk isFull;
    EXPECT_NO_THROW(data.WipeDeleted()) << "whoever was deleted stays so";
}

TEST_F(LocalServerTest, ADayOfEventsKeepsNoOtherRequestOut) {
    // Two hundred events in a row must all be taken, and must not use up whatever allows the count
    // its turn.
    for (int i = 0; i < 200; ++i) EXPECT_EQ(Ask("/analytics/game", R"({"e": "c", "d": {}})").status, 200);
    EXPECT_EQ(Count(), 1);
}

} // namespace
} // namespace platform
