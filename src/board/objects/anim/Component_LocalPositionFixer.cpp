/*
 * Clamps the local position of a board object's moving node to the bounds of its idle sweep, frame
 * by frame after a short wait. It removes itself when the object or its idle movement is missing.
 */
#include "board/objects/anim/Component_LocalPositionFixer.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/anim/Component_BaseAnimTween.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Component_LocalPositionFixer)

void Component_LocalPositionFixer::BeginOnFirstFrame() {
    m_owner = Get<DrawnObject>();
    m_baseTween = Get<Component_BaseAnimTween>();
}

void Component_LocalPositionFixer::Tick() {
    if (!m_owner || !m_baseTween) return Destroy(this);
    if (m_frameDelay > 0) {
        --m_frameDelay;
        return;
    }
    engine::Object& moved = *m_owner->LocalPositionAnimTarget();
    const engine::Bounds allowed = m_baseTween->GetMovementBounds();
    const engine::Vec3 place = moved.LocalPosition();
    // If the sweep allows y from 0 to 0.2, a picture at 0.5 is put back to 0.2. Depth is left
    // alone.
    const engine::Vec3 fixed{std::clamp(place.x, allowed.min.x, allowed.max.x),
                             std::clamp(place.y, allowed.min.y, allowed.max.y), place.z};
    if (fixed != place) moved.SetLocalPosition(fixed);
}

} // namespace game
