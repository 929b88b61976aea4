// What a board writes into the level's save, and how it comes back.
#include "beings/dragons/OwnedMonsterManager.h"
#include "beings/land/Component_FilledWithDeath.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/grid/TiledTile.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/switches/DEBUG.h"
#include "data/Globals.h"
#include "engine/base/Errors.h"
#include "framework/logging/ErrorReporting.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/MapData.h"
#include "levels/fog/FogMap.h"
#include "levels/map/CloudDungeon.h"
#include "save/records/board/SaveData_Level.h"
#include "ui/GuiManager.h"

#include <fmt/format.h>

namespace game {

SaveData_Cell Cell::GetSaveDataObject() const {
    SaveData_Cell saved;
    saved.m_xIndex = m_xIndex;
    saved.m_yIndex = m_yIndex;
    if (!IsDecor && Dead()) // also one that life is healing: its return still counts for the goals
        saved.m_deathSaveData = m_deathComponent->GetSaveDataObject();
    if (IsKeyhole) {
        saved.m_isKeyhole = true;
        saved.m_isUnlocked = IsUnlocked;
        saved.m_keyedFogGroupIdName = engine::EnumName(KeyedFogGroupId);
        saved.m_keyObjectPrefabName = KeyObjectDefinition ? KeyObjectDefinition->PrefabName : UnknownKeyName;
    }
    return saved;
}

void Cell::InitFromLoadedData(const SaveData_Cell& saved) {
    if (saved.m_deathSaveData)
        m_board->AddDeathComponentToCell(*this).InitFromSave(*saved.m_deathSaveData, Owner());
    if (!saved.m_isKeyhole.value_or(false) && saved.m_keyedFogGroupIdName.value_or("").empty()) return;
    IsKeyhole = true;
    IsUnlocked = saved.m_isUnlocked.value_or(false);
    KeyedFogGroupId =
        engine::EnumParse<FogGroupID>(saved.m_keyedFogGroupIdName.value_or("")).value_or(FogGroupID::NONE);
    KeyObjectDefinition = MatchObjectDefinition::Find(saved.m_keyObjectPrefabName.value_or(""));
    if (!KeyObjectDefinition) UnknownKeyName = saved.m_keyObjectPrefabName.value_or("");
}

SaveData_Board Board::GetSaveDataObject() const {
    SaveData_Board saved;
    for (const Cell* cell : m_cells)
        if (cell) saved.m_cellsData.push_back(cell->GetSaveDataObject());
    saved.m_fogMapData = m_fogMap->GetSaveDataObject();
    return saved;
}

bool Board::LoadedFromSave() const {
    return SaveData_Level::CurrentLoadedData != nullptr;
}

void Board::SurveySavedCells(const SaveData_Board& saved) {
    for (const SaveData_Cell& cell : saved.m_cellsData)
        if (InBounds(cell.m_xIndex, cell.m_yIndex, false))
            m_cellsWithSaveData[Index(cell.m_xIndex, cell.m_yIndex)] = true;
}

// What of it can't be read is as on the map, or its fog would stay closed for ever.
static void MendKeyhole(Cell& keyhole, const MapData& map, const std::string& levelID) {
    const TiledTile* fog = map.GetTile(MapTileLayerID::Keys, keyhole.XIndex(), keyhole.YIndex());
    const TiledTile* key = map.GetTile(MapTileLayerID::Entities, keyhole.XIndex(), keyhole.YIndex());
    if (fog && keyhole.KeyedFogGroupId == FogGroupID::NONE) keyhole.KeyedFogGroupId = fog->FogGroup;
    if (key && !keyhole.KeyObjectDefinition && keyhole.UnknownKeyName.empty())
        keyhole.KeyObjectDefinition = MatchObjectDefinition::Find(key->PrefabName(levelID));
}

void Board::LoadFromSave_DeathLayer(const SaveData_Board& board) {
    for (const SaveData_Cell& saved : board.m_cellsData) {
        const int x = saved.m_xIndex, y = saved.m_yIndex;
        if (!InBounds(x, y, true)) {
            if (m_ownerLevel && m_ownerLevel->ID != Globals::k_homeLevelID)
                GuiManager::ErrorMessage(fmt::format("Loaded cell data has index out of bounds for the "
                                                     "current board. Did the board size change? Or did fog "
                                                     "get added after the board was saved? If so, this "
                                                     "message can be ignored. Index: [{}, {}]",
                                                     x, y));
            continue;
        }
        Cell& cell = *m_cells[Index(x, y)];
        cell.InitFromLoadedData(saved);
        if (cell.IsKeyhole) MendKeyhole(cell, *m_mapData, m_ownerLevel ? m_ownerLevel->ID : "");
        const TiledTile* tile = m_mapData->GetTile(MapTileLayerID::Death, x, y);
        if (tile && cell.Dead()) cell.DeathComponent()->SetOriginalDeadLevelValue(tile->DeadLevelValue);
    }
    if (DEBUG::PrintSaveLoadMessages && m_ownerLevel)
        Globals::LogEngineMessage("Death Cell Data Loaded from: " + m_ownerLevel->ID);
}

void Board::LoadFromSave_EntitiesLayer() {
    auto& objects = SaveData_Level::CurrentLoadedData->m_drawnObjectsData;
    for (SaveData_DrawnObject& saved : objects) {
        DrawnObject::ReserveGuid(saved.m_guid);
        saved.m_isBeingCarried = false; // what someone carries is saved with him
    }
    for (const SaveData_DrawnObject& saved : objects) {
        try {
            if (LoadFromSave_EntitiesLayer_SingleEntity(saved)) continue;
        } catch (const engine::Error& error) {
            GuiManager::ErrorMessage(
                fmt::format("ERROR Initializing object from save data. The data loaded fine from the "
                            "save file, but creating the object failed: {}: {}",
                            saved.m_prefabName, error.what()));
        }
        m_objectsThatFailedToLoad.push_back(saved);
    }
    OwnedMonsterManager::RestoreMonstersOf(m_ownerLevel->ID);
    if (DEBUG::PrintSaveLoadMessages)
        Globals::LogEngineMessage("Entities Data Loaded from: " + m_ownerLevel->ID);
}

// A key that was on its way, or in the player's hand, when the level was left.
void Board::SendKeysOnTheirWay() {
    for (const Cell* cell : AllCells())
        if (DrawnObject* key = cell->IsLockedKeyhole() ? cell->Occupant() : nullptr)
            key->TrySwitchToSwooping();
}

bool Board::LoadFromSave_EntitiesLayer_SingleEntity(const SaveData_DrawnObject& saved) {
    const MatchObjectDefinition* definition = MatchObjectDefinition::Find(saved.m_prefabName);
    if (!definition && (saved.m_widthInTiles < 1 || saved.m_heightInTiles < 1))
        ErrorReporting::RecordException("UnknownObjectInSave",
                                        "We are trying to load an object without its size/data",
                                        {{"prefab_name", saved.m_prefabName}});
    if (!definition && saved.m_position) { // a silhouette stays one, until its kind is known again
        const Cell* anchor = GetMetaCell_CenteredOn(saved.m_position->XY(), std::max(saved.m_widthInTiles, 1),
                                                    std::max(saved.m_heightInTiles, 1), false)
                                 .Anchor();
        if (anchor && anchor->IsLockedKeyhole() && anchor->UnknownKeyName == saved.m_prefabName) return false;
    }
    // What still waited in a locked keyhole is its silhouette again. A second one is the player's key.
    if (definition && saved.m_position) {
        const MetaCell place = GetMetaCell_CenteredOn(saved.m_position->XY(), definition->WidthInTiles,
                                                      definition->HeightInTiles, false);
        const Cell* anchor = place.Anchor();
        if (anchor && anchor->IsLockedKeyhole() && anchor->KeyObjectDefinition == definition &&
            !anchor->KeyObjectSilhoutte) {
            CloudDungeon::MakeCellKeyhole(place, anchor->KeyedFogGroupId, *definition);
            return true;
        }
    }
    return DrawnObject::LoadFromSave_Entity(saved, false) != nullptr;
}

} // namespace game
