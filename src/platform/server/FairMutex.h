#pragma once

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace platform {

// Whoever came first is next. With a mutex of the library, somebody who asks again and again can keep another
// one waiting for seconds on a busy machine. A thread may lock it several times.
class FairMutex {
public:
    void lock() {
        std::unique_lock lock(m_mutex);
        const std::thread::id me = std::this_thread::get_id();
        if (m_owner == std::thread::id()) m_owner = me;
        if (m_owner != me) {
            std::condition_variable isNext;
            m_waiting.push_back({me, &isNext});
            isNext.wait(lock, [&] { return m_owner == me; });
        }
        ++m_depth;
    }
    void unlock() {
        const std::lock_guard lock(m_mutex);
        if (--m_depth > 0) return;
        m_owner = {};
        if (m_waiting.empty()) return;
        const Waiting next = m_waiting.front();
        m_waiting.pop_front();
        m_owner = next.thread;
        next.isNext->notify_one();
    }

private:
    struct Waiting {
        std::thread::id thread;
        std::condition_variable* isNext;
    };
    std::mutex m_mutex; // for what follows
    std::deque<Waiting> m_waiting;
    std::thread::id m_owner;
    int m_depth = 0;
};

} // namespace platform
