#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

namespace game {

// Swells while it is pressed or hovered over; the scene calls one of the two in every such frame.
class SceneObjectTouchScale : public engine::Component {
    COMPONENT(SceneObjectTouchScale, engine::Component)

public:
    float maxScaleAddPressed = 0.35f, maxScaleAddHovered = 0.16f;
    FIELDS(SceneObjectTouchScale, maxScaleAddPressed, maxScaleAddHovered)

    void Pressed() { Grow(maxScaleAddPressed); }
    void Hovered() { Grow(maxScaleAddHovered); }
    METHODS(SceneObjectTouchScale, Pressed, Hovered)

    void SetUpOnCreate() override;
    void Tick() override;

private:
    void Grow(float limit);

    engine::Vec3 m_originalScale;
    int m_framesWithNoIncrease = 0;
};

} // namespace game
