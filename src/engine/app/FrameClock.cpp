#include "engine/app/FrameClock.h"

#include "engine/object/Frame.h"

#include <algorithm>
#include <chrono>
#include <thread>

namespace engine {
namespace {

constexpr double k_step = Frame::k_seconds;
constexpr double k_slack = 0.0015; // a screen's own rhythm is never exact; without this it would stutter
constexpr int k_mostSteps = 5;

double Now() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

} // namespace

void FrameClock::Restart() {
    m_last = Now();
    m_owed = k_step;
}

int FrameClock::WaitForSteps() {
    while (true) {
        const double now = Now();
        m_owed += now - std::exchange(m_last, now);
        if (m_owed >= k_step - k_slack) break;
        std::this_thread::sleep_for(std::chrono::duration<double>(k_step - m_owed));
    }
    const int steps = std::min(int((m_owed + k_slack) / k_step), k_mostSteps);
    m_owed = std::min(m_owed - steps * k_step, k_step);
    return steps;
}

} // namespace engine
