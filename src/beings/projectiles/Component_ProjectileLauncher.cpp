/*
 * Runs a being's firing cycle: hold a shot, wait, let it fly, then chamber the next bullet or
 * reload. StartShootingAt enables the component and StopShooting disables it again. The timer
 * m_wait serves both phases, and whether m_shot is set tells Tick which one has run out. The dummy
 * projectile stands outside this cycle and is moved by a tween.
 */
#include "beings/projectiles/Component_ProjectileLauncher.h"

#include "beings/Being.h"
#include "beings/BeingClips.h"
#include "beings/BeingDefinition.h"
#include "beings/projectiles/Component_Projectile.h"
#include "beings/projectiles/ProjectileDefinition.h"
#include "board/objects/anim/ObjectAnim.h"
#include "data/Boosts.h"
#include "engine/anim/Tween.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "sound/AudioManager.h"

namespace game {

REGISTER_COMPONENT(Component_ProjectileLauncher)

// Twenty percent faster waits twenty percent less.
static float Hastened(float seconds) {
    // A boost of 1.2 gives the factor 0.8, so 10 seconds become 8. From a boost of 2 on the wait
    // is zero and never negative.
    return seconds * std::max(2 - Boosts::Of(SeasonQuestRewardType::SpeedBoost), 0.f);
}

Component_ProjectileLauncher* Component_ProjectileLauncher::Of(const Being& being) {
    return being.Owner()->GetInChildren<Component_ProjectileLauncher>();
}

void Component_ProjectileLauncher::SetUpOnCreate() {
    m_being = Owner()->GetInParents<Being>();
    // Stays off until there is a target, since Tick needs one.
    SetEnabled(false);
}

const ProjectileDefinition* Component_ProjectileLauncher::Kind() const {
    const BeingDefinition* shooter = m_being ? m_being->BeingDef() : nullptr;
    return shooter ? ProjectileDefinition::TryGetDef(shooter->BasicAttackProjectile) : nullptr;
}

void Component_ProjectileLauncher::StartShootingAt(DrawnObject& target) {
    // Drops a shot still held for the previous target, and its loop, before a new one is made.
    StopShooting();
    const ProjectileDefinition* kind = Kind();
    if (!kind) return;
    m_target = &target;
    m_bulletsLeft = kind->BulletsPerShot;
    Chamber(*kind);
    // If Chamber couldn't make a shot, it has cleared m_target, and the next tick that isn't
    // paused switches the component off again.
    SetEnabled(true);
}
void Component_ProjectileLauncher::StopShooting() {
    m_target = nullptr;
    if (m_shot) m_shot->DestroyDrawnObject(DeathReasonID::PurposeFulfilled);
    m_shot = nullptr;
    AudioManager::StopLoop(m_loop);
    SetEnabled(false);
}

void Component_ProjectileLauncher::Tick() {
    if (Game::IsSimulationPaused()) return;
    if (!m_target || m_target->Killed) return StopShooting();
    // Shooting only begins when Kind() finds a definition, and this line relies on its still being
    // found.
    const ProjectileDefinition& kind = *Kind();
    m_wait.Update(engine::Time::Delta());
    // With a lead of 0.3 the clip starts when 0.3 seconds are left, so that its firing moment
    // meets the shot. The flag keeps it from starting anew on each tick until then.
    if (m_shot && !m_playedShotClip && m_wait.TimeLeft() <= ShotClipLead) {
        BeingClips::PlayOnce(*m_being, ShotClip);
        m_playedShotClip = true;
    }
    if (m_wait.Going()) return;
    if (m_shot)
        Fire(kind);
    else
        Chamber(kind);
}

void Component_ProjectileLauncher::Chamber(const ProjectileDefinition& kind) {
    m_shot = DrawnObject::Create(kind.PrefabName, ItemSource::Untracked);
    if (!m_shot) return StopShooting();
    m_shot->Root()->SetParent(Owner());
    m_shot->Root()->SetLocalPosition({});
    m_playedShotClip = false;
    // With three bullets per shot, the first finds m_bulletsLeft at 3 and waits a random
    // SecondsToFire, shortened by the boost. The second and third find 2 and 1 and wait the
    // MultishotDelay, which no boost shortens.
    m_wait.Set(m_bulletsLeft < kind.BulletsPerShot ? kind.MultishotDelay
                                                   : Hastened(kind.SecondsToFire.Random()));
    AudioManager::PlayByName(kind.ChamberSound, Owner(), Owner()->Position());
    // The name may be that of a single clip or of a bundle; one that is neither starts no loop.
    if (const auto loop = engine::EnumParse<SoundClipId>(kind.InChamberLoop))
        m_loop = AudioManager::LoopAt(*loop, m_shot->Root());
    else if (const auto any = engine::EnumParse<SoundBundleId>(kind.InChamberLoop))
        m_loop = AudioManager::LoopAt(*any, SoundBundleMode::Random, m_shot->Root());
}

void Component_ProjectileLauncher::Fire(const ProjectileDefinition& kind) {
    DrawnObject& shot = *m_shot;
    // Let go first, so that a later StopShooting doesn't destroy a shot that is already flying.
    m_shot = nullptr;
    AudioManager::StopLoop(m_loop);
    // Freed from the launcher before it flies, or it would go on moving along with the being.
    shot.Root()->SetParent(nullptr);
    if (auto* projectile = shot.Get<Component_Projectile>()) projectile->ShootAt(*m_target, kind);
    ObjectAnim::PlayBeingFiredProjectile(*m_being, *m_target);
    if (--m_bulletsLeft > 0) return Chamber(kind);
    // The volley is over. No shot is held during the reload, so Tick chambers the next one when
    // the wait ends.
    m_bulletsLeft = kind.BulletsPerShot;
    m_wait.Set(Hastened(kind.SecondsToReload));
}

void Component_ProjectileLauncher::ShootOneOffDummyProjectile(engine::Object& target,
                                                              std::function<void()> onHit) {
    constexpr float k_size = 3, k_shareOfSpeed = 0.5f, k_leastSeconds = 0.45f; // else nobody would see it
    const ProjectileDefinition* kind = Kind();
    DrawnObject* shot = kind ? DrawnObject::Create(kind->PrefabName, ItemSource::Untracked) : nullptr;
    // Without a kind or an object, onHit is not called at all.
    if (!shot) return;
    shot->InitAsDrawOnly();
    engine::Object* root = shot->Root();
    root->SetParent(Owner());
    root->SetLocalPosition({});
    root->SetLocalScale({k_size, k_size, k_size});
    root->SetLayer(Owner()->Layer(), true);
    const engine::Vec2 place = target.Position().XY();
    // With a MoveSpeed of 20 it flies at 10: a distance of 30 takes 3 seconds, while 2 would take
    // 0.2 and is raised to 0.45.
    const float seconds =
        std::max(Distance(root->Position().XY(), place) / (kind->MoveSpeed * k_shareOfSpeed), k_leastSeconds);
    // The objects are held as references because they may vanish during the flight. onHit runs
    // only if the target is still there at the end.
    engine::Tween::MoveTo(root, place, seconds, engine::Space::World)
        .OnComplete([shot = engine::Ref<DrawnObject>(shot), target = engine::Ref<engine::Object>(&target),
                     kind, onHit = std::move(onHit)] {
            if (target) {
                if (auto* hit =
                        engine::Template::CreateAt(kind->HitParticleEffectPrefabName, target->Position()))
                    hit->SetLayer(shot->Owner()->Layer(), true);
                if (onHit) onHit();
            }
            if (shot) shot->DestroyDrawnObject_Immediate(DeathReasonID::ReachedTarget);
        });
}

} // namespace game
