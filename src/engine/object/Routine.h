#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <utility>

namespace engine {

class Component;

// Something a routine can wait for. Asked once a frame, from the next frame on.
class Wait {
public:
    virtual ~Wait() = default;
    virtual bool IsOver() = 0;
};

struct NextFrame {};
struct Seconds { // of game time
    float seconds;
};
struct RealSeconds { // whatever the time scale
    float seconds;
};
struct Until {
    std::function<bool()> condition;
};

class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(std::uint64_t id) : m_id(id) {}
    bool IsRunning() const;
    std::uint64_t Id() const { return m_id; }

private:
    std::uint64_t m_id = 0;
};

// Code that goes on over several frames:
//
//   Routine Blink() {
//       co_await Seconds{0.5f};
//       co_await NextFrame{};
//       co_await FadeOut(); // another routine
//   }
//
// It runs at once up to its first wait. An error ends it and is logged.
class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine() = default;
    Routine(Routine&& other) noexcept : m_handle(std::exchange(other.m_handle, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(m_handle, other.m_handle);
        return *this;
    }
    ~Routine() {
        if (m_handle) m_handle.destroy();
    }
    explicit operator bool() const { return m_handle != nullptr; }

    // Goes on if what it waits for is over. False when it has ended; throws what the routine threw.
    bool Step();

private:
    explicit Routine(Handle handle) : m_handle(handle) {}
    Handle m_handle = nullptr;
};

struct Routine::promise_type {
    std::unique_ptr<Wait> wait;
    int waitingSince = -1; // frame
    Routine child;
    std::exception_ptr error, childError;

    struct Suspend {
        promise_type& promise;
        bool await_ready() const noexcept { return false; }
        void await_suspend(std::coroutine_handle<>) const noexcept {}
        void await_resume() const {
            if (promise.childError) std::rethrow_exception(std::exchange(promise.childError, nullptr));
        }
    };

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }

    // What follows co_await is taken by reference and moved into the promise at once, because g++ 12 copies
    // temporaries in such expressions wrongly.
    Suspend await_transform(const NextFrame&);
    Suspend await_transform(const Seconds&);
    Suspend await_transform(const RealSeconds&);
    Suspend await_transform(const Until&);
    Suspend await_transform(const RoutineHandle&); // until a routine started elsewhere has ended
    Suspend await_transform(std::unique_ptr<Wait>&& own);
    Suspend await_transform(Routine&& routine) {
        child = std::move(routine);
        return {*this};
    }
};

namespace Routines {

RoutineHandle Start(Routine routine, Component* owner, std::string name = {});
// Outlives scenes and any component.
RoutineHandle StartPersistent(Routine routine, std::string name = {});
void Stop(const RoutineHandle& routine);
void StopOf(const Component& owner);
void StopOf(const Component& owner, std::string_view name);
void Step(); // called by the frame loop

} // namespace Routines
} // namespace engine
