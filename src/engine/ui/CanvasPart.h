#pragma once

#include "engine/object/Component.h"

namespace engine {

class Painter;
class RectTransform;
class SizedContent;

// A component that takes part when its canvas is drawn. It always has a rectangle.
class CanvasPart : public Component {
    COMPONENT(CanvasPart, Component)
public:
    virtual void BeginDraw(Painter&) {} // for what holds for its object and all below
    virtual void Draw(Painter&) {}
    virtual void EndDraw(Painter&) {}

    virtual const SizedContent* Content() const { return nullptr; } // that wants a size of its own

    void SetUpOnCreate() override;
    RectTransform& GetRect() const;
};

} // namespace engine
