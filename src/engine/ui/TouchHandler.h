#pragma once

#include "engine/base/Math.h"
#include "engine/ui/CanvasPart.h"

namespace engine {

// A finger on a widget. Positions are pixels of the screen.
struct WidgetTouch {
    int id = 0;
    Vec2 start, position, step; // since the last frame
    float seconds = 0;          // since it went down
};

// A widget that can be pressed or dragged. A press that turns into a drag of something around it is
// cancelled.
class TouchHandler : public CanvasPart {
    COMPONENT(TouchHandler, CanvasPart)
public:
    virtual bool TakesPresses() const { return false; }
    virtual void OnPress(const WidgetTouch&) {}
    virtual void OnHold(const WidgetTouch&, bool inside [[maybe_unused]]) {} // every frame
    virtual void OnRelease(const WidgetTouch&, bool inside [[maybe_unused]]) {}
    virtual void OnCancel() {}

    // A finger went down on something inside. True when that only means to stop this widget's own movement.
    virtual bool StopsForTouch() { return false; }

    virtual bool TakesDrags(Vec2 way [[maybe_unused]]) const { return false; }
    virtual void OnDragBegin(const WidgetTouch&) {}
    virtual void OnDrag(const WidgetTouch&) {}
    virtual void OnDragEnd() {}

    virtual bool OnWheel(Vec2 notches [[maybe_unused]]) { return false; } // true when it used them

protected:
    // From a point of the screen to the object's own space.
    Vec2 ToLocal(Vec2 pixel) const;
};

} // namespace engine
