#pragma once

#include "data/currencies/Currencies.h"
#include "engine/json/Json.h"
#include "engine/store/Files.h"
#include "engine/store/SqliteConnection.h"
#include "game/Game.h"
#include "tests/Answers.h"
#include "tests/Restart.h"
#include "ui/popups/PopupManager.h"

#include <fstream>
#include <thread>

// The game with its local server, as players have it. A test may change what the server says.
class ServedGameTest : public RestartTest {
protected:
    ServedGameTest() {
        unsetenv("HALCYRA_SERVER");
        for (const char* secret : {"HALCYRA_REST_SECRET", "HALCYRA_OVRIN_SECRET", "HALCYRA_OVRIN_SEED"})
            setenv(secret, "known to both sides", 1); // so all that needs a signature is checked
        namespace fs = std::filesystem;
        const fs::path shipped = engine::Files::ContentFolder();
        fs::remove_all(m_content); // of a test that was killed
        fs::create_directories(m_content);
        for (const auto& entry : fs::directory_iterator(shipped))
            if (entry.path().filename() != "server")
                fs::create_symlink(entry.path(), m_content / entry.path().filename());
        fs::copy(shipped / "server", m_content / "server", fs::copy_options::recursive);
        engine::Files::SetContentFolder(m_content);
    }
    ~ServedGameTest() override { std::filesystem::remove_all(m_content); }

    void Serve(const std::string& file, const std::function<void(engine::Json&)>& change) const {
        const auto path = m_content / "server" / (file + ".json");
        engine::Json json = engine::ReadJsonFile(path);
        change(json);
        std::ofstream(path) << json;
    }

    // Frames follow each other at once, but answers take real time.
    template <class Condition> bool Comes(Condition condition) {
        constexpr int k_mostFrames = 20'000; // a busy machine answers late
        for (int i = 0; i < k_mostFrames && !condition(); ++i) {
            Frames();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return condition();
    }
    void OpenCamp() {
        game::StartUp("Level_Home");
        game::Game::TutorialOn = false;
        EXPECT_TRUE(Comes([] { return game::Game::GameState() == game::GameStateID::InLevel; }));
        game::PopupManager::CloseAll();
        Run(0.5f);
    }
    // What the server has stored. Only reads, so that neither waits for the other.
    static auto ReadServerData(const char* sql) {
        return engine::SqliteConnection((engine::Files::DataFolder() / "server.db").string()).Read(sql).cells;
    }
    // What the server heard of play, in its order.
    static std::vector<engine::Json> Told() {
        std::vector<engine::Json> records;
        for (const auto& row : ReadServerData("SELECT record FROM told_events ORDER BY id"))
            records.push_back(engine::ParseJson(row[0].As<std::string>()));
        return records;
    }
    static int Gems() { return game::Currencies::GetCurrencyAmount(game::CurrencyID::Premium); }

private:
    const std::filesystem::path m_content =
        std::filesystem::temp_directory_path() / ("halcyra-served-" + std::to_string(getpid()));
};
