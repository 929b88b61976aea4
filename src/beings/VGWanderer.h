#pragma once

#include "data/time/Timer.h"
#include "engine/base/Math.h"
#include "engine/object/Component.h"

#include <functional>
#include <optional>

namespace game {

// Something that isn't on a board but walks about: it rests, goes to a point that the scene chooses, and
// rests again.
class VGWanderer : public engine::Component {
    COMPONENT(VGWanderer, engine::Component)

public:
    using Destination = std::function<engine::Vec2(int zone)>;

    void Init(float speed, float speedFactor, RangeF idleTimeRange, Destination getDestination, int zoneId);
    void StartWandering(); // with a rest
    void StopWandering();  // where it is

    void SetUpOnCreate() override { StopWandering(); }
    void Tick() override;

private:
    float m_speed = 0;
    Timer m_idleTimer;
    Destination m_getDestination;
    int m_zoneId = 0;
    std::optional<engine::Vec2> m_destination; // none while it rests
};

} // namespace game
