/*
 * Adds a dragon's work to a building site frame by frame until the site needs no more. Stop gives
 * the site back, even if the work never began.
 */
#include "beings/actions/BuildAction.h"

#include "beings/dragons/Monster.h"
#include "beings/dragons/MonsterAnim.h"
#include "beings/dragons/MonsterDefinition.h"
#include "board/objects/ObjectPart.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"

namespace game {

void BuildAction::Begin() {
    m_dragon.TryUseAWorkCapacity(); // one for each building, however long it takes
    MonsterAnim::PlayBuild(m_dragon);
}

bool BuildAction::Work() {
    const float seconds = engine::Time::Delta() * m_dragon.MonsterDef()->BuildSpeedMultiplier();
    // Each part that offers work gets the full amount; it isn't shared out. A frame of 0.02
    // seconds at a multiplier of 1.5 adds 0.03.
    for (ObjectPart* part : m_target->Owner()->GetAll<ObjectPart>())
        if (part->OffersWork()) part->AddWork(seconds);
    return m_target && m_target->NeedsBuilding();
}

void BuildAction::Stop() {
    if (IsAtWork()) MonsterAnim::StopBuild(m_dragon);
    WorkAction::Stop();
    if (m_target) m_target->ReleaseFromUse(m_dragon);
}

} // namespace game
