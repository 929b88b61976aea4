/*
 * Splits an amount of life into flying board objects and steers each of them until it is spent. A
 * particle picks a target on its first frame and hands it to the burst component that moves it.
 * While the game runs, each tick checks that the target still needs the particle, picks another if
 * not, and delivers the strength on contact. Both a hit and a search without result end in
 * KillSelf, whose m_die flag keeps later ticks from acting.
 */
#include "beings/land/Component_LifeParticle.h"

#include "beings/Component_BurstToTarget.h"
#include "beings/land/Component_FilledWithDeath.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "data/loot/WeightedList.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/LevelUtils.h"
#include "presentation/FloatingText.h"
#include "sound/AudioManager.h"

#include <cmath>

namespace game {

REGISTER_COMPONENT(Component_LifeParticle)

// --- Making them ---

// Null when even the smallest holds more.
static const MatchObjectDefinition* LargestKindFor(float life) {
    // The last kind that fits wins, not the strongest, so the names must stand in order of rising
    // strength. Kinds that aren't found are skipped.
    const MatchObjectDefinition* largest = nullptr;
    for (const char* name : {"Life_Particle_1_Root", "Life_Particle_2_Root", "Life_Particle_3_Root",
                             "Life_Particle_4_Root", "Life_Particle_5_Root"}) {
        const MatchObjectDefinition* kind = MatchObjectDefinition::Find(name);
        if (kind && kind->Strength <= life) largest = kind;
    }
    return largest;
}

void Component_LifeParticle::CreateFor(float life, engine::Vec2 place) {
    constexpr std::size_t k_mostAtATime = 40; // then one holds all that is left
    // Particles already on the board count towards the limit. With 38 there, the first new one is
    // of a fixed kind and the second, as number 40, takes all the rest. With 39 or more there, a
    // single one takes everything.
    std::size_t count = DrawnObject::ObjectsOfCategory(CategoryID::LifeParticles).size();
    for (; life > 0; ++count) {
        const bool isLast = count + 1 >= k_mostAtATime;
        const MatchObjectDefinition* kind =
            isLast ? MatchObjectDefinition::Find("Life_Particle_Dynamic_Root") : LargestKindFor(life);
        DrawnObject* particle = kind ? DrawnObject::Create(kind->PrefabName, ItemSource::Untracked) : nullptr;
        // Ends the split when the rest is too small for any kind, or when no object could be made.
        if (!particle) return;
        particle->SetRootPosition(place);
        if (isLast) {
            return particle->SetStrength(life);
        }
        life -= kind->Strength;
    }
}

// --- Its target ---

void Component_LifeParticle::BeginOnFirstFrame() {
    m_drawnObject = Get<DrawnObject>();
    m_burst = Get<Component_BurstToTarget>();
    if (m_drawnObject->IsIcon) return SetEnabled(false);  // a picture heals nothing
    if (m_drawnObject->Definition->UsesDynamicStrength) { // it is as large as it is strong
        // The size grows by one for each tenfold strength: 100 gives 2 + 3.5 = 5.5, and 1000 gives
        // 6.5.
        m_drawnObject->ScaleRestingScale(std::log10(m_drawnObject->Strength()) + 3.5f);
        ObjectAnim::EaseBackToOriginalScale(*m_drawnObject);
    }
    ChooseNewTarget();
}

// An enemy is looked at before a tile, and with neither set the answer is false. ChooseNewTarget
// relies on that to notice a search that found nothing.
bool Component_LifeParticle::HasValidTarget() const {
    if (m_targetEnemy) return !m_targetEnemy->Killed;
    return m_targetTile && m_targetTile->Dead() && m_targetTile->DeathComponent()->NeedsMoreHealing();
}

void Component_LifeParticle::ChooseNewTarget() {
    // Both must be cleared first. The enemy search compares with m_targetEnemy, and an old enemy
    // left there would hide a newly found tile from HasValidTarget.
    m_targetEnemy = nullptr;
    m_targetTile = nullptr;
    // The coin only decides which sort is tried first; the other is still tried if the first
    // yields nothing.
    const bool enemyFirst = Globals::CoinFlip();
    for (const bool enemy : {enemyFirst, !enemyFirst}) {
        if (enemy)
            ChooseNewTarget_Enemy();
        else
            ChooseNewTarget_Tile();
        if (!HasValidTarget()) continue;
        return m_burst->SetTarget(m_targetEnemy ? m_targetEnemy->Owner() : m_targetTile->Owner());
    }
    DropPoints();
    KillSelf();
}

// The one with the least life.
void Component_LifeParticle::ChooseNewTarget_Enemy() {
    // With equal HP the one met first stays, because only a lower value replaces it.
    for (DrawnObject* zomblin : DrawnObject::ObjectsOfCategory(CategoryID::Zomblins))
        if (zomblin->IsAnEnemy() && !zomblin->Killed && zomblin->IsInAKillableState() &&
            (!m_targetEnemy || zomblin->HP < m_targetEnemy->HP))
            m_targetEnemy = zomblin;
}

// One of the nearest, rather the nearer and the less dead.
void Component_LifeParticle::ChooseNewTarget_Tile() {
    constexpr int k_numTargetsToChooseFrom = 3;
    const engine::Vec2 place = m_drawnObject->Position2D();
    const Board::Cells nearest = Board::Instance()->GetDeadCellsClosestTo(place, k_numTargetsToChooseFrom,
                                                                          DeadCellSearchID::NeedsHealing);
    if (nearest.empty()) return;
    // Takes the last cell of the list as the farthest one.
    const float farthest = Distance(place, nearest.back()->Center());
    WeightedList<Cell*> choice;
    for (Cell* cell : nearest) {
        const int level = std::max(cell->DeathComponent()->GetDeadLevel().Level, 1);
        // With the farthest at 5, a cell at distance 2 and level 1 weighs (5 + 1 - 2) / 1 = 4,
        // while the farthest at level 2 weighs 1 / 4. The added 1 keeps the farthest above zero,
        // and the level is at least 1 so that nothing is divided by zero.
        choice.Add(cell, (farthest + 1 - Distance(place, cell->Center())) / float(level * level));
    }
    m_targetTile = choice.GetRandomElementWeighted();
}

// --- Each frame ---

void Component_LifeParticle::Tick() {
    if (m_die || Game::IsSimulationPaused()) return;
    if (!HasValidTarget()) ChooseNewTarget();
    // m_die is asked again because ChooseNewTarget may just have ended the particle. Then there is
    // no tile, and ReachedTarget would reach through an empty reference.
    if (!m_die && ReachedTarget()) HitTarget();
}

bool Component_LifeParticle::ReachedTarget() const {
    if (m_burst->ReachedTarget()) return true;
    // Touching is enough, even if the burst hasn't reported its arrival yet.
    return m_targetEnemy ? m_drawnObject->Intersects(*m_targetEnemy)
                         : m_targetTile->ContainsPoint(m_drawnObject->Root()->Position());
}

void Component_LifeParticle::HitTarget() {
    AudioManager::PlayAt(SoundBundleId::SFX_Bundle_LifeParticleHit, SoundBundleMode::Random, nullptr,
                         m_drawnObject->DrawnObjectPosition());
    if (m_targetEnemy) {
        engine::Template::CreateAt("ParticleRoot_LifeParticleHitEnemy", m_targetEnemy->DrawnObjectPosition());
        ObjectAnim::PlayObjectHitByProjectile(*m_targetEnemy);
        m_targetEnemy->DoDamage(m_drawnObject->Strength());
    } else {
        Component_FilledWithDeath& death = *m_targetTile->DeathComponent();
        // Read before the hit, so that a tile counts as healed only for the particle that takes it
        // from needing more to needing no more.
        const bool neededMore = death.NeedsMoreHealing();
        death.HitByLifeParticle(m_drawnObject->Strength(), m_drawnObject->Definition->ItemLevel);
        LevelUtils::levelStats.tilesHealedByLife += neededMore && !death.NeedsMoreHealing();
    }
    KillSelf();
}

void Component_LifeParticle::DropPoints() {
    // Fractions are cut off: a strength of 7.9 gives 7 points.
    const int points = int(m_drawnObject->Strength());
    FloatingText::CreateObjectMatchedPointsText(points, *m_drawnObject);
    if (Level* level = Game::CurrentLevel()) level->UpdatePointsCount(points);
}

void Component_LifeParticle::KillSelf() {
    m_die = true;
    Destroy(m_burst.Get());
    // Where the object can't begin to die, it is destroyed directly, so it goes either way.
    if (!m_drawnObject->TrySetToSetToDying(DeathReasonID::ReachedTarget))
        m_drawnObject->DestroyDrawnObject(DeathReasonID::ReachedTarget);
}

} // namespace game
