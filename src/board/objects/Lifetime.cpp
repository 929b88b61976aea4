/*
 * Carries a board object through its life: it gets a number and a place in the level's lists, its
 * counters are filled or restored, its timers run, and its death may drop loot. RestoreCounters
 * has to run before FillCounters, which asks hasOwnCounters whether to keep what was restored. A
 * lifetime that runs out in UpdateTimers only starts the dying; UpdateDying then waits for the end
 * of it and hands over to EndAndLeaveLoot. The counter for numbers is shared by all objects, while
 * the counters and timers lie in the DrawnObject itself.
 */
#include "board/objects/Lifetime.h"

#include "board/GameActionHandler.h"
#include "board/PlaceRules.h"
#include "board/behaviours/Component_Spawner.h"
#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "board/behaviours/SpawnBehaviorDefinition.h"
#include "board/objects/BoardObjects.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/merge/Merging.h"
#include "data/loot/LootTable.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "framework/events/SystemEventManager.h"
#include "framework/events/SystemEventsDataModels.h"
#include "framework/logging/ErrorReporting.h"
#include "save/records/board/SaveData_DrawnObject.h"
#include "sound/AudioManager.h"
#include "ui/GuiManager.h"

#include <algorithm>
#include <utility>

namespace game {

using engine::Time::Delta;

// --- The lists of its level ---

// Numbers grow for the whole run, and stay above every restored one.
static std::uint64_t s_guidCounter = 1;

// Damage in a save must not use them up.
static bool IsGuid(std::uint64_t number) {
    // The upper bound leaves the counter far from overflow even after the highest number accepted:
    // guid + 1 is then at most 2^62.
    return number > 0 && number < std::uint64_t(1) << 62;
}

void Lifetime::ReserveGuid(std::uint64_t guid) {
    // With the counter at 10, reserving 41 moves it to 42, while reserving 5 leaves it at 10.
    // Numbers out of range are ignored.
    if (IsGuid(guid)) s_guidCounter = std::max(s_guidCounter, guid + 1);
}
void Lifetime::TakeNewGuid() {
    m_object.m_guid = s_guidCounter++;
}

void Lifetime::EnterByGuid() {
    if (!IsGuid(m_object.GUID())) TakeNewGuid();
    // The object already listed keeps its number and the newcomer changes, until it has one that
    // is free. Entering under a taken number would put two objects under one key.
    while (DrawnObject::GuidExists(m_object.GUID())) {
        const std::uint64_t taken = m_object.GUID();
        TakeNewGuid();
        ErrorReporting::RecordLog("Trying to add dupe GUID to GUID map: " + m_object.Name() +
                                  ", resetting guid " + std::to_string(taken) + " -> " +
                                  std::to_string(m_object.GUID()));
    }
    ReserveGuid(m_object.GUID());
    BoardObjects::Here().byGuid.Set(m_object.GUID(), &m_object);
}

void Lifetime::EnterLists() {
    if (!m_object.LoadedFromSave) EnterByGuid(); // restored ones came with their record
    if (m_object.State() != MatchStateID::Keyhole)
        BoardObjects::Here().AddToLists(m_object); // the player has no such thing yet
}

// An icon or an object without a definition is passed over. For others a failed removal is
// reported, unless the object is known never to have been listed.
void Lifetime::LeaveLists() {
    if (!m_object.Definition || m_object.IsIcon) return;
    if (!BoardObjects::Here().Remove(m_object) && !wasNeverOnBoard)
        GuiManager::ErrorMessage("Object wasn't found in the GUID Map: " + m_object.ToString());
}

void Lifetime::TallyDragonPower() {
    // The flag is set even if the object doesn't count, so a later call does nothing and the power
    // can't be added twice.
    if (std::exchange(m_isDragonPowerTallied, true) || !m_object.ShouldCountDragonPower()) return;
    const int power = m_object.Definition->DragonPower;
    BoardObjects::Here().AddDragonPower(power);
    SystemEventManager::Instance().RaiseEvent(SystemEventType::OnDragonCreated,
                                              OnDragonCreatedData{power, &m_object});
}
void Lifetime::UntallyDragonPower() {
    // An object that was never tallied has added nothing, so nothing is taken off for it.
    if (m_isDragonPowerTallied && m_object.ShouldCountDragonPower())
        BoardObjects::Here().AddDragonPower(-m_object.Definition->DragonPower);
}

// --- Its counters ---

void Lifetime::FillCounters() {
    DrawnObject& object = m_object;
    const MatchObjectDefinition& kind = *object.Definition;
    // Stands before the return because restored objects need the component too.
    if (kind.SpawnsObjects()) object.Owner()->Add<Component_Spawner>();
    if (object.LoadedFromSave && hasOwnCounters) return;
    if (kind.SpawnsObjects()) object.m_spawnChargesLeft = kind.SpawnDefinition->SpawnCycleCharges;
    // One random draw goes into both fields, so that the taps left start out equal to the full
    // number.
    object.m_tapsLeft = object.m_startingTaps = kind.NumTaps.Random();
    if (kind.TapBehavior && kind.TapBehavior->RechargesTaps())
        object.m_tapRechargeTimer.emplace(kind.TapBehavior->OnTapRechargeEveryNSeconds);
    if (kind.HarvestIsExhaustible())
        object.m_harvestChargesLeft = object.m_startingHarvestCharges = kind.HarvestCharges;
    if (kind.LifetimeRange) object.m_deathTimer.emplace(*kind.LifetimeRange);
    object.HP = float(kind.StartingHP);
}

// What the table gave or took since then holds: new counters begin afresh, and so do damaged ones.
void Lifetime::RestoreCounters(const SaveData_DrawnObject& saved) {
    // Reads the original definition, whereas FillCounters reads the current one.
    DrawnObject& object = m_object;
    const MatchObjectDefinition& kind = *object.OriginalDefinition;
    hasOwnCounters = saved.m_isOriginalObjectInitialized;
    // Taps count as never given if the number left is missing or negative, or if the save began
    // with none although the kind now has at least one. Left 0 of 3 is kept, as those were used
    // up; left 2 of 0 is drawn anew when NumTaps.Min is 1.
    const bool neverHadTaps =
        saved.m_tapsLeft.value_or(-1) < 0 || (saved.m_startingTaps < 1 && kind.NumTaps.Min > 0);
    object.m_startingTaps = neverHadTaps ? kind.NumTaps.Random() : saved.m_startingTaps;
    // The saved value is read only when neverHadTaps is false, which means that it exists. The
    // line above must come first, as new taps are copied from it.
    object.m_tapsLeft = neverHadTaps ? object.m_startingTaps : *saved.m_tapsLeft;
    object.HasBeenTapped = saved.m_hasBeenTapped;
    object.m_onTapCostPaid = saved.m_onTapCostPaid;
    const int mostLoot = kind.TapBehavior ? kind.TapBehavior->LootCount().Max : 0;
    // The inner max keeps the upper bound from falling below the lower one, which std::clamp
    // doesn't allow. Without a tap behaviour the result is 0.
    object.LootLeftToDrop = std::clamp(saved.m_lootLeftToDrop, 0, std::max(mostLoot, 0));
    if (kind.TapBehavior && kind.TapBehavior->RechargesTaps()) {
        const float period = kind.TapBehavior->OnTapRechargeEveryNSeconds;
        object.m_tapRechargeTimer =
            saved.m_tapRechargeTimer ? Timer(*saved.m_tapRechargeTimer) : Timer(period);
        // Progress comes from the save, but the full period comes from the game data, so that a
        // changed period applies to restored objects too.
        object.m_tapRechargeTimer->SetOriginalTime(period);
    }
    if (kind.HarvestIsExhaustible()) {
        // At least one charge remains: a saved 0 becomes 1.
        object.m_harvestChargesLeft = std::max(saved.m_harvestChargesLeft.value_or(kind.HarvestCharges), 1);
        object.m_startingHarvestCharges = saved.m_startingHarvestCharges.value_or(kind.HarvestCharges);
    }
    if (kind.SpawnsObjects())
        object.m_spawnChargesLeft =
            saved.m_spawnChargesLeft.value_or(kind.SpawnDefinition->SpawnCycleCharges);
    if (kind.LifetimeRange)
        object.m_deathTimer =
            saved.m_deathTimerData ? Timer(*saved.m_deathTimerData) : Timer(*kind.LifetimeRange);
    constexpr RangeF k_strengths{0, 1e9f}; // they are paid out as whole numbers
    if (kind.UsesDynamicStrength && saved.m_dynamicStrength && k_strengths.Contains(*saved.m_dynamicStrength))
        strength = saved.m_dynamicStrength;
    // Caps the saved value at what the kind has now: 80 saved with StartingHP 50 gives 50.
    object.HP = std::min(saved.m_hp, float(kind.StartingHP));
}

// --- Each frame ---

void Lifetime::Rest() {
    // The first call sorts the object into depth and lets a merge chain go on; later calls put it
    // to sleep once no timer is active. With staysAwake each call takes the first branch, so it
    // never gets to sleep here.
    if (!m_hasRested || staysAwake) {
        m_hasRested = true;
        m_object.UpdateZ(true);
        m_object.m_merging->TryToGoOnWithChain();
    } else if (!m_object.HasActiveTimers()) {
        m_object.Sleep();
    }
}

// A lifetime stands still while the object is carried, merging, flying to the interface, dying or
// merely shown. Otherwise it runs where the place lets things age, and for interface kinds
// everywhere.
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

void Lifetime::UpdateTimers() {
    DrawnObject& object = m_object;
    if (object.IsPlaceholder || !object.Definition) return;
    if (object.m_harvestTimeoutTimer) object.m_harvestTimeoutTimer->Update(Delta());
    if (object.m_autoTapTimer) {
        object.m_autoTapTimer->Update(Delta());
        // A timer that runs out while the object is busy isn't reset, so the tap is made up for as
        // soon as it is idle.
        if (object.m_autoTapTimer->Done() && object.State() == MatchStateID::Idle) {
            object.TriggerTapBehavior();
            if (object.m_tapsLeft < 1) {
                object.m_autoTapTimer.reset();
            } else {
                object.m_autoTapTimer->Reset();
                object.WakeUp(staysAwake); // it fell asleep in this frame if the timer had run out before
            }
        }
    }
    if (object.m_tapRechargeTimer) {
        object.m_tapRechargeTimer->Update(Delta());
        if (object.m_tapRechargeTimer->Done()) {
            object.TryReplenishTap();
            // Begins a new period whether or not a tap was added.
            object.m_tapRechargeTimer->Reset();
        }
    }
    if (object.Definition->DiesAfterTimeout() && object.m_deathTimer && CanLoseLifetimeNow(object)) {
        object.m_deathTimer->Update(Delta());
        if (object.m_deathTimer->Done()) object.TrySetToSetToDying(DeathReasonID::LifeTimedOut);
    }
}

void Lifetime::UpdateDying() {
    if (!m_object.Definition->InstaDeathOnDie && !diesAtOnce) {
        // The field that measured the lifetime now measures the dying. It must hold a timer here,
        // unless the object dies at once.
        m_object.m_deathTimer->Update(Delta());
        if (!m_object.m_deathTimer->Done()) return;
    }
    EndAndLeaveLoot();
}

void Lifetime::EndAndLeaveLoot() {
    // What is needed later is read into locals first, since the object is not to be used after its
    // destruction below.
    const DeathReasonID reason = m_object.DeathReason();
    if (reason == DeathReasonID::LifeTimedOut)
        GameActionHandler::RegisterAction(GameActionTypeID::DieFromTimeout, &m_object, 1);
    // Other reasons, such as ReachedTarget, leave nothing behind.
    const bool leavesSomething = reason == DeathReasonID::LifeTimedOut ||
                                 reason == DeathReasonID::HarvestedAway || reason == DeathReasonID::Tapped;
    LootTable* loot = leavesSomething ? m_object.Definition->DeathLootTable() : nullptr;
    const std::string drop = loot ? loot->DropPrefab() : "";
    const engine::Vec2 place = m_object.Position2D();
    const ItemSource source = ItemSource::FromLoot(m_object.GetOriginalPrefabName());
    m_object.DestroyDrawnObject(reason); // first, so that its cells are free again
    if (drop.empty()) return;
    DrawnObject::CreateAtPointAndSwoopToFreeCell(drop, place, source);
    AudioManager::PlayAt(SoundClipId::SFX_ObjectGrowsOrMiscAppears, nullptr, engine::Vec3(place));
}

} // namespace game
