/*
 * Runs coroutines over several frames. Each co_await stores a Wait or a child Routine in the
 * promise and suspends; Routine::Step asks the wait or steps the child, and resumes the coroutine
 * once that is over. One Runner lists the started routines, gives each its first step inside Start
 * and a further one in each Routines::Step. Stopping only marks an entry and frees its coroutine;
 * the entry itself leaves the list in Routines::Step.
 */
#include "engine/object/Routine.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"

#include <algorithm>
#include <list>
#include <optional>

namespace engine {
namespace {

template <class Condition> struct ConditionWait final : Wait {
    explicit ConditionWait(Condition c) : condition(std::move(c)) {}
    bool IsOver() override { return condition(); }
    Condition condition;
};
template <class Condition> std::unique_ptr<Wait> WaitUntil(Condition condition) {
    return std::make_unique<ConditionWait<Condition>>(std::move(condition));
}

// Sixtieths don't add up exactly: half a second must end on the thirtieth frame.
constexpr double k_tolerance = 1e-4;

struct Running {
    std::uint64_t id;
    std::optional<Ref<Component>> owner; // none: persistent
    std::string name;
    Routine routine;
    // While stepping is set the coroutine's own code is on the stack, so its frame must not be
    // destroyed.
    bool stopped = false, stepping = false;
};

struct Runner {
    std::list<Running> running; // a list: routines start others while they are stepped
    std::uint64_t lastId = 0;

    void Step(Running& entry) {
        if (entry.stopped) return;
        // A null owner given to Start ends up here at once and the routine never runs; only an
        // absent owner means persistent.
        if (entry.owner && !*entry.owner) {
            entry.stopped = true;
            return;
        }
        entry.stepping = true;
        try {
            if (!entry.routine.Step()) entry.stopped = true;
        } catch (const std::exception& error) {
            entry.stopped = true;
            Log::Exception(error, "routine " + entry.name);
        }
        entry.stepping = false;
        if (entry.stopped) entry.routine = {};
    }

    void Stop(Running& entry) {
        entry.stopped = true;
        if (!entry.stepping) entry.routine = {}; // else it stops itself: Step clears up
    }

    RoutineHandle Start(Routine routine, std::optional<Ref<Component>> owner, std::string name) {
        if (!routine) throw ArgumentError("There is no routine to start");
        // Listed before its first step, so that the routine can be found and stopped from within
        // its own code. Ids start at 1, so a default handle, with 0, matches none.
        Running& entry =
            running.emplace_back(Running{++lastId, std::move(owner), std::move(name), std::move(routine)});
        const RoutineHandle handle(entry.id);
        Step(entry);
        return handle;
    }
};

Runner& TheRunner() {
    static Runner runner;
    return runner;
}

} // namespace

static Routine::promise_type::Suspend StartWait(Routine::promise_type& promise, std::unique_ptr<Wait> wait) {
    promise.wait = std::move(wait);
    promise.waitingSince = Time::Frame();
    return {promise};
}

Routine::promise_type::Suspend Routine::promise_type::await_transform(const NextFrame&) {
    // Always true is enough, because Routine::Step doesn't ask a wait in the frame it began.
    return StartWait(*this, WaitUntil([] { return true; }));
}
// Counted from the moment co_await is reached: at 2.0, half a second is over from 2.4999 on. Zero
// seconds still last until the next frame.
Routine::promise_type::Suspend Routine::promise_type::await_transform(const Seconds& wait) {
    return StartWait(
        *this, WaitUntil([end = Time::Now() + wait.seconds - k_tolerance] { return Time::Now() >= end; }));
}
Routine::promise_type::Suspend Routine::promise_type::await_transform(const RealSeconds& wait) {
    return StartWait(*this, WaitUntil([end = Time::RealNow() + wait.seconds - k_tolerance] {
        return Time::RealNow() >= end;
    }));
}
Routine::promise_type::Suspend Routine::promise_type::await_transform(const Until& wait) {
    return StartWait(*this, WaitUntil(wait.condition));
}
Routine::promise_type::Suspend Routine::promise_type::await_transform(const RoutineHandle& other) {
    return StartWait(*this, WaitUntil([other] { return !other.IsRunning(); }));
}
Routine::promise_type::Suspend Routine::promise_type::await_transform(std::unique_ptr<Wait>&& own) {
    return StartWait(*this, std::move(own));
}

bool Routine::Step() {
    promise_type& promise = m_handle.promise();
    if (promise.wait) {
        if (promise.waitingSince == Time::Frame() || !promise.wait->IsOver()) return true;
        promise.wait.reset();
    }
    // Loops so that a child can start, end and hand back in one call: a parent awaiting a child
    // without waits loses no frame.
    while (true) {
        if (promise.child) {
            try {
                if (promise.child.Step()) return true;
            } catch (...) {
                // Kept for await_resume, which throws it at the parent's co_await on the resume
                // below, where the parent may catch it.
                promise.childError = std::current_exception();
            }
            // Must go before the parent resumes: a finished child left here would be resumed again
            // on the next round, which coroutines don't allow.
            promise.child = {};
        }
        m_handle.resume();
        if (m_handle.done()) break;
        if (promise.wait) return true;
    }
    if (promise.error) std::rethrow_exception(promise.error);
    return false;
}

bool RoutineHandle::IsRunning() const {
    return std::ranges::any_of(TheRunner().running,
                               [&](const Running& r) { return r.id == m_id && !r.stopped; });
}

namespace Routines {

RoutineHandle Start(Routine routine, Component* owner, std::string name) {
    return TheRunner().Start(std::move(routine), Ref<Component>(owner), std::move(name));
}
RoutineHandle StartPersistent(Routine routine, std::string name) {
    return TheRunner().Start(std::move(routine), std::nullopt, std::move(name));
}

// Doesn't erase, since a routine may call this while Step walks the list. One that stops itself
// runs on to its next wait, after which Runner::Step frees it.
void Stop(const RoutineHandle& routine) {
    for (Running& entry : TheRunner().running)
        if (entry.id == routine.Id()) TheRunner().Stop(entry);
}
void StopOf(const Component& owner) {
    for (Running& entry : TheRunner().running)
        if (entry.owner && entry.owner->Get() == &owner) TheRunner().Stop(entry);
}
void StopOf(const Component& owner, std::string_view name) {
    for (Running& entry : TheRunner().running)
        if (entry.owner && entry.owner->Get() == &owner && entry.name == name) TheRunner().Stop(entry);
}

void Step() {
    auto& running = TheRunner().running;
    // With three running, a fourth started by the first is appended behind them and left for the
    // next call.
    std::size_t count = running.size(); // those that start now had their first step
    for (auto entry = running.begin(); count > 0; --count) {
        TheRunner().Step(*entry);
        entry = entry->stopped && !entry->stepping ? running.erase(entry) : std::next(entry);
    }
}

} // namespace Routines
} // namespace engine
