#pragma once

#include "engine/base/Counted.h"
#include "engine/base/Errors.h"

#include <functional>
#include <type_traits>

namespace engine {

// A checked handle: reads as none as soon as the thing is destroyed. Its data stay readable through -> until
// the end of that frame; afterwards, and on an empty handle, -> throws NullReference.
template <class T> class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* thing) : m_thing(thing), m_life(thing ? LifeOf(thing) : nullptr) { Take(); }
    template <class U>
        requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>)
    Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}
    Ref(const Ref& other) : m_thing(other.m_thing), m_life(other.m_life) { Take(); }
    Ref(Ref&& other) noexcept
        : m_thing(std::exchange(other.m_thing, nullptr)), m_life(std::exchange(other.m_life, nullptr)) {}
    Ref& operator=(Ref other) noexcept {
        std::swap(m_thing, other.m_thing);
        std::swap(m_life, other.m_life);
        return *this;
    }
    ~Ref() { Counted::Release(m_life); }

    T* Get() const { return *this ? m_thing : nullptr; }
    explicit operator bool() const { return m_life && m_life->state == Counted::State::Alive; }
    operator T*() const { return Get(); }

    T* operator->() const {
        if (!m_life || m_life->state == Counted::State::Gone) throw NullReference();
        return m_thing;
    }
    T& operator*() const { return *operator->(); }

    // Who it is, also after its end: a key for maps.
    const void* Identity() const { return m_life; }

private:
    static Counted::Life* LifeOf(const Counted* thing) { return thing->m_life; }
    void Take() {
        if (m_life) ++m_life->references;
    }
    T* m_thing = nullptr;
    Counted::Life* m_life = nullptr;
};

} // namespace engine

template <class T> struct std::hash<engine::Ref<T>> {
    std::size_t operator()(const engine::Ref<T>& ref) const {
        return std::hash<const void*>()(ref.Identity());
    }
};
