#pragma once

#include <algorithm>
#include <chrono>
#include <map>
#include <string>

namespace platform {

// Everybody may have so many at once, and then so many a second. Whoever uses it has to lock it.
class RateLimit {
public:
    RateLimit(double atOnce, double perSecond) : m_atOnce(atOnce), m_perSecond(perSecond) {}
    static RateLimit PerHour(double count) { return {count, count / 3600}; }
    static RateLimit PerDay(double count) { return {count, count / 86400}; }

    bool Admits(const std::string& who, double count = 1) {
        constexpr std::size_t k_mostToRemember = 10'000;
        const auto now = Clock::now();
        if (m_left.size() > k_mostToRemember)
            std::erase_if(m_left, [&](const auto& one) { return LeftNow(one.second, now) >= m_atOnce; });
        Left& left = m_left.try_emplace(who, Left{m_atOnce, now}).first->second;
        left = {LeftNow(left, now), now};
        if (left.count < count) return false;
        left.count -= count;
        return true;
    }

    // For what is known only afterwards: who took more than he may is refused until he has made up for it.
    void Charge(const std::string& who, double count) {
        m_left.try_emplace(who, Left{m_atOnce, Clock::now()}).first->second.count -= count;
    }

private:
    using Clock = std::chrono::steady_clock;
    struct Left {
        double count;
        Clock::time_point since;
    };
    double LeftNow(const Left& left, Clock::time_point now) const {
        return std::min(m_atOnce,
                        left.count + std::chrono::duration<double>(now - left.since).count() * m_perSecond);
    }

    double m_atOnce, m_perSecond;
    std::map<std::string, Left> m_left;
};

} // namespace platform
