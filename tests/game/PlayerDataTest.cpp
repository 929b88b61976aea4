/*
 * Checks what remains of the player's data after a reload and after a deletion, with the whole
 * game running. The fixture turns the tutorial off, starts in a level and lets a second pass
 * before the test begins.
 */
#include "assembly/PlayerData.h"

#include "assembly/StartUp.h"
#include "data/currencies/Currencies.h"
#include "engine/object/Frame.h"
#include "engine/store/Preferences.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "save/engine/VGSaveLoad.h"
#include "save/engine/VGSaveStorage.h"
#include "save/engine/VGSyncManager.h"
#include "tests/GameTest.h"

namespace game {
namespace {

class PlayerDataTest : public GameTest {
protected:
    PlayerDataTest() {
        Game::TutorialOn = false;
        StartUp("Level_Start_1");
        Run(1);
    }
};

TEST_F(PlayerDataTest, SavesThatWereReplacedCount) {
    Currencies::SetCurrencyAmount(CurrencyID::Premium, 777, true);
    VGSaveLoad::SavePlayerData();
    Currencies::SetCurrencyAmount(CurrencyID::Premium, 5, true); // isn't saved yet
    PlayerData::ReloadFromSave();
    Run(2);
    EXPECT_TRUE(Game::InWorld());
    // The 5 existed in memory alone, so the reload brings back the 777 of the last save.
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Premium), 777);
}

TEST_F(PlayerDataTest, WhatWasDeletedStaysSo) {
    Game::CurrentLevel()->Save();
    engine::Preferences::SetInt("anything", 1);
    PlayerData::DeleteFromDevice();
    // This save and the one on quitting both come after the deletion, and neither may write the
    // old data back.
    Game::CurrentLevel()->Save();
    engine::Frame::AnnounceQuit(); // the game saves all it can
    // Opens the database anew, so the check looks at what is stored and not at what the running
    // game remembers.
    VGSyncManager::CreateDbOnlyInstance(VGSaveStorage::DatabaseInfo());
    EXPECT_TRUE(VGSyncManager::Instance()->IsEmpty());
    EXPECT_FALSE(engine::Preferences::Has("anything"));
}

} // namespace
} // namespace game
