/*
 * Runs down the idle timer, which belongs to the being, then picks a destination and walks there;
 * arrival ends the action.
 */
#include "beings/actions/WanderAction.h"

#include "beings/Being.h"
#include "engine/base/Time.h"

namespace game {

bool WanderAction::Step() {
    if (m_destination) return !m_being.GoTo(*m_destination, m_being.GetWanderSpeed());
    if (m_being.m_idleTimer.Done())
        m_destination = m_being.PickWanderDestination();
    else
        m_being.m_idleTimer.Update(engine::Time::Delta());
    return true;
}

} // namespace game
