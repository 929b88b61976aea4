#pragma once

#include "engine/base/Event.h"
#include "engine/object/Object.h"

#include <vector>

// Brings the player's fingers to the widgets under them. Points are pixels of the screen.
namespace engine::WidgetTouches {

// The widgets that take touches there, front first.
std::vector<Object*> AllAt(Vec2 pixel);
Object* At(Vec2 pixel); // null: nothing but the world

// Whether a finger that is down now went down on a widget; the world must not follow it.
bool Owns(int touchId);
// What the finger went down on isn't pressed by it.
void Cancel(int touchId);
// What a finger pressed closes as it lifts. A second tap in the same place was meant for that, not for what
// lies below: it does nothing.
void IgnoreSecondTap();

// A finger went down and up again without moving. The widget may be null.
struct Tap {
    Vec2 position;
    Ref<Object> widget;
    double since; // when it went down, in Time::RealNow
};
Event<const Tap&>& Tapped();

void Listen(); // starts the work; canvases call it

} // namespace engine::WidgetTouches
