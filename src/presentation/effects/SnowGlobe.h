#pragma once

#include "engine/object/Component.h"
#include "engine/object/Object.h"
#include "engine/object/Ref.h"

#include <vector>

namespace game {

class SnowGlobeSnowSystem;

// A flake drifts and sinks inside its globe, and bounces off the glass.
class SnowGlobeSnowParticle : public engine::Component {
    COMPONENT(SnowGlobeSnowParticle, engine::Component)
public:
    void Step(float radius, bool wasShaken, float seconds);
    void SetUpOnCreate() override;

private:
    engine::Vec2 m_velocity, m_turn; // the first is the way of one step
    engine::Vec2 m_previous;
};

// The snow in a globe. To move it two frames in a row stirs it up.
class SnowGlobeSnowSystem : public engine::Component {
    COMPONENT(SnowGlobeSnowSystem, engine::Component)
public:
    engine::Ref<engine::Object> m_sideMarker_left, m_sideMarker_right; // where the glass is
    FIELDS(SnowGlobeSnowSystem, m_sideMarker_left, m_sideMarker_right)

    bool WasShaken() const { return m_wasShaken; }

    void BeginOnFirstFrame() override;
    void Tick() override;

private:
    std::vector<engine::Ref<SnowGlobeSnowParticle>> m_snow;
    engine::Vec2 m_previousPosition;
    float m_globeRadius = 0;
    bool m_hasMoved = false, m_wasShaken = false;
};

} // namespace game
