/*
 * Tells the rotator where a board object is and which way it should face. A living FlipTarget goes
 * before the direction of movement.
 */
#include "board/objects/anim/Component_RotatesWithMovement.h"

#include "board/objects/DrawnObject.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(Component_RotatesWithMovement)

void Component_RotatesWithMovement::SetUpOnCreate() {
    m_drawnObject = Get<DrawnObject>();
}

float Component_RotatesWithMovement::PlaceX() const {
    return m_drawnObject->X();
}

float Component_RotatesWithMovement::DirectionToFace() const {
    if (!m_drawnObject->ShouldCheckForSpriteFlip()) return 0;
    // The sign is the side: a target at 5 seen from 3 gives 2, one at 1 gives -2.
    return FlipTarget ? FlipTarget->X() - m_drawnObject->X() : Super::DirectionToFace();
}

} // namespace game
