#pragma once

#include "engine/object/Component.h"

namespace engine {

class Painter;
class RectTransform;

// A component that takes part when its canvas is drawn. It always has a rectangle.
class CanvasPart : public Component {
    COMPONENT(CanvasPart, Component)
public:
    virtual void BeginDraw(Painter&) {} // for what holds for its object and all below
    virtual void Draw(Painter&) {}
    virtual void EndDraw(Painter&) {}

    void SetUpOnCreate() override;
    RectTransform& GetRect() const;
};

} // namespace engine
