// What a board object does each frame while it is awake.

#include "beings/Component_FilledWithDeath.h"
#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/MatchObjectDefinition.h"
#include "board/objects/Movement.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/merge/Merging.h"
#include "engine/anim/Tween.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "game/Game.h"
#include "levels/PlaceRules.h"

namespace game {

using engine::Tween;
using engine::Time::Delta;

void DrawnObject::Tick() {
    if (!Game::CurrentLevel() || Game::IsSimulationPaused()) return;
    switch (m_matchState) {
    case MatchStateID::Idle:
        Update_FirstIdle();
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
        UpdateDying();
        break;
    case MatchStateID::PostSwoopStillSelected:
    case MatchStateID::Icon:
        if (!HasActiveTimers()) Sleep();
        break;
    default:
        break; // others move it, or nothing does
    }
    if (IsAlive() && HasSavablePosition()) UpdateLifetimeAndTimers();
}

void DrawnObject::AfterTick() {
    if (!HasSavablePosition()) return;
    UpdateZ(false);
    m_lastPosition = m_root ? m_root->Position() : engine::Vec3();
}

void DrawnObject::Update_FirstIdle() {
    if (!m_didFirstIdleUpdate || m_stayAwakeOnIdle) {
        m_didFirstIdleUpdate = true;
        UpdateZ(true);
        m_merging->TryToGoOnWithChain();
    } else if (!HasActiveTimers()) {
        Sleep();
    }
}

// --- Dying ---

bool DrawnObject::TrySetToSetToDying(DeathReasonID reason, bool instakillOverride, float timeToShrinkAndDie) {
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
    m_instakillOverride |= instakillOverride;
    if (m_instakillOverride || Definition->InstaDeathOnDie) return true;
    m_deathTimer.emplace(timeToShrinkAndDie);
    ObjectAnim::PlayDieFromTimeout(*this);
    return true;
}

void DrawnObject::UpdateDying() {
    if (!Definition->InstaDeathOnDie && !m_instakillOverride) {
        m_deathTimer->Update(Delta());
        if (!m_deathTimer->Done()) return;
    }
    TriggerDeathLootTableAndKillMe();
}

// --- Timers and taps ---

bool DrawnObject::HasActiveTimers() const {
    const auto going = [](const std::optional<Timer>& timer) { return timer && timer->Going(); };
    return going(m_deathTimer) || going(m_tapRechargeTimer) || going(m_autoTapTimer) ||
           going(m_harvestTimeoutTimer);
}

static bool CanLoseLifetimeNow(const DrawnObject& object) {
    switch (object.State()) {
    case MatchStateID::BeingCarried:
    case MatchStateID::Matching:
    case MatchStateID::FlyingToUI:
    case MatchStateID::Dying:
    case MatchStateID::Death:
    case MatchStateID::Icon:
    case MatchStateID::Keyhole:
    case MatchStateID::DrawOnly:
        return false;
    default:
        return !object.Dead() && (PlaceRules::Here().ages || object.Definition->IsUIKindOfObject);
    }
}

void DrawnObject::UpdateLifetimeAndTimers() {
    if (IsPlaceholder || !Definition) return;
    if (m_harvestTimeoutTimer) m_harvestTimeoutTimer->Update(Delta());
    if (m_autoTapTimer) {
        m_autoTapTimer->Update(Delta());
        if (m_autoTapTimer->Done() && m_matchState == MatchStateID::Idle) {
            TriggerTapBehavior();
            if (m_tapsLeft < 1) {
                m_autoTapTimer.reset();
            } else {
                m_autoTapTimer->Reset();
                WakeUp(m_stayAwakeOnIdle); // it fell asleep in this frame if the timer had run out before
            }
        }
    }
    if (m_tapRechargeTimer) {
        m_tapRechargeTimer->Update(Delta());
        if (m_tapRechargeTimer->Done()) {
            TryReplenishTap();
            m_tapRechargeTimer->Reset();
        }
    }
    if (Definition->DiesAfterTimeout() && m_deathTimer && CanLoseLifetimeNow(*this)) {
        m_deathTimer->Update(Delta());
        if (m_deathTimer->Done()) TrySetToSetToDying(DeathReasonID::LifeTimedOut);
    }
}

void DrawnObject::TriggerTapBehavior() {
    if (BoardHooks::TakesTap(*this)) return;
    if (!Definition->TapBehavior) return;
    const bool hadTaps = HasTapsAvailable();
    Definition->TapBehavior->ActivateTapBehavior(*this);
    if (hadTaps) m_lastActivation.emplace();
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
    const int left = (harvest ? m_harvestChargesLeft : 0) + (taps ? m_tapsLeft : 0);
    if (total == 0 || left == m_lastHarvestTapChargeTotalForShrink) return;
    m_lastHarvestTapChargeTotalForShrink = left;
    const float factor = k_smallest + k_smallest * float(left) / float(total);
    const engine::Vec3 scale{m_originalScale.x * factor, m_originalScale.y * factor, m_originalScale.z};
    if (std::exchange(m_restingScale, scale) == scale) return; // a new one goes on appearing
    Tween::StopKind(Owner(), "Punch");
    ObjectAnim::EaseBackToOriginalScale(*this);
}

} // namespace game
