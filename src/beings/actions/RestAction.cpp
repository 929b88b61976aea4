#include "beings/actions/RestAction.h"

#include "beings/BeingClips.h"
#include "beings/Component_MonsterHome.h"
#include "beings/Monster.h"
#include "beings/MonsterAnim.h"
#include "beings/MonsterDefinition.h"
#include "engine/base/Time.h"
#include "game/Game.h"
#include "game/HalcyraAppConfig.h"

namespace game {

RestAction::RestAction(Monster& dragon, Component_MonsterHome& home, HomeEnterReasonID reason)
    : Reason(reason),
      m_dragon(dragon),
      m_home(home.Get<DrawnObject>()),
      m_goingInside(MonsterAnim::k_PlayGoInside_AnimTime) {}

RestAction::RestAction(Monster& dragon, Component_MonsterHome& home, HomeEnterReasonID reason, Inside)
    : RestAction(dragon, home, reason) {
    m_progress = Progress::Inside;
}

// While the player keeps all dragons away they hurry.
static float SpeedHome(const Monster& dragon) {
    const bool hurries =
        !Game::CampAutonomyOn && HalcyraAppConfig::DRAGON_PAUSE_ENABLED() && Game::InAHomeArea();
    return dragon.BeingDef()->WalkSpeed() * (hurries ? Monster::k_userDirectedMoveSpeedMultiplier : 1);
}

void RestAction::NodOffNowAndThen() {
    m_nodsOff.Update(engine::Time::Delta());
    if (m_nodsOff.Going() || Reason != HomeEnterReasonID::Sleep) return;
    BeingClips::PlayOver(m_dragon, "Dragon_NodsOff");
    m_nodsOff.Reset();
}

bool RestAction::Step() {
    if (m_progress == Progress::Inside) return true;
    if (Being::IsBadTarget(m_home) || m_dragon.Selected()) return false;
    if (m_progress == Progress::OnTheWay) {
        NodOffNowAndThen();
        if (!m_dragon.GoNear(*m_home, SpeedHome(m_dragon))) return true;
        if (Reason == HomeEnterReasonID::Relax && !Monster::IsBoardOverActiveMonsterLimit()) return false;
        m_progress = Progress::GoingInside;
        MonsterAnim::PlayGoInside(m_dragon, *m_home);
        return true;
    }
    m_goingInside.Update(engine::Time::Delta());
    if (m_goingInside.Going()) return true;
    m_progress = Progress::Inside;
    m_home->Get<Component_MonsterHome>()->EnterHome(m_dragon, Reason, false);
    return true;
}

void RestAction::Stop() {
    if (m_progress != Progress::OnTheWay) MonsterAnim::StopGoInside(m_dragon);
}

} // namespace game
