#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

namespace game {

// Sits on the object that is shaken in the camera's place. The camera adds what it moved to its own way, so
// that it can go on while it shakes.
class Component_ShakeWatcher : public engine::Component {
    COMPONENT(Component_ShakeWatcher, engine::Component)

public:
    engine::Vec2 ShakeAmountThisFrame;

    void BeginOnFirstFrame() override { RecordPosition(); }
    void Tick() override;
    void RecordPosition();

private:
    engine::Vec2 m_lastFramePosition;
};

} // namespace game
