#include "engine/store/Files.h"
#include "game/Game.h"
#include "game/StartUp.h"
#include "levels/Level.h"
#include "save/engine/VGSaveStorage.h"
#include "tests/FullDisk.h"
#include "tests/GameTest.h"

namespace game {
namespace {

using SavedGameTest = GameTest;

TEST_F(SavedGameTest, StopsAndSaysSoWhenTheDiskIsFull) {
    StartUp();
    Frames(5);
    {
        const FullDisk full;
        Game::CurrentLevel()->Save();
    }
    Frames(60);
    EXPECT_FALSE(Game::CurrentLevel());
    EXPECT_EQ(TextOf("Header"), "Your game can't be saved");
    Press("BT_ConfirmButtonPressed");
}

TEST_F(SavedGameTest, LeavesADamagedDatabaseAlone) {
    VGSaveStorage::RunAndroidMigration();
    const std::string file = VGSaveStorage::DatabaseInfo().dbPath, damaged(5000, '?');
    engine::Files::Write(file, damaged);
    StartUp();
    Frames(60);
    EXPECT_EQ(TextOf("Header"), "Your saves can't be opened");
    EXPECT_EQ(engine::Files::Read(file), damaged);
}

} // namespace
} // namespace game
