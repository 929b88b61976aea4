/*
 * Queues raised events and hands them to the listeners of their type from Update, which has to be
 * called regularly for anything to arrive. Each event passes through Update twice: the first pass
 * marks it, the second delivers it.
 */
#include "framework/events/SystemEventManager.h"

#include "engine/base/Errors.h"
#include "engine/base/Log.h"

namespace game {

SystemEventManager& SystemEventManager::Instance() {
    static SystemEventManager instance;
    return instance;
}

void SystemEventManager::RaiseEvent(SystemEventType eventType, std::any data) {
    m_pending.push_back({eventType, std::move(data)});
}

void SystemEventManager::Subscribe(SystemEventType eventType, SystemEventListener listener) {
    m_subscriptions[eventType].push_back(std::move(listener));
}

void SystemEventManager::Unsubscribe(SystemEventType eventType, const SystemEventListener& listener) {
    auto* listeners = m_subscriptions.Find(eventType);
    if (!listeners) return;
    const auto found = std::find(listeners->begin(), listeners->end(), listener);
    if (found != listeners->end()) listeners->erase(found);
}

void SystemEventManager::Update() {
    // The queue is moved out before the loop, so a listener can raise events without disturbing
    // the iteration; they wait in the new queue for the next Update.
    for (SystemEvent& event : std::exchange(m_pending, {})) {
        if (event.FrameDelayed) {
            Deliver(event);
        } else {
            event.FrameDelayed = true;
            m_pending.push_back(std::move(event));
        }
    }
}

void SystemEventManager::Deliver(const SystemEvent& event) {
    const auto* listeners = m_subscriptions.Find(event.EventType);
    if (!listeners) return;
    // A listener that is unsubscribed during this delivery is therefore still called, unless it is
    // orphaned.
    const auto snapshot = *listeners; // listeners may come and go meanwhile
    for (const SystemEventListener& listener : snapshot) {
        if (!listener) continue;
        if (listener.IsOrphaned()) {
            // Erases from the live list, not from the copy being walked, so the loop stays valid.
            Unsubscribe(event.EventType, listener);
            continue;
        }
        // One listener's exception is logged, and the remaining ones still get the event.
        try {
            listener(event);
        } catch (const std::exception& error) {
            engine::Log::Exception(error, "Caught exception raising System Event " +
                                              engine::EnumName(event.EventType));
        }
    }
}

void SystemEventManager::CleanUp() {
    m_pending.clear();
    m_subscriptions.Clear();
}

} // namespace game
