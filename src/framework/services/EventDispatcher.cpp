#include "framework/services/EventDispatcher.h"

#include "engine/crypto/RandomBytes.h"

#include <algorithm>

namespace game::EventDispatcher {
namespace {

struct EventListenerData {
    EventDispatchAction callback;
    std::string listenerRef;
    bool dispatchOnce;
};

engine::OrderedMap<std::string, std::vector<EventListenerData>> s_listeners;

bool IsRegistered(const std::string& eventType, const std::string& listenerRef) {
    const auto* listeners = s_listeners.Find(eventType);
    return listeners &&
           std::any_of(listeners->begin(), listeners->end(), [&](const EventListenerData& listener) {
               return listener.listenerRef == listenerRef;
           });
}

template <class Condition> void RemoveFirst(const std::string& eventType, Condition matches) {
    auto* listeners = s_listeners.Find(eventType);
    if (!listeners) return;
    const auto found = std::find_if(listeners->begin(), listeners->end(), matches);
    if (found != listeners->end()) listeners->erase(found);
}

} // namespace

std::optional<std::string> AddEventListener(const std::string& eventType, EventDispatchAction callback,
                                            bool dispatchOnce) {
    if (eventType.empty() || !callback) return std::nullopt;
    const std::string reference = engine::NewGuid();
    s_listeners[eventType].push_back({std::move(callback), reference, dispatchOnce});
    return reference;
}

void RemoveEventListener(const std::string& eventType, const std::string& listenerRef) {
    RemoveFirst(eventType,
                [&](const EventListenerData& listener) { return listener.listenerRef == listenerRef; });
}
void RemoveEventListener(const std::string& eventType, const EventDispatchAction& callback) {
    RemoveFirst(eventType, [&](const EventListenerData& listener) { return listener.callback == callback; });
}

void DispatchEvent(const std::string& eventType, const EventPayload& payload) {
    const auto* registered = s_listeners.Find(eventType);
    if (!registered) return;
    // Listeners may add and remove others meanwhile: those added aren't called yet, those removed not any
    // more.
    const std::vector<EventListenerData> listeners = *registered;
    for (auto listener = listeners.rbegin(); listener != listeners.rend(); ++listener) {
        if (!IsRegistered(eventType, listener->listenerRef)) continue;
        listener->callback(eventType, payload);
        if (listener->dispatchOnce) RemoveEventListener(eventType, listener->listenerRef);
    }
}

int EventListenerCountByType(const std::string& eventType) {
    const auto* listeners = s_listeners.Find(eventType);
    return listeners ? int(listeners->size()) : 0;
}

void Reset() {
    s_listeners.Clear();
}

} // namespace game::EventDispatcher
