#include "assembly/StartUp.h"
#include "engine/base/Errors.h"
#include "engine/object/Template.h"
#include "engine/store/Files.h"
#include "game/Game.h"
#include "tests/GameTest.h"
#include "tests/TemporaryFolder.h"

#include <fstream>

namespace game {
namespace {

namespace fs = std::filesystem;

// The game with a copy of its content, in which something is wrong.
class StartTest : public GameTest {
protected:
    StartTest() {
        const fs::path shipped = engine::Files::ContentFolder();
        fs::create_directories(m_content / "tables");
        for (const auto& entry : fs::directory_iterator(shipped))
            if (entry.path().filename() != "tables")
                fs::create_symlink(entry.path(), m_content / entry.path().filename());
        for (const auto& entry : fs::directory_iterator(shipped / "tables"))
            fs::create_symlink(entry.path(), m_content / "tables" / entry.path().filename());
        engine::Files::SetContentFolder(m_content);
        m_shipped = shipped;
    }
    bool IsPlaying() const { return Game::InWorld() || Game::GameState() == GameStateID::InLevel; }

    fs::path m_content = DataFolder() / "content", m_shipped;
};

TEST_F(StartTest, WhatWontOpenIsNamedAndCanBeTriedAgain) {
    const fs::path table = m_content / "tables/_Data_Combos.csv";
    fs::remove(table);
    StartUp("Level_Start_1");
    Run(2);
    EXPECT_FALSE(IsPlaying());
    EXPECT_EQ(TextOf("Trouble/Reason"), "missing or empty: _Data_Combos");
    Picture("start_trouble.png");
    Press("TryAgain");
    Run(0.5f);
    EXPECT_TRUE(IsSeen("Trouble")) << "it is still missing";
    fs::create_symlink(m_shipped / "tables/_Data_Combos.csv", table);
    Press("TryAgain");
    Run(2);
    EXPECT_TRUE(IsPlaying());
    EXPECT_FALSE(IsSeen("Halcyra"));
}

TEST_F(StartTest, AGarbledSideTableTakesAwayOnlyWhatItDescribes) {
    for (const char* name : {"Cinematics", "SleepingTime", "TimedShop", "Bundles", "Projectiles",
                             "Loot_Lists", "FlyByShops_Configs", "FlyByShops_Misc", "W2E_RateConfigs",
                             "W2E_GemDiscountConfigs", "RenewableCurrencies", "DragonMissions_Missions"}) {
        const fs::path table = m_content / "tables" / ("_Data_" + std::string(name) + ".csv");
        ASSERT_TRUE(fs::remove(table)) << name;
        std::ofstream(table) << "nonsense\nmore\n";
    }
    StartUp("Level_Start_1");
    Run(2);
    EXPECT_TRUE(IsPlaying());
}

TEST_F(StartTest, ADoubledRowIsNamedAndLeftOut) {
    const char* const tables[] = {"Globals", "Dialogs", "Cinematics", "Loot_Lists", "RenewableCurrencies"};
    for (const std::string name : tables) {
        const fs::path table = m_content / "tables" / ("_Data_" + name + ".csv");
        std::string text = engine::Files::Read(table);
        const std::size_t first = text.find('\n') + 1;
        text.insert(first, text.substr(first, text.find('\n', first) + 1 - first));
        fs::remove(table);
        engine::Files::Write(table, text);
    }
    StartUp("Level_Start_1");
    Run(2);
    EXPECT_TRUE(IsPlaying());
    for (const std::string name : tables)
        EXPECT_NE(LogText().find("_Data_" + name + ".csv, row 3"), std::string::npos) << name;
    EXPECT_EQ(LogText().find("Loading exited early"), std::string::npos);
}

TEST_F(StartTest, ABrokenPlaceIsNamed) {
    fs::create_directory(DataFolder() / "templates");
    std::ofstream(DataFolder() / "templates/Scene_Level.json") << R"({"name: 1})";
    engine::Template::AddFolder(DataFolder() / "templates");
    try {
        StartUp("Level_Start_1");
        Run(2);
        FAIL();
    } catch (const engine::Error& error) {
        EXPECT_NE(std::string(error.what()).find("Scene_Level.json"), std::string::npos) << error.what();
    }
}

struct ContentWithoutLevels {
    ContentWithoutLevels() {
        const fs::path shipped = engine::Files::ContentFolder(), here = folder.Path();
        for (const auto& entry : fs::directory_iterator(shipped))
            if (entry.path().filename() != "templates")
                fs::create_symlink(entry.path(), here / entry.path().filename());
        fs::copy(shipped / "templates", here / "templates", fs::copy_options::recursive);
        fs::remove(here / "templates/scenes/Scene_Level.json");
        engine::Files::SetContentFolder(here);
    }
    TemporaryFolder folder;
};
struct MissingPlaceTest : ContentWithoutLevels, GameTest {}; // which reads the content

TEST_F(MissingPlaceTest, IsNamed) {
    StartUp("Level_Start_1");
    Run(2);
    EXPECT_TRUE(Game::InWorld());
    EXPECT_NE(LogText().find("Scene_Level"), std::string::npos);
}

TEST_F(StartTest, ADamagedBundleIsNamedOnceNothingHelps) {
    fs::remove(m_content / "bundles");
    fs::copy(m_shipped / "bundles", m_content / "bundles", fs::copy_options::recursive);
    std::ofstream(m_content / "bundles/Android/shader_bundle_updated") << "nonsense";
    StartUp("Level_Start_1");
    Run(60);
    EXPECT_EQ(TextOf("Trouble/Reason"), "shader_bundle_updated");
}

TEST_F(StartTest, AFileThatCantBeDeletedStopsNobody) {
    fs::create_directories(DataFolder() / "reminders.json/locked");
    StartUp("Level_Start_1");
    Run(2);
    EXPECT_TRUE(IsPlaying());
}

} // namespace
} // namespace game
