#pragma once

#include "engine/object/Promise.h"
#include "engine/object/Routine.h"

#include <coroutine>

namespace engine {

// An asynchronous function: it runs at once up to its first wait, goes on between frames on the main thread,
// and ends in a result or an error. Unlike a Routine it belongs to no object.
//
//   Task<int> Price() {
//       co_await Delay(0.05f);
//       const Answer answer = co_await Ask(); // a Task or a Promise
//       co_return answer.price;
//   }
template <class T = void> class Task {
public:
    struct promise_type;

    const Promise<T>& Result() const { return m_result; }
    operator Promise<T>() const { return m_result; }
    void Forget() const { m_result.Forget(); }

private:
    explicit Task(Promise<T> result) : m_result(std::move(result)) {}
    Promise<T> m_result;
};

namespace detail {

template <class T> struct AwaitPromise {
    Promise<T> promise;
    bool await_ready() const { return promise.IsSettled(); }
    void await_suspend(std::coroutine_handle<> waiting) const {
        promise.OnSettled([waiting] { waiting.resume(); });
    }
    T await_resume() const {
        if constexpr (std::is_void_v<T>)
            promise.Value();
        else
            return promise.Value();
    }
};

template <class T> struct TaskPromise {
    Promise<T> result;
    std::suspend_never initial_suspend() noexcept { return {}; }
    std::suspend_never final_suspend() noexcept { return {}; }
    void unhandled_exception() { result.Reject(std::current_exception()); }
};
template <class T> struct TaskReturn : TaskPromise<T> {
    template <class V> void return_value(V&& value) { this->result.Resolve(T(std::forward<V>(value))); }
};
template <> struct TaskReturn<void> : TaskPromise<void> {
    void return_void() { result.Resolve(); }
};

} // namespace detail

template <class T> struct Task<T>::promise_type : detail::TaskReturn<T> {
    Task get_return_object() { return Task(this->result); }
};

template <class T> detail::AwaitPromise<T> operator co_await(const Promise<T>& promise) {
    return {promise};
}
template <class T> detail::AwaitPromise<T> operator co_await(const Task<T>& task) {
    return {task.Result()};
}

// Settled after so many seconds of real time, on a later frame at the earliest.
Promise<void> Delay(float seconds);

// Lets a routine wait for a promise: co_await Settled(promise).
template <class T> Until Settled(const Promise<T>& promise) {
    return {[promise] { return promise.IsSettled(); }};
}

} // namespace engine
