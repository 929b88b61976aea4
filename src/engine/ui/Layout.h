#pragma once

#include "engine/object/Object.h"

namespace engine {

class RectTransform;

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
