#pragma once

#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "framework/events/SystemEventType.h"

#include <any>
#include <vector>

namespace game {

struct SystemEvent {
    SystemEventType EventType;
    std::any Data;
    bool FrameDelayed = false;

    // The data when they are exactly a T, else null. What the scene can destroy travels as a Ref.
    template <class T> const T* DataAs() const { return std::any_cast<T>(&Data); }
};

// The bus for loosely coupled news. Raising never runs a listener: events are delivered in the order of
// raising, at the end of the next frame, and wait while a scene loads.
class SystemEventManager {
public:
    using SystemEventListener = engine::Delegate<void(const SystemEvent&)>;

    static SystemEventManager& Instance();

    void RaiseEvent(SystemEventType eventType, std::any data = {});
    // Added twice, called twice.
    void Subscribe(SystemEventType eventType, SystemEventListener listener);
    // Removes the earliest equal one, if any.
    void Unsubscribe(SystemEventType eventType, const SystemEventListener& listener);

    void Update(); // one delivery pass; called by Game
    void CleanUp();

private:
    void Deliver(const SystemEvent& event);

    std::vector<SystemEvent> m_pending;
    engine::OrderedMap<SystemEventType, std::vector<SystemEventListener>> m_subscriptions;
};

} // namespace game
