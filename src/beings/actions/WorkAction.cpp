#include "beings/actions/WorkAction.h"

#include "beings/dragons/Monster.h"
#include "board/objects/kinds/MatchObjectDefinition.h"

namespace game {

WorkAction::WorkAction(Monster& dragon, DrawnObject& target)
    : m_dragon(dragon), m_target(&target), m_comesFromTheRight(dragon.X() > target.X()) {}

// Beside the object and a little before it, so that both can be seen.
engine::Vec2 WorkAction::Place() const {
    const float aside = 0.25f + 0.5f * float(m_target->Definition->WidthInTiles);
    return m_target->Position2D() + engine::Vec2{m_comesFromTheRight ? aside : -aside, -0.15f};
}

bool WorkAction::Step() {
    if (Being::IsBadTarget(m_target)) return false;
    if (m_arrived) return !m_target->Selected() && Work();
    m_arrived = m_dragon.GoTo(Place(), m_dragon.ApproachSpeed());
    if (!m_arrived) return true;
    m_dragon.SetFlipTarget(m_target);
    Begin();
    return true;
}

void WorkAction::Stop() {
    m_dragon.SetFlipTarget(nullptr);
}

} // namespace game
