/*
 * Builds ready-made tweens that scale an object, in one case moving it as well. GetPreset picks a
 * builder by enum value and gives an empty tween for a value it doesn't know; DisappearSequence
 * needs a destination and an end action, so it is called directly. The builders share one helper
 * that scales all three axes alike with the same ease.
 */
#include "presentation/TweenPresets.h"

#include "engine/object/Object.h"

namespace game {

using engine::Object;
using engine::Sequence;
using engine::Tween;
using engine::Vec3;

static Tween ScaleTo(Object* target, float scale, float time) {
    return Tween::ScaleTo(target, Vec3{scale, scale, scale}, time).With(TweenPresets::SCALE_EASE);
}

Tween TweenPresets::GetPreset(TweenPresetEnum preset, Object* source) {
    switch (preset) {
    case TweenPresetEnum::QuickScaleBounce:
        return SequenceQuickBounceScale(source);
    case TweenPresetEnum::Show:
        return Show(source, SHORT_TIME);
    case TweenPresetEnum::FillBarAnimation:
        return FillBarAnimation(source);
    case TweenPresetEnum::ShowMedium:
        return Show(source, MEDIUM_TIME);
    case TweenPresetEnum::IdleSlowBounce:
        return IdleSlowBounce(source);
    }
    return {};
}

Tween TweenPresets::SequenceQuickBounceScale(Object* target) {
    return Sequence().Append(ScaleTo(target, 1.15f, SHORT_TIME)).Append(ScaleTo(target, 1, SHORT_TIME));
}

Tween TweenPresets::Show(Object* target, float time) {
    // Shrunk at once, before the tween is made, so the object grows from nearly nothing to 1
    // whatever its size was.
    target->SetLocalScale(0.01f);
    return ScaleTo(target, 1, time);
}

Tween TweenPresets::FillBarAnimation(Object* target) {
    // Joined, not appended: the delay before the way back to 1 starts along with the growth, not
    // after it.
    return Sequence()
        .Append(ScaleTo(target, 1.2f, TINY_TIME))
        .Join(ScaleTo(target, 1, TINY_TIME).After(FILL_BAR_DURATION));
}

Tween TweenPresets::IdleSlowBounce(Object* source) {
    return ScaleTo(source, 1.1f, 2).Loops(engine::TweenLoop::PingPong);
}

Tween TweenPresets::DisappearSequence(Object* source, float time, Vec3 destination,
                                      std::function<void()> endAction) {
    return Sequence()
        .Append(ScaleTo(source, 0, time))
        .Join(Tween::MoveTo(source, destination, time, engine::Space::World).With(SCALE_EASE))
        .OnComplete(std::move(endAction));
}

} // namespace game
