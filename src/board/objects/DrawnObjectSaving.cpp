// Board objects into save records and back.

#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/MatchObjectDefinition.h"
#include "engine/base/Pending.h"
#include "save/records/SaveData_DrawnObject.h"

namespace game {

DrawnObject* DrawnObject::LoadFromSave_Entity(const SaveData_DrawnObject& saved, bool) {
    PENDING("restored objects remember their kind and place only");
    const MatchObjectDefinition* definition = MatchObjectDefinition::Find(saved.m_prefabName);
    if (!definition) return nullptr;
    const MetaCell place = Board::Instance()->GetMetaCell_CenteredOn(
        saved.m_position.XY(), definition->WidthInTiles, definition->HeightInTiles, false);
    return definition->CreateInMetaCell(place, true, ItemSource::Untracked, false);
}

} // namespace game
