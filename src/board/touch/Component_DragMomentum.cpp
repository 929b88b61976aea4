/*
 * Keeps an object sliding after a drag, at the average of its last displacements, until it is slow
 * enough or would go too far out. OnDrag gathers the displacements, DragReleased averages them and
 * starts the slide, and Tick moves and slows the object.
 */
#include "board/touch/Component_DragMomentum.h"

#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "ui/GuiManager.h"

namespace game {

REGISTER_COMPONENT(Component_DragMomentum)

void Component_DragMomentum::SetUpOnCreate() {
    // Asleep until a drag is released.
    SetEnabled(false);
    if (Get<DrawnObject>()) return;
    GuiManager::ErrorMessage(
        "Component_DragMomentum must be added to an object that has a DrawnObject component. Can't "
        "find one on " +
        Name());
    engine::Destroy(this);
}

void Component_DragMomentum::SetMomentumActive(bool active) {
    m_momentumActive = active;
    SetEnabled(active);
}

void Component_DragMomentum::OnDrag(float deltaX, float deltaY) {
    constexpr std::size_t k_dragDisplacementHistorySize = 3;
    if (!m_dragEnabled) return;
    // Grabbing a sliding object stops it.
    SetMomentumActive(false);
    m_dragDisplacementHistory.push_back({deltaX, deltaY});
    if (m_dragDisplacementHistory.size() > k_dragDisplacementHistorySize)
        m_dragDisplacementHistory.pop_front();
}

void Component_DragMomentum::DragReleased() {
    if (!m_dragEnabled) return;
    engine::Vec2 sum;
    for (const engine::Vec2 delta : m_dragDisplacementHistory) sum += delta;
    // Steps of 3, 6 and 0 give 3 a frame. The lower limit of 1 avoids a division by zero when no
    // drag came before.
    m_residualVelocity = sum / float(std::max<std::size_t>(m_dragDisplacementHistory.size(), 1));
    m_residualDragTime.Reset();
    SetMomentumActive(true);
}

void Component_DragMomentum::Tick() {
    constexpr float k_residualVelocityDieoff = 0.9f, k_residualVelocityMagnitudeTolerance = 0.0025f;
    if (!m_dragEnabled) return;
    // Slows more and more: with all the time left a step keeps 0.9 of its length, with half of it
    // 0.45, and at the end nothing, so the slide surely stops.
    m_residualVelocity = m_residualVelocity * (m_residualDragTime.PercentLeft() * k_residualVelocityDieoff);
    m_residualDragTime.Update(engine::Time::Delta());

    DrawnObject& object = *Get<DrawnObject>();
    const engine::Vec2 target = object.Position2D() + m_residualVelocity;
    const bool isFarOut =
        !Board::Instance()->InWideBounds_WorldSpace({target.x, target.y, object.Root()->Position().z});
    // Tested before the move, so the object rests at its last place within bounds.
    if (isFarOut && !object.Definition->CanDropFarOutOfBounds) {
        m_dragDisplacementHistory.clear();
        return SetMomentumActive(false);
    }
    object.SetRootPosition(target.x, target.y);
    object.UpdateZ(true); // the object itself sleeps
    if (m_residualVelocity.Length() <= k_residualVelocityMagnitudeTolerance) SetMomentumActive(false);
}

} // namespace game
