// 200 effects at once, as after a chain of merges over the whole board: limit 1 ms a frame without drawing.

#include "engine/draw/ParticleSystem.h"
#include "engine/object/Frame.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "presentation/FloatingText.h"

#include <benchmark/benchmark.h>

using namespace engine;

// Each frame plays what the templates of the game say; those that end are made anew.
static void PlayEffects(benchmark::State& state) {
    constexpr int kCount = 200;
    const char* kinds[] = {"ParticleRoot_MatchLow", "ParticleRoot_MatchFive", "ParticleRoot_TileRestored",
                           "ParticleRoot_ShopBuyImpact"};
    Object* board = Object::Create("Board");
    const auto fill = [&] {
        for (int i = int(board->Children().size()); i < kCount; ++i)
            Template::CreateAt(kinds[i % 4], {float(i % 20), float(i / 20), 0}, board);
    };
    fill();
    Frame::Step();
    for (auto _ : state) {
        Frame::Step();
        state.PauseTiming();
        fill();
        state.ResumeTiming();
    }
    DestroyNow(board);
}
BENCHMARK(PlayEffects)->Unit(benchmark::kMillisecond);

static void PlayFloatingTexts(benchmark::State& state) {
    const auto fill = [] {
        for (int i = 0; i < 200; ++i)
            game::FloatingText::Create("+12", "FloatingTextPro_Points", {float(i % 20), float(i / 20), 0},
                                       {.lifetime = 1e6f});
    };
    fill();
    Frame::Step();
    for (auto _ : state) Frame::Step();
}
BENCHMARK(PlayFloatingTexts)->Unit(benchmark::kMillisecond)->Iterations(2000);
