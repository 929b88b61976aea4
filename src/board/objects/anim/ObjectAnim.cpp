/*
 * Plays the short movements of board objects as named tweens, and keeps no state but those names.
 * They work on separate nodes: the root carries the object over the board, the owner mostly takes
 * the scale, and the animation target shifts the picture without changing the object's place. So a
 * lean, a growth and a flight can run side by side. Movements that would clash with the idle sway
 * stop it first; it starts again by itself after the object has come to rest.
 */
#include "board/objects/anim/ObjectAnim.h"

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/anim/Component_BaseAnimTween.h"
#include "board/view/CameraManager.h"
#include "data/Globals.h"
#include "engine/anim/Tween.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "framework/services/SceneAttachment.h"
#include "levels/fog/Component_DeadFogDecoration.h"
#include "presentation/ParticleManager.h"

namespace game {

using engine::Object;
using engine::Tween;
using engine::TweenLoop;
using engine::Vec2;

static constexpr const char* k_potentialMatch = "PotentialMatch_ObjectAnim";
static constexpr const char* k_newObjectAppear = "NewObjectAppear_Scale_ObjectAnim";
static constexpr const char* k_dropFromCarry = "DropFromCarry";
static constexpr const char* k_jolt = "ObjectTargettedByEnemy";

// Callers ask this before a new punch, so that repeated calls don't stack growth upon growth.
static bool HasScaleAnimPlaying(const Object* object) {
    return Tween::CountKind(object, "Scale") > 0;
}

// Springs by shares of its resting size, and back.
static void PunchScale(DrawnObject& object, const char* name, Vec2 growth = {0.5f, 0.5f},
                       bool resetFirst = true) {
    // A punch in the middle of another scaling would otherwise spring around a wrong size. The
    // growth is a share: with a resting size of 2, 0.5 adds up to 1.
    if (resetFirst) object.Owner()->SetLocalScale(object.RestingScale());
    Tween::PunchScale(object.Owner(), object.RestingScale().XY() * growth, 1.5f).Named(name);
}
static void Jolt(DrawnObject& object, const char* name, Vec2 most) {
    const float x = Globals::Random(most.x), y = Globals::Random(most.y);
    Tween::PunchPosition(object.LocalPositionAnimTarget(), {x, y}, 0.3f).Named(name);
}

// The idle movement would fight with others. It begins again once the object has come to rest.
static void StopIdling(DrawnObject& object) {
    // StopAnim leaves the object tilted as it was, hence the rotation is restored after it. The
    // position is left to the caller, which moves it from there.
    if (auto* idle = object.Get<Component_BaseAnimTween>()) idle->StopAnim();
    object.RestoreLocalRotation();
}

// Starts from wherever the picture is now, so it can follow any interrupted movement.
void ObjectAnim::EaseBackToOriginalPosition(DrawnObject& object) {
    Tween::MoveTo(object.LocalPositionAnimTarget(), object.OriginalPosition().XY(), 0.2f)
        .Named("EasePositionHome");
}
void ObjectAnim::EaseBackToOriginalScale(DrawnObject& object) {
    Tween::ScaleTo(object.Owner(), object.RestingScale().XY(), 0.2f).Named("EaseScaleHome");
}

// --- Coming and going ---

void ObjectAnim::PlayNewObjectAppear(DrawnObject& object, bool resetToRestingScaleFirst) {
    if (!HasScaleAnimPlaying(object.Owner()))
        PunchScale(object, k_newObjectAppear, {0.5f, 0.5f}, resetToRestingScaleFirst);
}
void ObjectAnim::PlayNewEnemyAppear(DrawnObject& object) {
    if (HasScaleAnimPlaying(object.Owner())) return;
    // The enemy rises from the ground: flat and a little narrow at first, then full size. This is
    // done on the root, so the owner keeps its resting scale.
    object.Root()->SetLocalScale({0.7f, 0, 1});
    Tween::ScaleTo(object.Root(), Vec2{1, 1}, 0.6f).Named("NewEnemyAppear_Scale_ObjectAnim");
}
void ObjectAnim::PlayNewUIIconObjectAppear(Object& icon) {
    if (!HasScaleAnimPlaying(&icon))
        Tween::PunchScale(&icon, {0.05f, 0.05f}, 1.5f).Named("NewUIIconObjectAppear_Scale_ObjectAnim");
}
void ObjectAnim::PlayGreenArrowAppear(DrawnObject& arrow) {
    // The arrow shrinks to nothing.
    Tween::ScaleTo(arrow.Owner(), Vec2{}, 0.25f).Named("GreenArrowAppear");
}
void ObjectAnim::PlayDiscovered(DrawnObject& icon) {
    PunchScale(icon, "ObjectDiscover");
}
void ObjectAnim::PlaySpawnedSomething(DrawnObject& spawner) {
    // Stretches in width only.
    PunchScale(spawner, "SpawnedSomething", {0.5f, 0});
}
void ObjectAnim::PlayDieFromTimeout(DrawnObject& object) {
    // Each sprite shrinks around its own centre instead of all of them towards the root. Nothing
    // here removes the object afterwards.
    for (engine::SpriteRenderer* renderer : object.Root()->GetAllInChildren<engine::SpriteRenderer>())
        Tween::ScaleTo(renderer->Owner(), Vec2{0.001f, 0.001f}, 0.6f).Named("DieFromTimeout");
}

// Where a tile bobs, the sky would shine through between it and the next ones.
static void LayShadowBelow(const Cell& cell, float seconds) {
    constexpr int k_belowAllLand = -103;
    const auto* tile = cell.Owner()->Get<engine::SpriteRenderer>();
    if (!tile) return;
    // It hangs beside the tile and not below it in the tree, or it would bob along and leave the
    // gap open.
    Object* shadow = Object::Create("TileShadow", cell.Owner()->Parent());
    shadow->SetPosition(cell.Owner()->Position());
    auto* picture = shadow->Add<engine::SpriteRenderer>();
    picture->sprite = tile->sprite;
    picture->material = tile->material;
    // The tile's own tint is kept, at 70 percent of its brightness.
    picture->color = tile->color * engine::Color{0.7f, 0.7f, 0.7f};
    picture->sortingOrder = k_belowAllLand;
    // The shadow lasts as long as the bobbing, for which the caller passes the same time.
    Tween::Delay(shadow, seconds, [shadow] { engine::Destroy(shadow); });
}

void ObjectAnim::PlayCellAppears(int cellX, int cellY) {
    const Cell* cell = Board::Instance()->GetCell(cellX, cellY);
    if (!cell) return;
    constexpr Vec2 bob{0, 0.3f};
    constexpr float k_seconds = 1.5f;
    LayShadowBelow(*cell, k_seconds);
    Tween::PunchPosition(cell->Owner(), bob, k_seconds).Named("CellAppear");
    // The occupant isn't moved by the tile, so it gets the same bob for the same time and seems to
    // stand on it.
    if (cell->Occupied())
        Tween::PunchPosition(cell->Occupant()->LocalPositionAnimTarget(), bob, k_seconds)
            .Named("CellAppear_EntityOccupant");
    for (auto* decoration : cell->Owner()->GetAllInChildren<Component_DeadFogDecoration>())
        SceneAttachment::AttachCoroutine(Component_DeadFogDecoration::PlayFxRoutine(decoration));
}

// --- Merges ---

// Goes there and comes home, again and again. It may begin anywhere on the way, since the finger hovers here
// and there.
template <class TweenTo> static void Sway(Object* node, Vec2 there, Vec2 home, TweenTo tweenTo) {
    // The first tween runs once from wherever the node is. Only at its end does the loop begin, so
    // that it swings exactly between the two places. Both carry the same name, so one stop by name
    // finds whichever is running.
    tweenTo(node, there).Named(k_potentialMatch).OnComplete([=] {
        tweenTo(node, home).Named(k_potentialMatch).Loops(TweenLoop::PingPong);
    });
}

static constexpr const char* k_partnerSparks = "ParticleRoot_Partner";
static void RemovePartnerSparks(const DrawnObject& partner) {
    // The GUID tells the sparks of one partner from those of the others.
    ParticleManager::RemoveLoopedParticlesFrom(k_partnerSparks, std::to_string(partner.GUID()), false);
}

void ObjectAnim::PlayPotentialMatch(DrawnObject& partner, Vec2 mergeSpot) {
    // The lean has the same length at any distance: with the spot 3 to the right and 4 up, it is
    // 0.24 and 0.32.
    const Vec2 lean = (mergeSpot - partner.Position2D()).Normalized() * 0.4f;
    const Vec2 home = partner.OriginalPosition().XY(), size = partner.RestingScale().XY();
    StopIdling(partner);
    // Removing before adding keeps a single set of sparks when this is called again for the same
    // partner.
    RemovePartnerSparks(partner);
    ParticleManager::AddLoopedParticlesTo(k_partnerSparks, partner.Root(), std::to_string(partner.GUID()));
    Sway(partner.LocalPositionAnimTarget(), home + lean, home,
         [](Object* node, Vec2 place) { return Tween::MoveTo(node, place, 0.5f); });
    Sway(partner.Owner(), size * 1.15f, size,
         [](Object* node, Vec2 scale) { return Tween::ScaleTo(node, scale, 0.5f); });
}
void ObjectAnim::StopPotentialMatch(DrawnObject& partner) {
    RemovePartnerSparks(partner);
    // The endless sway has to end before the way home begins, or both would pull at the same
    // nodes.
    Tween::StopNamed(partner.Owner(), k_potentialMatch);
    Tween::StopNamed(partner.LocalPositionAnimTarget(), k_potentialMatch);
    EaseBackToOriginalPosition(partner);
    EaseBackToOriginalScale(partner);
}
void ObjectAnim::PlayPotentialMatch_OnOwner(DrawnObject& owner) {
    // Disabled and not just stopped: the next line puts the object at rest, where the idle
    // movement would soon start again. StopPotentialMatch_OnOwner must follow to allow it once
    // more.
    if (auto* idle = owner.Get<Component_BaseAnimTween>()) idle->DisableAnim();
    owner.RestoreLocalPositionScaleRotation();
}
void ObjectAnim::StopPotentialMatch_OnOwner(DrawnObject& owner) {
    if (auto* idle = owner.Get<Component_BaseAnimTween>()) idle->EnableAnim();
}

// --- The finger ---

void ObjectAnim::PlayGrabbed(DrawnObject& object) {
    if (!HasScaleAnimPlaying(object.Owner())) PunchScale(object, "Grabbed_ObjectAnim", {0.2f, 0.2f});
    engine::Template::CreateAt("ParticleRoot_PickUp", object.Root()->Position());
}
void ObjectAnim::PlayPushed(DrawnObject& pushed, const MetaCell& pushZone) {
    // The picture moves by three tenths of a cell along the grid's x axis, to the minus side also
    // when the object has no cells.
    const float cells = !pushed.m_metaCell || pushed.m_metaCell.OverlapsLeftwardOn(pushZone) ? -0.3f : 0.3f;
    StopIdling(pushed);
    // Counted from the original position, so a second push doesn't carry it farther.
    const Vec2 aside = pushed.OriginalPosition().XY() + Board::MapGridToWorld(cells, 0);
    Tween::MoveTo(pushed.LocalPositionAnimTarget(), aside, 0.3f).Named("Push");
}
void ObjectAnim::StopPushed(DrawnObject& pushed) {
    EaseBackToOriginalPosition(pushed);
}
void ObjectAnim::PlayHitBoundary(DrawnObject& object) {
    // Further hits during the spring are ignored.
    if (!HasScaleAnimPlaying(object.Owner())) PunchScale(object, "HitABoundary_ObjectAnim");
}
void ObjectAnim::PlayTapBehaviorJitter(DrawnObject& target) {
    Jolt(target, "ObjectOnTapBehaviorSuccess", {0.6f, 0.2f});
}

// --- Dragons and fights ---

void ObjectAnim::PlayDropFromCarry(DrawnObject& object, Vec2 destination) {
    Tween::MoveTo(object.Root(), destination, 0.5f)
        .Named(k_dropFromCarry)
        .OnComplete([object = engine::Ref<DrawnObject>(&object)] {
            if (object) object->UpdateZ(true);
        });
    PlayDropFromCarry_ScaleUpOnly(object);
}
void ObjectAnim::PlayDropFromCarry_ScaleUpOnly(DrawnObject& object) {
    if (HasScaleAnimPlaying(object.Owner())) {
        // Only the springing of a new object is stopped by name; then the object eases to its
        // resting size.
        Tween::StopNamed(object.Owner(), k_newObjectAppear);
        EaseBackToOriginalScale(object);
    } else {
        // It grows from 0.75 to 1 second after the drop, while the fall of PlayDropFromCarry takes
        // half a second.
        Tween::ScaleTo(object.Owner(), object.RestingScale().XY(), 0.25f).Named("EaseScaleHome").After(0.75f);
    }
}
void ObjectAnim::StopDropFromCarry(DrawnObject& object) {
    // Ends the fall only; the scaling goes on to its resting size.
    Tween::StopNamed(object.Root(), k_dropFromCarry);
}
void ObjectAnim::PlayObjectHitByProjectile(DrawnObject& target) {
    // During one jolt further hits add nothing, so rapid fire can't shake the picture far off.
    if (Tween::CountNamed(target.LocalPositionAnimTarget(), k_jolt) == 0) Jolt(target, k_jolt, {0.3f, 0.2f});
}
void ObjectAnim::PlayBeingFiredProjectile(DrawnObject& shooter, const DrawnObject& target) {
    constexpr const char* name = "BeingFiredProjectile";
    if (Tween::CountNamed(shooter.LocalPositionAnimTarget(), name) > 0) return;
    // The recoil points from the target to the shooter: with the target on the right, the shooter
    // jerks to the left. It is tested under its own name, so a jolt from a hit doesn't hold it
    // back.
    const Vec2 away = (shooter.DrawnObjectPosition2D() - target.DrawnObjectPosition2D()).Normalized();
    Tween::PunchPosition(shooter.LocalPositionAnimTarget(), away * Globals::Random(0.2f, 0.4f), 1.5f)
        .Named(name);
}

void ObjectAnim::ShakeCamera_VerticalImpact() {
    if (CameraManager* camera = CameraManager::Instance()) camera->Shake({0, 0.075f}, 0.5f);
}

} // namespace game
