/*
 * Times a harvest once the dragon has reached its target, then hands the harvested object to a
 * carrying action. Stop gives the reservation back even if the dragon never arrived.
 */
#include "beings/actions/HarvestAction.h"

#include "beings/dragons/Monster.h"
#include "beings/dragons/MonsterAnim.h"
#include "beings/dragons/MonsterDefinition.h"
#include "board/behaviours/Component_ProgressMeter.h"
#include "engine/base/Time.h"

namespace game {

void HarvestAction::Begin() {
    // Definition seconds of 6 with a multiplier of 2 make a harvest of 3.
    m_seconds = m_secondsLeft =
        m_target->Definition->HarvestSeconds / m_dragon.MonsterDef()->HarvestSpeedMultiplier();
    m_meter = m_dragon.AttachProgressBar("NGUI_InWorld_ProgressMeter_Harvest", false, 0);
    if (m_meter) m_meter->ShrinkFromAfar();
    MonsterAnim::PlayHarvest(m_dragon);
}

bool HarvestAction::Work() {
    m_secondsLeft -= engine::Time::Delta();
    if (m_meter) m_meter->SetProgress((m_seconds - m_secondsLeft) / m_seconds);
    if (m_secondsLeft > 0) return true;
    m_dragon.TryUseAWorkCapacity();
    DrawnObject* item = m_target->Harvest();
    if (item) m_dragon.CarryAndDrop(*item); // which ends this
    // Without an item, false ends the action; with one, CarryAndDrop has already done so.
    return item;
}

void HarvestAction::Stop() {
    if (IsAtWork()) MonsterAnim::StopHarvest(m_dragon);
    WorkAction::Stop();
    if (m_target) m_target->ReleaseFromHarvestReservation(m_dragon);
}

} // namespace game
