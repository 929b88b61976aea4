#pragma once

#include "engine/ui/CanvasPart.h"

namespace engine {

// Rules for a widget and all below it.
class CanvasGroup final : public CanvasPart {
    COMPONENT(CanvasGroup, CanvasPart)
public:
    float alpha = 1;
    bool interactable = true;  // buttons can be pressed
    bool blocksTouches = true; // false: touches go through to what is behind
    FIELDS(CanvasGroup, alpha, interactable, blocksTouches)

    float Alpha() const { return alpha; }
    void SetAlpha(float newAlpha) { alpha = newAlpha; }

    // Whether every group around the object lets it be used.
    static bool AllowsUse(const Object* object);

    void BeginDraw(Painter& painter) override;
    void EndDraw(Painter& painter) override;

private:
    float m_outerOpacity = 1;
};

} // namespace engine
