#pragma once

#include "game/VellHandler.h"

#include <deque>
#include <functional>
#include <mutex>
#include <thread>

namespace game {

// Runs on the main thread what any thread hands over, in that order, once all data is loaded. What an action
// pushes still runs in the same frame.
class ThreadQueueSystem : public GameSystem {
    COMPONENT(ThreadQueueSystem, GameSystem)
public:
    void OnInit() override { m_mainThread = std::this_thread::get_id(); }
    void Tick() override { CheckAsyncActions(); }

    bool IsMainThread() const { return std::this_thread::get_id() == m_mainThread; }
    void PushAction(std::function<void()> action); // waits while actions run

private:
    void CheckAsyncActions();

    std::recursive_mutex m_lock;
    std::deque<std::function<void()>> m_asyncTaskActions;
    std::thread::id m_mainThread;
};

} // namespace game
