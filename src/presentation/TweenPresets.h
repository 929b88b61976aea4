#pragma once

#include "engine/anim/Tween.h"
#include "engine/base/Enum.h"

#include <functional>

namespace game {

ENUM(TweenPresetEnum, int, QuickScaleBounce = 0, Show, FillBarAnimation, ShowMedium, IdleSlowBounce)

// Ready-made movements for pieces of the UI.
class TweenPresets {
public:
    static constexpr float MEDIUM_TIME = 0.5f;
    static constexpr float SHORT_TIME = 0.2f;
    static constexpr float TINY_TIME = 0.1f;
    static constexpr float FILL_BAR_DURATION = 2;
    static constexpr engine::Ease SCALE_EASE = engine::Ease::InBounce;

    // No tween for a preset that doesn't exist.
    static engine::Tween GetPreset(TweenPresetEnum preset, engine::Object* source);

    static engine::Tween SequenceQuickBounceScale(engine::Object* target);
    static engine::Tween Show(engine::Object* target, float time); // grows from almost nothing
    static engine::Tween FillBarAnimation(engine::Object* target);
    static engine::Tween IdleSlowBounce(engine::Object* source); // without end
    // Shrinks while it moves to a point of the world.
    static engine::Tween DisappearSequence(engine::Object* source, float time, engine::Vec3 destination,
                                           std::function<void()> endAction);
};

} // namespace game
