#pragma once

#include <deque>
#include <string>

namespace game {

// Makes this machine as slow as an old phone: it wastes time in each frame, until so few frames a second are
// left.
class LowFramerateSimulator {
public:
    float targetFPS = 0;             // 0: it does nothing
    float lagSpikeEveryNSeconds = 0; // 0: none

    void Update(float frameSeconds); // each frame, with the real time that it took
    int WasterLoops() const { return m_loops; }
    std::string State() const;

private:
    void Waste(int times) const;

    std::deque<float> m_recent; // seconds of the last frames
    int m_loops = 0;
    float m_untilSpike = 0, m_spikesEvery = 0;
};

} // namespace game
