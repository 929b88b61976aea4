#include "beings/actions/WorkAction.h"

#include "beings/Monster.h"

namespace game {

bool WorkAction::Step() {
    if (Being::IsBadTarget(m_target)) return false;
    if (m_arrived) return !m_target->Selected() && Work();
    m_arrived = m_dragon.GoNear(*m_target, m_dragon.ApproachSpeed());
    if (m_arrived) Begin();
    return true;
}

} // namespace game
