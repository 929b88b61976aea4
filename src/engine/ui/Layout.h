#pragma once

#include "engine/object/Object.h"

#include <optional>

namespace engine {

class RectTransform;

// What the nearest mask shows of the widgets below it, in the world. Rows of a list outside of it cost
// nothing: they are neither placed nor drawn.
class MaskedView {
public:
    MaskedView() = default;
    MaskedView Below(const Object& object) const;
    bool Hides(const Object& row) const;

private:
    std::optional<Rect> m_area; // none: everything is seen
    bool m_isInList = false;
};

// A component whose content decides how much room it wants: a text, a row of widgets.
class SizedContent {
public:
    virtual ~SizedContent() = default;
    virtual float WantedWidth() const = 0;
    virtual float WantedHeight(float width) const = 0;
};

// Puts widgets where their anchors and layouts want them.
namespace Layout {

// The whole tree below. Runs by itself once a frame; call it to measure something within the frame in which
// it was changed.
void Update(Object& top);

bool IsArranged(const RectTransform& widget); // by a layout around it
bool HasContent(const RectTransform& widget);
// What the object's content wants; its present size when it has none that decides.
float WantedWidth(const RectTransform& widget);
float WantedHeight(const RectTransform& widget, float width);

} // namespace Layout
} // namespace engine
