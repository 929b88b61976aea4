#pragma once

#include "board/objects/anim/VGRotator.h"

namespace game {

class DrawnObject;

// A board object that looks to where it moves, or at what it works on or fights.
class Component_RotatesWithMovement : public VGRotator {
    COMPONENT(Component_RotatesWithMovement, VGRotator)

public:
    engine::Ref<DrawnObject> FlipTarget; // none: where it moves

    void SetUpOnCreate() override;

protected:
    float PlaceX() const override;
    float DirectionToFace() const override;

private:
    engine::Ref<DrawnObject> m_drawnObject;
};

} // namespace game
