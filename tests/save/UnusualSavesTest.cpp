// Saves that can't be used as they are, and the settings that say how they are written.
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/store/Files.h"
#include "game/HalcyraAppConfig.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "save/engine/VGSaveLoad.h"
#include "save/engine/VGSaveStorage.h"
#include "save/records/SaveData_LevelStats.h"
#include "tests/Restart.h"

#include <unistd.h>

namespace game {
namespace {

namespace fs = std::filesystem;

struct UnusualSavesTest : RestartTest {
    static fs::path Saves() { return VGSaveStorage::DatabaseInfo().dbPath; }
};

TEST_F(UnusualSavesTest, WhatWasDoneStaysAlsoWhenNoBoardMayBeWrittenWhileItIsLeft) {
    PlayEarlier([&] {
        Start();
        HalcyraAppConfig::Settings.PreventLevelSaveDuringSceneSwitch = true;
        DrawnObject::All().front()->DestroyDrawnObject(DeathReasonID::Sold);
        Frames();
        engine::Files::Write(DataFolder() / "notes", std::to_string(DrawnObject::All().size()));
        Game::Request_LoadWorldMap();
        Run(2);
        ASSERT_TRUE(Game::InWorld());
    });
    StartUp("Level_Start_1");
    Frames(5);
    EXPECT_EQ(std::to_string(DrawnObject::All().size()), engine::Files::Read(DataFolder() / "notes"));
    EXPECT_EQ(Game::CurrentLevel()->Data->TimesExitedWithoutEnd, 1);
}

TEST_F(UnusualSavesTest, CountsBelowNoneDontKeepTheMapClosed) {
    constexpr int k_nonsense = -2'000'000'000;
    PlayEarlier([&] {
        Start();
        for (const auto& level : LevelDataManager::All())
            VGSaveLoad::SaveLevelStats(
                {.m_timesWon = k_nonsense, .m_numProgressRewardsCollected = k_nonsense}, level->LevelID);
    });
    Start();
    Game::Request_LoadWorldMap();
    Run(2);
    EXPECT_TRUE(Game::InWorld());
}

struct BreaksLoading : engine::Component {
    COMPONENT(BreaksLoading, engine::Component)
    void SetUpOnCreate() override {
        if (isMemoryShort) throw std::bad_alloc();
        throw std::runtime_error("as nobody foresaw");
    }
    static inline bool isMemoryShort = false;
};
REGISTER_COMPONENT(BreaksLoading)

struct BrokenLevelTest : UnusualSavesTest {
    void OpenBrokenLevel() {
        const fs::path templates = DataFolder() / "templates";
        PlayEarlier([&] {
            Start();
            const std::string name = DrawnObject::All().front()->Definition->TemplateName();
            engine::Files::Write(templates / (name + ".json"), R"({"components": {"BreaksLoading": {}}})");
        });
        engine::Template::AddFolder(templates);
        Start();
        Run(3);
        EXPECT_TRUE(Game::InWorld());
    }
};

TEST_F(BrokenLevelTest, KeepsItsSaveWhenOnlyMemoryWasShort) {
    BreaksLoading::isMemoryShort = true;
    OpenBrokenLevel();
    BreaksLoading::isMemoryShort = false;
    EXPECT_TRUE(VGSaveLoad::LevelSaveVersion("Level_Start_1"));
}

TEST_F(BrokenLevelTest, BeginsAfreshWhenItCantBeBuiltFromItsSave) {
    OpenBrokenLevel();
    EXPECT_FALSE(VGSaveLoad::LevelSaveVersion("Level_Start_1"));
    EXPECT_TRUE(fs::exists(Saves().parent_path() / "damaged/Level_Start_1.json"))
        << "for whoever examines it";
}

// As after a start as root.
TEST_F(UnusualSavesTest, ThoseOfAnotherUserAskForHim) {
    PlayEarlier([&] { Start(); });
    for (const auto& file : fs::recursive_directory_iterator(DataFolder()))
        fs::permissions(file, fs::perms::all);
    for (const fs::path& closed : {Saves(), fs::path(DataFolder())}) {
        fs::permissions(closed, fs::perms::none);
        PlayEarlier([&] {
            constexpr uid_t k_nobody = 65534;
            ASSERT_TRUE(getuid() != 0 || setuid(k_nobody) == 0); // to root nothing is closed
            StartUp();
            Frames(60);
            EXPECT_NE(TextOf("Body").find("another user"), std::string::npos);
        });
        fs::permissions(closed, fs::perms::all);
    }
}

TEST_F(UnusualSavesTest, NoNewGameBeginsWhereADiskIsMissing) {
    PlayEarlier([&] { Start(); });
    fs::remove(Saves());
    fs::create_symlink(DataFolder() / "unplugged/hc_db.db", Saves());
    StartUp();
    Frames(60);
    EXPECT_EQ(TextOf("Header"), "Your saves can't be opened");
    EXPECT_TRUE(fs::is_symlink(Saves()));
}

} // namespace
} // namespace game
