/*
 * Carries a shot to one target and does its damage on arrival. ShootAt adds the burst component
 * that moves it, and until then Tick does nothing. Afterwards the flight ends with a hit, or
 * without one when the target is gone or the lifetime is over.
 */
#include "beings/projectiles/Component_Projectile.h"

#include "beings/Being.h"
#include "beings/BeingClips.h"
#include "beings/Component_BurstToTarget.h"
#include "beings/projectiles/ProjectileDefinition.h"
#include "board/objects/anim/ObjectAnim.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "sound/AudioManager.h"

namespace game {

REGISTER_COMPONENT(Component_Projectile)

void Component_Projectile::ShootAt(DrawnObject& target, const ProjectileDefinition& kind) {
    // Only the pointer is kept, so the definition must outlive the flight.
    m_kind = &kind;
    m_target = &target;
    m_burst = Owner()->Add<Component_BurstToTarget>();
    m_burst->BurstVelocityComponentRange = {-0.2f, 0.2f};
    m_burst->Acceleration = 100;
    m_burst->MaxSpeed = kind.MoveSpeed;
    m_burst->SetTarget(target.Owner());
    AudioManager::PlayByName(kind.ShootSound, target.Root(), target.DrawnObjectPosition());
}

void Component_Projectile::Tick() {
    if (!m_kind || Game::IsSimulationPaused()) return;
    m_maxLifetime.Update(engine::Time::Delta());
    // Asked before the arrival, so a target that is already killed or dying isn't hit again.
    if (!m_target || m_target->Killed || m_target->IsDying() || m_maxLifetime.Done())
        Kill();
    else if (m_burst->ReachedTarget())
        HitTarget();
}

void Component_Projectile::HitTarget() {
    DrawnObject& target = *m_target;
    engine::Template::CreateAt(m_kind->HitParticleEffectPrefabName, target.DrawnObjectPosition());
    ObjectAnim::PlayObjectHitByProjectile(target);
    if (const auto* being = target.As<Being>()) BeingClips::PlayOnce(*being, "Dragon_Hit");
    AudioManager::PlayByName(m_kind->HitSound, target.Root(), target.DrawnObjectPosition());
    // The effects above are placed and played before the damage, which may kill the target.
    target.DoDamage(m_kind->DamagePerHit);
    Kill();
}

void Component_Projectile::Kill() {
    Get<DrawnObject>()->DestroyDrawnObject(DeathReasonID::ReachedTarget);
}

} // namespace game
