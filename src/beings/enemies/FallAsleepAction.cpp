/*
 * Plays a beaten zomblin's last clip once, counts down its length, and then has the zomblin drop
 * its loot and go.
 */
#include "beings/enemies/FallAsleepAction.h"

#include "beings/BeingClips.h"
#include "beings/enemies/Enemy.h"
#include "engine/base/Time.h"

namespace game {

FallAsleepAction::FallAsleepAction(Enemy& zomblin) : m_zomblin(zomblin) {
    BeingClips::PlayOnce(zomblin, "Zomblin_Gone");
}

bool FallAsleepAction::Step() {
    m_secondsLeft -= engine::Time::Delta();
    if (m_secondsLeft <= 0) m_zomblin.DropLootAndGo();
    return true;
}

} // namespace game
