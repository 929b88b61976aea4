#pragma once

#include <atomic>
#include <utility>

namespace engine {

// Base of things that the scene destroys while others may still hold them. Destroying ends the thing's life;
// its memory goes when the last Hold does, so a late callback can still read it.
class Counted {
public:
    enum class State { Alive, Doomed, Gone }; // Doomed: destroyed, but readable until the end of the frame

    // Outlives the thing itself, so that references can ask.
    struct Life {
        std::atomic<int> references{1};
        std::atomic<State> state{State::Alive};
    };

    Counted(const Counted&) = delete;
    Counted& operator=(const Counted&) = delete;

    bool IsAlive() const { return m_life->state == State::Alive; }

    static void Release(Life* life) {
        if (life && --life->references == 0) delete life;
    }

protected:
    Counted() : m_life(new Life) {}
    virtual ~Counted() {
        m_life->state = State::Gone;
        Release(m_life);
    }
    void SetLifeState(State state) { m_life->state = state; }

private:
    template <class T> friend class Hold;
    template <class T> friend class Ref;
    std::atomic<int> m_holds{0};
    Life* m_life;
};

// Keeps the memory of a Counted thing, alive or destroyed.
template <class T> class Hold {
public:
    Hold() = default;
    Hold(T* thing) : m_thing(thing) { Take(); }
    Hold(const Hold& other) : m_thing(other.m_thing) { Take(); }
    Hold(Hold&& other) noexcept : m_thing(std::exchange(other.m_thing, nullptr)) {}
    Hold& operator=(Hold other) noexcept {
        std::swap(m_thing, other.m_thing);
        return *this;
    }
    ~Hold() {
        if (m_thing && --static_cast<Counted*>(m_thing)->m_holds == 0) delete static_cast<Counted*>(m_thing);
    }

    T* Get() const { return m_thing; }
    T* operator->() const { return m_thing; }
    T& operator*() const { return *m_thing; }
    explicit operator bool() const { return m_thing != nullptr; }
    bool operator==(const Hold& other) const { return m_thing == other.m_thing; }

private:
    void Take() {
        if (m_thing) ++static_cast<Counted*>(m_thing)->m_holds;
    }
    T* m_thing = nullptr;
};

} // namespace engine
