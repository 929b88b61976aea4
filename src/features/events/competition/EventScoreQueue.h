#pragma once

#include "engine/base/Enum.h"

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace game {

// Points that the social backend keeps count of. Each gain is told in its turn, again and again until it was
// heard; then it counts.
class EventScoreQueue {
public:
    ENUM_IN_CLASS(TimeoutState, int, Idle = 0, Warning, TimedOut)

    struct Request {
        std::string eventId;                                 // a later event has nothing to do with it
        std::function<void(std::function<void(bool)>)> tell; // answers once, now or later
        std::function<void(bool isHeard)> done;
    };
    void Add(Request request) { m_requests.push_back(std::move(request)); }
    bool IsEmpty() const { return m_requests.empty(); }
    void Update(double now, const std::string& liveEventId); // each frame; "": none is live

    TimeoutState State() const { return m_state; } // since all was told

private:
    void Retry(double now);
    void Finish(bool isHeard);

    std::deque<Request> m_requests;
    std::shared_ptr<std::optional<bool>> m_answer; // to the first one, once it was told
    int m_retries = 0, m_failures = 0;             // of the first one, and of all
    double m_nextTry = 0;
    TimeoutState m_state = TimeoutState::Idle;
};

} // namespace game
