#pragma once

#include "engine/base/Errors.h"
#include "engine/base/Log.h"

#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <vector>

namespace engine {

template <class T> class Promise;

namespace detail {
struct Nothing {};
template <class T> using Stored = std::conditional_t<std::is_void_v<T>, Nothing, T>;
template <class T> struct PromisedBy {
    using Type = T;
};
template <class T> struct PromisedBy<Promise<T>> {
    using Type = T;
};
} // namespace detail

// A result that comes later. Copies share it. The first outcome counts; later ones are ignored. What follows
// runs on settling, or at once if that has happened, always on the main thread.
template <class T = void> class Promise {
    using Stored = detail::Stored<T>;

public:
    Promise() : m_state(std::make_shared<State>()) {}
    template <class V = Stored> static Promise Resolved(V value = {}) {
        Promise promise;
        promise.Settle(Stored(std::move(value)), nullptr);
        return promise;
    }
    static Promise Rejected(std::exception_ptr error) {
        Promise promise;
        promise.Reject(error);
        return promise;
    }

    void Resolve()
        requires std::is_void_v<T>
    {
        Settle(Stored{}, nullptr);
    }
    template <class V = Stored>
        requires(!std::is_void_v<T>)
    void Resolve(V value) {
        Settle(Stored(std::move(value)), nullptr);
    }
    void Reject(std::exception_ptr error) { Settle(std::nullopt, error); }
    template <class E>
        requires std::is_base_of_v<std::exception, E>
    void Reject(E error) {
        Reject(std::make_exception_ptr(std::move(error)));
    }

    bool IsSettled() const { return m_state->value || m_state->error; }
    bool IsRejected() const { return m_state->error != nullptr; }
    std::exception_ptr Error() const { return m_state->error; }
    // The result; throws the error, and InvalidOperation before there is either.
    const Stored& Value() const {
        if (m_state->error) std::rethrow_exception(m_state->error);
        if (!m_state->value) throw InvalidOperation("The promise isn't settled yet.");
        return *m_state->value;
    }

    // Runs `next` with the result. What it returns, or the promise it returns, settles the new promise; what
    // it throws rejects it. An error passes through.
    template <class F> auto Then(F next) const {
        auto call = [next = std::move(next)](State& state) mutable -> decltype(auto) {
            if constexpr (std::is_void_v<T>)
                return next();
            else
                return next(*state.value);
        };
        using Result = decltype(call(*m_state));
        using Next = typename detail::PromisedBy<std::remove_cvref_t<Result>>::Type;
        Promise<Next> after;
        OnSettled([state = m_state, after, call]() mutable {
            if (state->error) return after.Reject(state->error);
            try {
                if constexpr (!std::is_same_v<Next, std::remove_cvref_t<Result>>) {
                    const Promise<Next> inner = call(*state);
                    inner.OnSettled([inner, after]() mutable {
                        if (inner.IsRejected())
                            after.Reject(inner.Error());
                        else if constexpr (std::is_void_v<Next>)
                            after.Resolve();
                        else
                            after.Resolve(inner.Value());
                    });
                } else if constexpr (std::is_void_v<Result>) {
                    call(*state);
                    after.Resolve();
                } else
                    after.Resolve(call(*state));
            } catch (...) {
                after.Reject(std::current_exception());
            }
        });
        return after;
    }
    // Runs `handler(std::exception_ptr)` on an error, after which the new promise is resolved.
    template <class F> Promise<void> Catch(F handler) const {
        Promise<void> after;
        OnSettled([state = m_state, after, handler = std::move(handler)]() mutable {
            if (!state->error) return after.Resolve();
            try {
                handler(state->error);
                after.Resolve();
            } catch (...) {
                after.Reject(std::current_exception());
            }
        });
        return after;
    }
    void OnSettled(std::function<void()> next) const {
        if (IsSettled())
            next();
        else
            m_state->waiting.push_back(std::move(next));
    }
    // For work that nobody waits for: an error is logged.
    void Forget() const {
        OnSettled([state = m_state] {
            if (!state->error) return;
            try {
                std::rethrow_exception(state->error);
            } catch (const std::exception& error) {
                Log::Exception(error, "in the background");
            } catch (...) {
                Log::Error("An unknown error in the background");
            }
        });
    }

private:
    struct State {
        std::optional<Stored> value;
        std::exception_ptr error;
        std::vector<std::function<void()>> waiting;
    };

    void Settle(std::optional<Stored> value, std::exception_ptr error) {
        if (IsSettled()) return;
        const auto state = m_state; // what follows may drop this promise
        state->value = std::move(value);
        state->error = error;
        for (const auto& next : std::exchange(state->waiting, {})) next();
    }

    std::shared_ptr<State> m_state;
};

// Resolved when all are, at once for none; rejected with the first error.
inline Promise<void> All(const std::vector<Promise<void>>& promises) {
    Promise<void> all;
    if (promises.empty()) all.Resolve();
    const auto left = std::make_shared<std::size_t>(promises.size());
    for (const auto& promise : promises)
        promise.OnSettled([promise, all, left]() mutable {
            if (promise.IsRejected())
                all.Reject(promise.Error());
            else if (--*left == 0)
                all.Resolve();
        });
    return all;
}

} // namespace engine
