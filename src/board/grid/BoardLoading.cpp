// Builds the board from the map of a level.
#include "beings/dragons/OwnedMonsterManager.h"
#include "beings/land/Component_FilledWithDeath.h"
#include "board/PlaceRules.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/grid/IntCoordinate2D.h"
#include "board/grid/TiledTile.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "board/view/Landscape.h"
#include "config/switches/DebugSwitches.h"
#include "data/Globals.h"
#include "engine/base/Errors.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "levels/Level.h"
#include "levels/data/MapData.h"
#include "levels/fog/FogMap.h"
#include "levels/map/CloudDungeon.h"
#include "save/records/board/SaveData_Level.h"
#include "ui/GuiManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>

namespace game {

Board::Board() = default;
Board::~Board() = default;

void Board::BeginWith(std::unique_ptr<const MapData> map, const SaveData_Board* saved) {
    m_mapData = std::move(map);
    m_widthInCells = m_mapData->WidthInCells();
    m_heightInCells = m_mapData->HeightInCells();
    m_totalCellCount = m_widthInCells * m_heightInCells;
    const auto squares = std::size_t(m_totalCellCount);
    m_cells.assign(squares, nullptr);
    m_allCells = m_livingCells = m_deadCells = m_emptyCells = m_emptyLivingCells = CellList(squares);
    m_cellsWithSaveData.assign(squares, false);
    if (saved) SurveySavedCells(*saved);
    m_fogMap =
        std::make_unique<FogMap>(*m_mapData, m_cellsWithSaveData, saved ? &saved->m_fogMapData : nullptr);
    Landscape::ShowFor(*m_mapData);
}

void Board::ShowLand(std::unique_ptr<const MapData> map, const SaveData_Board& saved) {
    BeginWith(std::move(map), &saved);
    LoadBoardLayerFromData(MapTileLayerID::Ground, false);
    LockInBounds();
    LoadFromSave_DeathLayer(saved);
    SetAllCellDirectionalLinks();
}

void Board::LoadNewBoard(Level& owner, std::unique_ptr<const MapData> map) {
    m_ownerLevel = &owner;
    const SaveData_Level* saved = SaveData_Level::CurrentLoadedData.get();
    BeginWith(std::move(map), saved ? &saved->m_boardData : nullptr);
    m_fogMap->FinishInitialization(Landscape::Clouds(*m_mapData));

    LoadBoardLayerFromData(MapTileLayerID::Ground, false);
    LockInBounds();
    if (saved) LoadFromSave_DeathLayer(saved->m_boardData);
    LoadBoardLayerFromData(MapTileLayerID::Death, true);
    GatherEggDataFromMapEntitiesLayer();
    if (LoadedFromSave()) LoadFromSave_EntitiesLayer();
    LoadBoardLayerFromData(MapTileLayerID::Entities, true);
    if (!LoadedFromSave()) OwnedMonsterManager::RestoreMonstersOf(m_ownerLevel->ID);
    for (Cell* cell : AllCells())
        if (cell->IsLockedKeyhole()) {
            m_emptyCells.Remove(*cell);
            m_emptyLivingCells.Remove(*cell);
        }
    SendKeysOnTheirWay();

    m_fogMap->SetVisibilityOfFogUI();
    SetAllCellDirectionalLinks();
    FindOutterRing();
    SetCameraPositionIfNecessary();
    m_initialHealedCellCount = GetHealedCellCount();
}

void Board::LockInBounds() {
    const auto boxAround = [this](float margin, engine::Vec2 offset) {
        constexpr float k_anyDepth = 999999;
        const float low = -margin, right = float(m_widthInCells) + margin,
                    top = float(m_heightInCells) + margin;
        const engine::Vec2 corner{MapGridToWorld(low, top).x + offset.x, MapGridToWorld(low, low).y};
        const engine::Vec2 size =
            engine::Vec2{MapGridToWorld(right, low).x, MapGridToWorld(right, top).y + offset.y} - corner;
        return engine::Bounds::FromCenter(engine::Vec3(corner + size * 0.5f), engine::Vec3(size, k_anyDepth));
    };
    m_bounds = boxAround(0, WorldOffset);
    m_boundsWideForOffGridObjects = boxAround(3, {});
    if (CameraManager* camera = CameraManager::Instance()) camera->bounds = m_bounds;
}

void Board::LoadBoardLayerFromData(MapTileLayerID layer, bool skipCellsAlreadyLoadedFromSave) {
    for (int x = 0; x < m_widthInCells; ++x)
        for (int y = 0; y < m_heightInCells; ++y) {
            const TiledTile* tile = m_mapData->GetTile(layer, x, y);
            if (tile && layer == MapTileLayerID::Ground) {
                ++m_totalGroundCells;
                ++m_totalLivingCells;
            }
            if (tile && layer == MapTileLayerID::Death) --m_totalLivingCells;
            if (skipCellsAlreadyLoadedFromSave && CellHadSaveDataWithLastLoad(x, y)) continue;
            if (m_fogMap->IsClearAt(x, y)) LoadCellFromMapData(tile, x, y, layer);
        }
}

void Board::AdditivelyAddBoardLayerFromData(MapTileLayerID layer, const MapData& map) {
    for (int x = 0; x < std::min(map.WidthInCells(), m_widthInCells); ++x)
        for (int y = 0; y < std::min(map.HeightInCells(), m_heightInCells); ++y)
            if (m_fogMap->IsClearAt(x, y)) LoadCellFromMapData(map.GetTile(layer, x, y), x, y, layer);
}

void Board::LoadCellFromMapData(const TiledTile* tile, int x, int y, MapTileLayerID layer) {
    if (!tile) {
        if (layer == MapTileLayerID::Ground) --m_totalCellCount;
        return;
    }
    if (layer == MapTileLayerID::Ground) return CreateCell(*tile, x, y);
    if (OverNullCell(x, y) && !tile->IsStartingCameraLocation)
        return GuiManager::ErrorMessage(fmt::format(
            "Trying to load {} cell layer data in a square that has no ground tile (and thus a null cell). "
            "Index: ({}, {})",
            engine::EnumName(layer), x, y));
    if (layer == MapTileLayerID::Death)
        LoadDeath(*tile, x, y);
    else if (layer == MapTileLayerID::Entities)
        LoadEntity(*tile, x, y);
    else
        GuiManager::ErrorMessage("Trying to load a tile in Board from an unhandled Map Layer: " +
                                 engine::EnumName(layer));
}

void Board::CreateCell(const TiledTile& tile, int x, int y) {
    engine::Object* ground =
        engine::Template::Create(tile.PrefabName(m_ownerLevel ? m_ownerLevel->ID : ""), Owner());
    Cell* cell = ground ? ground->Get<Cell>() : nullptr;
    if (!cell)
        return GuiManager::ErrorMessage("The ground \"" + tile.Prefab + "\" is no template with a Cell");
    cell->Initialize(*this, x, y, tile);
    m_cells[Index(x, y)] = cell;
    if (!tile.IsDecor) {
        for (CellList* list : {&m_emptyCells, &m_emptyLivingCells, &m_livingCells, &m_allCells})
            list->Add(*cell);
    } else if (!PlaceRules::Here().mayHaveDecor) {
        GuiManager::ErrorMessage(
            "Tried to create Decor item in a non-DragonHouse level! Was this on purpose?");
    }
}

void Board::LoadDeath(const TiledTile& tile, int x, int y) {
    if (tile.IsStartingCameraLocation) {
        if (CameraManager* camera = CameraManager::Instance())
            camera->CenterAt(MapGridToWorld(float(x), float(y)));
        m_cameraLocationFoundInMapFile = true;
        return;
    }
    Cell& cell = *m_cells[Index(x, y)];
    AddDeathComponentToCell(cell).InitDeadLevel(tile.DeadLevelValue, cell.Owner(), true);
}

void Board::LoadEntity(const TiledTile& tile, int x, int y) {
    const std::string name = tile.PrefabName(m_ownerLevel->ID);
    if (name.empty())
        return GuiManager::ErrorMessage(
            fmt::format("Level {} has entity with null prefab. Tile GID: {}", m_ownerLevel->ID, tile.ID));
    const auto start = std::chrono::steady_clock::now();
    try {
        const MatchObjectDefinition* definition = MatchObjectDefinition::Find(name);
        if (definition && m_ownerLevel->Data->EverCompleted() && !definition->WinProxyPrefab.empty())
            definition = MatchObjectDefinition::Find(definition->WinProxyPrefab);
        if (!definition) throw engine::KeyNotFound("there is no object of that name");
        const MetaCell place(x, y, *definition);
        if (!place) return; // reported
        const Cell& anchor = *place.Anchor();
        if (const TiledTile* key = m_mapData->GetTile(MapTileLayerID::Keys, anchor.XIndex(), anchor.YIndex()))
            return CloudDungeon::MakeCellKeyhole(place, key->FogGroup, *definition);
        if (DrawnObject* object = definition->CreateInMetaCell(place, true, ItemSource::Untracked, true))
            object->MakeImmuneToDeathOnCreation = false;
        if (DebugSwitches::PrintObjectCreationTimes) {
            const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
            Globals::LogEngineMessage(fmt::format("{:.3f} to create [{}]", time.count(), name));
        }
    } catch (const engine::Error& error) {
        GuiManager::ErrorMessage(
            fmt::format("Error loading tile '{}' from Entities layer in level: {} (tile GID: {}): {}", name,
                        m_ownerLevel->ID, tile.ID, error.what()));
    }
}

void Board::GatherEggDataFromMapEntitiesLayer() {
    for (int x = 0; x < m_widthInCells; ++x)
        for (int y = 0; y < m_heightInCells; ++y) {
            const TiledTile* tile = m_mapData->GetTile(MapTileLayerID::Entities, x, y);
            if (!tile) continue;
            const std::string name = tile->PrefabName(m_ownerLevel->ID);
            if (name.empty())
                GuiManager::ErrorMessage(
                    tile->IsStartingCameraLocation
                        ? "Found Starting Camera location on Entities Layer instead of Dead Layer."
                        : fmt::format("In GatherEggDataFromMapEntitiesLayer() found Entity Tile with null "
                                      "prefab. ID: {}",
                                      tile->ID));
            const MatchObjectDefinition* definition = MatchObjectDefinition::Find(name);
            if (!definition || !definition->IsEgg) continue;
            if (definition->Categories.empty())
                GuiManager::ErrorMessage(
                    "Map has prefab ID in a tile which has a null categories list, but are marked as "
                    "IsEgg in data so they are expected to have a category: " +
                    name);
            const auto known = std::find(m_levelEggPrefabNames.begin(), m_levelEggPrefabNames.end(), name);
            if (definition->HasCategory(CategoryID::Eggs) && known == m_levelEggPrefabNames.end())
                m_levelEggPrefabNames.push_back(name);
        }
}

void Board::SetCellDirectionalLinks(int x, int y) {
    Cell* cell = m_cells[Index(x, y)];
    if (!cell) return;
    cell->m_left = GetCell(x - 1, y);
    cell->m_right = GetCell(x + 1, y);
    cell->m_down = GetCell(x, y - 1);
    cell->m_up = GetCell(x, y + 1);
    cell->InitWallsAndTufts();
}

void Board::SetAllCellDirectionalLinks() {
    for (int x = 0; x < m_widthInCells; ++x)
        for (int y = 0; y < m_heightInCells; ++y) SetCellDirectionalLinks(x, y);
}

void Board::LoadCellDuringGameplay_Unfogged(int x, int y) {
    for (const MapTileLayerID layer :
         {MapTileLayerID::Ground, MapTileLayerID::Death, MapTileLayerID::Entities})
        LoadCellFromMapData(m_mapData->GetTile(layer, x, y), x, y, layer);
    for (const auto& [column, row] : {std::pair(x, y), {x + 1, y}, {x - 1, y}, {x, y + 1}, {x, y - 1}})
        if (InBounds(column, row, false)) SetCellDirectionalLinks(column, row);
    ObjectAnim::PlayCellAppears(x, y);
}

std::vector<IntCoordinate2D> Board::Fog_PreLoadCellEntity_GetDependentCellCoords(int x, int y) const {
    const TiledTile* tile = m_mapData->GetTile(MapTileLayerID::Entities, x, y);
    const MatchObjectDefinition* definition =
        tile ? MatchObjectDefinition::Find(tile->PrefabName(m_ownerLevel->ID)) : nullptr;
    if (!definition || !definition->RequiresCellPlacement) return {};
    if (!InBounds(x + definition->WidthInTiles - 1, y + definition->HeightInTiles - 1, false)) {
        GuiManager::ErrorMessage(fmt::format(
            "It appears that a multitile object is extending beyond the board. Obj: {}, at ({}, {})",
            definition->PrefabName, x, y));
        return {};
    }
    std::vector<IntCoordinate2D> others;
    for (int column = x; column < x + definition->WidthInTiles; ++column)
        for (int row = y; row < y + definition->HeightInTiles; ++row)
            if (column != x || row != y) others.push_back({column, row});
    return others;
}

} // namespace game
