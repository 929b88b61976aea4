#pragma once

#include "engine/ui/CanvasPart.h"

namespace engine {

// Shows only what lies inside its widget.
class Mask final : public CanvasPart {
    COMPONENT(Mask, CanvasPart)
public:
    bool shaped = false; // by the object's picture, which isn't seen itself; else by the rectangle
    FIELDS(Mask, shaped)

    void BeginDraw(Painter& painter) override;
    void EndDraw(Painter& painter) override;
};

} // namespace engine
