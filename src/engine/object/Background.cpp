#include "engine/object/Background.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace engine::Background {
namespace {

class Worker {
public:
    Worker() : m_thread([this] { WorkOn(); }) {}
    ~Worker() {
        {
            const std::lock_guard lock(m_mutex);
            m_isEnding = true;
        }
        m_hasNews.notify_one();
        m_thread.join(); // what is at work ends, what waits is dropped
    }

    void Add(std::function<void()> work) {
        {
            const std::lock_guard lock(m_mutex);
            m_waiting.push_back(std::move(work));
        }
        m_hasNews.notify_one();
    }

private:
    void WorkOn() {
        std::unique_lock lock(m_mutex);
        while (true) {
            m_hasNews.wait(lock, [this] { return m_isEnding || !m_waiting.empty(); });
            if (m_isEnding) return;
            std::function<void()> work = std::move(m_waiting.front());
            m_waiting.pop_front();
            lock.unlock();
            work();
            work = nullptr;
            lock.lock();
        }
    }

    std::mutex m_mutex;
    std::condition_variable m_hasNews;
    std::deque<std::function<void()>> m_waiting;
    bool m_isEnding = false;
    std::thread m_thread; // last: it uses the others
};

} // namespace

void Run(std::function<void()> work) {
    static Worker s_worker;
    s_worker.Add(std::move(work));
}

} // namespace engine::Background
