#pragma once

#include "engine/base/Delegate.h"

namespace game {

// A countdown that acts at the end of each cycle. Its owner advances it every frame.
template <class T> class RepeatingTimer {
public:
    // Gets the payload and the time left, which is negative by what the update ran over.
    using Action = engine::Delegate<void(const T& payload, float timeLeft)>;

    // The first update acts. With carryOver what a cycle ran over is taken off the next one, else each begins
    // anew.
    static RepeatingTimer Create(float cycleLength, bool carryOver, T payload, Action action) {
        return CreateWithDelay(0, cycleLength, carryOver, std::move(payload), std::move(action));
    }
    static RepeatingTimer CreateWithDelay(float delay, float cycleLength, bool carryOver, T payload,
                                          Action action) {
        return {delay, cycleLength, carryOver, std::move(payload), std::move(action)};
    }

    void Update(float deltaSeconds) {
        m_timeLeft -= deltaSeconds;
        if (m_timeLeft >= 0) return;
        const float timeLeft = m_timeLeft;
        m_timeLeft = m_carryOver ? m_timeLeft + m_cycleLength : m_cycleLength;
        const Action action = m_action;
        const T payload = m_payload;
        if (action) action(payload, timeLeft); // may end this timer
    }

private:
    RepeatingTimer(float timeLeft, float cycleLength, bool carryOver, T payload, Action action)
        : m_timeLeft(timeLeft),
          m_cycleLength(cycleLength),
          m_carryOver(carryOver),
          m_payload(std::move(payload)),
          m_action(std::move(action)) {}

    float m_timeLeft, m_cycleLength;
    bool m_carryOver;
    T m_payload;
    Action m_action;
};

} // namespace game
