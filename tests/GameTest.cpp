#include "tests/GameTest.h"

#include "engine/app/App.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Surface.h"
#include "engine/input/Input.h"
#include "engine/object/Frame.h"
#include "engine/store/Files.h"

#include <cmath>
#include <cstdlib>
#include <unistd.h>

using namespace engine;

GameTest::GameTest() {
    m_folder = std::filesystem::temp_directory_path() / ("halcyra-test-" + std::to_string(getpid()));
    std::filesystem::remove_all(m_folder);
    Files::SetDataFolder(m_folder);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    Clock::Set(DateTime(2024, 6, 1, 12, 0, 0, DateKind::Utc));
    Clock::SetLocalOffset({});
    Random::Shared().Seed(1);
    Log::SetPrinted(false);
    Log::AddListener({this, &GameTest::OnLogged});
    App::OpenContent();
}

GameTest::~GameTest() {
    Log::RemoveListener({this, &GameTest::OnLogged});
    if (HasFailure() && !m_log.empty()) std::printf("The log of this test:\n%s", m_log.c_str());
    std::error_code ignored;
    std::filesystem::remove_all(m_folder, ignored);
}

void GameTest::OnLogged(const Log::Entry& entry) {
    const std::lock_guard lock(m_logLock); // others than the main thread log too
    m_log += entry.message + "\n";
}

std::string GameTest::LogText() const {
    const std::lock_guard lock(m_logLock);
    return m_log;
}

void GameTest::Frames(int count) {
    for (int i = 0; i < count; ++i) {
        Clock::Advance(TimeSpan::FromSeconds(Frame::kSeconds));
        Frame::Step();
    }
}

void GameTest::TouchDown(Vec2 point) {
    InputEvents::TouchDown(InputEvents::kMouse, m_finger = point);
    Frames();
}

void GameTest::TouchMove(Vec2 point) {
    InputEvents::TouchMove(InputEvents::kMouse, m_finger = point);
    Frames();
}

void GameTest::TouchUp() {
    InputEvents::TouchUp(InputEvents::kMouse, m_finger);
    Frames();
}

void GameTest::Tap(Vec2 point) {
    TouchDown(point);
    TouchUp();
}

void GameTest::Drag(Vec2 from, Vec2 to, float seconds) {
    TouchDown(from);
    const int steps = std::max(1, int(std::lround(seconds / Frame::kSeconds)));
    for (int i = 1; i <= steps; ++i) TouchMove(Lerp(from, to, float(i) / float(steps)));
    TouchUp();
}

void GameTest::Picture(const std::string& file) {
    const auto surface = Surface::Offscreen(Screen::Width(), Screen::Height());
    surface->DrawScene();
    const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pictures";
    std::filesystem::create_directories(folder);
    surface->Read().SavePng(folder / file);
}

void GameTest::Run(float seconds) {
    Frames(int(std::lround(seconds / Frame::kSeconds)));
}
