/*
 * Answers questions about a board object's kind and about what its present state permits, and
 * changes that state. The queries mostly test m_matchState against a list of states and then add
 * conditions from the kind, the place's rules or dead land. Identity and saving go by
 * OriginalDefinition, while behaviour such as selling, dragging and strength goes by Definition;
 * the two differ for a placeholder. SetMatchState() wakes the object with each change, so code
 * that writes m_matchState directly would have to wake it itself.
 */
#include "board/objects/DrawnObject.h"

#include "beings/land/Component_FilledWithDeath.h"
#include "board/PlaceRules.h"
#include "board/behaviours/LootBundle.h"
#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "board/grid/Cell.h"
#include "board/objects/Lifetime.h"
#include "board/objects/Looks.h"
#include "board/objects/Movement.h"
#include "board/objects/ObjectPart.h"
#include "board/objects/Reservations.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/marks/ObjectMarks.h"
#include "board/objects/merge/Merging.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "levels/WindLoot.h"
#include "ui/GuiManager.h"

#include <algorithm>
#include <initializer_list>

namespace game {

REGISTER_COMPONENT(DrawnObject)

using State_ = MatchStateID;

static bool IsOneOf(MatchStateID state, std::initializer_list<MatchStateID> states) {
    return std::find(states.begin(), states.end(), state) != states.end();
}

// The parts are declared ahead of m_guid, m_matchState, m_root and the other private fields, so
// those have no values yet while the parts are built. A part's constructor may keep the reference
// but mustn't read them.
DrawnObject::DrawnObject()
    : m_life(std::make_unique<Lifetime>(*this)),
      m_looks(std::make_unique<Looks>(*this)),
      m_merging(std::make_unique<Merging>(*this)),
      m_movement(std::make_unique<Movement>(*this)),
      m_reservations(std::make_unique<Reservations>(*this)),
      m_marks(std::make_unique<ObjectMarks>(*this)) {}
// Defaulted here and not in the header, because destroying the unique_ptrs needs the complete
// types of the parts, which the header only forward-declares.
DrawnObject::~DrawnObject() = default;

// --- What it is ---

std::string DrawnObject::ToString() const {
    return GetOriginalPrefabName();
}

// Before a kind is known, the node's name has to do, so messages about half-made objects still
// name something.
std::string DrawnObject::GetOriginalPrefabName() const {
    return OriginalDefinition ? OriginalDefinition->PrefabName : Name();
}

bool DrawnObject::HasCategory(CategoryID category) const {
    return Definition && Definition->HasCategory(category);
}
// An object without a kind counts as one that needs cells.
bool DrawnObject::RequiresCellPlacement() const {
    return !OriginalDefinition || OriginalDefinition->RequiresCellPlacement;
}

// With a kind's Strength of 5 and an own value of 8, this gives 8 if the kind uses dynamic
// strength, else 5. Without an own value it is 5 either way, and without a kind 0.
float DrawnObject::Strength() const {
    if (!Definition) return 0;
    return Definition->UsesDynamicStrength ? m_life->strength.value_or(Definition->Strength)
                                           : Definition->Strength;
}
void DrawnObject::SetStrength(float strength) {
    if (Definition && Definition->UsesDynamicStrength)
        m_life->strength = strength;
    else
        GuiManager::ErrorMessage(
            "Trying to set dynamic Strength value on an object that doesn't use dynamic strength: " +
            ToString());
}

// --- Its state ---

void DrawnObject::SetMatchState(MatchStateID state) {
    // Setting the state that it already has wakes it too, and clears an earlier wish to stay
    // awake, since WakeUp() gets its default argument.
    m_matchState = state;
    WakeUp();
}
void DrawnObject::WakeUp(bool stayAwakeOnIdle) {
    if (!IsAlive()) return;
    m_life->staysAwake = stayAwakeOnIdle;
    SetEnabled(true);
}
void DrawnObject::Sleep() {
    m_life->staysAwake = false;
    SetEnabled(false);
}

bool DrawnObject::Verify() const {
    if (IsAlive()) return true;
    GuiManager::ErrorMessage("A board object that is gone was used: " + ToString());
    return false;
}

// An object without any ObjectPart passes the last test, as all_of is true for an empty list;
// otherwise a single part can veto.
bool DrawnObject::IsInASelectableState() const {
    return Definition && Definition->Selectable && !Dead() &&
           IsOneOf(m_matchState,
                   {State_::Idle, State_::SwoopingToCell, State_::SwoopingToOffGridLocation,
                    State_::PostSwoopStillSelected, State_::ReservedForMatchRecheck, State_::Keyhole}) &&
           std::ranges::all_of(Owner()->GetAll<ObjectPart>(), &ObjectPart::AllowsSelection);
}
// Off the grid m_metaCell is empty, so no sticky cell can hold the object.
bool DrawnObject::IsInADraggableState() const {
    return Definition && Definition->Draggable && !(m_metaCell && m_metaCell.Anchor()->IsSticky) &&
           IsInASelectableState();
}
bool DrawnObject::InTappableState() const {
    return !IsOneOf(m_matchState, {State_::BeingCarried, State_::FlyingToUI, State_::Dying, State_::Death,
                                   State_::Icon, State_::DrawOnly});
}
// ignoreSellable lifts only the kind's own ban. The state, the place's canSell and an active root
// still count.
bool DrawnObject::IsInASellableState(bool ignoreSellable) const {
    return IsAlive() && Definition && (ignoreSellable || Definition->GetIsSellable()) &&
           !IsOneOf(m_matchState, {State_::BeingCarried, State_::ReservedForMatch, State_::Matching,
                                   State_::Dying, State_::Death, State_::Icon, State_::DrawOnly}) &&
           PlaceRules::Here().canSell && m_root->IsActive();
}
// Dying isn't in the list, so an object that is already shrinking passes. Callers that mustn't
// catch it then test for that themselves, as TryFlyToUIAtScreenLocation() does.
bool DrawnObject::IsInAKillableState() const {
    return !IsOneOf(m_matchState, {State_::BeingCarried, State_::ReservedForMatch, State_::Matching,
                                   State_::Death, State_::Icon, State_::DrawOnly});
}
bool DrawnObject::BeingIsAttackable() const {
    return IsOneOf(m_matchState, {State_::Idle, State_::SwoopingToCell, State_::SwoopingToOffGridLocation,
                                  State_::PostSwoopStillSelected});
}
bool DrawnObject::ShouldCheckForSpriteFlip() const {
    return !IsOneOf(m_matchState, {State_::BeingCarried, State_::ReservedForMatch, State_::ReservedByEnemy,
                                   State_::Matching, State_::Dying, State_::Death, State_::Icon,
                                   State_::Keyhole, State_::DrawOnly});
}
bool DrawnObject::CanSpawnObjectsRightNow() const {
    return (BeingIsAttackable() || m_matchState == State_::ReservedForMatchRecheck) && !Dead();
}
// The state is compared first, so Verify() reports a vanished object only if it was idle.
bool DrawnObject::AvailableForGeneralUse() const {
    return m_matchState == State_::Idle && Verify() && !Dead();
}
bool DrawnObject::HasSavablePosition() const {
    return m_matchState != State_::Icon && m_matchState != State_::DrawOnly;
}

bool DrawnObject::ShouldSave() const {
    if (!Verify() || !OriginalDefinition) return false;
    // This comes before the other tests: a dying object is saved only if it is an unsummoned
    // monster, and then whatever its kind's Saves says.
    if (IsDying()) return IsAMonster() && m_deathReason == DeathReasonID::UnSummoned;
    const auto* wind = Get<Component_WindCarried>();
    if (wind && !wind->IsThePlayers()) return false; // nobody has caught it yet
    return OriginalDefinition->Saves &&
           !IsOneOf(m_matchState, {State_::BeingCarried, State_::FlyingToUI, State_::Icon, State_::DrawOnly});
}
bool DrawnObject::CanBringHome() const {
    return !IsDying() && HasSavablePosition() && Definition->CanTakeHome;
}

bool DrawnObject::HasTapsAvailable() const {
    return m_tapsLeft > 0 || (Definition && Definition->InfiniteTaps);
}
// Made at the first call, even if the caller only wants to read it. The object owns it, so the
// reference is good no longer than the object.
LootBundle& DrawnObject::CustomLootBundle() {
    if (!m_customLootBundle) m_customLootBundle = std::make_unique<LootBundle>();
    return *m_customLootBundle;
}
// For a cost of 5 gems where the place locks for gems, this is true until m_onTapCostPaid is set;
// from then on WasUnlockedWithGems() is true instead. At a cost of 0 both are false.
bool DrawnObject::OnTapRequiresPayment() const {
    return Definition && Definition->OnTapGemCost() >= 1 && !m_onTapCostPaid &&
           PlaceRules::Here().locksForGems;
}
bool DrawnObject::WasUnlockedWithGems() const {
    return m_onTapCostPaid && Definition->OnTapGemCost() >= 1 && PlaceRules::Here().locksForGems;
}

} // namespace game
