/*
 * Checks how save files pass between the store and the cloud: how a downloaded copy is unpacked or
 * refused, which files go up in one batch and which versions may exchange copies. A downloaded
 * copy is a JSON object of file names, each with Base64 text around gzipped JSON; Packed builds
 * such text by hand, so that broken contents can be put inside. Refusals are checked in
 * SplitMigratedData alone and through VGCloudSaveManager, where the store must stay as it was.
 */
#include "save/engine/CloudFiles.h"

#include "config/HalcyraAppConfig.h"
#include "engine/crypto/Encoding.h"
#include "engine/crypto/Gzip.h"
#include "features/cloud_save/CloudBatches.h"
#include "features/cloud_save/VGCloudSaveManager.h"
#include "features/cloud_save/VGCloudSaveVersionChecker.h"
#include "framework/infra/ApplicationInfo.h"
#include "save/engine/VGSyncManager.h"
#include "tests/GameTest.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using CloudFilesTest = GameTest;

std::string Packed(const std::string& text) {
    return engine::ToBase64(engine::Gzip(text));
}

TEST_F(CloudFilesTest, ComeBackAsTheyWere) {
    const VGSyncObject document = VGSyncObject::FromJson(R"({"0":1.5,"1":{"0":"\u00fc"}})");
    // Compressed JSON comes back as a document and Base64 text that isn't gzipped as its plain
    // bytes; a file without content is in neither map but doesn't make the split fail.
    const auto split =
        SplitMigratedData({{"new", Compress(document)}, {"old", engine::ToBase64("abc")}, {"none", ""}});
    ASSERT_TRUE(split);
    EXPECT_EQ(split->dataSyncObject, (std::map<std::string, VGSyncObject>{{"new", document}}));
    EXPECT_EQ(split->dataBinary, (std::map<std::string, std::string>{{"old", "abc"}}));
}

TEST_F(CloudFilesTest, AHostileCopyIsRefused) {
    std::string deep;
    // Opens 100,000 objects inside each other; a parser that called itself for each could run out
    // of stack.
    for (int i = 0; i < 100'000; ++i) deep += R"({"0":)";
    const std::string whole = engine::Gzip(R"({"0":1})");
    const std::pair<std::string, std::string> hostile[] = {
        {"a", "*not Base64*"},
        {"a", engine::ToBase64(whole.substr(0, whole.size() / 2))},
        {"a", Packed(R"({"0":)")},
        {"a", Packed("[1]")},
        {"a", Packed(deep)},
        {"a", Packed(R"({"0":")" + std::string(20 << 20, 'x') + "\"}")}, // 20 KB on their way
        {"../../a", Packed("{}")},
        {"", Packed("{}")},
        {std::string("a\0b", 3), Packed("{}")},
    };
    // A good file goes along with each bad one, because a single bad entry must refuse the whole
    // copy. The last three have readable contents, so it is their names that are refused.
    for (const auto& [file, payload] : hostile)
        EXPECT_FALSE(SplitMigratedData({{"good", Packed("{}")}, {file, payload}}))
            << file << payload.substr(0, 40);
}

TEST_F(CloudFilesTest, AGameThatCantBePlayedChangesNothing) {
    VGSyncManager::CreateDbOnlyInstance(SqliteDatabaseInfo::FromPath(DataFolder() / "save.db"));
    VGSyncManager& store = *VGSyncManager::Instance();
    const VGSyncObject own = VGSyncObject::FromJson(R"({"0":7})");
    ASSERT_TRUE(store.ApplyActionToGameState({SyncAction_ReplaceFile{"_playerData", own}}));
    // Left without its closing brace, so that a game below can add a second file and close the
    // object itself.
    const std::string player = R"({"_playerData":")" + Packed(R"({"2":5})") + "\"";
    // Each game is paired with the answer it must get; the last one lacks _playerData. A
    // Level_Home with only "0":"many" fails, although CanLoad accepts the same "0" in the next
    // test, where "1" and "2" are there as objects.
    const std::pair<std::string, std::string> games[] = {
        {"", "invalid_data"},
        {"{", "deserialize_fail"},
        {player + R"(,"Tutorial":"?"})", "fail_split"},
        {player + R"(,"Level_Home":")" + Packed(R"({"0":"many"})") + "\"}", "fail_syncobject"},
        {player + R"(,"Level_Home":")" + engine::ToBase64("half an old file") + "\"}", "fail_syncobject"},
        {player + R"(,"Level_Home":")" + Packed(R"({"1":{},"2":"all things"})") + "\"}", "fail_syncobject"},
        {R"({"Tutorial":")" + Packed(R"({"0":{}})") + "\"}", "invalid_data"},
    };
    for (const auto& [data, problem] : games) {
        const auto found = std::make_shared<VGCloudSaveMismatch>();
        found->remoteData.Set("save_data", data);
        EXPECT_EQ(VGCloudSaveManager::Instance().ResolveMismatch(found,
                                                                 VGCloudSaveMismatch::Action::LoadFromRemote),
                  problem);
        EXPECT_EQ(store.GetGameState("_playerData"), own) << problem;
    }
}

TEST_F(CloudFilesTest, AValueThatCantBeReadKeepsNoGameAway) {
    const auto found = std::make_shared<VGCloudSaveMismatch>();
    found->remoteData.Set("save_data", R"({"_playerData":")" + Packed(R"({"0":"many","2":5})") +
                                           R"(","Level_Home":")" +
                                           Packed(R"({"0":"many","1":{},"2":{"0":{"0":"far"}}})") + "\"}");
    EXPECT_TRUE(VGCloudSaveManager::CanLoad(*found));
}

TEST_F(CloudFilesTest, GoUpTogetherUnlessTheSettingsAllowFewerLevels) {
    const std::vector<std::string> saved{"Level_C", "Level_B_stats", "Level_Home", "_playerData",
                                         "Level_A", "Level_A_stats", "Level_B",    "Tutorial"};
    EXPECT_THAT(ChooseCloudBatch(saved).files, testing::UnorderedElementsAreArray(saved));

    // One stats file and two levels per batch: Level_B_stats, Level_C and Level_A come first of
    // their kind in the saved order, so Level_A_stats and Level_B stay behind. Level_Home doesn't
    // count as one of the two levels.
    HalcyraAppConfig::Settings.CloudSaveLevelStatsChunkSize = 1;
    HalcyraAppConfig::Settings.CloudSaveLevelDataChunkSize = 2;
    EXPECT_THAT(ChooseCloudBatch(saved).files, testing::ElementsAre("_playerData", "Tutorial", "Level_Home",
                                                                    "Level_B_stats", "Level_C", "Level_A"));
}

TEST_F(CloudFilesTest, OnlyNamedVersionsTakeCopiesOfNewerOnes) {
    const std::string own = ApplicationInfo::Version();
    // Allowed list, own version, version of the copy, and whether it may be taken. Both versions
    // must be named in full; a space after the comma does no harm, but one entry that is no
    // version voids the list even if the two needed are in it.
    const std::tuple<std::string, std::string, std::string, bool> cases[] = {
        {"1.4.0, 1.5.0", "1.4.0", "1.5.0", true},
        {"1.5.0", "1.4.0", "1.5.0", false},
        {"1.4.0,1.6.0", "1.4.0", "1.5.0", false},
        {"1.4.0,1.5.0,new", "1.4.0", "1.5.0", false},
        {"", "1.4.0", "1.5.0", false},
        {"1.4,1.5.0", "1.4.0", "1.5.0", false},
        {"99.0.0,", own, "99.0.0", false},
    };
    for (const auto& [allowed, here, there, canSync] : cases)
        EXPECT_EQ(VGCloudSaveVersionRule{allowed}.CanSync(here, there), canSync) << allowed;

    using enum VGCloudSaveVersionChecker::Result;
    EXPECT_EQ(VGCloudSaveVersionChecker::CanSync("1.6.0", "1.5.0"), Allowed);
    EXPECT_EQ(VGCloudSaveVersionChecker::CanSync("1.4", "1.4.0"), Error); // older, and nobody gave a rule
    EXPECT_EQ(VGCloudSaveVersionChecker::CanSync("1.4.0", ""), Error);
}

} // namespace
} // namespace game
