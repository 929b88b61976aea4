/*
 * Runs the isle that asks for one object per lock and gives rewards in return. KeepTime calls Show
 * once a second, which derives the look from the state in CloudIsleManager, while AfterTick
 * follows the drag and hands the right object to TakeIn. TakeIn opens the lock in the manager and
 * starts PartClouds, which holds back Show and taps through m_isOpening until the rewards can be
 * seen. The next tap collects them. Locks and progress live in the manager's saved data; the
 * members here only describe what is on display.
 */
#include "features/cloud_isle/CloudIsleBeacon.h"

#include "analytics/VGAnalyticsHelper.h"
#include "assets/PrefabDB.h"
#include "board/behaviours/Component_ProgressMeter.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/touch/InputManager.h"
#include "board/touch/MasterObjectMover.h"
#include "data/DragonPowerGoal.h"
#include "data/Globals.h"
#include "data/time/Timer.h"
#include "engine/anim/Tween.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/pick/Collider.h"
#include "features/cloud_isle/CloudIsleExperiment.h"
#include "features/cloud_isle/CloudIsleManager.h"
#include "features/cloud_isle/Modal_CloudIsle.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/Modal_UnlockDPFeature.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>
#include <cmath>

namespace game {

REGISTER_COMPONENT(CloudIsleBeacon)

using Manager = CloudIsleManager;
using engine::Seconds;
using engine::Tween;
using engine::Vec2;

// Yields one beacon or none: with the feature off, or no prefab configured, the list is empty.
static const BeaconSource s_isleBeacon([] {
    const FeatureBeaconExperiment& beacon = k_cloudIsleExperiment->BeaconConfig;
    return Manager::IsFeatureEnabled() && !beacon.Prefab.empty() ? std::vector{beacon}
                                                                 : std::vector<FeatureBeaconExperiment>();
});
static const DragonPowerGoal s_isleGoal("Obj/Name/CloudIsle_Beacon",
                                        [] { return BeaconData::PowerFor(FeatureBeaconType::CloudIsle); });

// The cast is unchecked and relies on this beacon type being used by CloudIsleBeacon alone. A null
// from Of stays null, and both callers test for it.
static CloudIsleBeacon* IsleInCamp() {
    return static_cast<CloudIsleBeacon*>(FeatureBeacon::Of(FeatureBeaconType::CloudIsle));
}
static std::optional<Vec2> LockThatPulls() {
    const CloudIsleBeacon* isle = IsleInCamp();
    return isle ? std::optional(isle->LockPosition()) : std::nullopt;
}
// The comma expression assigns both hooks while static objects are set up; the bool exists only to
// make that happen. The hooks are assigned, not added to, and both must cope with a camp that has
// no isle.
static const bool s_isleBoard = (
    BoardHooks::PullBeyondBoard = LockThatPulls,
    BoardHooks::MayLeaveBoard = [] { return IsleInCamp() != nullptr; }, true);

// Uses the silhouette's parent because ShowKind moves and scales the silhouette itself to centre
// each sprite. The parent stays put, so the pull and the effects don't shift with the shape of the
// wanted object.
Vec2 CloudIsleBeacon::LockPosition() const {
    return Silhouette ? Silhouette->Owner()->Parent()->Position().XY() : Object().Position2D();
}

// --- Opening ---

bool CloudIsleBeacon::IsFeatureUnlocked() const {
    return Manager::IsBeaconUnlocked();
}
int CloudIsleBeacon::FeatureDPThreshold() const {
    return k_cloudIsleExperiment->UnlockDP;
}

void CloudIsleBeacon::OnPlaced() {
    // The loop begins with a Show, so placing the isle needs no separate call for its first look.
    StartRoutine(KeepTime());
}

// --- Looks ---

static const char* LookOfIsle() {
    // An active lock decides first. Only without one does the manager's state count, and a
    // complete isle is then split by whether another can be had.
    const SaveData_CloudIsleLock* lock = Manager::ActiveLock();
    if (lock) return lock->Unlocked ? "Reward" : "Silhouette";
    if (Manager::State() != CloudIsleState::Complete) return "Locked";
    return Manager::IsResetAvailable() ? "Complete" : "Vortex";
}

std::string CloudIsleBeacon::Look() const {
    return IsUnlocked() && Manager::State() == CloudIsleState::Complete ? "cloud_isle_done" : "cloud_isle";
}

static void ShowKind(engine::SpriteRenderer* renderer, const std::string& kind, float size) {
    if (!renderer) return;
    renderer->sprite = kind.empty() ? nullptr : PrefabDB::GetSpriteFromPrefab(kind);
    if (!renderer->sprite) return;
    const engine::Rect area = renderer->sprite->Area();
    const float scale = size / std::max(area.width, area.height);
    renderer->Owner()->SetLocalScale({scale, scale, 1});
    renderer->Owner()->SetLocalPosition(engine::Vec3(area.Center() * -scale)); // its middle on the place
}

void CloudIsleBeacon::Show() {
    const std::string look = IsUnlocked() ? LookOfIsle() : "Locked";
    const SaveData_CloudIsleLock* lock = Manager::ActiveLock();
    const bool isNew = IsUnlocked() && !Manager::Saved.HasSeenBeacon;
    // The lock's id is part of the key, so moving from one silhouette to the next redraws although
    // the look has the same name.
    const std::string shown = look + (lock ? lock->InstanceId : "") + (isNew ? " new" : "");
    // m_isOpening must be tested before the exchange. Otherwise m_shown would take the new key
    // while the clouds part, and the Show at the end of PartClouds would find nothing changed and
    // leave the rewards undrawn.
    if (m_isOpening || std::exchange(m_shown, shown) == shown) return;
    UIUtils::SafeSetState(ActiveStateSwitch, look);
    UpdateLook();
    if (auto* picture = Get<engine::SpriteRenderer>()) picture->SetEnabled(look != "Vortex");
    ShowTorches();
    ShowRewards();
    constexpr float k_wantedSize = 0.8f;
    ShowKind(Silhouette, lock ? lock->LockItem : "", k_wantedSize);
    // Gives a new silhouette its shadow colour and ends the old hover. If a drag is still going
    // on, the next AfterTick sets the hover again.
    ShowHover(Hover::None);
    Object().SetLabel(isNew              ? "Script/TapToUnlock"
                      : look == "Reward" ? "Script/Cloud_Isle_Collect_Rewards_Tooltip"
                                         : "");
}

// As many as there are locks, spread around the isle.
void CloudIsleBeacon::ShowTorches() {
    const auto& locks = Manager::Saved.Locks;
    for (const auto& torch : Torches) UIUtils::SafeSetActive(torch.Get(), false);
    // Reads the look from m_shown, so Show must have stored it before calling this. More locks
    // than torches shows none, which also keeps the index below in range and the chosen torches
    // distinct.
    if (!IsUnlocked() || m_shown.starts_with("Vortex") || locks.size() > Torches.size()) return;
    for (std::size_t i = 0; i < locks.size(); ++i) {
        // Takes the middle of each lock's share of the ring. With 12 torches and 3 locks these are
        // 2, 6 and 10.
        engine::StateSwitch* torch = Torches[(2 * i + 1) * Torches.size() / (2 * locks.size())];
        UIUtils::SafeSetActive(torch, true);
        UIUtils::SafeSetState(torch, locks[i].Unlocked ? "Lit" : "Unlit");
    }
}

void CloudIsleBeacon::ShowRewards() {
    constexpr float k_rewardSize = 0.6f;
    const SaveData_CloudIsleLock* lock = Manager::ActiveLock();
    const std::vector<std::string> kinds =
        lock && lock->Unlocked ? lock->RewardItems : std::vector<std::string>();
    // Goes through the places and not the rewards, so places left over from a larger gift are
    // cleared. Rewards beyond the last place are not drawn.
    for (std::size_t i = 0; i < Rewards.size(); ++i)
        ShowKind(Rewards[i], i < kinds.size() ? kinds[i] : "", k_rewardSize);
    // PartClouds switches the clouds on; the Show at its end leads here and takes them away as the
    // rewards appear.
    UIUtils::SafeSetActive(Clouds.Get(), false);
}

// Only after the first tap, which explains it, does the isle take anything.
void CloudIsleBeacon::AskForFirstTap() {
    // A root scale other than the resting one means the isle is still arriving. The arrow then
    // waits for a later round of KeepTime.
    const bool isDriftingIn = Object().Root()->LocalScale() != Object().RestingScale();
    if (IsUnlocked() && !isDriftingIn && !Manager::Saved.HasSeenBeacon) Object().TryAddTapArrow(true);
}

// Polling once a second lets changes in the manager show up without a call from there. Show
// returns early when its key is unchanged, so the idle rounds cost little.
engine::Routine CloudIsleBeacon::KeepTime() {
    constexpr float k_belowIsle = -3.2f; // above it stand the signs
    while (true) {
        Show();
        AskForFirstTap();
        const std::int64_t left = Manager::GetTimeLeftForNextIsle();
        if (IsUnlocked() && left > 0 && Manager::State() != CloudIsleState::Inactive) {
            Component_ProgressMeter* meter = Object().GetProgressBar();
            if (!meter)
                meter =
                    Object().AttachProgressBar("NGUI_InWorld_ProgressMeter_AlarmBonus", true, k_belowIsle);
            // Attaching may yield no meter; the next round then tries again.
            if (meter) {
                // The bar fills over a day of 86400 seconds: with 21600 left it stands at 0.75.
                meter->SetProgress(1 - float(left) / 86400);
                meter->SetText(Localization::Translate("Dialogs/CloudIsle_Reset_TimerPrefix") + " " +
                               Timer::GetDisplayString(engine::TimeSpan::FromSeconds(left), 2));
            }
        } else if (IsUnlocked())
            Object().DetachProgressBar();
        co_await Seconds{1};
    }
}

// --- Dragging something onto it ---

// Around it is nothing but sky: who lets go a little beside it means the isle, too.
static bool IsFingerOver(const DrawnObject& isle) {
    constexpr float k_beside = 0.4f;
    // The isle needs a Collider, whose bounds give the area. For one 4 wide and 3 high, the finger
    // may be up to 2.4 from the centre sideways and 1.9 up or down.
    const engine::Bounds area = isle.Get<engine::Collider>()->WorldBounds();
    const Vec2 finger = InputManager::MouseFingerPositionWorldSpace().XY(), way = finger - area.Center().XY(),
               reach = area.Size().XY() * 0.5f + Vec2{k_beside, k_beside};
    return !InputManager::IsActiveTouchOverUgui() && std::abs(way.x) < reach.x && std::abs(way.y) < reach.y;
}

// None means that the isle can't take anything now or the finger is elsewhere; Wrong is kept for a
// real attempt with another object. IsUnlocked concerns the whole feature, lock->Unlocked only the
// current request, which must still be open.
CloudIsleBeacon::Hover CloudIsleBeacon::HoverOf(const DrawnObject* dragged) const {
    const SaveData_CloudIsleLock* lock = Manager::ActiveLock();
    if (!dragged || !dragged->Definition || dragged == &Object() || !IsUnlocked() || !lock ||
        lock->Unlocked || !Manager::Saved.HasSeenBeacon || !IsFingerOver(Object()))
        return Hover::None;
    return dragged->GetOriginalPrefabName() == lock->LockItem ? Hover::Right : Hover::Wrong;
}

// The mover lets go of an object after this, in the same frame.
void CloudIsleBeacon::AfterTick() {
    const bool isDragging = MasterObjectMover::IsDraggingObject();
    // A hover left from the last frame needs one more pass after the drag has ended, to clear the
    // flag and the colour.
    if (!isDragging && m_hover == Hover::None) return;
    DrawnObject* dragged = isDragging ? MasterObjectMover::Instance().ActiveObject() : nullptr;
    const Hover hover = HoverOf(dragged);
    // Since the mover still holds the object at this point, a raised finger together with a drag
    // marks the frame of the release.
    const bool isReleased = !InputManager::IsDown(KeyInputID::MainAction);
    // Right and Wrong both imply an object, because HoverOf answers None for null, so dragged can
    // be dereferenced here and below.
    if (isReleased && hover == Hover::Right) return TakeIn(*dragged);
    if (isReleased && hover == Hover::Wrong)
        Manager::SendFunnelEvent("invalid_item", dragged->GetOriginalPrefabName());
    // The old object must lose its flag before m_hovering is overwritten, or nothing here would
    // find it again to clear it.
    if (m_hovering && (m_hovering != dragged || hover != Hover::Right)) m_hovering->m_cloudIsleTarget = false;
    m_hovering = hover == Hover::Right ? dragged : nullptr;
    if (m_hovering) {
        m_hovering->m_cloudIsleTarget = true; // the lock pulls it
        m_hovering->m_targetMetaCell.UnhighlightAnyRedCells();
    }
    ShowHover(isReleased ? Hover::None : hover);
}

// The shadow takes colour over the right thing, and turns red over a wrong one.
void CloudIsleBeacon::ShowHover(Hover hover) {
    // Indexed by Hover, in the order None, Right, Wrong. A new value needs its colour at the
    // matching place.
    constexpr engine::Color k_colors[]{
        {0.1f, 0.09f, 0.25f, 0.85f}, {1, 1, 1, 0.75f}, {0.75f, 0.1f, 0.1f, 0.85f}};
    if (Silhouette) Silhouette->color = k_colors[int(hover)];
    // The colour is set on every call, but sparks and punch only on a change; otherwise they would
    // restart in each frame of a steady hover.
    if (std::exchange(m_hover, hover) == hover) return;
    engine::Destroy(m_sparks.Get());
    if (hover == Hover::Right)
        m_sparks = engine::Template::CreateAt("ParticleRoot_KeyholePendingMatch",
                                              engine::Vec3(LockPosition(), Object().Z() - 0.1f), Owner());
    if (hover == Hover::None || !Silhouette) return;
    engine::Object* shadow = Silhouette->Owner();
    // Stopped before the scale is read, so that two punches don't work on the same shadow at once.
    Tween::StopNamed(shadow, "Hover");
    const Vec2 size = shadow->LocalScale().XY();
    Tween::PunchScale(shadow, size * 0.15f, 0.4f).Named("Hover");
}

void CloudIsleBeacon::TakeIn(DrawnObject& thing) {
    m_hovering = nullptr;
    // Asked before the lock opens, because opening it changes the state the answer depends on.
    const bool isLast = Manager::IsOnLastLock();
    // When the manager refuses the object, the shadow goes back to normal and neither sound nor
    // opening follows.
    if (!Manager::UnlockActiveLock(thing)) return ShowHover(Hover::None);
    AudioManager::Play(SoundClipId::SFX_ReviveDeadLand);
    ShowHover(Hover::Right);
    if (isLast) Manager::SendFunnelEvent("complete");
    StartRoutine(PartClouds(isLast));
}

// The last lock of the day opens with more.
engine::Routine CloudIsleBeacon::PartClouds(bool isLast) {
    // The manager already counts the lock as open. Without this flag KeepTime could show the
    // rewards, and a tap collect them, before the clouds have parted.
    m_isOpening = true;
    // Called directly because Show is held back now; the torch of the opened lock lights at once.
    ShowTorches();
    UIUtils::SafeSetActive(Clouds.Get(), true);
    // Taken once before the wait, so the later effects appear where the first one did.
    const engine::Vec3 lock(LockPosition(), Object().Z() - 0.1f);
    engine::Template::CreateAt("ParticleRoot_KeyholeUnlock_CloudDungeon", lock);
    co_await Seconds{1.5f};
    engine::Template::CreateAt("ParticleRoot_FogCleared", lock);
    if (isLast) engine::Template::CreateAt("ParticleRoot_OpenChest2", lock);
    // Must be cleared before the Show below, which would otherwise return without drawing the
    // rewards.
    m_isOpening = false;
    Manager::SendFunnelEvent("ready_to_claim");
    Show();
}

// --- Taps ---

void CloudIsleBeacon::OnTap() {
    if (m_isOpening || m_guard.IsOn()) return;
    if (!IsUnlocked()) {
        Manager::SendFunnelEvent("locked");
        VGAnalyticsHelper::SendUIEvent_Revised("cloud_isle");
        return PopupManager::Show(std::make_shared<UnlockDPFeatureDefinition>(
                                      "Canvas-CloudIsle_Beacon_Unlock", FeatureDPThreshold()),
                                  PopupAdditionMode::STACK);
    }
    // The first tap isn't used up here: it goes on to collect a waiting reward or open a dialog.
    // The beacon is marked as seen before Show, since that builds its label and key from the mark.
    if (!Manager::Saved.HasSeenBeacon) {
        Manager::MarkBeaconSeen();
        Object().TryRemoveTapArrow();
        Show();
        Manager::SendFunnelEvent("unlocked");
        VGAnalyticsHelper::SendTutorialEvent("Cloud_Isle", "", 1);
    }
    const SaveData_CloudIsleLock* lock = Manager::ActiveLock();
    if (lock && lock->Unlocked) {
        // Begun before collecting, so that a quick second tap doesn't go on to open a dialog.
        m_guard.Begin();
        Manager::CollectRewards();
        return Show();
    }
    const bool isComplete = Manager::State() == CloudIsleState::Complete;
    // A finished isle that can't be replaced yet opens no dialog; the tap is only reported.
    if (isComplete && !Manager::IsResetAvailable()) return Manager::SendFunnelEvent("unavailable");
    if (isComplete) {
        AudioManager::Play(SoundClipId::SFX_OpenTomeTip);
        Manager::SendFunnelEvent("reset_gems_popup");
    }
    PopupManager::Show(std::make_shared<CloudIsleModalDefinition>(isComplete ? CloudIsleModalMode::Reset
                                                                             : CloudIsleModalMode::Info));
    VGAnalyticsHelper::SendUIEvent_Revised("cloud_isle");
}

} // namespace game
