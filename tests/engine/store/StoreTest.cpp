#include "engine/store/Files.h"
#include "engine/store/Preferences.h"
#include "tests/KillAtRandom.h"
#include "tests/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

namespace engine {
namespace {

struct StoreTest : testing::Test {
    TemporaryFolder folder;
    void SetUp() override { Files::SetDataFolder(folder.Path() / "data"); }
};

TEST_F(StoreTest, PreferencesOutliveTheProgram) {
    Preferences::SetInt("launches", 3);
    Preferences::SetFloat("volume", 0.1f);
    Preferences::SetFloat("whole", 2);
    Preferences::SetText("name", "Zoë \"Z\"\n");
    Preferences::SetText("moved", "text");
    Preferences::SetInt("moved", 5);
    Preferences::SetInt("gone", 1);
    Preferences::Delete("gone");
    Preferences::Save();
    Preferences::SetInt("launches", 4);
    Preferences::Reload();

    EXPECT_EQ(Preferences::GetInt("launches"), 3);
    EXPECT_EQ(Preferences::GetFloat("volume"), 0.1f);
    EXPECT_EQ(Preferences::GetFloat("whole"), 2);
    EXPECT_EQ(Preferences::GetText("name"), "Zoë \"Z\"\n");
    EXPECT_EQ(Preferences::GetText("moved", "none"), "none") << "another kind is held";
    EXPECT_EQ(Preferences::GetInt("moved"), 5);
    EXPECT_FALSE(Preferences::Has("gone"));
    EXPECT_EQ(Preferences::Entries()[1], std::pair(std::string("volume"), std::string("0.1")));
}

TEST_F(StoreTest, NobodyElseReadsWhatIsThePlayers) {
    EXPECT_EQ(std::filesystem::status(Files::DataFolder()).permissions(), std::filesystem::perms::owner_all);
}

TEST_F(StoreTest, DamagedPreferencesAreSetAside) {
    Files::Write(Files::DataFolder() / "preferences.json", "{\"launches\": 3, \"na");
    EXPECT_EQ(Preferences::GetInt("launches", 1), 1);
    Preferences::SetInt("launches", 2);
    Preferences::Save();
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetInt("launches"), 2);
    EXPECT_EQ(Files::List(Files::DataFolder(), "preferences", ".damaged").size(), 1u);
}

TEST_F(StoreTest, PreferencesThatCantBeReadNowAreLeftAlone) {
    const Files::Path file = Files::DataFolder() / "preferences.json";
    std::filesystem::create_symlink(file, file); // nothing can open it
    Preferences::SetInt("launches", 1);
    Preferences::Save();
    EXPECT_TRUE(std::filesystem::is_symlink(file));
}

TEST_F(StoreTest, AKillLeavesTheOldOrTheNewPreferences) {
    int lastRound = 0;
    KillAtRandom(
        30, std::chrono::milliseconds(10),
        [] {
            const int round = Preferences::GetInt("first") + 1;
            Preferences::SetInt("first", round);
            Preferences::SetText("filling", std::string(20'000, 'x'));
            Preferences::SetInt("last", round);
            Preferences::Save();
        },
        [&] {
            Preferences::Reload();
            EXPECT_EQ(Preferences::GetInt("first"), Preferences::GetInt("last"));
            EXPECT_GE(Preferences::GetInt("first"), lastRound);
            lastRound = Preferences::GetInt("first");
        });
    EXPECT_GT(lastRound, 0);
}

TEST_F(StoreTest, FilesAreReadWrittenAndMoved) {
    const Files::Path file = folder.Path() / "new/folder/lines.txt", other = folder.Path() / "other.txt";
    Files::Write(file, "a\r\nb\n\nc");
    EXPECT_EQ(Files::ReadLines(file), (std::vector<std::string>{"a", "b", "", "c"}));
    Files::Write(other, "");
    EXPECT_THROW(Files::Move(file, other), FileError);
    Files::Delete(other);
    Files::Delete(other);
    Files::Move(file, other);
    EXPECT_EQ(Files::ReadIfThere(file), std::nullopt);
    EXPECT_THROW(Files::Read(file), FileError);
    EXPECT_THROW(Files::List(folder.Path() / "nowhere"), FileError);
}

TEST_F(StoreTest, ContentIsFoundWhileMoreComes) {
    std::atomic<bool> isOver = false;
    std::thread server([&] {
        while (!isOver) Files::FindContent("nothing");
    });
    const auto folder = [](int i) { return "a folder with a name that needs memory " + std::to_string(i); };
    for (int i = 0; i < 500; ++i) Files::AddContentFolder(folder(i));
    for (int i = 0; i < 500; ++i) Files::RemoveContentFolder(folder(i));
    isOver = true;
    server.join();
}

} // namespace
} // namespace engine
