/*
 * Wraps an engine event so that adding a listener it already contains logs an error and changes
 * nothing. One RemoveListener is therefore enough, however often the same listener was added.
 */
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Log.h"
#include "engine/base/TypeName.h"

namespace game {

template <class... A> using VellAction = engine::Delegate<void(A...)>;

// An event that has each listener only once.
template <class... A> class VellEvent {
public:
    void AddListener(VellAction<A...> listener) {
        if (m_event.Contains(listener))
            engine::Log::Error("Listener " + engine::TypeName<VellAction<A...>>() +
                               " already added for the event " + engine::TypeName<VellEvent>());
        else
            m_event += std::move(listener);
    }
    void RemoveListener(const VellAction<A...>& listener) { m_event -= listener; }
    void RemoveAllListeners() { m_event.Clear(); }

    // The arguments are passed on as they are and not moved, since several listeners may receive
    // them.
    void Invoke(A... arguments) const { m_event(arguments...); }

private:
    engine::Event<A...> m_event;
};

} // namespace game
