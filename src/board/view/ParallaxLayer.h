#pragma once

#include "board/grid/UberBounds.h"
#include "engine/base/Enum.h"
#include "engine/object/Component.h"

namespace game {

ENUM(ParallaxTypeID, int, Background = 0, Foreground)

// Scenery that moves with the camera by a share of its way, and so seems far or near. Its children can wrap
// around, so that a short strip goes on without end.
class ParallaxLayer : public engine::Component {
    COMPONENT(ParallaxLayer, engine::Component)

public:
    engine::Ref<engine::Object> m_cameraOriginPoint; // from there the layer shows as it was placed
    ParallaxTypeID m_parallaxType = ParallaxTypeID::Background;
    float m_movementFactor = 0; // a background with 1 stands still on the screen
    bool m_lockX = false, m_lockY = false;
    bool m_wrapX = false, m_wrapY = false;
    // Wrapping only while the edge on which a child lands lies between the limits.
    bool m_limitWrappingToRegionX = false, m_limitWrappingToRegionY = false;
    float m_wrapLimitLeft = 0, m_wrapLimitRight = 0, m_wrapLimitBottom = 0, m_wrapLimitTop = 0;
    FIELDS(ParallaxLayer, m_cameraOriginPoint, m_parallaxType, m_movementFactor, m_lockX, m_lockY, m_wrapX,
           m_wrapY, m_limitWrappingToRegionX, m_limitWrappingToRegionY, m_wrapLimitLeft, m_wrapLimitRight,
           m_wrapLimitBottom, m_wrapLimitTop)

    void BeginOnFirstFrame() override;
    void AfterTick() override;

private:
    void MeasureChildren();
    void WrapChildren(engine::Vec2 camera);

    UberBounds m_bounds; // what the children wrap around in
    engine::Vec3 m_startingLocalPosition;
};

} // namespace game
