/*
 * Shifts a layer by a share of the camera's distance from an origin point, and moves children that
 * leave a region around the camera to its other side. The shift is worked out anew from the
 * starting position each time, so no error builds up. The region is measured once, on the first
 * frame, and keeps its size.
 */
#include "board/view/ParallaxLayer.h"

#include "engine/draw/Camera.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "ui/GuiManager.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(ParallaxLayer)

void ParallaxLayer::BeginOnFirstFrame() {
    if (!m_cameraOriginPoint) {
        GuiManager::ErrorMessage("Parallax Layer's Origin Point is not set. (" + Name() + ")");
        return engine::Destroy(this);
    }
    m_startingLocalPosition = Owner()->LocalPosition();
    // MeasureChildren reads the first child, so a layer without children can't wrap.
    if (Owner()->Children().empty()) m_wrapX = m_wrapY = false;
    if (m_wrapX || m_wrapY) MeasureChildren();
}

void ParallaxLayer::MeasureChildren() {
    constexpr float k_wrapBuffer = 12;
    const engine::Vec3 first = Owner()->Children().front()->Position();
    engine::Bounds span{first, first};
    for (const auto& child : Owner()->Children()) span.Encapsulate(child->Position());
    // Half the buffer goes on either side: children at 0, 12 and 24 give a region from -6 to 30,
    // whose size of 36 keeps them 12 apart when one wraps.
    m_bounds = {span.min.x - k_wrapBuffer / 2, span.max.x + k_wrapBuffer / 2, span.min.y - k_wrapBuffer / 2,
                span.max.y + k_wrapBuffer / 2};
}

void ParallaxLayer::AfterTick() {
    const engine::Camera* camera = engine::Camera::Main();
    if (!camera) return;
    const engine::Vec2 cameraPosition = camera->Owner()->Position().XY();
    // With a factor of 0.5 and the camera 4 to the right, a background moves 2 along with it and a
    // foreground 2 against it.
    const engine::Vec2 way = (cameraPosition - m_cameraOriginPoint->Position().XY()) * m_movementFactor *
                             (m_parallaxType == ParallaxTypeID::Background ? 1.f : -1.f);
    Owner()->SetLocalPosition(m_startingLocalPosition +
                              engine::Vec3(m_lockX ? 0 : way.x, m_lockY ? 0 : way.y));
    if (m_wrapX || m_wrapY) WrapChildren(cameraPosition);
}

// How far something at `place` must jump, in whole sizes of the region, to stand inside [low, high] again.
static float Jump(float place, float low, float high, bool isLimited, float limitLow, float limitHigh) {
    const auto mayLandAt = [&](float edge) { return !isLimited || (limitLow <= edge && edge <= limitHigh); };
    const float size = high - low;
    // In a region from 0 to 10, a place of -13 gives int(1.3) + 1 = 2 sizes, so it jumps by 20 to
    // 7.
    if (place < low && mayLandAt(high)) return size * float(int((low - place) / size) + 1);
    if (place > high && mayLandAt(low)) return -size * float(int((place - high) / size) + 1);
    return 0;
}

void ParallaxLayer::WrapChildren(engine::Vec2 camera) {
    m_bounds.CenterOn(camera.x, camera.y);
    for (const auto& child : Owner()->Children()) {
        const engine::Vec3 place = child->Position();
        engine::Vec3 jump;
        if (m_wrapX)
            jump.x = Jump(place.x, m_bounds.Left, m_bounds.Right, m_limitWrappingToRegionX, m_wrapLimitLeft,
                          m_wrapLimitRight);
        if (m_wrapY)
            jump.y = Jump(place.y, m_bounds.Bottom, m_bounds.Top, m_limitWrappingToRegionY, m_wrapLimitBottom,
                          m_wrapLimitTop);
        if (jump != engine::Vec3{}) child->SetLocalPosition(child->LocalPosition() + jump);
    }
}

} // namespace game
