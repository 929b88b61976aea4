#pragma once

#include "engine/base/OrderedMap.h"

#include <array>
#include <string>

namespace game {

// The latest values of a measurement.
template <class T, std::size_t capacity> class RingBuffer {
public:
    void Add(T value) {
        m_head = (m_head + 1) % capacity;
        m_values[m_head] = value;
    }
    // So many that came before the newest, the oldest first. What was never written is 0.
    std::vector<T> ReadBackFromIndex(std::size_t count) const {
        std::vector<T> values;
        for (std::size_t back = count; back > 0; --back)
            values.push_back(m_values[(m_head + capacity - back) % capacity]);
        return values;
    }

private:
    std::array<T, capacity> m_values{};
    std::size_t m_head = 0;
};

// How smoothly the game runs and how much memory it takes, for the events that tell of it.
class PerformanceReportingService {
public:
    static PerformanceReportingService& Instance();

    void Update(double seconds); // each frame, with the real time that it took

    std::string GetCurrentFPS() const;            // of the last half second
    std::string GetAverageFPS(int seconds) const; // one value for each second: "59.98,60.00"
    static engine::OrderedMap<std::string, std::string> GetMemoryStats(); // in megabytes

private:
    struct Rate {
        double length; // seconds for one reading
        double passed = 0;
        int frames = 0;
        bool Add(double seconds); // true when a reading is complete
        float Take(bool keepsExcess);
    };
    Rate m_instant{0.5}, m_periodic{1};
    float m_current = 0;
    RingBuffer<float, 3600> m_seconds; // of the last hour
};

} // namespace game
