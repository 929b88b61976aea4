/*
 * Lets a board object heal the land around it and then vanish. A countdown or a tap starts a pulse
 * timer, and when that has run out the object is set to dying and its anchor cell heals the
 * neighbours. A healer that still lies dead reacts to the other custom call instead, by healing
 * its own tile.
 */
#include "beings/land/Component_NeighborHealer.h"

#include "board/behaviours/CustomCalls.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "sound/AudioManager.h"

namespace game {

REGISTER_COMPONENT(Component_NeighborHealer)

template <void (Component_NeighborHealer::*Call)()> static void CallHealer(DrawnObject* object) {
    // Objects without a healer, and those already dying, ignore the call.
    auto* healer = object->Get<Component_NeighborHealer>();
    if (healer && !object->IsDying()) (healer->*Call)();
}
// Initialising this array is what registers the two calls.
static const bool s_healerCalls[] = {
    CustomCalls::OnObject("NeighborHealerActivate", CallHealer<&Component_NeighborHealer::NeighborWasHealed>),
    CustomCalls::OnObject("CustomCall_NeighborHealerActivate",
                          CallHealer<&Component_NeighborHealer::Tapped>)};

void Component_NeighborHealer::Tick() {
    auto* object = Get<DrawnObject>();
    if (Game::IsSimulationPaused() || object->IsIcon || object->IsDying()) return;
    if (m_pulse) {
        m_pulse->Update(engine::Time::Delta());
        if (m_pulse->Done()) HealNeighbors();
    } else if (!object->Dead()) {
        // Runs only while the object isn't dead, so the ten seconds begin once its land is healed.
        m_countDown.Update(engine::Time::Delta());
        if (m_countDown.Going()) return;
        object->TriggerTapBehavior(); // goals count it as woken, however it woke
        // The tap behaviour may already have led here through the custom call. Then m_pulse is set
        // and this second call does nothing.
        Tapped();
    }
}

void Component_NeighborHealer::Tapped() {
    constexpr float k_secondsToReachNeighbors = 0.75f;
    if (m_pulse) return;
    m_pulse.emplace(k_secondsToReachNeighbors);
    auto* object = Get<DrawnObject>();
    engine::Template::CreateAt("ParticleRoot_NeighborHealPulse", object->Root()->Position());
    AudioManager::PlayAt(SoundClipId::SFX_ActivateNeighborHealerWoosh, object->Root(),
                         object->DrawnObjectPosition());
}

void Component_NeighborHealer::HealNeighbors() {
    auto* object = Get<DrawnObject>();
    // Dying comes before healing. If it is refused, nothing is healed, and m_pulse stays set so
    // that a later tick can try again.
    if (!object->m_metaCell || !object->TrySetToSetToDying(DeathReasonID::PurposeFulfilled)) return;
    if (object->m_metaCell.Anchor()->TryInfiniteHealNeighbors())
        AudioManager::PlayAt(SoundClipId::SFX_ActivateNeighborHealer, object->Root(),
                             object->DrawnObjectPosition());
}

void Component_NeighborHealer::NeighborWasHealed() {
    const auto* object = Get<DrawnObject>();
    if (object->Dead() && object->m_metaCell) object->m_metaCell.Anchor()->TryInstantHeal();
}

} // namespace game
