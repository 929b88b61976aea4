// What a board object does each frame while it is awake.

#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"

#include "beings/Component_FilledWithDeath.h"
#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "board/grid/CameraManager.h"
#include "board/objects/MatchObjectDefinition.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/merge/Merging.h"
#include "engine/anim/Tween.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "game/Game.h"
#include "levels/PlaceRules.h"
#include "ui/GuiManager.h"

namespace game {

using engine::Tween;
using engine::Vec2;
using engine::Time::Delta;

void DrawnObject::Tick() {
    if (!Game::CurrentLevel() || Game::IsSimulationPaused()) return;
    switch (m_matchState) {
    case MatchStateID::Idle:
        Update_FirstIdle();
        break;
    case MatchStateID::SwoopingToCell:
        Update_SwoopToCell();
        break;
    case MatchStateID::SwoopingToOffGridLocation:
        Update_SwoopToOffGridLocation();
        break;
    case MatchStateID::Matching:
        m_merging->Update();
        break;
    case MatchStateID::FlyingToUI:
        Update_FlyingToUI();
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

// --- On its way ---

void DrawnObject::Update_SwoopToCell() {
    if (!m_targetMetaCell) {
        GuiManager::ErrorMessage("Object " + ToString() +
                                 " is trying to run Update_SwoopToCell() with a null m_targetMetaCell.");
        ObjectAnim::PlayHitBoundary(*this);
        return;
    }
    const Vec2 way = m_targetMetaCell.Center() - Position2D();
    const Vec2 step = way * (Delta() * 60 * k_swoopShareOfWayPer60thSecond);
    if (way.Length() <= step.Length() + k_swoopTolerance)
        SwoopToCell_ForceComplete();
    else
        SetRootPosition(Position2D() + step);
}

void DrawnObject::Update_SwoopToOffGridLocation() {
    const Vec2 way = m_offGridSwoopTarget - Position2D();
    const Vec2 step = way * (Delta() * 60 * k_swoopShareOfWayPer60thSecond);
    if (way.Length() > step.Length() + k_swoopTolerance) {
        SetRootPosition(Position2D() + step);
        return;
    }
    SetRootPosition(m_offGridSwoopTarget);
    RemoveGreenArrow();
    SetMatchState(MatchStateID::Idle);
    if (!std::exchange(m_userDirectedOffGridSwoop, false)) return;
    CheckForMatchPartners_OffGrid();
    TryActivateMatch();
    CheckForDropOnMonsterActionTarget();
}

void DrawnObject::TryFlyToUIAtScreenLocation(engine::Object* uiTarget, std::function<void()> hitUICallback) {
    if (!IsInAKillableState() || m_matchState == MatchStateID::ReservedByEnemy ||
        m_matchState == MatchStateID::Dying || m_matchState == MatchStateID::Keyhole)
        return;
    m_uiTarget = uiTarget;
    m_hitUICallback = std::move(hitUICallback);
    SetMatchState(MatchStateID::FlyingToUI);
    engine::Template::CreateAt("ItemTrailFX", DrawnObjectPosition(), m_localPositionAnimTarget);
}

void DrawnObject::Update_FlyingToUI() {
    constexpr float k_screensPerSecond = 1.5f;
    const Vec2 way = GuiManager::GetWorldPositionOfGUI(m_uiTarget).XY() - DrawnObjectPosition2D();
    const float step =
        CameraManager::Instance()->ScreenWidthHeightFactorInWorldCoords() * k_screensPerSecond * Delta();
    if (way.Length() >= step) return MoveRootPosition(way.Normalized() * step);
    if (const auto hit = std::exchange(m_hitUICallback, {})) hit(); // once: it may pay
    if (IsFlyingToUI()) TrySetToSetToDying(DeathReasonID::ReachedTarget, true);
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
    if (Definition->DiesAfterTimeout() && m_deathTimer && CanLoseLifetimeRightNow()) {
        m_deathTimer->Update(Delta());
        if (m_deathTimer->Done()) TrySetToSetToDying(DeathReasonID::LifeTimedOut);
    }
}

bool DrawnObject::CanLoseLifetimeRightNow() const {
    switch (m_matchState) {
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
        return !Dead() && (PlaceRules::Here().ages || Definition->IsUIKindOfObject);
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
