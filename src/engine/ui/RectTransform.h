#pragma once

#include "engine/object/Object.h"
#include "engine/object/Ref.h"
#include "engine/ui/Anchors.h"

#include <optional>

namespace engine {

// The rectangle of a widget. It hangs on the rectangle above it by its anchors, and its size adds to the area
// between them: a stretched one of size (-20, -20) leaves ten units free on every side.
//
// In templates the node's "position" is the anchored one: where the pivot stands, counted from the anchors.
class RectTransform final : public Component {
    COMPONENT(RectTransform, Component)
    FIELDS_NAMED(RectTransform, (m_anchors, "anchors"), (m_pivot, "pivot"), (m_size, "size"))
public:
    static RectTransform* Of(const Object* object); // its own; null when it has none
    RectTransform* Above() const;                   // the nearest one above; null at the top

    const Anchors& GetAnchors() const { return m_anchors; }
    void SetAnchors(Anchors anchors); // keeps the anchored position
    Vec2 Pivot() const { return m_pivot.value_or(m_anchors.NaturalPivot()); }
    void SetPivot(Vec2 pivot);

    Vec2 AnchoredPosition() const;
    void SetAnchoredPosition(Vec2 position);

    float Width() const { return Size().x; }
    float Height() const { return Size().y; }
    Vec2 Size() const;
    void SetSize(Vec2 size);
    void SetWidth(float width) { SetSize({width, Height()}); }
    void SetHeight(float height) { SetSize({Width(), height}); }

    Vec2 SizeDelta() const { return m_size; } // what it adds to the area between the anchors
    void SetSizeDelta(Vec2 size);

    // The lower left and upper right corner, each counted from its own anchor.
    void SetOffsets(Vec2 min, Vec2 max);

    // In its object's own space, around the pivot.
    Rect Area() const;
    Rect WorldArea() const; // of upright ones
    bool ContainsWorld(Vec2 worldPoint) const;

    // For layouts: the lower left corner in the parent's rectangle. A place that was assigned before isn't
    // assigned again, so a widget may move away from it for a while.
    void Assign(Vec2 corner, Vec2 size);

    // Follows the rectangle above. Runs for all active widgets once a frame.
    void Follow();

    void SetUpOnCreate() override { Follow(); }
    void OnEnabled() override { Follow(); }

private:
    Vec2 Origin() const; // where an anchored position of zero lies, in the space of the parent

    Anchors m_anchors;
    std::optional<Vec2> m_pivot;
    Vec2 m_size{100, 100};

    Vec2 m_origin;                  // the object's local position is this plus the anchored position
    const void* m_parent = nullptr; // for noticing a new one
    Vec2 m_place;                   // local position when last seen
    Rect m_assigned;

    mutable Ref<RectTransform> m_above; // of the parent m_aboveOwner, which has one in the usual case
    mutable const Object* m_aboveOwner = nullptr;
};

} // namespace engine
