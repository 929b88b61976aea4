/*
 * Follows old save files into the sync store that replaces them. A save file is read in its binary
 * form, written to the store and only then deleted; one that can't be read is renamed with
 * _BACKUP, and a failed write leaves the files for another try. Some tests go through whole starts
 * of the game, the others call MigrateAllSaveFilesToSyncManager directly on files put down with
 * WriteOld.
 */
#include "save/old/SaveMigration.h"

#include "data/currencies/Currencies.h"
#include "engine/store/Files.h"
#include "framework/services/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "save/engine/BinaryRecord.h"
#include "save/engine/SyncRecord.h"
#include "save/engine/VGSaveDirectory.h"
#include "save/engine/VGSaveLoad.h"
#include "save/engine/VGSaveStorage.h"
#include "save/engine/VGSyncManager.h"
#include "save/old/VGLocalSaveManager.h"
#include "save/records/SaveData_LevelStats.h"
#include "save/records/SaveData_PlayerData.h"
#include "save/records/board/SaveData_Level.h"
#include "save/records/features/SaveData_EggBank.h"
#include "tests/FullDisk.h"
#include "tests/Restart.h"

#include <gmock/gmock.h>

using namespace std::string_literals;

namespace game {
namespace {

using engine::Files::Exists;

class SaveMigrationTest : public RestartTest {
protected:
    void WriteOld(const std::string& name, const std::string& bytes) const {
        engine::Files::Write(DataFolder() / name, bytes);
    }
    bool IsThere(const std::string& name) const { return Exists(DataFolder() / name); }
    static VGSyncManager& OpenStore() {
        VGSyncManager::CreateDbOnlyInstance(VGSaveStorage::DatabaseInfo());
        return *VGSyncManager::Instance();
    }
};

TEST_F(SaveMigrationTest, AnOldGameGoesOn) {
    PlayEarlier([&] {
        Start();
        Currencies::Credit(CurrencyID::Emblems, 77);
        // Of an interrupted write only the temporary file was left.
        WriteOld("_playerData_TEMP.txt", WriteBinary(SaveData_PlayerData::GetSaveDataObject()));
        // Kept outside the folder that is deleted below, so the amount is still there to compare
        // with.
        WriteOld("notes", std::to_string(Currencies::GetCurrencyAmount(CurrencyID::Emblems)));
    });
    // With the new store gone, only the temporary file can bring the amount back.
    std::filesystem::remove_all(DataFolder() / "files");
    Start();
    EXPECT_EQ(std::to_string(Currencies::GetCurrencyAmount(CurrencyID::Emblems)),
              engine::Files::Read(DataFolder() / "notes"));
    EXPECT_FALSE(IsThere("_playerData_TEMP.txt"));
}

TEST_F(SaveMigrationTest, AnOldFolderThatCantBeReadHoldsNobodyUp) {
    PlayEarlier([&] {
        OpenCamp();
        VGServices::GetDB()->SetString(VGSaveDirectory::SAVE_CURRENT_FOLDER_KEY, "old", true);
    });
    // The stored folder name now leads to an error rather than to a missing folder, and the start
    // must get over that as well.
    std::filesystem::create_directory_symlink("old", DataFolder() / "old"); // it leads nowhere but to itself
    OpenCamp();
    EXPECT_TRUE(Game::InHomeCampArea());
}

TEST_F(SaveMigrationTest, OnlyWhatWasTakenOverIsDeleted) {
    const std::string eggs = WriteBinary(SaveData_EggBank{{"Dragon_Leaf_0"}});
    // The ending in capitals must be recognised too, and the half-written TEMP file beside it goes
    // away along with it.
    WriteOld("EggBank.TXT", eggs);
    WriteOld("EggBank_TEMP.txt", "half a file");
    WriteOld("Level_Grasslands_1_stats.txt", WriteBinary(SaveData_LevelStats()));
    WriteOld("Level_Grasslands_2.txt", eggs.substr(0, 9)); // cut off
    // Zeros at the start don't make ReadBinary throw, since it gives an empty record for an
    // unknown format; the migration must still notice that nothing was read.
    WriteOld("_playerData.txt", std::string(5000, '\0'));  // as a power cut leaves it
    WriteOld("shopping.txt", "milk, bread and a dragon");
    VGSyncManager& store = OpenStore();
    SaveMigration::MigrateAllSaveFilesToSyncManager();
    EXPECT_THAT(store.GetFilenames(), testing::UnorderedElementsAre("EggBank", "Level_Grasslands_1_stats"));
    EXPECT_FALSE(IsThere("EggBank.TXT") || IsThere("EggBank_TEMP.txt") ||
                 IsThere("Level_Grasslands_1_stats.txt"));
    EXPECT_TRUE(IsThere("Level_Grasslands_2_BACKUP.txt") && IsThere("_playerData_BACKUP.txt"));
    EXPECT_EQ(engine::Files::Read(DataFolder() / "shopping.txt"), "milk, bread and a dragon");

    // The store has been filled by now, so the second run leaves this file alone: it is neither
    // taken over nor renamed.
    WriteOld("Tutorial.txt", "later");
    SaveMigration::MigrateAllSaveFilesToSyncManager(); // the next start
    EXPECT_TRUE(IsThere("Tutorial.txt"));
}

TEST_F(SaveMigrationTest, AFullDiskLeavesTheOldFiles) {
    // 100,000 characters, so that taking the file over needs real space on the disk.
    WriteOld("EggBank.txt", WriteBinary(SaveData_EggBank{{std::string(100'000, 'x')}}));
    OpenStore();
    {
        // Lasts until the end of the block; the second try below opens the store anew and has
        // space again.
        const FullDisk full;
        EXPECT_THROW(SaveMigration::MigrateAllSaveFilesToSyncManager(), SaveError);
    }
    EXPECT_TRUE(IsThere("EggBank.txt"));
    OpenStore();
    SaveMigration::MigrateAllSaveFilesToSyncManager();
    EXPECT_FALSE(IsThere("EggBank.txt") || VGSyncManager::Instance()->IsEmpty());
}

} // namespace
} // namespace game
