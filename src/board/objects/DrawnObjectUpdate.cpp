// What a board object does each frame while it is awake.

#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/Lifetime.h"
#include "board/objects/Looks.h"
#include "board/objects/Movement.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/merge/Merging.h"
#include "config/switches/DebugSwitches.h"
#include "engine/anim/Tween.h"
#include "engine/object/Object.h"
#include "game/Game.h"
#include "levels/ends/LastStars.h"
#include "ui/GuiManager.h"

namespace game {

using engine::Tween;

// Runs a board object for one frame according to its match state, and lets it die or be tapped.
// Tick hands the work to m_life, m_movement or m_merging and then advances the timers of what is
// alive; AfterTick corrects the depth. TrySetToSetToDying only starts a death, which later Ticks
// carry on through m_life. Taps and harvest charges together decide how far the object has shrunk.
static void CheckPlace(const DrawnObject& object, const MetaCell& goal) {
    if (object.RequiresCellPlacement() && (!object.m_metaCell || object.m_metaCell != goal))
        GuiManager::ErrorMessage("It rests where it doesn't belong: " + object.ToString());
}

void DrawnObject::Tick() {
    if (!Game::CurrentLevel() || Game::IsSimulationPaused()) return;
    switch (m_matchState) {
    case MatchStateID::Idle:
        if (DebugSwitches::CheckErrors_ThisIsASlowOperation) CheckPlace(*this, m_targetMetaCell);
        m_life->Rest();
        break;
    case MatchStateID::SwoopingToCell:
    case MatchStateID::SwoopingToOffGridLocation:
    case MatchStateID::FlyingToUI:
        m_movement->Update();
        break;
    case MatchStateID::Matching:
        m_merging->Update();
        break;
    case MatchStateID::Dying:
        m_life->UpdateDying();
        break;
    case MatchStateID::PostSwoopStillSelected:
    case MatchStateID::Icon:
        // Timers advance only in Tick, so an object with one still going has to stay awake.
        if (!HasActiveTimers()) Sleep();
        break;
    default:
        break; // others move it, or nothing does
    }
    // Asked after the switch, because the work there may have changed the state.
    if (IsAlive() && HasSavablePosition()) m_life->UpdateTimers();
}

void DrawnObject::AfterTick() {
    if (!HasSavablePosition()) return;
    // Has to run before lastPlace is overwritten; the other way round UpdateZ would see no
    // movement.
    UpdateZ(false);
    m_movement->lastPlace = m_root ? m_root->Position() : engine::Vec3();
}

// --- Dying ---

bool DrawnObject::TrySetToSetToDying(DeathReasonID reason, bool instakillOverride, float timeToShrinkAndDie) {
    // In these states something else has hold of the object, it is dying already, or it is merely
    // drawn. False means that nothing was changed, and callers such as the sale must then stop.
    switch (m_matchState) {
    case MatchStateID::BeingCarried:
    case MatchStateID::ReservedForMatch:
    case MatchStateID::ReservedByEnemy:
    case MatchStateID::Matching:
    case MatchStateID::Dying:
    case MatchStateID::Death:
    case MatchStateID::Icon:
    case MatchStateID::Keyhole:
    case MatchStateID::DrawOnly:
        return false;
    default:
        break;
    }
    SetMatchState(MatchStateID::Dying);
    m_deathReason = reason;
    StopBeingDropTarget();
    m_life->diesAtOnce |= instakillOverride;
    // No shrinking here, so neither timer nor animation is started.
    if (m_life->diesAtOnce || Definition->InstaDeathOnDie) return true;
    // Replaces a lifetime timer that may be running; from here on it measures the shrinking.
    m_deathTimer.emplace(timeToShrinkAndDie);
    ObjectAnim::PlayDieFromTimeout(*this);
    return true;
}

// --- Timers and taps ---

bool DrawnObject::HasActiveTimers() const {
    const auto going = [](const std::optional<Timer>& timer) { return timer && timer->Going(); };
    return going(m_deathTimer) || going(m_tapRechargeTimer) || going(m_autoTapTimer) ||
           going(m_harvestTimeoutTimer);
}

void DrawnObject::TriggerTapBehavior() {
    if (BoardHooks::TakesTap(*this) || AsksWhetherToEnd(*this)) return;
    if (!Definition->TapBehavior) return;
    // Read before the tap is spent: the last tap leaves none available, yet it must still count as
    // an activation.
    const bool hadTaps = HasTapsAvailable();
    Definition->TapBehavior->ActivateTapBehavior(*this);
    if (hadTaps) m_life->lastActivation.emplace();
}

void DrawnObject::TryReplenishTap() {
    if (m_tapsLeft >= m_startingTaps) return;
    ++m_tapsLeft;
    TryAddTapArrow(false);
    RefreshShrinkScaleFromTapOrHarvest();
}

void DrawnObject::RefreshShrinkScaleFromTapOrHarvest() {
    constexpr float k_smallest = 0.5f; // of an object that is used up
    if (m_matchState == MatchStateID::BeingCarried || IsIcon) return;
    const bool harvest = Definition->ShrinkWithHarvest && m_startingHarvestCharges > 0;
    const bool taps = Definition->TapBehavior && Definition->TapBehavior->ShrinkOnTap && m_startingTaps > 0;
    const int total = (harvest ? m_startingHarvestCharges : 0) + (taps ? m_startingTaps : 0);
    // Both counters share one scale. With 1 of 4 charges and 3 of 6 taps left, 4 of 10 remain,
    // which gives 0.5 + 0.5 * 0.4 = 0.7.
    const int left = (harvest ? m_harvestChargesLeft : 0) + (taps ? m_tapsLeft : 0);
    if (total == 0) return;
    if (!m_looks->ShrinkTo(k_smallest + k_smallest * float(left) / float(total)))
        return; // a new one goes on appearing
    // A punch still running would work on the scale at the same time as the easing.
    Tween::StopKind(Owner(), "Punch");
    ObjectAnim::EaseBackToOriginalScale(*this);
}

} // namespace game
