#pragma once

#include "engine/base/Value.h"

#include <coroutine>
#include <exception>
#include <functional>
#include <utility>

namespace game {

// Work done in steps, which a Fiber takes:
//
//   TaskRoutine HandleExecute() override {
//       while (!IsDownloaded()) co_yield {};
//       co_yield Unpack(); // another routine, which runs to its end first
//       FinishTask(m_files);
//   }
class [[nodiscard]] TaskRoutine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    TaskRoutine() = default;
    TaskRoutine(TaskRoutine&& other) noexcept : m_handle(std::exchange(other.m_handle, nullptr)) {}
    TaskRoutine& operator=(TaskRoutine&& other) noexcept {
        std::swap(m_handle, other.m_handle);
        return *this;
    }
    ~TaskRoutine() {
        if (m_handle) m_handle.destroy();
    }
    explicit operator bool() const { return m_handle != nullptr; }

    // Takes the next step. False when there was none left; throws what the routine threw.
    bool Advance();
    const engine::Value& Current() const; // what the last step yielded
    TaskRoutine TakeNested();             // the routine that the last step yielded, or an empty one

private:
    explicit TaskRoutine(Handle handle) : m_handle(handle) {}
    Handle m_handle = nullptr;
};

struct TaskRoutine::promise_type {
    engine::Value current;
    TaskRoutine nested;
    std::exception_ptr error;

    TaskRoutine get_return_object() { return TaskRoutine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    template <class T = engine::Value> std::suspend_always yield_value(T&& value) {
        if constexpr (std::is_same_v<T, TaskRoutine>)
            nested = std::forward<T>(value);
        else
            current = std::forward<T>(value);
        return {};
    }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }
};

inline bool TaskRoutine::Advance() {
    if (!m_handle || m_handle.done()) return false;
    m_handle.resume();
    if (const auto error = std::exchange(m_handle.promise().error, nullptr)) std::rethrow_exception(error);
    return !m_handle.done();
}
inline const engine::Value& TaskRoutine::Current() const {
    return m_handle.promise().current;
}
inline TaskRoutine TaskRoutine::TakeNested() {
    return std::exchange(m_handle.promise().nested, {});
}

// Makes the routine to run. It may hold what the routine needs to stay alive.
using TaskBody = std::function<TaskRoutine()>;

} // namespace game
