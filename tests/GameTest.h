#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <string>

// Runs the engine without a window, as a player would see and use it. The clock stands at noon of 1 June 2024
// (UTC) and moves with the frames; random numbers start from a fixed seed; files go to a folder that is
// removed afterwards.
class GameTest : public ::testing::Test {
protected:
    GameTest();
    ~GameTest() override;

    void Frames(int count = 1); // sixtieths of a second
    void Run(float seconds);

    const std::filesystem::path& DataFolder() const { return m_folder; }
    // All that was logged so far, one entry a line.
    const std::string& LogText() const { return m_log; }

private:
    std::filesystem::path m_folder;
    std::string m_log;
};
