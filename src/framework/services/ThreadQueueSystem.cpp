#include "framework/services/ThreadQueueSystem.h"

#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(ThreadQueueSystem)
static const SessionSystem<ThreadQueueSystem> s_threadQueue;

void ThreadQueueSystem::PushAction(std::function<void()> action) {
    const std::lock_guard lock(m_lock);
    m_asyncTaskActions.push_back(std::move(action));
}

// One that throws ends it for this frame; the others run in the next.
void ThreadQueueSystem::CheckAsyncActions() {
    const std::lock_guard lock(m_lock);
    while (!m_asyncTaskActions.empty()) {
        const std::function<void()> action = std::move(m_asyncTaskActions.front());
        m_asyncTaskActions.pop_front();
        action();
    }
}

} // namespace game
