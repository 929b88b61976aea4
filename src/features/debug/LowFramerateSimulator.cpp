#include "features/debug/LowFramerateSimulator.h"

#include "data/Globals.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <numeric>

namespace game {

void LowFramerateSimulator::Waste(int times) const {
    for (int i = 0; i < times; ++i)
        for (int loop = 0; loop < m_loops; ++loop) {
            Globals::RandomFloat();
            Globals::RandomFloat();
        }
}

void LowFramerateSimulator::Update(float frameSeconds) {
    constexpr std::size_t k_framesKept = 10;
    constexpr int k_loopStep = 10000, k_spikeFactor = 60;
    constexpr float k_allowedVariance = 0.03f;
    if (targetFPS <= 0 || frameSeconds <= 0) {
        m_loops = 0;
        return;
    }
    if (m_recent.size() >= k_framesKept) m_recent.pop_front();
    m_recent.push_back(frameSeconds);

    const float rate = 1 / frameSeconds;
    if (std::fabs(1 - rate / targetFPS) > k_allowedVariance)
        m_loops = std::max(m_loops + (rate > targetFPS ? k_loopStep : -k_loopStep), 0);
    if (std::exchange(m_spikesEvery, lagSpikeEveryNSeconds) != lagSpikeEveryNSeconds)
        m_untilSpike = m_spikesEvery;
    else
        m_untilSpike -= frameSeconds;
    Waste(1);
    if (m_spikesEvery <= 0 || m_untilSpike > 0) return;
    Waste(k_spikeFactor);
    m_untilSpike = m_spikesEvery;
}

std::string LowFramerateSimulator::State() const {
    if (m_recent.empty()) return "No frame was slowed down";
    const float sum = std::accumulate(m_recent.begin(), m_recent.end(), 0.f);
    return fmt::format("{:.1f} frames a second, {} loops", float(m_recent.size()) / sum, m_loops);
}

} // namespace game
