#pragma once

#include "engine/anim/Ease.h"
#include "engine/base/Math.h"
#include "engine/object/Component.h"

namespace game {

// Sways, bobs or rocks something while nothing happens to it. Templates set the amounts; those of 0 do
// nothing.
class IdleAnim : public engine::Component {
    COMPONENT(IdleAnim, engine::Component)

public:
    float m_randomAnimDelayMax = 0; // seconds before it begins
    float m_TweenPosX = 0, m_TweenPosY = 0, m_animTimePos = 1;
    engine::Ease m_PosEase = engine::Ease::InOutQuad;
    float m_TweenRot = 0, m_animTimeRot = 1; // degrees
    engine::Ease m_RotEase = engine::Ease::InOutQuad;
    engine::TweenLoop m_RotLoop = engine::TweenLoop::PingPong;
    bool m_pullOverallMovementScaleFactorFromRoot = false; // it moves farther when it is larger
    FIELDS(IdleAnim, m_randomAnimDelayMax, m_TweenPosX, m_TweenPosY, m_animTimePos, m_PosEase, m_TweenRot,
           m_animTimeRot, m_RotEase, m_RotLoop, m_pullOverallMovementScaleFactorFromRoot)

    virtual void StartAnim() = 0;
    virtual void StopAnim() = 0;                          // where it is
    virtual engine::Bounds GetMovementBounds() const = 0; // of its position, without the factor
    void EnableAnim() { SetEnabled(true); }
    void DisableAnim();
    void MoveLike(const IdleAnim& other) {
        IdleAnim::DescribeFields([&](const char*, auto field) { this->*field = other.*field; });
    }

protected:
    static constexpr const char* k_tweenName = "BaseAnimTween";

    void StartSweeps(engine::Object* moved, engine::Object* turned, float factor) const;
    engine::Bounds SweepAround(engine::Vec3 place) const;
};

} // namespace game
