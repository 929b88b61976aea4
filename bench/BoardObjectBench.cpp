// A full board of 60 x 60 cells: the search for merge partners, limit 10 us. And a frame without drawing for
// 2,000 objects of which 100 fly from cell to cell, limit 0.2 ms; with 60 dragons at work and 20 zomblins,
// limit 0.4 ms.

#include "beings/dragons/Monster.h"
#include "board/objects/DrawnObject.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/object/Frame.h"
#include "save/engine/VGSaveLoad.h"
#include "tests/TemporaryFolder.h"
#include "tests/board/DrawnMap.h"
#include "tests/board/objects/ShippedKinds.h"

#include <benchmark/benchmark.h>

using namespace game;

namespace {

constexpr int k_size = 60;
constexpr std::array k_kinds{"Dreamflower_1", "Dreamflower_2", "Green_Tree_1", "Mushroom_1", "Crystal_1"};

void EmptyBoard() {
    static const bool begun = [] {
        engine::Log::SetPrinted(false);
        if (Game::Instance()) DestroyNow(Game::Instance()->Owner()); // of another benchmark
        static const TemporaryFolder folder;
        engine::Files::SetDataFolder(folder.Path()); // not the player's own
        drawn_map::Begin(folder.Path());
        LoadShippedKinds();
        return true;
    }();
    (void)begun;
    VGSaveLoad::ClearLevelData("Test"); // a board saves itself
    drawn_map::Load({{"Ground", drawn_map::AllLand(k_size, k_size)}});
}

void Clear() {
    for (DrawnObject* object : DrawnObject::All()) object->DestroyDrawnObject(DeathReasonID::CheatUsed);
    DestroyNow(Board::Instance()->Owner());
    Game::CurrentLevel()->LoadComplete = false; // nothing is left to save
    engine::Frame::Step();
}

DrawnObject* Put(const std::string& kind, int x, int y) {
    const MatchObjectDefinition& definition = *MatchObjectDefinition::Find(kind);
    return definition.CreateInMetaCell(MetaCell(x, y, 1, 1), true, ItemSource::Untracked, false);
}

void FindMergePartners(benchmark::State& state) {
    EmptyBoard();
    engine::Random random(1);
    std::vector<DrawnObject*> objects;
    for (int x = 0; x < k_size; ++x)
        for (int y = 0; y < k_size; ++y) objects.push_back(Put(k_kinds[std::size_t(random.Int(0, 5))], x, y));
    for (int i = 0; i < 10; ++i) engine::Frame::Step();
    std::size_t next = 0;
    for (auto _ : state) {
        DrawnObject& searcher = *objects[next++ % objects.size()];
        searcher.CheckForMatchPartners();
        searcher.ClearMatchPartners();
        if (next % 20 == 0) { // as many as a quick finger can ask for
            state.PauseTiming();
            engine::Frame::Step();
            state.ResumeTiming();
        }
    }
    Clear();
}
BENCHMARK(FindMergePartners)->Unit(benchmark::kMicrosecond);

MetaCell OtherRow(const MetaCell& place) {
    const int row = place.CellIndex_Bottom();
    return MetaCell(place.CellIndex_Left(), row % 3 == 1 ? row + 1 : row - 1, 1, 1);
}

void FrameOfACamp(benchmark::State& state) {
    EmptyBoard();
    std::vector<DrawnObject*> moving;
    for (int i = 0; i < 2000; ++i) { // every third row is free
        const int row = i % 40 / 2 * 3 + i % 2;
        // None stands beside its like.
        DrawnObject* object = Put(k_kinds[std::size_t(i / 40 + 2 * row) % 5], i / 40, row);
        if (i % 20 == 1) moving.push_back(object);
    }
    for (int i = 0; i < 600; ++i) engine::Frame::Step();
    for (auto _ : state) {
        for (DrawnObject* object : moving)
            if (object->State() == MatchStateID::Idle)
                object->UpdateDragOrClickTargetCell(OtherRow(object->m_metaCell));
        engine::Frame::Step();
    }
    Clear();
}
BENCHMARK(FrameOfACamp)->Unit(benchmark::kMillisecond);

// 60 dragons of all breeds harvest, carry, fight and wander among 2,000 objects, without the limits of play,
// and 20 zomblins that nobody beats.
void FrameOfDragonsAtWork(benchmark::State& state) {
    EmptyBoard();
    engine::Files::SetContentFolder({}); // their limbs move too
    Monster::s_baseNumConcurrentHarvesters = 60;
    for (int i = 0; i < 2000; ++i) {
        const int row = i % 40 / 2 * 3 + i % 2;
        Put(i % 10 == 0 ? "Fruit_Tree" : k_kinds[std::size_t(i / 40 + 2 * row) % 5], i / 40, row);
    }
    constexpr std::array k_breeds{"Crimson", "Leaf", "Violet", "Water", "Stone", "Mushroom", "Sun", "Star"};
    for (int i = 0; i < 60; ++i) {
        const std::string kind = fmt::format("Dragon_{}_{}", k_breeds[std::size_t(i) % 8], 1 + i % 4);
        DrawnObject::Create(kind, ItemSource::Untracked)
            ->SetRootPosition(Board::MapGridToWorld(float(i % 10 * 5 + 3), float(i / 10 * 9 + 3)));
    }
    for (int i = 0; i < 20; ++i) {
        DrawnObject* zomblin =
            DrawnObject::Create(i % 2 ? "Zomblin_1_Root" : "Zomblin_2_Root", ItemSource::Untracked);
        zomblin->SetRootPosition(Board::MapGridToWorld(float(i % 5 * 11 + 5), float(i / 5 * 14 + 5)));
        engine::Frame::Step();
        zomblin->HP = 1e9f;
    }
    for (int i = 0; i < 600; ++i) engine::Frame::Step();
    double atWork = 0;
    for (auto _ : state) {
        engine::Frame::Step();
        atWork += 60 - Monster::CountNumInState(MonsterStateID::Idle);
    }
    state.counters["busy"] = benchmark::Counter(atWork, benchmark::Counter::kAvgIterations);
    Clear();
}
BENCHMARK(FrameOfDragonsAtWork)->Unit(benchmark::kMillisecond);

} // namespace
