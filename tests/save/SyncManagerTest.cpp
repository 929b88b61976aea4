#include "save/engine/VGSyncManager.h"

#include "config/HalcyraAppConfig.h"
#include "engine/store/Files.h"
#include "engine/store/SqliteConnection.h"
#include "tests/FullDisk.h"
#include "tests/GameTest.h"
#include "tests/HeardEvents.h"
#include "tests/KillAtRandom.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

VGSyncObject Document(const char* json) {
    return VGSyncObject::FromJson(json);
}

class SyncManagerTest : public GameTest {
protected:
    SyncManagerTest() { Open(); }

    std::string File() const { return DataFolder() / "save.db"; }
    void Open() {
        VGSyncManager::CreateDbOnlyInstance(SqliteDatabaseInfo::FromPath(File()));
        store = VGSyncManager::Instance();
        store->OnSyncErrorEvent = [this](const std::string& code, const std::string&) { errors += code; };
    }
    std::string Text(const std::string& file) { return store->GetGameState(file).ToString(); }

    VGSyncManager* store = nullptr;
    std::string errors;
    const VGSyncObject camp = Document(R"({"2":{"0":{}}})"), dragons = Document(R"({"0":{"7":{}}})");
};

TEST_F(SyncManagerTest, KeepsFilesOverRestarts) {
    EXPECT_TRUE(store->IsEmpty());
    EXPECT_TRUE(store->ApplyActionToGameState({SyncAction_ReplaceFile{"it's", Document(R"({"0":"'\""})")},
                                               SyncAction_ReplaceFile{"old", Document("{}")},
                                               SyncAction_ClearFile{"old"}, SyncAction_ClearFile{"none"}}));
    Open();
    EXPECT_THAT(store->GetFilenames(), ElementsAre("it's"));
    EXPECT_EQ(Text("it's"), R"({"0":"'\""})");
    EXPECT_EQ(Text("old"), "{}");
}

TEST_F(SyncManagerTest, NeverLosesTheCampOrTheDragonsToAnEmptySave) {
    const struct {
        const char* file;
        VGSyncObject full;
        SyncAction refused;
    } cases[] = {
        {"Level_Home", camp, SyncAction_ReplaceFile{"Level_Home", Document(R"({"0":5,"2":{}})")}},
        {"_ownedMonsters", dragons, SyncAction_ReplaceFile{"_ownedMonsters", Document("{}")}},
        {"_ownedMonsters", dragons, SyncAction_ClearFile{"_ownedMonsters"}},
    };
    for (const auto& [file, full, refused] : cases) {
        errors.clear();
        ASSERT_TRUE(store->ApplyActionToGameState({SyncAction_ReplaceFile{file, full}}));
        EXPECT_FALSE(store->ApplyActionToGameState({SyncAction_ReplaceFile{"_playerData", camp}, refused}));
        EXPECT_EQ(errors, "ACTION_FAILED");
        EXPECT_FALSE(store->IsEnabled());
        EXPECT_THROW(store->GetFilenames(), SaveError);
        Open();
        EXPECT_EQ(store->GetGameState(file), full);
        EXPECT_EQ(Text("_playerData"), "{}");
    }
    HalcyraAppConfig::Settings.PLOSSDetectionEnabled = false;
    EXPECT_TRUE(store->ApplyActionToGameState({SyncAction_ClearFile{"_ownedMonsters"}}));
}

TEST_F(SyncManagerTest, StatisticsHearWhyNothingIsSaved) {
    const HeardEvents heard;
    store->ApplyActionToGameState({SyncAction_ReplaceFile{"Level_Home", camp}});
    store->ApplyActionToGameState({SyncAction_ReplaceFile{"Level_Home", Document("{}")}});
    EXPECT_THROW(VGSyncManager::CreateDbOnlyInstance(SqliteDatabaseInfo::FromPath("")), SaveError);
    EXPECT_EQ(heard.With("type"), "save:ploss_create save:ploss_apply save:ACTION_FAILED "
                                  "save:DB_OPEN_FAILED save:vgsync_startup_failed ");
}

TEST_F(SyncManagerTest, AFullDiskLeavesWhatWasSaved) {
    ASSERT_TRUE(store->ApplyActionToGameState({SyncAction_ReplaceFile{"a", camp}}));
    {
        const FullDisk full;
        EXPECT_FALSE(store->ApplyActionToGameState(
            {SyncAction_ReplaceFile{"a", dragons}, SyncAction_ReplaceFile{"b", dragons}}));
    }
    EXPECT_EQ(errors, "ACTION_FAILED");
    Open();
    EXPECT_EQ(store->GetGameState("a"), camp);
    EXPECT_EQ(Text("b"), "{}");
}

TEST_F(SyncManagerTest, ReplacesEverythingAtOnceEvenWhenItIsOff) {
    ASSERT_TRUE(store->ApplyActionToGameState(
        {SyncAction_ReplaceFile{"Level_Home", camp}, SyncAction_ReplaceFile{"old", camp}}));
    EXPECT_FALSE(store->ReplaceAllData({{"new", camp}, {" ", camp}}));
    store->SetEnabled(true);
    EXPECT_FALSE(store->IsConnected());
    EXPECT_TRUE(store->ReplaceAllData({{"new", dragons}}));
    EXPECT_THAT(store->GetFilenames(), ElementsAre("new"));

    store->SetEnabled(false);
    engine::Files::Write(File(), "damaged");
    EXPECT_TRUE(store->ReplaceAllData({{"newer", dragons}}));
    EXPECT_THAT(store->GetFilenames(), ElementsAre("newer"));
    EXPECT_EQ(engine::Files::Read(File() + ".damaged"), "damaged");
}

TEST_F(SyncManagerTest, SaysWhichFileIsDamaged) {
    SqliteConnection(File()).Execute(R"(INSERT INTO storage VALUES ('a', '{"0":'))");
    try {
        store->GetGameState("a");
        FAIL() << "read as if it were whole";
    } catch (const SaveError& error) {
        EXPECT_THAT(error.what(), HasSubstr("a: it breaks off"));
    }
}

TEST_F(SyncManagerTest, AKillLeavesAllFilesOfOneSave) {
    const std::string filling(200'000, 'x');
    int last = 0;
    KillAtRandom(
        40, std::chrono::milliseconds(20),
        [&] {
            static const bool isOpen = (Open(), true);
            static int round = isOpen ? store->GetGameState("a").GetValue("0").ToInt() : 0;
            VGSyncObject document;
            document.SetValue("0", ++round);
            document.SetValue("1", filling);
            store->ApplyActionToGameState(
                {SyncAction_ReplaceFile{"a", document}, SyncAction_ReplaceFile{"b", document}});
        },
        [&] {
            Open();
            EXPECT_EQ(store->GetGameState("a"), store->GetGameState("b"));
            const int round = store->GetGameState("a").GetValue("0").ToInt();
            EXPECT_GE(round, last);
            last = round;
        });
    EXPECT_GT(last, 10) << "most kills came before a write";
}

} // namespace
} // namespace game
