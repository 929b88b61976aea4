#pragma once

#include "engine/base/Log.h"
#include "engine/base/Math.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <mutex>
#include <string>

namespace engine {
class Object;
enum class Key : int;
} // namespace engine

// Runs the engine without a window, as a player would see and use it. The clock stands at noon of 1 June 2024
// (UTC) and moves with the frames; random numbers start from a fixed seed; files go to a folder that is
// removed afterwards.
class GameTest : public ::testing::Test {
protected:
    using Vec2 = engine::Vec2;

    GameTest();
    ~GameTest() override;

    void Frames(int count = 1); // sixtieths of a second
    void Run(float seconds);

    // A finger (or the mouse) at a point of the screen, in pixels from the lower left.
    void TouchDown(Vec2 point);
    void TouchMove(Vec2 point); // one frame
    void TouchUp();
    void Tap(Vec2 point);
    void Drag(Vec2 from, Vec2 to, float seconds = 0.3f);

    // What a player would see now, as a PNG file in "pictures" beside the test program.
    void Picture(const std::string& file);

    // Widgets are named by their object or the end of its path: "Okay", "Popup/Okay". To press one that isn't
    // on the screen, or that something covers, fails the test.
    void Press(const std::string& widget);
    void PressKey(engine::Key key);
    void Type(const std::string& text); // into the field that was pressed last
    bool IsSeen(const std::string& widget) const;
    Vec2 PlaceOf(const std::string& widget) const;       // its middle, in pixels
    std::string TextOf(const std::string& widget) const; // of it or the first text in it; without marks

    const std::filesystem::path& DataFolder() const { return m_folder; }
    // All that was logged so far, one entry a line.
    std::string LogText() const;

private:
    void OnLogged(const engine::Log::Entry& entry);
    engine::Object* Find(const std::string& widget) const; // null unless it is active

    std::filesystem::path m_folder;
    mutable std::mutex m_logLock;
    Vec2 m_finger;
    std::string m_log;
};
