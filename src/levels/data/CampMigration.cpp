#include "levels/data/CampMigration.h"

#include "board/grid/Board.h"
#include "board/grid/TiledTile.h"
#include "engine/base/Log.h"
#include "levels/data/MapData.h"
#include "save/records/board/SaveData_Level.h"

namespace game {

void MigrateCampForPremiumLand(SaveData_Level& camp, const MapData& map) {
    constexpr int k_formerHeight = 25;
    std::vector<std::vector<FogGroupID>>& fog = camp.m_boardData.m_fogMapData.m_fogGroupIDMap;
    const int newRows = map.HeightInCells() - k_formerHeight;
    if (fog.empty() || int(fog[0].size()) != k_formerHeight || newRows <= 0) return;
    for (int x = 0; x < int(fog.size()) && x < map.WidthInCells(); ++x) {
        std::vector<FogGroupID> below;
        for (int y = 0; y < newRows; ++y) {
            const TiledTile* tile = map.GetTile(MapTileLayerID::Fog, x, y);
            below.push_back(tile ? tile->FogGroup : FogGroupID::NONE);
        }
        std::vector<FogGroupID>& column = fog[std::size_t(x)];
        column.insert(column.begin(), below.begin(), below.end());
    }
    for (SaveData_Cell& cell : camp.m_boardData.m_cellsData) cell.m_yIndex += newRows;
    const engine::Vec2 up = Board::MapGridToWorld(0, float(newRows)) - Board::MapGridToWorld(0, 0);
    for (SaveData_DrawnObject& object : camp.m_drawnObjectsData)
        if (object.m_position) *object.m_position += engine::Vec3(up);
    engine::Log::Info("Migrated old camp data for premium land");
}

} // namespace game
