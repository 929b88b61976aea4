/*
 * Measures how far its object moved between ticks, by comparing its local position with the one
 * recorded the tick before.
 */
#include "board/view/Component_ShakeWatcher.h"

#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(Component_ShakeWatcher)

void Component_ShakeWatcher::RecordPosition() {
    m_lastFramePosition = Owner()->LocalPosition().XY();
}

void Component_ShakeWatcher::Tick() {
    ShakeAmountThisFrame = Owner()->LocalPosition().XY() - m_lastFramePosition;
    RecordPosition();
}

} // namespace game
