#include "board/grid/Cell.h"

#include "beings/homes/MonsterHomeManager.h"
#include "beings/land/Component_FilledWithDeath.h"
#include "board/PlaceRules.h"
#include "board/behaviours/TakesObjects.h"
#include "board/grid/Board.h"
#include "board/grid/TiledTile.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/draw/Renderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "levels/fog/Component_FogArea.h"
#include "levels/fog/Component_KeyObject.h"
#include "levels/fog/FogMap.h"
#include "levels/goals/GoalManager.h"
#include "levels/map/CloudDungeon.h"
#include "ui/GuiManager.h"

#include <fmt/format.h>

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Cell)

void Cell::Initialize(Board& board, int xIndex, int yIndex, const TiledTile& tile) {
    m_board = &board;
    m_xIndex = xIndex;
    m_yIndex = yIndex;
    IsDecor = tile.IsDecor;
    const engine::Vec2 center = Board::MapGridToWorld(float(xIndex) + 0.5f, float(yIndex) + 0.5f);
    Owner()->SetParent(board.Owner());
    Owner()->SetPosition(engine::Vec3(center, center.y));
    SetEnabled(false); // Tick is for the meter
}

std::size_t Cell::Square() const {
    return m_board->Index(m_xIndex, m_yIndex);
}
engine::Vec2 Cell::Center() const {
    return Owner()->Position().XY();
}
engine::Renderer* Cell::Renderer() const {
    if (!m_renderer) m_renderer = Owner()->GetInChildren<engine::Renderer>();
    return m_renderer;
}
std::string Cell::UniqueCellID() const {
    return fmt::format("Cell[{},{}]", m_xIndex, m_yIndex);
}
std::string Cell::ToString() const {
    return fmt::format("Cell: [{}, {}] ({})", m_xIndex, m_yIndex,
                       m_occupant ? m_occupant->ToString() : "empty");
}

bool Cell::ContainsPoint(engine::Vec3 worldPoint) const {
    const engine::Vec2 grid = Board::MapWorldToGrid(worldPoint.XY());
    return grid.x >= 0 && grid.y >= 0 && int(grid.x) == m_xIndex && int(grid.y) == m_yIndex;
}

void Cell::AddOffGridMatchObject(DrawnObject& object) {
    m_offGridMatchObjects.emplace_back(&object);
}

FogGroupID Cell::FogGroup() const {
    return m_board && m_board->Fog() ? m_board->Fog()->GroupAt(m_xIndex, m_yIndex) : FogGroupID::NONE;
}
Component_FogArea* Cell::FogArea() const {
    return Fogged() ? m_board->Fog()->GetFogArea(FogGroup()) : nullptr;
}

// The edges of the land.

void Cell::InitWallsAndTufts() {
    const bool wallsChanged = InitWalls(), tuftsChanged = InitTufts();
    if ((wallsChanged || tuftsChanged) && Dead()) m_deathComponent->UpdateRendererSetAndAlignVisuals();
}

// Makes a part of the edge where one is needed and there is none, and the reverse. True when that changed it.
static bool UpdateEdge(engine::Ref<engine::Object>& part, bool isNeeded, const std::string& prefab,
                       engine::Object* locator) {
    if (isNeeded == bool(part)) return false;
    if (isNeeded)
        part = engine::Template::Create(prefab, locator);
    else
        engine::Destroy(part);
    return true;
}

bool Cell::InitWalls() {
    if (!VerticalFaceLocator) return false;
    return UpdateEdge(m_wall, !m_left || !m_down,
                      VerticalFacePrefabOverride.empty() ? "CellSide_BrownRock" : VerticalFacePrefabOverride,
                      VerticalFaceLocator);
}

bool Cell::InitTufts() {
    if (TuftLocators.empty() || TuftPrefabs.empty()) return false;
    const std::array sides{m_up, m_right, m_down, m_left};
    if (TuftLocators.size() != sides.size() || TuftPrefabs.size() != sides.size()) {
        GuiManager::ErrorMessage("Cell has wrong number of tuft locators or tuft prefabs. Check the cell: " +
                                 Name());
        return false;
    }
    bool changed = false;
    for (std::size_t i = 0; i < sides.size(); ++i)
        changed |= UpdateEdge(m_tufts[i], !sides[i], TuftPrefabs[i], TuftLocators[i]);
    return changed;
}

// Occupants.

bool Cell::IsLockedFor(const DrawnObject& object) const {
    return IsLockedKeyhole() && !CloudDungeon::FitsKeyhole(object, *this);
}

bool Cell::CanBeOccupiedBy(const DrawnObject& object) const {
    if (IsDecor || Dead() || IsLockedFor(object)) return false;
    return !Occupied() || Occupant() == &object;
}

bool Cell::CanBeOverlapOccupiedBy(const DrawnObject& object) const {
    if (IsDecor || Dead() || IsLockedFor(object)) return false;
    if (Occupied() && m_occupant->Definition != object.Definition &&
        !object.IsValidInputCategoryMatch(*m_occupant))
        return false;
    return !OverlapOccupied() || OverlapOccupant() == &object;
}

bool Cell::OccupantsCanBePushedOutAndOccupiedBy(const DrawnObject& pusher) const {
    if (IsDecor || Dead() || IsLockedFor(pusher)) return false;
    if (!Occupied() || Occupant() == &pusher) return true;
    if (IsLockedKeyhole()) return false; // another key is opening it
    return !MonsterHomeManager::IsOnlyHome(*m_occupant) && m_occupant->IsInADraggableState();
}

static TakesObjects* TakerOn(const Cell& cell) {
    return cell.Occupied() && PlaceRules::Here().objectsTakeOthers
               ? cell.Occupant()->Owner()->GetInParents<TakesObjects>()
               : nullptr;
}
bool Cell::OccupantsCanConsume(const DrawnObject& pusher) const {
    const TakesObjects* taker = TakerOn(*this);
    return taker && taker->CanTake(pusher);
}
bool Cell::TryOccupantConsume(DrawnObject& pusher) {
    return OccupantsCanConsume(pusher) && TakerOn(*this)->TryTake(pusher);
}

bool Cell::SetOccupant(DrawnObject& object) {
    if (Occupied()) {
        GuiManager::ErrorMessage(fmt::format("Trying to set the occupant of a cell that's already "
                                             "full.\nExisting occupant: {}\nNew occupant: {}",
                                             m_occupant->ToString(), object.ToString()));
        return false;
    }
    m_occupant = &object;
    TryKeyholeEffects(object);
    m_board->m_emptyCells.Remove(*this);
    m_board->m_emptyLivingCells.Remove(*this);
    object.TryAddDeathComponents();
    return true;
}

bool Cell::SetOverlapOccupant(DrawnObject& object) {
    if (OverlapOccupied()) {
        GuiManager::ErrorMessage(
            fmt::format("Trying to set the Overlap Occupant of a cell that's already got one.\n"
                        "Existing Overlap Occupant: {}\nNew Overlap Occupant: {}",
                        m_overlapOccupant->ToString(), object.ToString()));
        return false;
    }
    m_overlapOccupant = &object;
    return true;
}

void Cell::ClearOccupant() {
    DrawnObject* const former = m_occupant;
    m_occupant = nullptr;
    m_board->m_emptyCells.Add(*this);
    if (Dead()) {
        // Pulling an object off dead land heals the land.
        m_deathComponent->InstantHeal(k_pointMultiplierForHealingDeadTileByPullingObjectFromIt);
        if (former) GoalManager::MatchOnDeadLand(former);
    } else {
        m_board->m_emptyLivingCells.Add(*this);
    }
    TryRemovePendingKeyholeParticles();
}

void Cell::ClearOverlapOccupant() {
    m_overlapOccupant = nullptr;
    TryRemovePendingKeyholeParticles();
}

void Cell::TryKeyholeEffects(const DrawnObject& object) {
    if (!IsLockedKeyhole() || !CloudDungeon::FitsKeyhole(object, *this) || m_pendingPlacementParticles)
        return;
    m_pendingPlacementParticles =
        engine::Template::CreateAt("ParticleRoot_KeyholePendingMatch", {X(), Y(), 0});
    if (KeyObjectSilhoutte) KeyObjectSilhoutte->ValidUnlockPending();
}

void Cell::TryRemovePendingKeyholeParticles() {
    engine::Destroy(m_pendingPlacementParticles);
    if (KeyObjectSilhoutte) KeyObjectSilhoutte->ValidUnlockPending_Ended();
}

std::vector<DrawnObject*> Cell::GetOffGridObjectsAboveMe() const {
    std::vector<DrawnObject*> above;
    for (DrawnObject* object : DrawnObject::OffGridObjects())
        if (ContainsPoint(object->Root()->Position())) above.push_back(object);
    return above;
}

void Cell::HighlightRed() {
    if (!m_redHighlight) m_redHighlight = engine::Template::CreateAt("Highlight_Red1x1", Owner()->Position());
    if (m_redHighlight) m_redHighlight->SetActive(true);
}
void Cell::Unhighlight() {
    if (m_redHighlight) m_redHighlight->SetActive(false);
}
bool Cell::HighlightedRed() const {
    return m_redHighlight && m_redHighlight->IsActive();
}

// Merge partners.

bool Cell::HoldsMatchFor(const MatchObjectDefinition& definition, DrawnObject& requestor) const {
    return Occupied() &&
           (m_occupant->Definition == &definition || requestor.IsValidInputCategoryMatch(*m_occupant));
}

// From where the search goes on.
static MetaCell PlaceOf(const DrawnObject& partner) {
    if (!partner.m_metaCell)
        GuiManager::ErrorMessage(
            "ERROR: Found a match partner through a cell, but the partner's m_metaCell is null: " +
            partner.ToString());
    return partner.m_metaCell;
}

void Cell::RecursiveFindMatches(const MatchObjectDefinition& definition, Partners& partners,
                                DrawnObject& requestor) {
    if (!HoldsMatchFor(definition, requestor) || !m_occupant->TryClaimForMatch(requestor)) return;
    partners.push_back(m_occupant);
    if (const MetaCell place = PlaceOf(*m_occupant))
        place.FindAvailableMatchesFor_Recursive(definition, partners, requestor);
}

void Cell::RecursiveFindMatches_NoReservation(const MatchObjectDefinition& definition, Partners& partners,
                                              DrawnObject& requestor,
                                              std::unordered_set<const Cell*>& cellsChecked) {
    if (!cellsChecked.insert(this).second || !HoldsMatchFor(definition, requestor)) return;
    partners.push_back(m_occupant);
    if (const MetaCell place = PlaceOf(*m_occupant))
        place.FindAvailableMatchesFor_Recursive_NoReservation(definition, partners, requestor, cellsChecked);
}

bool Cell::CheckForOffGridMatchPartners(DrawnObject& master, Partners& partners,
                                        DrawnObject& requesterToIgnore) {
    if (m_offGridMatchObjects.empty() || m_offGridMatchObjects.front()->Definition != master.Definition)
        return false;
    bool found = false;
    for (const engine::Ref<DrawnObject>& object : m_offGridMatchObjects)
        if (object && object != &master && object->TryClaimForMatch(requesterToIgnore)) {
            partners.push_back(object);
            found = true;
        }
    return found;
}

void Cell::FindAvailableMatchesFor_OffGrid(DrawnObject& master, Partners& partners,
                                           DrawnObject& requesterToIgnore) {
    CheckForOffGridMatchPartners(master, partners, requesterToIgnore);
    RecursiveFindMatches_OffGridAround(master, partners, requesterToIgnore);
}

// Ends because each step must claim a new object.
void Cell::RecursiveFindMatches_OffGridAround(DrawnObject& master, Partners& partners,
                                              DrawnObject& requesterToIgnore) {
    for (Cell* neighbour : Neighbours())
        if (neighbour && neighbour->CheckForOffGridMatchPartners(master, partners, requesterToIgnore))
            neighbour->RecursiveFindMatches_OffGridAround(master, partners, requesterToIgnore);
}

} // namespace game
