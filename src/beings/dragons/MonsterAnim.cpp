/*
 * Moves a dragon's whole body with tweens while clips move its limbs. Harvest and build tweens
 * swing back and forth until their Stop method ends them, and after each pass they call the
 * dragon, which shows effects on its target. A Stop finds its tweens by object and name, so both
 * must match those of its Play: turning and scaling run on Owner, hops on the local position
 * target, the walk to the door on Root. Building also switches off the facing control, which
 * StopBuild switches on again, so the two belong in pairs.
 */
#include "beings/dragons/MonsterAnim.h"

#include "assets/PrefabDB.h"
#include "beings/BeingClips.h"
#include "beings/dragons/Monster.h"
#include "beings/homes/Component_MonsterHome.h"
#include "board/objects/anim/Component_RotatesWithMovement.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/discovery/DiscoveryChain.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "engine/anim/Tween.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "presentation/HoldStill.h"

namespace game {

using engine::Ease;
using engine::Tween;
using engine::TweenLoop;
using engine::Vec2;

static constexpr const char* k_harvest = "Harvest_MonsterAnim";
static constexpr const char* k_build = "Build_MonsterAnim";
static constexpr const char* k_goInside = "Go Inside Home - Scale";
static constexpr float k_strokeSeconds = 0.35f;

static void Hatch(Monster& dragon) {
    constexpr float k_breath = 0.02f;
    const MatchObjectDefinition& kind = *dragon.Definition;
    engine::Object* shell = engine::Template::Create("HatchingEgg", dragon.LocalPositionAnimTarget());
    // The shell takes the look of the egg at index 1 of the dragon's chain. If there is none, or
    // it is no egg, the template's own sprite stays.
    if (const auto* egg = DiscoveryChain::GetChainSiblingAtIndex(&kind, 1); egg && egg->IsEgg)
        shell->Get<engine::SpriteRenderer>()->sprite = PrefabDB::GetSpriteFromPrefab(egg->PrefabName);
    // Time holds still for a moment only for a kind just discovered. The lambda refers to the kind
    // and not to the dragon, which may be gone by then.
    Tween::Delay(shell, MonsterAnim::k_shellBursts, [&kind] {
        if (kind.DiscoveryState() == DiscoveryItemStateID::JustDiscoveredAndUnlockable) HoldStill(0.08f);
    });
    // Comes 0.02 seconds after the burst, at 0.80, so that the hold begins while the shell is
    // still whole. The particles take their place from the shell and must be made before it is
    // destroyed.
    Tween::Delay(shell, MonsterAnim::k_shellBursts + k_breath, [shell] {
        engine::Template::CreateAt("ParticleRoot_Hatch", shell->Position() + engine::Vec3(0, 0.4f, -0.5f));
        Destroy(shell);
    });
}
void MonsterAnim::PlayBirth(Monster& dragon) {
    const bool hatches = dragon.Definition->ItemLevel == 1;
    BeingClips::PlayOnce(dragon, hatches ? "Dragon_Hatch" : "Dragon_Grown");
    if (hatches) Hatch(dragon);
}

void MonsterAnim::PlayHarvest(Monster& dragon) {
    // RotateBy turns from the present angle. Begun at a leftover 20 degrees, the dragon would rock
    // between 20 and 65 instead of 0 and 45.
    dragon.RestoreLocalRotation();
    Tween::RotateBy(dragon.Owner(), 45, k_strokeSeconds)
        .Named(k_harvest)
        .With(Ease::OutQuad)
        .Loops(TweenLoop::PingPong)
        .OnPass([&dragon] { dragon.HarvestStrokeDone(); });
}
void MonsterAnim::StopHarvest(Monster& dragon) {
    Tween::StopNamed(dragon.Owner(), k_harvest);
    Tween::RotateTo(dragon.Owner(), dragon.RestingRotation().z, 0.2f).Named("EaseRotationHome");
}

void MonsterAnim::PlayBuild(Monster& dragon) {
    Vec2 hop{Globals::Random(-0.75f, 0.75f), Globals::Random(0.5f, 0.7f)};
    // The hops go left and right, and a facing control left on would turn the dragon with them.
    // Such dragons also hop less far sideways, 0.5 at most instead of 0.75.
    if (auto* facing = dragon.FlipController()) {
        facing->Enabled = false;
        hop.x = Globals::Random(-0.5f, 0.5f);
    }
    dragon.BeginBuilding();
    Tween::MoveBy(dragon.LocalPositionAnimTarget(), hop, k_strokeSeconds)
        .Named(k_build)
        .With(Ease::OutQuad)
        .Loops(TweenLoop::PingPong)
        .OnPass([&dragon] { dragon.BuildStrokeDone(); });
}
void MonsterAnim::StopBuild(Monster& dragon) {
    Tween::StopNamed(dragon.LocalPositionAnimTarget(), k_build);
    ObjectAnim::EaseBackToOriginalPosition(dragon);
    if (auto* facing = dragon.FlipController()) facing->Enabled = true;
}

void MonsterAnim::PlayGoInside(Monster& dragon, DrawnObject& home) {
    BeingClips::PlayOnce(dragon, "Dragon_GoInside");
    // It shrinks to no width and half the mean of its width and height: a size of 1.2 by 1 gives
    // 2.2 / 4 = 0.55 in height.
    const Vec2 size = dragon.RestingScale().XY();
    Tween::ScaleTo(dragon.Owner(), Vec2{0, (size.x + size.y) / 4}, k_PlayGoInside_AnimTime).Named(k_goInside);
    const auto* inside = home.Get<Component_MonsterHome>();
    Tween::MoveTo(dragon.Root(), inside->DoorStep(), k_PlayGoInside_AnimTime, engine::Space::World)
        .Named(k_goInside);
    // Another dragon may enter during the 1.5 seconds of the punch. Without this reset the new
    // punch would start from a stretched home.
    home.Owner()->SetLocalScale(home.RestingScale());
    Tween::PunchScale(home.Owner(), {0.1f, 0.1f}, 1.5f).Named("Go Inside Home - Home Punch");
}
// The scale and the walk share a name but run on two objects, so each is stopped on its own. Only
// the size is put back, not the position.
void MonsterAnim::StopGoInside(Monster& dragon) {
    Tween::StopNamed(dragon.Owner(), k_goInside);
    Tween::StopNamed(dragon.Root(), k_goInside);
    dragon.Owner()->SetLocalScale(dragon.RestingScale());
}

} // namespace game
