// Rolled loot becomes objects on the board.

#include "data/loot/LootTable.h"

#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"

namespace game {

DrawnObject* LootTable::Drop(const ItemSource& source) {
    const std::string name = DropPrefab();
    return name.empty() ? nullptr : DrawnObject::Create(name, source);
}

// Each test needs the one before it: without a name there is no kind to look up, and without a
// kind the board can't be asked for room. The rolled name stays in the result on failure too, so a
// caller can tell what was lost.
LootTable::LootDrop LootTable::TryDrop_CheckFreeCells(const ItemSource& source) {
    LootDrop drop{.lootObjectName = DropPrefab()};
    if (drop.lootObjectName.empty()) {
        drop.result = DropLootResult::LootUndefined;
    } else if (const MatchObjectDefinition* kind = DrawnObject::GetDefinition(drop.lootObjectName); !kind) {
        drop.result = DropLootResult::LootDefinitionNotFound;
    } else if (Board::Instance()->BoardTooFullFor(*kind)) {
        // Asked before anything is created, so a full board leaves no object without a place.
        drop.result = DropLootResult::BoardTooFull;
    } else {
        drop.droppedObject = DrawnObject::Create(drop.lootObjectName, source);
        drop.result = drop.droppedObject ? DropLootResult::Success : DropLootResult::FailedToCreateLoot;
    }
    return drop;
}

DrawnObject* LootTable::TryDropWithinRadius(const DrawnObject& originator, int cellRadius,
                                            bool swoopFromOriginator, const ItemSource& source) {
    const std::string name = DropPrefab();
    const MatchObjectDefinition* kind = name.empty() ? nullptr : DrawnObject::GetDefinition(name);
    if (!kind) return nullptr;
    const Board& board = *Board::Instance();
    const engine::Vec2 start = originator.Position2D();

    // Such kinds skip the search for a place: cellRadius plays no part for them and
    // BoardTooFullFor isn't asked. The object is put at the originator before the move is
    // requested.
    if (!kind->RequiresCellPlacement) {
        DrawnObject* object = DrawnObject::Create(name, source);
        if (!object) return nullptr;
        object->SetRootPosition(start);
        Globals::MoveDropToFreeMetaCell(*object, swoopFromOriginator ? ObjectPlacementMoveTypeID::Swoop
                                                                     : ObjectPlacementMoveTypeID::Jump);
        return object;
    }
    if (board.BoardTooFullFor(*kind)) return nullptr;
    const MetaCell footprint = board.GetMetaCell_CenteredOn(start, originator, false);
    // The search is for a place of the kind's own size. A radius of 0 allows an overlap with the
    // centre, a radius of 1 or more doesn't.
    const MetaCell place = board.GetMetaCellNear(footprint, {.width = kind->WidthInTiles,
                                                             .height = kind->HeightInTiles,
                                                             .radius = cellRadius,
                                                             .allowOverlapOfCenter = cellRadius < 1});
    // Without a place nothing is created, so there is nothing to undo. The object is made right in
    // its cell, which is why the swoop is also given the start point.
    DrawnObject* object = place ? kind->CreateInMetaCell(place, false, source, false) : nullptr;
    if (object && swoopFromOriginator) Globals::SwoopDropToMetaCell(*object, place, start);
    return object;
}

} // namespace game
