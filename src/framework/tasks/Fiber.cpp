#include "framework/tasks/Fiber.h"

namespace game {

Fiber::Fiber(TaskBody body) : m_body(std::move(body)) {
    if (TaskRoutine routine = m_body()) m_routines.push_back(std::move(routine));
}

bool Fiber::Step() {
    if (m_isStepping) return true; // called from inside its own step
    if (m_routines.empty()) return false;

    m_isStepping = true;
    bool hasStepped;
    try {
        hasStepped = m_routines.back().Advance();
    } catch (...) {
        m_isStepping = false;
        m_routines.clear();
        throw;
    }
    m_isStepping = false;

    if (hasStepped) {
        if (TaskRoutine nested = m_routines.back().TakeNested()) m_routines.push_back(std::move(nested));
        return true;
    }
    const TaskRoutine ended = std::move(m_routines.back());
    m_routines.pop_back();
    if (!m_routines.empty()) return true;
    FiberTerminated(ended.Current());
    return false;
}

} // namespace game
