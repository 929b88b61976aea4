#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

namespace game {

// Makes a flat creature look to where it moves: it spins about its vertical axis. Drawings look to the left.
class VGRotator : public engine::Component {
    COMPONENT(VGRotator, engine::Component)

public:
    bool Enabled = true; // else no new turn begins; one that has begun goes on
    FIELDS(VGRotator, Enabled)

    bool InTheMiddleOfAFlip() const;
    void LookTowards(float x); // until it moves or finds something else to look at

    void BeginOnFirstFrame() override;
    void AfterTick() override;

protected:
    virtual float PlaceX() const; // of what moves
    // Negative: it wants to look to the left.
    virtual float DirectionToFace() const { return PlaceX() - m_previousX; }

private:
    float GoalAngle() const { return m_looksRight ? 180.f : 0.f; }

    bool m_looksRight = false;
    float m_previousX = 0;
};

} // namespace game
