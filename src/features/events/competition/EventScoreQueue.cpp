/*
 * Sends queued score requests strictly one after the other. Update tells the front one, looks for
 * its answer in this and later frames, and passes it to Finish or, after a failure, to Retry,
 * which sets the earliest time for the next attempt.
 */
#include "features/events/competition/EventScoreQueue.h"

#include "engine/base/Log.h"

namespace game {

void EventScoreQueue::Update(double now, const std::string& liveEventId) {
    if (m_requests.empty() || now < m_nextTry) return;
    if (!m_answer) {
        // The callback shares this slot, so a late answer still has a valid place to write to.
        m_answer = std::make_shared<std::optional<bool>>();
        const auto tell = m_requests.front().tell;
        tell([answer = m_answer](bool isHeard) { *answer = isHeard; });
    }
    if (!*m_answer) return;
    const bool isHeard = **m_answer;
    m_answer.reset();
    // A failure for an event that is no longer live is not retried; its done gets false.
    if (isHeard || m_requests.front().eventId != liveEventId)
        Finish(isHeard);
    else
        Retry(now);
}

void EventScoreQueue::Retry(double now) {
    constexpr double k_first = 0.78539, k_warned = 1.57079, k_timedOut = 3.14159; // seconds
    constexpr int k_failuresToWarn = 4;
    ++m_retries;
    if (++m_failures == k_failuresToWarn) m_state = TimeoutState::Warning;
    if (m_failures == k_failuresToWarn + 1) {
        m_state = TimeoutState::TimedOut;
        engine::Log::Error("Competition timed out!");
    }
    // Waits grow with m_retries, about 0.79, 1.57 and 2.36 seconds, until the fourth failure sets
    // a fixed wait.
    m_nextTry = now + (m_state == TimeoutState::Idle      ? m_retries * k_first
                       : m_state == TimeoutState::Warning ? k_warned
                                                          : k_timedOut);
}

void EventScoreQueue::Finish(bool isHeard) {
    // Moved out before the pop and called last, so done may add requests.
    const auto done = std::move(m_requests.front().done);
    m_requests.pop_front();
    m_retries = 0;
    if (m_requests.empty()) {
        if (m_state == TimeoutState::TimedOut)
            engine::Log::Error("Recovered from competition timeout! (reached warning level " +
                               std::to_string(m_failures) + ")");
        m_failures = 0;
        m_state = TimeoutState::Idle;
    }
    done(isHeard);
}

} // namespace game
