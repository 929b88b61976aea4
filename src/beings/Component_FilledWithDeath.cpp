/*
 * Makes an object look dead until its life counter reaches zero. A new state, a saved one and a
 * fake one all pass through SetDeadLevel, which keeps the sprites' own looks and dims them.
 * Healing only sets the counter to zero; the next Tick then restores the looks, pays the points,
 * removes the component and raises Event_OnRevived.
 */
#include "beings/Component_FilledWithDeath.h"

#include "engine/base/Pending.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "save/records/SaveData_DeathComponent.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Component_FilledWithDeath)

void Component_FilledWithDeath::SetDeadLevel(int level, engine::Object* root) {
    const auto found = DeadLevel::All().find(level);
    // A level without an entry gets the default values under its own number, so that number is
    // still saved.
    m_deadLevel = found != DeadLevel::All().end() ? found->second : DeadLevel{.Level = level};
    m_startingDeadLevel = level;
    m_root = root;
    // Must come last, because it reads both the level and the root set above.
    UpdateRendererSetAndAlignVisuals();
}

void Component_FilledWithDeath::InitDeadLevel(int level, engine::Object* root, bool giveRevivalScore) {
    SetDeadLevel(level, root);
    m_HP = m_targetHP = m_maxHP = float(m_deadLevel.HP);
    m_revivalPoints = giveRevivalScore ? m_deadLevel.RevivalScore : 0;
}

void Component_FilledWithDeath::InitFromSave(const SaveData_DeathComponent& saved, engine::Object* root) {
    SetDeadLevel(saved.m_deadLevel, root);
    // Only the target was saved, so a counter still on its way there starts at its end.
    m_HP = m_targetHP = float(saved.m_HP_Target);
    m_maxHP = float(saved.m_maxHP);
    m_revivalPoints = saved.m_revivalPoints;
    m_revivalPointsMultiplier = saved.m_revivalPointsMultiplier;
}

SaveData_DeathComponent Component_FilledWithDeath::GetSaveDataObject() const {
    // The casts cut off fractions: a target of 7.9 is saved as 7.
    return {m_deadLevel.Level, int(m_targetHP), int(m_maxHP), m_revivalPoints, m_revivalPointsMultiplier};
}

void Component_FilledWithDeath::FakeDeath(int level, engine::Object* root) {
    InitDeadLevel(level, root, false);
    SetEnabled(false);
}

void Component_FilledWithDeath::InstantHeal(float revivalPointsMultiplier) {
    m_HP = m_targetHP = 0;
    // Only noted here; the points are paid when the looks are restored.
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
    // The component may still be called after Destroy, and a second pass would pay the points
    // again.
    if (m_destroyed) return;
    m_destroyed = true;
    for (const Look& look : m_looks) {
        // A sprite may have gone since its look was kept.
        if (!look.renderer) continue;
        look.renderer->material = look.material;
        look.renderer->color = look.color;
    }
    // Fractions are dropped: 5 points times 1.5 pay 7.
    if (Level* level = Game::CurrentLevel())
        level->UpdatePointsCount(int(m_revivalPointsMultiplier * float(m_revivalPoints)));
    engine::Template::CreateAt("ParticleRoot_TileRestored", Owner()->Position());
    engine::Destroy(this);
    Event_OnRevived();
}

void Component_FilledWithDeath::TryShowMeterFromPlayerTouch() {
    PENDING("the life that dead land still needs");
}

void Component_FilledWithDeath::UpdateRendererSetAndAlignVisuals() {
    if (!m_root) return;
    for (engine::SpriteRenderer* renderer : m_root->GetAllInChildren<engine::SpriteRenderer>(true)) {
        const auto isKnown = [&](const Look& look) { return look.renderer == renderer; };
        // A known sprite is already dimmed. Taking it again would keep the dead look as its own
        // and dim it twice, so a repeated call treats just the new ones.
        if (std::any_of(m_looks.begin(), m_looks.end(), isKnown)) continue;
        m_looks.push_back({renderer, renderer->material, renderer->color});
        // The colour counts as hue, saturation and value.
        renderer->material = engine::Material::Named("Custom/Color to HSV");
        // Green scales the saturation and blue the brightness; hue and alpha stay. White with
        // saturation 0.5 and brightness 0.6 becomes (1, 0.5, 0.6).
        renderer->color =
            renderer->color * engine::Color{1, m_deadLevel.DeadSaturation, m_deadLevel.DeadBrightness, 1};
    }
}

} // namespace game
