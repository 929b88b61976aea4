#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/object/Component.h"

namespace game {

ENUM(TransitionKind, int, Fade = 0, Slide, Scale)

// Shows and hides a panel over a short time.
class Component_NGUI_UITransition : public engine::Component {
    COMPONENT(Component_NGUI_UITransition, engine::Component)
public:
    TransitionKind kind = TransitionKind::Scale;
    float seconds = 0.25f;
    float hidesAfter = 0; // by itself; 0: never
    FIELDS(Component_NGUI_UITransition, kind, seconds, hidesAfter)

    void Show(bool playOpenPageSound = false);
    void Hide() { HideWithParamsEx(true); }
    void HideWithParams(bool playCloseSound) { HideWithParamsEx(playCloseSound); }
    void HideWithParamsEx(bool playCloseSound, bool skipAutoTransDelay = false); // never waits for it
    void HideImmediate();
    METHODS(Component_NGUI_UITransition, Hide, HideImmediate)

    bool IsShowing() const { return m_isShowing; } // until a hide begins

    void OnDisabled() override;

private:
    void Play(float from, float to);
    void SetShare(float share); // 1: in its place

    bool m_isShowing = false;
    float m_share = 1;
    engine::Vec3 m_restingPlace, m_restingScale;
};

} // namespace game
