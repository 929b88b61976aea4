/*
 * Times the saving and loading of one large level through the sync manager and a real database
 * file in a temporary folder. A made-up camp is exported and written under the name Level_Home,
 * then fetched and imported again. Each benchmark opens its own store first, because the save and
 * the load both go through the manager's single instance.
 */
#include "engine/base/Log.h"
#include "save/engine/SyncRecord.h"
#include "save/engine/VGSyncManager.h"
#include "save/records/board/SaveData_Level.h"
#include "tests/TemporaryFolder.h"

#include <benchmark/benchmark.h>

// A camp of 2,000 objects on 4,000 cells. Saving may take 15 ms, loading 30 ms.
namespace {

using namespace game;

SaveData_Level Camp() {
    SaveData_Level camp;
    // Cells are numbered along rows of 64: cell 130 is column 2 of row 2. The 4000 cells fill 62
    // rows and half of the next.
    for (int i = 0; i < 4000; ++i) {
        SaveData_Cell& cell = camp.m_boardData.m_cellsData.emplace_back();
        cell.m_xIndex = i % 64;
        cell.m_yIndex = i / 64;
        if (i % 4 == 0) cell.m_deathSaveData = {3, 120, 300, 5, 1.5f};
    }
    camp.m_boardData.m_fogMapData.m_fogGroupIDMap.assign(64, std::vector<FogGroupID>(64));
    // The objects stand 50 to a row in 40 rows. Number 123 is in column 23 of row 2, at x = 23 *
    // 1.28 + 0.64 = 30.08 and y = 1.54.
    for (int i = 0; i < 2000; ++i) {
        SaveData_DrawnObject& object = camp.m_drawnObjectsData.emplace_back();
        object.m_guid = 1'000'000 + i;
        object.m_prefabName = "Flower_" + std::to_string(i % 9) + "_Root";
        object.m_position = engine::Vec3{i % 50 * 1.28f + 0.64f, i / 50 * 0.77f, -3};
        object.m_hp = 100;
        object.m_widthInTiles = object.m_heightInTiles = 1;
        object.m_requiresCellPlacement = true;
        // Timers and taps go to only some of the objects, 667 and 400 of them, so the records
        // differ in which fields they fill.
        if (i % 3 == 0) object.m_deathTimerData = SaveData_Timer{i * 0.37f, 3600};
        if (i % 5 == 0) object.m_tapsLeft = 3;
    }
    return camp;
}

struct Store {
    // The folder is a member, so it exists before this body asks for its path, and it stays until
    // the store goes.
    Store() {
        engine::Log::SetPrinted(false);
        VGSyncManager::CreateDbOnlyInstance(SqliteDatabaseInfo::FromPath(folder.Path() / "save.db"));
    }
    bool Save(const SaveData_Level& camp) {
        // The export happens inside the call, so SaveCamp measures it along with the writing.
        return VGSyncManager::Instance()->ApplyActionToGameState(
            {SyncAction_ReplaceFile{"Level_Home", Export(camp)}});
    }
    TemporaryFolder folder;
};

void SaveCamp(benchmark::State& state) {
    Store store;
    const SaveData_Level camp = Camp();
    for (auto _ : state)
        if (!store.Save(camp)) state.SkipWithError("not saved");
}
BENCHMARK(SaveCamp)->Unit(benchmark::kMillisecond)->UseRealTime();

void LoadCamp(benchmark::State& state) {
    Store store;
    // Saved once before the loop; the passes only fetch and import.
    if (!store.Save(Camp())) state.SkipWithError("not saved");
    for (auto _ : state)
        benchmark::DoNotOptimize(
            Import<SaveData_Level>(VGSyncManager::Instance()->GetGameState("Level_Home")));
}
BENCHMARK(LoadCamp)->Unit(benchmark::kMillisecond)->UseRealTime();

} // namespace
