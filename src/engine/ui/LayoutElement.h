#pragma once

#include "engine/ui/CanvasPart.h"

namespace engine {

// How a widget behaves in the layout above it.
class LayoutElement final : public CanvasPart {
    COMPONENT(LayoutElement, CanvasPart)
public:
    float width = -1, height = -1; // negative: what its content wants
    float grow = 0;                // its share of the room that is left over or missing
    bool ignored = false;          // stands where its anchors say
    FIELDS(LayoutElement, width, height, grow, ignored)
};

} // namespace engine
