#include "beings/enemies/BreakAction.h"

#include "beings/enemies/Enemy.h"
#include "beings/enemies/EnemyDefinition.h"
#include "beings/projectiles/Component_ProjectileLauncher.h"
#include "board/grid/Board.h"
#include "engine/base/Time.h"

namespace game {

BreakAction::BreakAction(Enemy& zomblin, DrawnObject& target) : m_zomblin(zomblin), m_target(&target) {
    zomblin.ChooseDesiredAttackPosition(target);
    if (auto* launcher = Component_ProjectileLauncher::Of(zomblin)) launcher->StartShootingAt(target);
}

bool BreakAction::Step() {
    if (Being::IsBadTarget(m_target) || !Enemy::MayDoHarm()) return false;
    if (!m_claimed)
        return !m_zomblin.GetIntoAttackPosition(*m_target, m_zomblin.BeingDef()->FastSpeed()) || TryBegin();
    m_secondsLeft -= engine::Time::Delta();
    return m_secondsLeft > 0;
}

bool BreakAction::TryBegin() {
    if (Board::Instance()->BoardTooFullForBeingToMakeNewObjects() || !m_target->TryClaimForEnemyAction())
        return false;
    m_claimed = true;
    m_secondsLeft = m_zomblin.EnemyDef()->Breaks->SecondsToAttackFor.Random();
    m_zomblin.SetFlipTarget(m_target);
    return true;
}

void BreakAction::Stop() {
    m_zomblin.SetFlipTarget(nullptr);
    if (auto* launcher = Component_ProjectileLauncher::Of(m_zomblin)) launcher->StopShooting();
    if (m_claimed && m_target) m_target->UnclaimByEnemy();
}

} // namespace game
