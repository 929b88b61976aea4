#pragma once

#include "engine/base/Delegate.h"

#include <algorithm>
#include <memory>
#include <vector>

namespace engine {

// Callbacks called in the order of adding. A call runs over the list as it was when the call began, so
// listeners may add and remove others, and themselves, while they run.
template <class... A> class Event {
public:
    using Listener = Delegate<void(A...)>;

    void Add(Listener listener) {
        if (listener) Writable().push_back(std::move(listener));
    }
    // Removes the earliest equal one; removing what isn't there is harmless.
    void Remove(const Listener& listener) {
        if (!m_listeners) return;
        const auto found = std::find(m_listeners->begin(), m_listeners->end(), listener);
        if (found != m_listeners->end()) RemoveAt(found - m_listeners->begin());
    }
    void RemoveLatest(const Listener& listener) {
        if (!m_listeners) return;
        const auto found = std::find(m_listeners->rbegin(), m_listeners->rend(), listener);
        if (found != m_listeners->rend()) RemoveAt(m_listeners->rend() - found - 1);
    }
    Event& operator+=(Listener listener) {
        Add(std::move(listener));
        return *this;
    }
    Event& operator-=(const Listener& listener) {
        Remove(listener);
        return *this;
    }

    void operator()(A... args) const {
        if (const auto snapshot = m_listeners)
            for (const Listener& listener : *snapshot) listener(args...);
    }

    void Clear() { m_listeners.reset(); }
    bool Contains(const Listener& listener) const {
        return m_listeners &&
               std::find(m_listeners->begin(), m_listeners->end(), listener) != m_listeners->end();
    }
    std::size_t Size() const { return m_listeners ? m_listeners->size() : 0; }
    bool IsEmpty() const { return Size() == 0; }

protected:
    using List = std::vector<Listener>;
    std::shared_ptr<const List> Snapshot() const { return m_listeners; }

private:
    List& Writable() {
        if (!m_listeners)
            m_listeners = std::make_shared<List>();
        else if (m_listeners.use_count() > 1)
            m_listeners = std::make_shared<List>(*m_listeners); // a call runs
        return *m_listeners;
    }
    void RemoveAt(std::ptrdiff_t index) {
        List& list = Writable();
        list.erase(list.begin() + index);
    }

    std::shared_ptr<List> m_listeners;
};

} // namespace engine
