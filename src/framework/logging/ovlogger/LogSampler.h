#pragma once

#include "engine/base/Random.h"

#include <optional>
#include <string>

namespace OvLogger {

// Lets only a share of messages, or of users, through.
class LogSampler {
public:
    LogSampler(double sampleRate, bool sampleByUser)
        : m_sampleRate(sampleRate), m_sampleByUser(sampleByUser) {}

    // By user: the same answer for the same user; without one, that of the user before.
    bool IsSampled(const std::optional<std::string>& userId = {}) {
        if (!m_sampleByUser) return m_random.Unit() <= m_sampleRate;
        if (userId && userId != m_userId) {
            m_userId = userId;
            m_isUserSampled = engine::Random(std::hash<std::string>()(*userId)).Unit() <= m_sampleRate;
        }
        return m_isUserSampled;
    }

private:
    double m_sampleRate;
    bool m_sampleByUser;
    std::optional<std::string> m_userId;
    bool m_isUserSampled = false;
    engine::Random m_random{std::random_device{}()};
};

} // namespace OvLogger
