/*
 * Applies a named state by going through its actions in order and handing each part that is set to
 * the Do overload for its type. The models are first copied into a map by state name, with a
 * duration worked out from clips and tweens; both playing a state and asking for its duration see
 * to that. Plain settings take effect at once, while clips and tweens run on after PlayState has
 * returned. Colour and transform tweens have one handle each, shared by all states, and playing
 * another state doesn't by itself stop them.
 */
#include "presentation/StateAnimation.h"

#include "engine/anim/ClipPlayer.h"
#include "engine/base/Log.h"
#include "engine/object/Register.h"
#include "engine/ui/RectTransform.h"

namespace game {

using engine::Tween;
using engine::Vec3;
using engine::Log::Warning;

REGISTER_COMPONENT(StateAnimation)

void StateAnimation::SetUpOnCreate() {
    CacheData();
    if (UseDefaultState) PlayState(DefaultState);
}

void StateAnimation::OnDestroyed() {
    _colorTween.Stop();
    _transformTween.Stop();
}

void StateAnimation::CacheData() {
    // The models are read once. What is changed in SimpleStateModels after the first call doesn't
    // reach the cache.
    if (_initialized) return;
    _initialized = true;
    _animation = Get<engine::ClipPlayer>();
    if (_animation) _animation->playOnStart = false;

    bool playsClips = false;
    for (const StateModel& model : SimpleStateModels) {
        // A state without actions isn't cached, so PlayState ignores it like an unknown name and
        // GetStateDuration gives 0 for it, whatever its model says.
        if (model.StateActionModels.empty()) continue;
        StateModel& state = _cacheData[model.State];
        // Of two models with the same name the later one replaces the earlier, actions and
        // duration alike.
        state = model;
        for (const StateActionModel& action : model.StateActionModels) {
            if (action.PlayAnimation && _animation) {
                // Clips can only lengthen the duration the model came with: 0.5 in the model and
                // clips of 0.8 and 0.3 seconds give 0.8.
                state.Duration = std::max(state.Duration, _animation->Length(action.PlayAnimation->Clip));
                playsClips = true;
            }
            if (action.TweenColor) state.Duration = action.TweenColor->Duration;
            if (action.TweenSharedColor) state.Duration = action.TweenSharedColor->Duration;
            if (action.TweenTransform) state.Duration = action.TweenTransform->Duration;
        }
    }
    if (_animation && !playsClips) _animation->SetEnabled(false);
}

void StateAnimation::PlayState(const std::string& stateName, bool checkIsActiveInHierarchy, bool forcePlay,
                               const std::function<void()>& endAction) {
    // Each early return leaves the current state and the earlier end action as they were; the new
    // endAction is then neither kept nor called.
    if (!IsAlive()) return;
    CacheData();
    if (checkIsActiveInHierarchy && !Owner()->IsActiveInScene()) return;
    const StateModel* state = _cacheData.Find(stateName);
    if (!state || (stateName == _currentState && !forcePlay)) return;

    // Set before the actions run, so a state whose actions fail halfway still counts as the
    // present one and needs forcePlay to be tried again.
    _currentState = stateName;
    // Has to be in place before the loop, because the transform tween picks it up there. An empty
    // one replaces the earlier one as well.
    _endAction = endAction;
    try {
        for (const StateActionModel& action : state->StateActionModels)
            engine::VisitFields(action, [&](const char*, const auto& data) {
                // The argument's type picks the overload, so a new kind of action data needs a Do
                // of its own before this compiles.
                if (data) Do(*data);
            });
    } catch (const std::exception& error) {
        // The first action that throws ends the state: those before it stay done, those after it
        // are skipped.
        Warning("Exception Playing State : " + stateName + " Object name: " + Name());
        const auto* known = dynamic_cast<const engine::Error*>(&error);
        Warning(known ? known->StackText() : error.what());
    }
}

float StateAnimation::GetStateDuration(const std::string& stateName) {
    CacheData();
    const StateModel* state = _cacheData.Find(stateName);
    return state ? state->Duration : 0;
}

void StateAnimation::StopAllAnimations() {
    // Clips only; colour and transform tweens go on.
    if (_animation) _animation->StopAll();
}
void StateAnimation::AnimationSample() {
    if (_animation) _animation->Show();
}

void StateAnimation::Do(const AnimationActionData& data) {
    if (!_animation || data.Clip.empty()) return;
    _animation->SetLayer(data.Clip, data.Layer);
    _animation->Play(data.Clip);
    _animation->SetWeight(data.Clip, data.Weight);
}
void StateAnimation::Do(const StopAnimationActionData& data) {
    if (_animation) _animation->Stop(data.Clip);
}

void StateAnimation::Do(const UpdateSpriteActionData& data) {
    // Without a sprite the targets keep theirs, so this action can't be used to empty an image.
    if (!data.Sprite) return;
    if (data.Image) data.Image->SetSprite(data.Sprite);
    if (data.SpriteRenderer) data.SpriteRenderer->sprite = data.Sprite;
}
void StateAnimation::Do(const SetImageColorActionModel& data) {
    if (data.Image) data.Image->SetColor(data.Color);
    if (data.Graphic) data.Graphic->SetColor(data.Color);
    if (data.SpriteRenderer) data.SpriteRenderer->color = data.Color;
}

static void SetGroup(engine::CanvasGroup& group, float alpha, bool interact, bool blockRayCasts) {
    group.alpha = alpha;
    group.interactable = interact;
    group.blocksTouches = blockRayCasts;
}
void StateAnimation::Do(const UpdateCanvasGroupActionData& data) {
    if (data.CanvasGroup) SetGroup(*data.CanvasGroup, data.Alpha, data.Interact, data.BlockRayCasts);
}
void StateAnimation::Do(const SetCanvasGroupStateActionData& data) {
    for (const auto& group : data.CanvasGroups)
        if (group) SetGroup(*group, data.Alpha, data.Interact, data.BlockRayCasts);
}
void StateAnimation::Do(const SetCanvasInteractionActionData& data) {
    if (data.CanvasGroup) data.CanvasGroup->interactable = data.Interact;
}
void StateAnimation::Do(const SetGraphicsRayCasterActionData& data) {
    for (const auto& caster : data.RayCasters)
        if (caster) caster->blocksTouches = data.IsEnabled;
}

void StateAnimation::Do(const EnableMeshActionData& data) {
    if (data.MeshRenderer) data.MeshRenderer->SetEnabled(data.Enabled);
}
void StateAnimation::Do(const ColliderActionData& data) {
    if (data.Collider) data.Collider->SetEnabled(data.Enabled);
}
void StateAnimation::Do(const ChangeMaterialActionData& data) {
    if (data.Renderer && data.Material) data.Renderer->material = data.Material;
}
void StateAnimation::Do(const ChangeMaterialsActionData& data) {
    for (const auto& renderer : data.Renderers) Do(ChangeMaterialActionData{renderer, data.Material});
}

void StateAnimation::Do(const SetActiveActionData& data) {
    if (data.Target)
        data.Target->SetActive(data.Active);
    else
        Warning("Your Target game object is missing in StateAnimation in " + Name());
}
void StateAnimation::Do(const SetTransformActionData& data) {
    if (!data.Target) return Warning("Target gameObject not assigned in StateAnimation in " + Name());
    data.Target->SetPosition(data.Position);
    data.Target->SetRotation(data.Rotation);
    data.Target->SetLocalScale(data.Scale);
}

// Works on a copy and gives it back: (1, 2, 3) with axis 1 and value 9 becomes (1, 9, 3). An axis
// other than 0 or 1 means z.
static Vec3 WithAxis(Vec3 v, int axis, float value) {
    (axis == 0 ? v.x : axis == 1 ? v.y : v.z) = value;
    return v;
}
static void SetRotationOrScale(engine::Object& target, PropertyType type, float value) {
    // Counts on PropertyType running in threes from 0: positions, rotations, scales, each as x, y,
    // z. So 7 gives axis 1 among the scales. A position type matches neither branch and changes
    // nothing.
    const int axis = int(type) % 3;
    if (type >= PropertyType::ScaleX)
        target.SetLocalScale(WithAxis(target.LocalScale(), axis, value));
    else if (type >= PropertyType::RotationX)
        target.SetRotation(WithAxis(target.Rotation(), axis, value));
}
void StateAnimation::Do(const SetPropertyActionData& data) {
    if (data.Targets.empty()) Warning("Target transforms are null in StateAnimation in " + Name());
    for (const auto& target : data.Targets) {
        if (!target) continue;
        if (data.TransformType <= PropertyType::PositionZ)
            target->SetPosition(WithAxis(target->Position(), int(data.TransformType), data.Value));
        else
            SetRotationOrScale(*target, data.TransformType, data.Value);
    }
}
void StateAnimation::Do(const SetRectPropertyActionData& data) {
    if (data.Targets.empty()) Warning("Target transforms are null in StateAnimation in " + Name());
    for (const auto& target : data.Targets) {
        auto* rect = target ? engine::RectTransform::Of(target) : nullptr;
        if (!rect) continue;
        const engine::Vec2 place = rect->AnchoredPosition();
        // An anchored position has only x and y, so PositionZ ends up in SetRotationOrScale, which
        // leaves it alone.
        if (data.TransformType == PropertyType::PositionX)
            rect->SetAnchoredPosition({data.Value, place.y});
        else if (data.TransformType == PropertyType::PositionY)
            rect->SetAnchoredPosition({place.x, data.Value});
        else
            SetRotationOrScale(*target, data.TransformType, data.Value);
    }
}

static Tween TintMaterial(engine::Object* owner, engine::MaterialPtr material, engine::Color target,
                          float seconds) {
    // The start colour is taken when the tween is made, not at its first step.
    return Tween::Value(owner, 0, 1, seconds, [material, from = material->baseColor, target](float share) {
        material->baseColor = Lerp(from, target, share);
    });
}
void StateAnimation::Do(const TweenColorActionData& data) {
    for (const auto& renderer : data.Target) {
        if (!renderer) continue;
        renderer->OwnMaterial();
        _colorTween = TintMaterial(Owner(), renderer->material, data.TargetColor, data.Duration);
    }
}
void StateAnimation::Do(const TweenSharedColorActionData& data) {
    for (const auto& renderer : data.Target) {
        if (!renderer) continue;
        if (data.Duration == 0) {
            renderer->material->baseColor = data.TargetColor;
            continue;
        }
        _colorTween.Stop();
        _colorTween = TintMaterial(Owner(), renderer->material, data.TargetColor, data.Duration);
    }
}

void StateAnimation::Do(const TweenTransformActionData& data) {
    if (!data.Target) return engine::Log::Error("target is missing for transform tween on " + Name());
    // The handle holds one transform tween, so the one before it, from this state or an earlier
    // one, ends here.
    _transformTween.Stop();
    switch (data.TweenType) {
    case TweenTransformType::Scale:
        _transformTween = Tween::ScaleTo(data.Target, data.TargetVector, data.Duration);
        break;
    case TweenTransformType::LocalPosition: // named so, but it always was a point of the world
        _transformTween = Tween::MoveTo(data.Target, data.TargetVector, data.Duration, engine::Space::World);
        break;
    case TweenTransformType::Preset:
        _transformTween = TweenPresets::GetPreset(data.PresetType, data.Target);
        break;
    }
    // Only here is the end action attached, so a state without a transform tween never calls it.
    if (_endAction) _transformTween.OnComplete(_endAction);
}

} // namespace game
