/*
 * Brings a dragon into position against an enemy and keeps it there while its launcher shoots. The
 * constructor starts the shooting and the turning towards the enemy, and Stop ends both. A dragon
 * without a launcher still moves into position.
 */
#include "beings/actions/AttackAction.h"

#include "beings/dragons/Monster.h"
#include "beings/dragons/MonsterDefinition.h"
#include "beings/projectiles/Component_ProjectileLauncher.h"

namespace game {

AttackAction::AttackAction(Monster& dragon, DrawnObject& enemy) : m_dragon(dragon), m_enemy(&enemy) {
    dragon.ChooseDesiredAttackPosition(enemy);
    dragon.SetFlipTarget(&enemy);
    if (auto* launcher = Component_ProjectileLauncher::Of(dragon)) launcher->StartShootingAt(enemy);
}

bool AttackAction::Step() {
    // The enemy can go between two frames, so this comes before m_enemy is used.
    if (Being::IsBadTarget(m_enemy)) return false;
    const float speed = m_dragon.BeingDef()->FastSpeed();
    // Once reached, the position counts as reached for the rest of the action.
    if (m_inPosition)
        m_dragon.MaintainAttackPosition(*m_enemy, speed);
    else
        m_inPosition = m_dragon.GetIntoAttackPosition(*m_enemy, speed);
    return true;
}

const char* AttackAction::Clip() const {
    const auto* launcher = Component_ProjectileLauncher::Of(m_dragon);
    return m_inPosition && launcher && launcher->HoldsAShot() ? "Dragon_Aim" : nullptr;
}

void AttackAction::Stop() {
    m_dragon.SetFlipTarget(nullptr);
    if (auto* launcher = Component_ProjectileLauncher::Of(m_dragon)) launcher->StopShooting();
}

} // namespace game
