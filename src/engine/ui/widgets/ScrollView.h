#pragma once

#include "engine/base/Event.h"
#include "engine/object/Ref.h"
#include "engine/ui/Layout.h"
#include "engine/ui/TouchHandler.h"

namespace engine {

class RectTransform;

// A window on something larger: the player drags it, it glides on, and springs back at its ends. Put a Mask
// beside it to hide what is outside.
class ScrollView final : public TouchHandler, public SizedContent {
    COMPONENT(ScrollView, TouchHandler)
public:
    Ref<RectTransform> content; // none: the first child
    bool horizontal = false, vertical = true;
    bool interactable = true;
    bool fitsContent = false; // wants to be as large as that; else it keeps its own size
    Event<Vec2> moved;        // the new position
    FIELDS(ScrollView, content, horizontal, vertical, interactable, fitsContent, moved)

    // (0, 0) is the lower left end, (1, 1) the upper right one. A list starts at its top, 1.
    Vec2 Position() const;
    void SetPosition(Vec2 position);
    void GlideTo(Vec2 position, float seconds);
    void GlideBy(Vec2 way, float seconds);      // moves the content by units
    void CenterOn(const RectTransform& widget); // of the content; as far as that goes
    bool IsGliding() const;
    void StopMovement();

    // Moves the content by units. Keeps the glide, so a list may swap its rows meanwhile.
    void Shift(Vec2 way);
    Rect ViewArea() const;    // what the player sees of it, in the space of the content's parent
    Rect ContentArea() const; // in the same

    const SizedContent* Content() const override { return fitsContent ? this : nullptr; }
    float WantedWidth() const override;
    float WantedHeight(float width) const override;

    void SetUpOnCreate() override;
    void AfterTick() override;
    void OnDisabled() override { StopMovement(); }
    bool TakesPresses() const override { return interactable; } // a finger stops the glide
    void OnPress(const WidgetTouch&) override;
    void OnRelease(const WidgetTouch&, bool) override { m_isHeld = false; }
    void OnCancel() override { m_isHeld = false; }
    bool StopsForTouch() override;
    bool TakesDrags(Vec2 way) const override;
    void OnDragBegin(const WidgetTouch&) override;
    void OnDrag(const WidgetTouch& touch) override;
    void OnDragEnd() override { m_isHeld = false; }
    bool OnWheel(Vec2 notches) override;

private:
    Vec2 Frame() const;     // what lies around the view
    Vec2 Overshoot() const; // how far the content has left its bounds

    Vec2 m_velocity;  // units per second
    Vec2 m_dragged;   // in this frame
    Vec2 m_wheelLeft; // still to go
    bool m_isHeld = false;
    Vec2 m_lastPosition;
};

} // namespace engine
