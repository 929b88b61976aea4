/*
 * Walks the dragon to its target and calls Begin once, in the step of arrival. From the next step
 * on Work runs, and its result decides whether the action goes on.
 */
#include "beings/actions/WorkAction.h"

#include "beings/dragons/Monster.h"
#include "board/objects/kinds/MatchObjectDefinition.h"

namespace game {

WorkAction::WorkAction(Monster& dragon, DrawnObject& target) : m_dragon(dragon), m_target(&target) {}

bool WorkAction::Step() {
    if (Being::IsBadTarget(m_target)) return false;
    if (m_arrived) return !m_target->Selected() && Work();
    // Worked out anew each step, so a target that moves is followed.
    const engine::Vec2 place =
        m_dragon.PlaceBeside(m_target->Position2D(), m_target->Definition->WidthInTiles);
    m_arrived = m_dragon.GoTo(place, m_dragon.ApproachSpeed());
    if (!m_arrived) return true;
    m_dragon.SetFlipTarget(m_target);
    Begin();
    return true;
}

void WorkAction::Stop() {
    m_dragon.SetFlipTarget(nullptr);
}

} // namespace game
