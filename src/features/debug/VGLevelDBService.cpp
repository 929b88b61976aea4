#include "features/debug/VGLevelDBService.h"

#include "engine/base/Log.h"
#include "levels/data/LevelDataManager.h"
#include "levels/data/MapData.h"

#include <fmt/format.h>

namespace game {

template <class Test> static VGLevelDBService::Levels LevelsThat(Test test) {
    VGLevelDBService::Levels found;
    for (const auto& level : LevelDataManager::All())
        if (test(*level)) found.push_back(level.get());
    return found;
}
static bool IsOnWorldMap(const LevelData& level) {
    return level.StartsVisible || !level.Parents.empty();
}

VGLevelDBService::Levels VGLevelDBService::GetAllLevels() {
    return LevelsThat([](const LevelData&) { return true; });
}
VGLevelDBService::Levels VGLevelDBService::GetWorldMapLevels() {
    return LevelsThat(IsOnWorldMap);
}
VGLevelDBService::Levels VGLevelDBService::GetNonWorldMapLevels() {
    return LevelsThat([](const LevelData& level) { return !IsOnWorldMap(level); });
}
VGLevelDBService::Levels VGLevelDBService::GetEventLevels() {
    return LevelsThat([](const LevelData& level) { return level.IsEventLevel(); });
}
VGLevelDBService::Levels VGLevelDBService::GetTestLevels() {
    return LevelsThat([](const LevelData& level) { return level.IsTest; });
}
VGLevelDBService::Levels VGLevelDBService::GetHomeLevels() {
    return LevelsThat([](const LevelData& level) { return level.IsDragonHouseLevel(); });
}

int EventLevelReportManager::CountEmptyCells(const LevelData& level, const MapData& map) {
    int count = 0;
    for (int x = 0; x < map.WidthInCells(); ++x)
        for (int y = 0; y < map.HeightInCells(); ++y) {
            const auto has = [&](MapTileLayerID layer) { return map.GetTile(layer, x, y) != nullptr; };
            if (!has(MapTileLayerID::Ground) || !has(MapTileLayerID::Death) || has(MapTileLayerID::Entities))
                continue;
            engine::Log::Info(fmt::format("Found Empty cell at {}x{}", x, y));
            ++count;
        }
    engine::Log::Info(fmt::format("{}: Empty Cell Count {}", level.LevelID, count));
    return count;
}

} // namespace game
