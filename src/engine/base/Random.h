#pragma once

#include <cstdint>
#include <random>
#include <utility>
#include <vector>

namespace engine {

// A generator of its own; the same seed gives the same numbers.
class Random {
public:
    explicit Random(std::uint64_t seed) : m_generator(seed) {}
    void Seed(std::uint64_t seed) { m_generator.seed(seed); }

    // [low, high); low when the range is empty.
    int Int(int low, int high) { return high > low ? IntInclusive(low, high - 1) : low; }
    // [low, high]
    int IntInclusive(int low, int high) {
        const std::uint64_t count = std::uint64_t(std::int64_t(high) - low) + 1;
        return high > low ? int(low + std::int64_t(m_generator() % count)) : low;
    }
    // [0, 1)
    double Unit() { return double(m_generator() >> 11) * 0x1p-53; }
    // Both ends can come.
    float Float(float low, float high) {
        return low + float(double(m_generator() >> 11) / double((1ull << 53) - 1)) * (high - low);
    }
    template <class T> void Shuffle(std::vector<T>& list) {
        for (std::size_t i = list.size(); i > 1; --i) std::swap(list[i - 1], list[m_generator() % i]);
    }

    // The one that game rules share; tests seed it.
    static Random& Shared() {
        static Random shared{std::random_device{}()};
        return shared;
    }

private:
    std::mt19937_64 m_generator;
};

} // namespace engine
