/*
 * Paints one colour over the whole view, whichever way the camera is turned.
 */
#include "engine/draw/CameraCover.h"

#include "engine/draw/Painter.h"
#include "engine/object/Register.h"

namespace engine {

REGISTER_COMPONENT(CameraCover)

Bounds CameraCover::WorldBounds() const {
    // Large enough to overlap any ordinary view, so DrawOrder doesn't cull it.
    constexpr float k_everywhere = 1e9f;
    return Bounds::FromCenter({}, {k_everywhere, k_everywhere, k_everywhere});
}

void CameraCover::Draw(Painter& painter) {
    if (color.a <= 0) return;
    const View& view = painter.GetView();
    // Around the view even when it is turned.
    const float reach = view.halfSize.Length();
    // Half a diagonal each way: half sizes 4 and 3 give 5.
    const Vec2 corner = view.center - Vec2{reach, reach};
    painter.Fill({corner.x, corner.y, 2 * reach, 2 * reach}, {}, color);
}

} // namespace engine
