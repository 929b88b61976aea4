#include "board/objects/DrawnObject.h"

#include "board/grid/Board.h"
#include "board/objects/MatchObjectDefinition.h"
#include "engine/base/Pending.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "save/records/SaveData_DrawnObject.h"

namespace game {

REGISTER_COMPONENT(DrawnObject)

std::vector<DrawnObject*> DrawnObject::OffGridObjects;

engine::Object* DrawnObject::Root() const { return Owner(); }
float DrawnObject::X() const { return Root()->Position().x; }
float DrawnObject::Y() const { return Root()->Position().y; }
engine::Vec3 DrawnObject::DrawnCenter() const { return Root()->Position(); }
void DrawnObject::SetRootPosition(float x, float y) { Root()->SetPosition({x, y, y}); }
std::string DrawnObject::ToString() const { return Name(); }

bool DrawnObject::RequiresCellPlacement() const { return Definition && Definition->RequiresCellPlacement; }
bool DrawnObject::IsInASelectableState() const { return Definition && Definition->Selectable; }
bool DrawnObject::IsInADraggableState() const { return IsInASelectableState() && Definition->Draggable; }
bool DrawnObject::IsAMonster() const { return false; }
bool DrawnObject::IsAnEnemy() const { return false; }

void DrawnObject::OccupyMetaCell(const MetaCell& newMetaCell, bool useOverlappingSlot) {
    VacateMetaCell();
    m_metaCell = m_targetMetaCell = newMetaCell;
    if (useOverlappingSlot) newMetaCell.SetOverlapOccupant(*this);
    else newMetaCell.SetOccupant(*this);
}
void DrawnObject::VacateMetaCell() {
    if (m_metaCell) m_metaCell.Vacate(*this);
    m_metaCell = {};
}

DrawnObject* DrawnObject::LoadFromSave_Entity(const SaveData_DrawnObject& saved, bool) {
    PENDING("restored objects remember their kind and place only");
    const MatchObjectDefinition* definition = MatchObjectDefinition::Find(saved.m_prefabName);
    if (!definition) return nullptr;
    const MetaCell place = Board::Instance()->GetMetaCell_CenteredOn(
        saved.m_position.XY(), definition->WidthInTiles, definition->HeightInTiles, false);
    return definition->CreateInMetaCell(place, true, ItemSource::Untracked, false);
}

void DrawnObject::Select() { PENDING("selecting board objects"); }
void DrawnObject::Deselect() {}
void DrawnObject::Tapped() { PENDING("tapping board objects"); }
void DrawnObject::DoubleTapped() {}
void DrawnObject::StartingDrag() { PENDING("dragging board objects"); }
bool DrawnObject::Dragging_CanBeMovedMOM(bool) const { return true; }
void DrawnObject::OnDrag(engine::Vec2) {}
void DrawnObject::PlayerDroppedFromDrag() {}
void DrawnObject::OnCloudIsleTargetConsumed() {}

void DrawnObject::UpdateDragOrClickTargetCell(const MetaCell& newTargetCell, bool, bool, bool) {
    m_targetMetaCell = newTargetCell;
}
void DrawnObject::SwoopOffGridTo(float, float, bool, bool) {}
bool DrawnObject::TrySwapObjectWith_OrMatchOverlap(DrawnObject&) { return false; }
void DrawnObject::MoveOffGridObjInBoundsIfNeeded() {}

bool DrawnObject::IsValidInputCategoryMatch(const DrawnObject&) const { return false; }
bool DrawnObject::TryClaimForMatch(DrawnObject&) {
    if (m_matchState != MatchStateID::Idle) return false;
    m_matchState = MatchStateID::ReservedForMatch;
    return true;
}

void DrawnObject::TryAddDeathComponents() { PENDING("the dead look of objects on dead land"); }
void DrawnObject::TryRemoveDeathComponents() {}
void DrawnObject::NeighborCellJustRevived(Cell&) {}

} // namespace game
