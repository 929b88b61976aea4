/*
 * Brings a dragon to a home and through its entrance, in stages: on the way, going inside, inside.
 * Step moves it through the first two, but this action doesn't turn into the last: EnterHome
 * begins a second rest, which is made as Inside from the start. That one merely waits, and its
 * Stop is what takes the dragon out of the home again.
 */
#include "beings/actions/RestAction.h"

#include "beings/BeingClips.h"
#include "beings/dragons/Monster.h"
#include "beings/dragons/MonsterAnim.h"
#include "beings/dragons/MonsterDefinition.h"
#include "beings/homes/Component_MonsterHome.h"
#include "board/PlaceRules.h"
#include "config/HalcyraAppConfig.h"
#include "config/switches/DebugSwitches.h"
#include "engine/base/Time.h"
#include "game/Game.h"

namespace game {

RestAction::RestAction(Monster& dragon, Component_MonsterHome& home, HomeEnterReasonID reason)
    : m_reason(reason),
      m_dragon(dragon),
      m_home(home.Get<DrawnObject>()),
      m_goingInside(MonsterAnim::k_PlayGoInside_AnimTime) {}

RestAction::RestAction(Monster& dragon, Component_MonsterHome& home, HomeEnterReasonID reason, Inside)
    : RestAction(dragon, home, reason) {
    m_progress = Progress::Inside;
}

// While the player keeps all dragons away they hurry.
static float SpeedHome(const Monster& dragon) {
    const bool hurries = !Game::CampAutonomyOn && HalcyraAppConfig::DRAGON_PAUSE_ENABLED() &&
                         PlaceRules::Here().dragonsLiveHere;
    return dragon.BeingDef()->WalkSpeed() * (hurries ? Monster::k_userDirectedMoveSpeedMultiplier : 1);
}

void RestAction::NodOffNowAndThen() {
    m_nodsOff.Update(engine::Time::Delta());
    if (m_nodsOff.Going() || m_reason != HomeEnterReasonID::Sleep) return;
    BeingClips::PlayOver(m_dragon, "Dragon_NodsOff");
    m_nodsOff.Reset();
}

bool RestAction::Step() {
    if (m_progress == Progress::Inside) return true;
    // Also checked during the entrance: if the home goes or the player takes the dragon then, Stop
    // breaks off the animation.
    if (Being::IsBadTarget(m_home) || m_dragon.Selected()) return false;
    if (m_progress == Progress::OnTheWay) {
        NodOffNowAndThen();
        if (!m_dragon.GoNear(*m_home, SpeedHome(m_dragon))) return true;
        // Asked on arrival, since the board may have emptied during the walk: a dragon that only
        // makes room needn't go in any more.
        if (m_reason == HomeEnterReasonID::Relax && !DebugSwitches::ForceAllMonstersToRelax &&
            !Monster::IsBoardOverActiveMonsterLimit())
            return false;
        m_progress = Progress::GoingInside;
        MonsterAnim::PlayGoInside(m_dragon, *m_home);
        return true;
    }
    m_goingInside.Update(engine::Time::Delta());
    if (m_goingInside.Going()) return true;
    m_home->Get<Component_MonsterHome>()->EnterHome(m_dragon, m_reason); // which begins another rest, inside
    return true;
}

void RestAction::Stop() {
    if (m_progress == Progress::GoingInside) MonsterAnim::StopGoInside(m_dragon);
    if (m_progress != Progress::Inside) return;
    // The pointer is cleared before Leave runs, so whatever Leave calls finds the dragon outside
    // already, and a second Stop can't leave twice.
    if (const auto home = std::exchange(m_dragon.HomeCurrentlyInside, nullptr)) home->Leave(m_dragon);
    if (m_dragon.Root()) m_dragon.SetActiveState(true);
}

} // namespace game
