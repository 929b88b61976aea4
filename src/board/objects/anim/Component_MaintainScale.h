#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

namespace game {

// Something on the board that is as large on the screen at every zoom.
class Component_MaintainScale : public engine::Component {
    COMPONENT(Component_MaintainScale, engine::Component)

public:
    void SetNewScale(engine::Vec3 scale) { m_originalScale = scale; }

    void BeginOnFirstFrame() override;
    void AfterTick() override;

private:
    engine::Vec3 m_originalScale;
};

} // namespace game
