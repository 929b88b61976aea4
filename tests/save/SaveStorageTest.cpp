/*
 * Checks where the database lies after a start: in the private folder for new players, in the old
 * place while a move isn't wanted or fails, and nowhere if the private folder can't be made.
 * PathAfterStart runs the migration first and asks for the path afterwards, because the answer
 * depends on how the move went.
 */
#include "save/engine/VGSaveStorage.h"

#include "config/HalcyraAppConfig.h"
#include "engine/store/Files.h"
#include "engine/store/Preferences.h"
#include "save/engine/VGSyncManager.h"
#include "tests/GameTest.h"

namespace game {
namespace {

using engine::Files::Exists;

class SaveStorageTest : public GameTest {
protected:
    const std::filesystem::path oldFile = DataFolder() / "hc_db.db",
                                newFile = DataFolder() / "files/hc_db.db";

    // An earlier program that was killed with its newest save still in the log beside the database.
    void SaveInTheOldPlace() {
        VGSyncManager::CreateDbOnlyInstance(SqliteDatabaseInfo::FromPath(oldFile));
        VGSyncManager::Instance()->ApplyActionToGameState(
            {SyncAction_ReplaceFile{"a", VGSyncObject::FromJson(R"({"0":1})")}});
        // Without the log, the test that moves this save would pass even if only the database file
        // were moved.
        ASSERT_TRUE(Exists(oldFile.string() + "-wal"));
    }
    static std::string PathAfterStart() {
        VGSaveStorage::RunAndroidMigration();
        return VGSaveStorage::DatabaseInfo().dbPath;
    }
};

TEST_F(SaveStorageTest, NewPlayersGetThePrivateFolder) {
    EXPECT_EQ(PathAfterStart(), newFile);
}

TEST_F(SaveStorageTest, OldSavesMoveWholeAndOnlyWhenWanted) {
    SaveInTheOldPlace();
    EXPECT_EQ(PathAfterStart(), oldFile);
    HalcyraAppConfig::Settings.EnableAndroidStorageMigration = true;
    // A file already in the new place must not stop the move; the old save replaces it.
    engine::Files::Write(newFile, "left by something else");
    EXPECT_EQ(PathAfterStart(), newFile);
    EXPECT_FALSE(Exists(oldFile));
    VGSyncManager::CreateDbOnlyInstance(VGSaveStorage::DatabaseInfo());
    EXPECT_EQ(VGSyncManager::Instance()->GetGameState("a").ToString(), R"({"0":1})");
}

TEST_F(SaveStorageTest, AMoveThatFailsChangesNothing) {
    // These bytes are no SQLite database, so the move has to fail and leave the old file where it
    // is.
    engine::Files::Write(oldFile, std::string(5000, '?'));
    HalcyraAppConfig::Settings.EnableAndroidStorageMigration = true;
    EXPECT_EQ(PathAfterStart(), oldFile);
    EXPECT_TRUE(Exists(oldFile));
    EXPECT_FALSE(Exists(newFile));
}

TEST_F(SaveStorageTest, WithoutThePrivateFolderThereIsNoPath) {
    // A plain file takes the name of the folder, so the folder can't be created.
    engine::Files::Write(DataFolder() / "files", "in the way");
    EXPECT_EQ(PathAfterStart(), "");
    EXPECT_FALSE(engine::Preferences::Has(VGSaveStorage::MigratedFlagKey));
    EXPECT_THROW(VGSyncManager::CreateDbOnlyInstance({"", "hc_db"}), SaveError);
}

} // namespace
} // namespace game
