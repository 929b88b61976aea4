#pragma once

#include "engine/base/MainThread.h"
#include "framework/services/VellHandler.h"

#include <deque>
#include <functional>
#include <mutex>

namespace game {

// Runs on the main thread what any thread hands over, in that order, once all data is loaded. What an action
// pushes still runs in the same frame.
class ThreadQueueSystem : public GameSystem {
    COMPONENT(ThreadQueueSystem, GameSystem)
public:
    void Tick() override { CheckAsyncActions(); }

    bool IsMainThread() const { return engine::MainThread::IsCurrent(); }
    void PushAction(std::function<void()> action); // waits while actions run

private:
    void CheckAsyncActions();

    std::recursive_mutex m_lock;
    std::deque<std::function<void()>> m_asyncTaskActions;
};

} // namespace game
