// Free places on a board of 60 x 60 cells that is full but for its far corner: limit 50 us each. And what
// 2,000 objects have under the finger, which every press asks.

#include "board/grid/Cell.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/pick/Collider.h"
#include "tests/TemporaryFolder.h"
#include "tests/board/DrawnMap.h"

#include <benchmark/benchmark.h>

using namespace game;

// Built on the first call and kept in a static reference, so the benchmarks that ask for it share
// one board and pay nothing for it in their measured loops. They hold it as const and only search
// it. The folder is static too, since it has to last as long as the board.
static Board& FullBoard() {
    static Board& board = []() -> Board& {
        engine::Log::SetPrinted(false);
        static const TemporaryFolder folder;
        // Has to come before the map is begun and loaded.
        engine::Files::SetDataFolder(folder.Path()); // not the player's own
        drawn_map::Begin(folder.Path());
        drawn_map::AddKind('o');
        drawn_map::Picture objects(60, std::string(60, 'o'));
        // Cuts the last 3 of 60 characters from the first three rows, columns 57 to 59, which
        // leaves a gap of 3 x 3 cells.
        for (int row = 0; row < 3; ++row) objects[std::size_t(row)].replace(57, 3, "...");
        return drawn_map::Load({{"Ground", drawn_map::AllLand(60, 60)}, {"Entities", objects}});
    }();
    return board;
}

static void FindEmptyCell(benchmark::State& state) {
    const Board& board = FullBoard();
    const engine::Vec2 corner = board.GetCell(0, 0)->Center();
    // The search starts at cell (0, 0), far from the gap, so it meets occupied cells before it
    // finds a free one.
    for (auto _ : state)
        benchmark::DoNotOptimize(
            board.GetEmptyCellNear(corner, -1, CellProximitySearchTypeID::PreferCloser, false));
}
BENCHMARK(FindEmptyCell)->Unit(benchmark::kMicrosecond);

static void FindPlaceForLargeObject(benchmark::State& state) {
    const Board& board = FullBoard();
    const MetaCell corner(0, 0, 1, 1);
    // 2 x 2 cells fit into the gap of 3 x 3, so this search ends with a place.
    for (auto _ : state) benchmark::DoNotOptimize(board.GetMetaCellNear(corner, {.width = 2, .height = 2}));
}
BENCHMARK(FindPlaceForLargeObject)->Unit(benchmark::kMicrosecond);

static void FindNoPlace(benchmark::State& state) {
    const Board& board = FullBoard();
    const MetaCell corner(0, 0, 1, 1);
    // 4 x 4 cells are wider than the gap, so nothing fits and the search can end only by giving
    // up.
    for (auto _ : state) benchmark::DoNotOptimize(board.GetMetaCellNear(corner, {.width = 4, .height = 4}));
}
BENCHMARK(FindNoPlace)->Unit(benchmark::kMicrosecond);

static void FindWhatLiesUnderTheFinger(benchmark::State& state) {
    // A fixed seed puts the objects in the same places in each run, which keeps results
    // comparable.
    engine::Random random(1);
    for (int i = 0; i < 2000; ++i) {
        engine::Object* object = engine::Object::Create("Thing");
        object->Add<engine::Collider>();
        object->SetPosition({random.Float(-40, 40), random.Float(0, 50), 0});
    }
    // The point lies within the area over which the objects are scattered.
    for (auto _ : state) benchmark::DoNotOptimize(engine::Collider::ObjectsAt({3, 20}));
}
BENCHMARK(FindWhatLiesUnderTheFinger)->Unit(benchmark::kMicrosecond);
