#include "tests/GameTest.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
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
    Log::AddListener([this](const Log::Entry& entry) { m_log += entry.message + "\n"; });
}

GameTest::~GameTest() {
    if (HasFailure() && !m_log.empty()) std::printf("The log of this test:\n%s", m_log.c_str());
    std::error_code ignored;
    std::filesystem::remove_all(m_folder, ignored);
}

void GameTest::Frames(int count) {
    for (int i = 0; i < count; ++i) {
        Clock::Advance(TimeSpan::FromSeconds(Frame::kSeconds));
        Frame::Step();
    }
}

void GameTest::Run(float seconds) {
    Frames(int(std::lround(seconds / Frame::kSeconds)));
}
