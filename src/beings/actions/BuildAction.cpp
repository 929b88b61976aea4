#include "beings/actions/BuildAction.h"

#include "beings/Monster.h"
#include "beings/MonsterAnim.h"
#include "beings/MonsterDefinition.h"
#include "board/behaviours/Component_Constructible.h"
#include "engine/base/Time.h"

namespace game {

void BuildAction::Begin() {
    m_dragon.TryUseAWorkCapacity(); // one for each building, however long it takes
    MonsterAnim::PlayBuild(m_dragon);
}

bool BuildAction::Work() {
    const engine::Ref<Component_Constructible> site = m_target->Get<Component_Constructible>();
    if (site) site->AddProgress(engine::Time::Delta() * m_dragon.MonsterDef()->BuildSpeedMultiplier());
    return site && !site->Done;
}

void BuildAction::Stop() {
    if (IsAtWork()) MonsterAnim::StopBuild(m_dragon);
    WorkAction::Stop();
    if (m_target) m_target->ReleaseFromUse(m_dragon);
}

} // namespace game
