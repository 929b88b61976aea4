#pragma once

#include "engine/base/Counted.h"

#include <array>
#include <cstddef>
#include <cstring>
#include <functional>
#include <memory>
#include <type_traits>

namespace engine {

// A callback that can be compared: two delegates made separately for the same object and method are equal.
// Those made from a lambda equal only their copies. A receiver that the scene can destroy keeps its memory as
// long as the delegate lives, so a late call still runs safely.
template <class Signature> class Delegate;

template <class R, class... A> class Delegate<R(A...)> {
public:
    Delegate() = default;
    Delegate(std::nullptr_t) {}

    template <class T, class C> Delegate(T* self, R (C::*method)(A...)) { Bind(self, method); }
    template <class T, class C> Delegate(T* self, R (C::*method)(A...) const) { Bind(self, method); }

    template <class F>
        requires(!std::is_same_v<std::remove_cvref_t<F>, Delegate> && std::is_invocable_r_v<R, F&, A...>)
    Delegate(F&& function) {
        using Function = std::decay_t<F>;
        if constexpr (std::is_pointer_v<Function>) { // plain functions equal by address
            const Function pointer = function;
            if (!pointer) return;
            std::memcpy(m_method.data(), &pointer, sizeof pointer);
            m_invoke = [](const Delegate& d, A... args) -> R {
                Function f;
                std::memcpy(&f, d.m_method.data(), sizeof f);
                return f(std::forward<A>(args)...);
            };
        } else {
            m_function = std::make_shared<Function>(std::forward<F>(function));
            m_self = m_function.get();
            m_invoke = [](const Delegate& d, A... args) -> R {
                return (*static_cast<Function*>(d.m_self))(std::forward<A>(args)...);
            };
        }
    }

    R operator()(A... args) const { return m_invoke(*this, std::forward<A>(args)...); }

    explicit operator bool() const { return m_invoke != nullptr; }
    // Its receiver was destroyed. An answer still reaches it; news needn't.
    bool IsOrphaned() const { return m_receiver && !m_receiver->IsAlive(); }
    bool operator==(const Delegate& other) const {
        return m_self == other.m_self && m_invoke == other.m_invoke && m_method == other.m_method;
    }

    std::size_t Hash() const {
        std::size_t method;
        std::memcpy(&method, m_method.data(), sizeof method);
        return std::hash<void*>()(m_self) * 31 + method;
    }

private:
    using Invoke = R (*)(const Delegate&, A...);

    template <class T, class Method> void Bind(T* self, Method method) {
        static_assert(sizeof method <= sizeof m_method);
        std::memcpy(m_method.data(), &method, sizeof method);
        m_self = const_cast<std::remove_const_t<T>*>(self);
        if constexpr (std::is_convertible_v<std::remove_const_t<T>*, Counted*>)
            m_receiver = Hold<Counted>(const_cast<std::remove_const_t<T>*>(self));
        m_invoke = [](const Delegate& d, A... args) -> R {
            Method m;
            std::memcpy(&m, d.m_method.data(), sizeof m);
            return (static_cast<T*>(d.m_self)->*m)(std::forward<A>(args)...);
        };
    }

    void* m_self = nullptr;
    std::array<std::byte, 16> m_method{};
    Invoke m_invoke = nullptr;
    Hold<Counted> m_receiver;
    std::shared_ptr<void> m_function;
};

} // namespace engine

template <class Signature> struct std::hash<engine::Delegate<Signature>> {
    std::size_t operator()(const engine::Delegate<Signature>& d) const { return d.Hash(); }
};
