#pragma once

#include "engine/base/Delegate.h"
#include "engine/base/Value.h"

#include <optional>
#include <string>

namespace game {

using EventPayload = engine::ValueMap;
using EventDispatchAction = engine::Delegate<void(const std::string& eventType, const EventPayload& payload)>;

// Framework events: named by a text, with named values. The latest listener hears them first.
namespace EventDispatcher {

// Gives a reference for removing; none, and nothing happens, for an empty type or callback.
std::optional<std::string> AddEventListener(const std::string& eventType, EventDispatchAction callback,
                                            bool dispatchOnce = false);
void RemoveEventListener(const std::string& eventType, const std::string& listenerRef);
// Removes the earliest one with an equal callback.
void RemoveEventListener(const std::string& eventType, const EventDispatchAction& callback);

void DispatchEvent(const std::string& eventType, const EventPayload& payload = {});
int EventListenerCountByType(const std::string& eventType);
void Reset(); // removes all listeners

} // namespace EventDispatcher
} // namespace game
