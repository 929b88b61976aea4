#pragma once

#include "board/objects/anim/IdleAnim.h"
#include "data/time/Timer.h"

namespace game {

// The idle movement of anything that isn't a board object: it begins after a pause and goes on.
class Component_SceneObjBaseAnimTween : public IdleAnim {
    COMPONENT(Component_SceneObjBaseAnimTween, IdleAnim)

public:
    float m_TweenScale = 0, m_animTimeScale = 1; // a factor; 0 is none
    FIELDS_WITH_BASE(Component_SceneObjBaseAnimTween, IdleAnim, m_TweenScale, m_animTimeScale)

    void StartAnim() override;
    void StopAnim() override;
    engine::Bounds GetMovementBounds() const override;

    void BeginOnFirstFrame() override;
    void Tick() override;

private:
    Timer m_delayTimer;
    bool m_animationPlaying = false;
};

} // namespace game
