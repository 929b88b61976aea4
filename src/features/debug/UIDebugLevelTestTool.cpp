// Opens any level, has it played, and looks for faults of its map.

#include "engine/object/Object.h"
#include "features/debug/AutoMergeUtility.h"
#include "features/debug/DebugPanelBase.h"
#include "features/debug/VGLevelDBService.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelDataManager.h"
#include "levels/data/MapData.h"

#include <array>

namespace game {
namespace {

class UIDebugLevelTestTool : public DebugPanelBase {
    struct Group {
        const char* name;
        VGLevelDBService::Levels (*levels)();
    };
    static constexpr std::array k_groups{
        Group{"World map", VGLevelDBService::GetWorldMapLevels},
        Group{"Not on the world map", VGLevelDBService::GetNonWorldMapLevels},
        Group{"Events", VGLevelDBService::GetEventLevels},
        Group{"Tests", VGLevelDBService::GetTestLevels},
        Group{"Dragon house", VGLevelDBService::GetHomeLevels},
        Group{"All", VGLevelDBService::GetAllLevels}};

    void Fill() override {
        Button([] { return std::string("Autoplay: ") + (AutoMergeUtility::IsPlaying() ? "ON" : "OFF"); },
               TogglePlay);
        Button([this] { return m_report.empty() ? "Check this level's map" : m_report; },
               [this] { Check(); });
        const Group& group = k_groups[m_group];
        Button(std::string("Levels: ") + group.name, [this] {
            m_group = (m_group + 1) % k_groups.size();
            FillAgain();
        });
        for (const LevelData* level : group.levels())
            Button(level->LevelID, [id = level->LevelID] { Game::LoadLevel(id); });
    }

    static void TogglePlay() {
        AutoMergeUtility::IsPlaying() ? AutoMergeUtility::StopAutoPlay() : AutoMergeUtility::AutoPlayLevel();
    }
    void Check() {
        const Level* level = Game::CurrentLevel();
        if (!level) return;
        const MapData map(LevelDataManager::MapOf(level->ID), level->Data->EventType);
        m_report = level->ID + ": empty cells " +
                   std::to_string(EventLevelReportManager::CountEmptyCells(*level->Data, map));
    }

    std::size_t m_group = 0;
    std::string m_report;
};
const DebugPanelBase::Entry<UIDebugLevelTestTool> s_levelsEntry(1, "Levels");

} // namespace
} // namespace game
