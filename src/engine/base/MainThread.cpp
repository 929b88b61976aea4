#include "engine/base/MainThread.h"

#include "engine/base/Log.h"

#include <mutex>
#include <thread>
#include <vector>

namespace engine::MainThread {
namespace {

std::mutex s_mutex;
std::vector<std::function<void()>> s_posted;
std::thread::id s_thread = std::this_thread::get_id();

} // namespace

void Post(std::function<void()> work) {
    const std::lock_guard lock(s_mutex);
    s_posted.push_back(std::move(work));
}

bool IsCurrent() {
    return std::this_thread::get_id() == s_thread;
}

void RunPosted() {
    std::vector<std::function<void()>> posted;
    {
        const std::lock_guard lock(s_mutex);
        posted.swap(s_posted);
    }
    for (const auto& work : posted) {
        try {
            work();
        } catch (const std::exception& error) {
            Log::Exception(error, "work posted to the main thread");
        }
    }
}

void Reset() {
    const std::lock_guard lock(s_mutex);
    s_posted.clear();
    s_thread = std::this_thread::get_id();
}

} // namespace engine::MainThread
