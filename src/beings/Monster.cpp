#include "beings/Monster.h"

#include "engine/base/Pending.h"
#include "engine/object/Register.h"
#include "game/Game.h"
#include "presentation/Flasher.h"

namespace game {

REGISTER_COMPONENT(Monster)

bool Monster::SetToIdleIfInterruptible(bool) {
    PENDING("dragons do nothing that could be interrupted but harvest");
    if (m_actionTarget) m_actionTarget->ReleaseFromHarvestReservation(*this);
    m_actionTarget = nullptr;
    return true;
}

int Monster::MaxActiveMonsters() {
    return Game::CampAutonomyOn ? 15 : 3;
}
void Monster::TravelOffGrid() {
    PENDING("dragons don't fly off the board");
}
void Monster::TrySendToRelax() {
    PENDING("dragons don't rest in their homes");
}

void Monster::HarvestStrokeDone() {
    if (m_harvestStrokes++ % 2 == 0 && m_actionTarget) m_actionTarget->ActivateHarvestVFX();
}

void Monster::BuildStrokeDone() {
    if (m_buildStrokes++ % 2 == 0 || !m_actionTarget) return;
    m_actionTarget->ActivateBuildVFX();
    Flasher::NudgeHue(m_actionTarget->Root(), true);
}

void Monster::TrySendAttackerToTarget(DrawnObject&) {
    PENDING("dragons don't come to break what the player taps");
}
void Monster::TrySendDragonToInteractWithTarget_FromDoubleTap(DrawnObject&) {
    PENDING("dragons don't come to what the player taps twice");
}
void Monster::InitiatePlayerDirectedAttackOn(DrawnObject&) {
    PENDING("dragons don't attack");
}

} // namespace game
