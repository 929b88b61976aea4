#include "beings/Component_FilledWithDeath.h"

#include "engine/base/Pending.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "game/Game.h"
#include "levels/Level.h"

namespace game {

REGISTER_COMPONENT(Component_FilledWithDeath)

void Component_FilledWithDeath::InitDeadLevel(int level, engine::Object* root, bool giveRevivalScore) {
    const auto found = DeadLevel::All().find(level);
    m_deadLevel = found != DeadLevel::All().end() ? found->second : DeadLevel{.Level = level};
    m_startingDeadLevel = level;
    m_HP = m_targetHP = float(m_deadLevel.HP);
    m_revivalPoints = giveRevivalScore ? m_deadLevel.RevivalScore : 0;
    m_root = root;
    UpdateRendererSetAndAlignVisuals();
}

void Component_FilledWithDeath::FakeDeath(int level, engine::Object* root) {
    InitDeadLevel(level, root, false);
    SetEnabled(false);
}

void Component_FilledWithDeath::InstantHeal(float revivalPointsMultiplier) {
    m_HP = m_targetHP = 0;
    m_revivalPointsMultiplier = revivalPointsMultiplier;
}

void Component_FilledWithDeath::HitByInfiniteHeal() {
    PENDING("healing land shows no meter and takes no time yet");
    m_HP = m_targetHP = 0;
}

void Component_FilledWithDeath::Tick() {
    if (m_HP <= 0) RemoveAllDeathComponents();
}

void Component_FilledWithDeath::RemoveAllDeathComponents() {
    if (m_destroyed) return;
    m_destroyed = true;
    if (Level* level = Game::CurrentLevel()) level->UpdatePointsCount(int(m_revivalPointsMultiplier * float(m_revivalPoints)));
    UpdateRendererSetAndAlignVisuals();
    engine::Destroy(this);
    Event_OnRevived();
}

void Component_FilledWithDeath::TryShowMeterFromPlayerTouch() { PENDING("the life that dead land still needs"); }
void Component_FilledWithDeath::UpdateRendererSetAndAlignVisuals() { PENDING("the grey look of dead land"); }

} // namespace game
