// What dragons and zomblins do with a board object: reserve it, work on it, harvest it, carry it.

#include "beings/dragons/Monster.h"
#include "board/GameActionHandler.h"
#include "board/PlaceRules.h"
#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/Looks.h"
#include "board/objects/ObjectPart.h"
#include "board/objects/Reservations.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/switches/DebugSwitches.h"
#include "data/Globals.h"
#include "data/loot/LootTable.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "sound/AudioManager.h"
#include "ui/GuiManager.h"

#include <algorithm>

namespace game {

// --- General use: by as many as like ---

bool DrawnObject::HasUsers() const {
    return m_reservations->HasUsers();
}
bool DrawnObject::TryReserveForGeneralUse(DrawnObject& reserver) {
    if (!AvailableForGeneralUse()) return false;
    // Only the debug switch looks for this, so callers must themselves pair each reservation with
    // one release.
    if (DebugSwitches::CheckErrors_ThisIsASlowOperation && m_reservations->Has(reserver)) {
        GuiManager::ErrorMessage(reserver.ToString() + " uses this already: " + ToString());
        return false;
    }
    m_reservations->Add(reserver);
    return true;
}
void DrawnObject::ReleaseFromUse(const DrawnObject& user) {
    if (DebugSwitches::CheckErrors_ThisIsASlowOperation && !m_reservations->Has(user))
        GuiManager::ErrorMessage(user.ToString() + " releases what it doesn't use: " + ToString());
    m_reservations->Release(user);
}

bool DrawnObject::NeedsBuilding() const {
    return std::ranges::any_of(Owner()->GetAll<ObjectPart>(), &ObjectPart::OffersWork);
}
bool DrawnObject::Build_IsAvailable() const {
    return AvailableForGeneralUse() && NeedsBuilding();
}
bool DrawnObject::TryReserveForBuild(DrawnObject& reserver) {
    // A build reservation is an ordinary general use, so ReleaseFromUse ends it too.
    return Build_IsAvailable() && TryReserveForGeneralUse(reserver);
}

bool DrawnObject::HasActionsAvailable(AutonomyLevelID autonomy) const {
    // The autonomy level matters to harvesting alone.
    return (Definition->DragonBreakable && AvailableForGeneralUse()) || Harvest_IsAvailable(autonomy) ||
           Build_IsAvailable();
}

// --- Zomblins ---

bool DrawnObject::TryClaimForEnemyAction() {
    if (!EnemeyCanTargetForUse()) return false;
    // While the claim lasts the object can't be sold or otherwise set dying, as TrySetToSetToDying
    // refuses this state. UnclaimByEnemy ends it.
    SetMatchState(MatchStateID::ReservedByEnemy);
    return true;
}
// Also one that it hadn't reached yet, which may be merging or dying.
void DrawnObject::UnclaimByEnemy() {
    if (m_matchState == MatchStateID::ReservedByEnemy) SetMatchState(MatchStateID::Idle);
}

bool DrawnObject::InRangeToAttack(const DrawnObject& target) const {
    const engine::Vec2 way = target.Position2D() - Position2D();
    // The range is a square, not a circle: with a range of 2, a target 1.5 away on both axes is
    // within it, though 2.12 away in a straight line. Exactly 2 is too far.
    return std::max(std::fabs(way.x), std::fabs(way.y)) < Definition->AttackInitiationRange;
}

// --- Harvesting ---

bool DrawnObject::Harvest_IsAvailable(AutonomyLevelID autonomy) const {
    if (!AvailableForGeneralUse() || !Definition->HarvestLoot()) return false;
    // The two checks that follow hold back only a dragon acting on its own, not one sent by the
    // player.
    const bool byItself = autonomy == AutonomyLevelID::Autonomous;
    if (byItself && Definition->HarvestRequiresDeadLand && !Board::Instance()->HasDeadCells()) return false;
    if (byItself && Definition->PreventHomeAutonomyHarvest && PlaceRules::Here().keepsHarvestsForPlayer)
        return false;
    if (!HarvestSlotsAvailable(autonomy)) return false;
    if (m_harvestTimeoutTimer && m_harvestTimeoutTimer->Going()) return false;
    const int harvesters = m_reservations->Harvesters();
    // Each harvester at work has a charge spoken for. With 3 charges and 2 harvesters a third may
    // come; with 2 and 2 it may not by itself, but the player may still send it while a slot is
    // free. With no charges and no harvesters nobody may.
    return !Definition->HarvestIsExhaustible() || m_harvestChargesLeft > harvesters ||
           (harvesters > 0 && !byItself);
}

bool DrawnObject::HarvestSlotsAvailable(AutonomyLevelID autonomy) const {
    return m_reservations->HasSlotFor(autonomy);
}

bool DrawnObject::TryReserveForHarvest(Monster& reserver, AutonomyLevelID autonomy) {
    // Being available isn't enough, as TryAddHarvester can still refuse; the caller holds a
    // reservation only on true.
    return Harvest_IsAvailable(autonomy) && m_reservations->TryAddHarvester(reserver);
}

void DrawnObject::ReleaseFromHarvestReservation(const Monster& harvester) {
    m_reservations->ReleaseHarvester(harvester);
}

// Takes one harvest without asking again whether it is allowed, so Harvest_IsAvailable must have
// held, above all that the kind has harvest loot. The loot is returned for the caller to deal
// with, and the harvester's reservation isn't released here.
DrawnObject* DrawnObject::Harvest() {
    GameActionHandler::RegisterAction(GameActionTypeID::HarvestFrom, this, 1);
    DrawnObject* loot = Definition->HarvestLoot()->Drop(ItemSource::FromHarvest(GetOriginalPrefabName()));
    if (Definition->HarvestTimeoutSeconds > 0) {
        m_harvestTimeoutTimer.emplace(Definition->HarvestTimeoutSeconds);
        // A sleeping object doesn't advance its timers, so the timeout would not run out.
        WakeUp();
    }
    if (Definition->HarvestIsExhaustible()) {
        --m_harvestChargesLeft;
        // With the last charge gone the object first takes its smallest size and then begins to
        // die.
        RefreshShrinkScaleFromTapOrHarvest();
        if (m_harvestChargesLeft < 1) TrySetToSetToDying(DeathReasonID::HarvestedAway);
    }
    return loot;
}

static void ShowWorkOn(const DrawnObject& object, const char* particles, SoundBundleId sound) {
    // The smaller z puts the particles in front of the object.
    engine::Template::CreateAt(particles, {object.X(), object.Y(), object.Z() - 0.5f});
    AudioManager::PlayAt(sound, SoundBundleMode::Random, object.Root(), object.Root()->Position());
}
void DrawnObject::ActivateHarvestVFX() const {
    ShowWorkOn(*this, "ParticleRoot_HarvestActivity", SoundBundleId::SFX_Bundle_HarvestSwoop);
}
void DrawnObject::ActivateBuildVFX() const {
    ShowWorkOn(*this, "ParticleRoot_BuildActivity", SoundBundleId::SFX_Bundle_BuildSwoop);
}

// --- Being carried: small, on top of the carrier ---

void DrawnObject::YouAreBeingCarried(const DrawnObject& carrier) {
    constexpr float k_CarryObjectSize = 0.4f;
    // From now on GetProperZDepth takes the depth from the carrier, and
    // RefreshShrinkScaleFromTapOrHarvest leaves the small size alone.
    SetMatchState(MatchStateID::BeingCarried);
    Globals::SetLocalScaleToXOnLargestSide(*Owner(), k_CarryObjectSize);
    m_looks->SetLayer(carrier.m_looks->Layer());
    // The picture's own offset shrinks with the object. An offset of 0.5 becomes 0.2, so the root
    // goes 0.2 below the carrier's top edge and the picture sits right on it.
    const float lift = m_localPositionAnimTarget->LocalPosition().y * k_CarryObjectSize;
    SetRootPosition(carrier.X(), carrier.DrawnBounds().max.y - lift);
    m_root->SetParent(carrier.m_localPositionAnimTarget);
    ObjectAnim::PlayNewObjectAppear(*this, false);
}

// Ends what YouAreBeingCarried began. An object that needs a cell takes the target and rests at
// once, while any other uses only the centre of that cell as the goal of a swoop.
void DrawnObject::BeDroppedFromCarry(const MetaCell& target) {
    // Let go first, since the places given below are on the board and not relative to the carrier.
    m_root->SetParent(nullptr);
    if (RequiresCellPlacement()) {
        OccupyMetaCell(target);
        ObjectAnim::PlayDropFromCarry(*this, target.Center());
        SetMatchState(MatchStateID::Idle);
    } else {
        ObjectAnim::PlayDropFromCarry_ScaleUpOnly(*this);
        SwoopOffGridTo(target.Center().x, target.Center().y, false, false);
    }
    AudioManager::PlayAt(SoundBundleId::SFX_Bundle_DropFromCarryHitGround, SoundBundleMode::Random, nullptr,
                         engine::Vec3(target.Center()));
    // Undoes the carrier's layer that was set when it was picked up.
    m_looks->RestoreLayer();
    TryAddTapArrow(false);
    if (!Definition->SFX_UniqueAppearByMatchingSound.empty()) PlayMatchCreatedSound();
}

// Unlike BeDroppedFromCarry this takes no cell and restores neither size nor layer; it only frees
// the object from its carrier and from the carried state.
void DrawnObject::YouAreGoingToBeDroppedIntoLootOrbFromCarry() {
    m_root->SetParent(nullptr);
    SetMatchState(MatchStateID::Idle);
}

} // namespace game
