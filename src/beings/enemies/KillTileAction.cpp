/*
 * Lets a zomblin walk to a tile and drain it until the tile is dead. Step first brings it near,
 * then Begin starts the particles and the hum once, and after that each step adds to the
 * deadening. Stop ends both effects.
 */
#include "beings/enemies/KillTileAction.h"

#include "beings/enemies/Enemy.h"
#include "beings/enemies/EnemyDefinition.h"
#include "board/grid/Cell.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "presentation/ParticleManager.h"
#include "sound/AudioManager.h"

namespace game {

bool KillTileAction::Step() {
    if (!m_tile || m_tile->Dead() || !Enemy::MayDoHarm()) return false;
    // The zomblin must have a kind with KillsTiles set, as neither is checked here.
    const EnemyDefinition& kind = *m_zomblin.EnemyDef();
    if (!m_arrived) {
        if (m_zomblin.GoNear(*m_tile, kind.FastSpeed(), kind.AttackObjectRange)) Begin();
        return true;
    }
    // Adds the share of the time that has passed: with 5 seconds for a tile, a frame of 0.02
    // seconds adds 0.004.
    m_tile->AddDeadeningProgress(engine::Time::Delta() / kind.KillsTiles->Seconds,
                                 kind.KillsTiles->UpToLevel);
    return !m_tile->Dead();
}

std::string KillTileAction::EffectKey() const {
    return std::to_string(m_zomblin.GUID());
}

void KillTileAction::Begin() {
    m_arrived = true;
    ParticleManager::AddLoopedParticlesTo(m_zomblin.EnemyDef()->ChannelSpellPrefabEffectName,
                                          m_zomblin.Owner(), EffectKey());
    AudioManager::PlayAt(SoundBundleId::SFX_Bundle_EnemyChamberDarkMagic, SoundBundleMode::Random,
                         m_zomblin.Root(), m_zomblin.DrawnObjectPosition());
    m_hum = AudioManager::LoopAt(SoundClipId::SFX_EnemyChannelMagic_LOOP, m_zomblin.Root());
}

void KillTileAction::Stop() {
    // Before arrival there are no effects to end.
    if (!m_arrived) return;
    AudioManager::StopLoop(m_hum);
    ParticleManager::RemoveLoopedParticlesFrom(m_zomblin.EnemyDef()->ChannelSpellPrefabEffectName,
                                               EffectKey(), false);
}

} // namespace game
