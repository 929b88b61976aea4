#include "engine/app/FrameClock.h"

#include "engine/object/Frame.h"

#include <algorithm>
#include <chrono>
#include <thread>

namespace engine {
namespace {

constexpr double kStep = Frame::kSeconds;
constexpr double kSlack = 0.0015; // a screen's own rhythm is never exact; without this it would stutter
constexpr int kMostSteps = 5;

double Now() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

} // namespace

void FrameClock::Restart() {
    m_last = Now();
    m_owed = kStep;
}

int FrameClock::WaitForSteps() {
    while (true) {
        const double now = Now();
        m_owed += now - std::exchange(m_last, now);
        if (m_owed >= kStep - kSlack) break;
        std::this_thread::sleep_for(std::chrono::duration<double>(kStep - m_owed));
    }
    const int steps = std::min(int((m_owed + kSlack) / kStep), kMostSteps);
    m_owed = std::min(m_owed - steps * kStep, kStep);
    return steps;
}

} // namespace engine
