#pragma once

#include "data/time/Timer.h"
#include "engine/base/Math.h"
#include "engine/object/Component.h"

#include <deque>

namespace game {

class DrawnObject;

// Lets a dragged object that isn't bound to cells slide on when the finger lets go.
class Component_DragMomentum : public engine::Component {
    COMPONENT(Component_DragMomentum, engine::Component)

public:
    void OnDrag(float deltaX, float deltaY);
    void DragReleased();
    bool MomentumActive() const { return m_momentumActive; }
    void SetMomentumActive(bool active); // it ticks only while it slides
    void ToggleDragEnabled(bool enabled) { m_dragEnabled = enabled; }

    void SetUpOnCreate() override;
    void Tick() override;

private:
    Timer m_residualDragTime{2};
    std::deque<engine::Vec2> m_dragDisplacementHistory;
    engine::Vec2 m_residualVelocity; // a frame
    bool m_momentumActive = false;
    bool m_dragEnabled = true;
};

} // namespace game
