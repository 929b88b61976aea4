/*
 * Plain records, one for each kind of action, that hold what a template says and do nothing
 * themselves. StateActionModel gathers them as optionals, and the one that has a value tells which
 * action is meant. The FIELDS line of a record repeats its members, so a new member has to be
 * entered in both places. The names are also the words that templates use, and renaming one means
 * changing the templates too.
 */
#pragma once

#include "engine/draw/MeshRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/pick/Collider.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/widgets/Picture.h"
#include "presentation/TweenPresets.h"

#include <optional>
#include <string>
#include <vector>

// What a state of a StateAnimation can do. References that a template leaves out are skipped.
namespace game {

// Counted kind by kind, with X, Y and Z in turn: PositionX is 0, RotationY 4 and ScaleZ 8.
ENUM(PropertyType, int, PositionX = 0, PositionY, PositionZ, RotationX, RotationY, RotationZ, ScaleX, ScaleY,
     ScaleZ)
ENUM(TweenTransformType, int, Scale = 0, LocalPosition, Preset)

struct AnimationActionData {
    std::string Clip;
    float Weight = 0.5f;
    int Layer = 0;
    FIELDS(AnimationActionData, Clip, Weight, Layer)
};

// Needs no more than the name: weight and layer matter only for the start.
struct StopAnimationActionData {
    std::string Clip;
    FIELDS(StopAnimationActionData, Clip)
};

// The same sprite for either sort of picture, one on a renderer or one in the interface; a
// template names the one it has.
struct UpdateSpriteActionData {
    engine::Ref<engine::SpriteRenderer> SpriteRenderer;
    engine::Ref<engine::Picture> Image;
    engine::SpritePtr Sprite;
    FIELDS(UpdateSpriteActionData, SpriteRenderer, Image, Sprite)
};

// Here there are three places for the one colour, and again those left out are skipped.
struct SetImageColorActionModel {
    engine::Ref<engine::SpriteRenderer> SpriteRenderer;
    engine::Ref<engine::Graphic> Graphic;
    engine::Ref<engine::Picture> Image;
    engine::Color Color;
    FIELDS(SetImageColorActionModel, SpriteRenderer, Graphic, Image, Color)
};

// Starts with alpha 0 and both switches off, so a template that wants the group seen or touched
// has to say so.
struct UpdateCanvasGroupActionData {
    engine::Ref<engine::CanvasGroup> CanvasGroup;
    float Alpha = 0;
    bool Interact = false, BlockRayCasts = false;
    FIELDS(UpdateCanvasGroupActionData, CanvasGroup, Alpha, Interact, BlockRayCasts)
};

// The same values for several groups at once, with the same defaults.
struct SetCanvasGroupStateActionData {
    std::vector<engine::Ref<engine::CanvasGroup>> CanvasGroups;
    float Alpha = 0;
    bool Interact = false, BlockRayCasts = false;
    FIELDS(SetCanvasGroupStateActionData, CanvasGroups, Alpha, Interact, BlockRayCasts)
};

// Carries no alpha and no blocking of rays, so a template can switch the interaction alone without
// having to repeat the other two.
struct SetCanvasInteractionActionData {
    engine::Ref<engine::CanvasGroup> CanvasGroup;
    bool Interact = false;
    FIELDS(SetCanvasInteractionActionData, CanvasGroup, Interact)
};

struct SetGraphicsRayCasterActionData {
    std::vector<engine::Ref<engine::CanvasGroup>> RayCasters; // touches pass through the disabled ones
    // Off unless the template says otherwise, as with the other switches in these records.
    bool IsEnabled = false;
    FIELDS(SetGraphicsRayCasterActionData, RayCasters, IsEnabled)
};

struct EnableMeshActionData {
    engine::Ref<engine::MeshRenderer> MeshRenderer;
    bool Enabled = false;
    FIELDS(EnableMeshActionData, MeshRenderer, Enabled)
};

struct ColliderActionData {
    engine::Ref<engine::Collider> Collider;
    bool Enabled = false;
    FIELDS(ColliderActionData, Collider, Enabled)
};

struct ChangeMaterialActionData {
    engine::Ref<engine::Renderer> Renderer;
    engine::MaterialPtr Material;
    FIELDS(ChangeMaterialActionData, Renderer, Material)
};

// One material for the whole list; renderers that need different ones take an action each.
struct ChangeMaterialsActionData {
    std::vector<engine::Ref<engine::Renderer>> Renderers;
    engine::MaterialPtr Material;
    FIELDS(ChangeMaterialsActionData, Renderers, Material)
};

struct SetActiveActionData {
    engine::Ref<engine::Object> Target;
    bool Active = false;
    FIELDS(SetActiveActionData, Target, Active)
};

struct SetTransformActionData {
    engine::Ref<engine::Object> Target;
    // Scale starts at 1, or a template that gives only a position would shrink its target to
    // nothing. None of the three is optional, so a value left out can't be told from its default;
    // to change a single one, SetPropertyActionData is the better choice.
    engine::Vec3 Position, Rotation, Scale{1, 1, 1};
    FIELDS(SetTransformActionData, Target, Position, Rotation, Scale)
};

struct SetPropertyActionData {
    std::vector<engine::Ref<engine::Object>> Targets;
    PropertyType TransformType = PropertyType::PositionX;
    // A single number for one axis, the same for each target: RotationZ with 90 and two targets
    // gives both 90.
    float Value = 0;
    FIELDS(SetPropertyActionData, Targets, TransformType, Value)
};
// A type of its own with nothing added, so that code can tell the two apart while templates write
// the same fields.
struct SetRectPropertyActionData : SetPropertyActionData {}; // positions are anchored ones

struct TweenColorActionData {
    // A list, though its name is in the singular.
    std::vector<engine::Ref<engine::Renderer>> Target;
    engine::Color TargetColor;
    float Duration = 0;
    FIELDS(TweenColorActionData, Target, TargetColor, Duration)
};
struct TweenSharedColorActionData : TweenColorActionData {}; // changes all that share the material

// Holds the input for each of the tween types side by side, and TweenType tells which is meant:
// Scale, if the template names none.
struct TweenTransformActionData {
    TweenTransformType TweenType = TweenTransformType::Scale;
    engine::Ref<engine::Object> Target;
    engine::Vec3 TargetVector;
    float Duration = 0;
    TweenPresetEnum PresetType = TweenPresetEnum::QuickScaleBounce;
    FIELDS(TweenTransformActionData, TweenType, Target, TargetVector, Duration, PresetType)
};

// One of them, under its name: { "SetActive": { "Target": "Glow", "Active": true } }.
struct StateActionModel {
    // An empty optional means that the template doesn't name this action. That differs from an
    // action whose fields all have their defaults: SetActive with only a target has a value, and
    // its Active is false.
    std::optional<AnimationActionData> PlayAnimation;
    std::optional<UpdateSpriteActionData> SetSprite;
    std::optional<UpdateCanvasGroupActionData> UpdateCanvasGroup;
    std::optional<EnableMeshActionData> UpdateMeshRenderer;
    std::optional<ColliderActionData> UpdateCollider;
    std::optional<ChangeMaterialActionData> SwapMaterial;
    std::optional<SetActiveActionData> SetActive;
    std::optional<SetTransformActionData> SetTransform;
    std::optional<SetPropertyActionData> SetTransformProperty;
    std::optional<SetCanvasGroupStateActionData> UpdateMultiCanvasGroup;
    std::optional<StopAnimationActionData> StopAnimation;
    std::optional<SetImageColorActionModel> SetGraphicColor;
    std::optional<SetGraphicsRayCasterActionData> SetGraphicsRayCasters;
    // Takes the same fields as SetTransformProperty; the name alone decides how positions are
    // understood.
    std::optional<SetRectPropertyActionData> SetRectProperty;
    std::optional<ChangeMaterialsActionData> SwapMaterialList;
    std::optional<SetCanvasInteractionActionData> UpdateCanvasGroupInteraction;
    std::optional<TweenColorActionData> TweenColor;
    std::optional<TweenSharedColorActionData> TweenSharedColor;
    std::optional<TweenTransformActionData> TweenTransform;
    FIELDS(StateActionModel, PlayAnimation, SetSprite, UpdateCanvasGroup, UpdateMeshRenderer, UpdateCollider,
           SwapMaterial, SetActive, SetTransform, SetTransformProperty, UpdateMultiCanvasGroup, StopAnimation,
           SetGraphicColor, SetGraphicsRayCasters, SetRectProperty, SwapMaterialList,
           UpdateCanvasGroupInteraction, TweenColor, TweenSharedColor, TweenTransform)
};

} // namespace game
