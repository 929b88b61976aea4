/*
 * Pays for work by the chunk: Begin takes a unit of capacity, and whenever a chunk of time runs
 * out Work takes another or, with none left, ends the action.
 */
#include "beings/actions/WorkOnAction.h"

#include "beings/WorkableOn.h"
#include "beings/dragons/Monster.h"
#include "beings/dragons/MonsterAnim.h"
#include "beings/dragons/MonsterDefinition.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"

namespace game {

void WorkOnAction::Begin() {
    m_dragon.TryUseAWorkCapacity();
    MonsterAnim::PlayBuild(m_dragon);
}

bool WorkOnAction::Work() {
    auto* work = m_target->Get<WorkableOn>();
    if (!work) return false;
    const float delta = engine::Time::Delta();
    // At level 4 a frame of 0.1 seconds adds 0.1 / 0.5 * 4 = 0.8, so a whole chunk adds 4.
    work->AddWorkProgress(delta / k_secondsOfAChunk * float(m_dragon.Definition->VisibleLevel));
    m_chunk.Update(delta);
    if (m_chunk.Going()) return true;
    if (!m_dragon.HasWorkCapacityAvailable()) return false;
    m_dragon.TryUseAWorkCapacity();
    m_chunk.Reset();
    return true;
}

void WorkOnAction::Stop() {
    if (IsAtWork()) MonsterAnim::StopBuild(m_dragon);
    WorkAction::Stop();
}

} // namespace game
