// 200 effects at once, as after a chain of merges over the whole board: limit 1 ms a frame without drawing.
// Those that end are made anew, which isn't counted.

#include "engine/draw/ParticleSystem.h"
#include "engine/object/Frame.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"
#include "presentation/FloatingText.h"

#include <benchmark/benchmark.h>

using namespace engine;

// Keeps 200 effects alive and times only the frames. The number of root objects in the scene tells
// how many are left, so each call of make should add one root. With 190 left, fill makes numbers
// 190 to 199, which go to row 9, columns 10 to 19.
template <class Make> static void KeepPlaying(benchmark::State& state, Make make) {
    constexpr int k_count = 200;
    const auto fill = [&] {
        for (int i = int(Scene::Roots().size()); i < k_count; ++i)
            make(i, Vec3{float(i % 20), float(i / 20), 0});
    };
    // Two seconds' worth of frames at 60 a second pass before the measuring, so the first start of
    // the effects isn't in the result.
    for (int frame = 0; frame < 120; ++frame) {
        fill();
        Frame::Step();
    }
    for (auto _ : state) {
        Frame::Step();
        state.PauseTiming();
        fill();
        state.ResumeTiming();
    }
    int bits = 0;
    // Counted once at the end, after the last refill.
    for (const auto* particles : Scene::FindAll<ParticleSystem>()) bits += particles->Count();
    state.counters["bits"] = bits;
    // Leftover roots would count as effects in the next benchmark.
    for (Object* effect : Scene::Roots()) DestroyNow(effect);
}

static void PlayEffects(benchmark::State& state) {
    const char* kinds[] = {"ParticleRoot_MatchLow", "ParticleRoot_MatchFive", "ParticleRoot_TileRestored",
                           "ParticleRoot_ShopBuyImpact"};
    // Cycles through the four kinds, so the first fill makes 50 of each.
    KeepPlaying(state, [&](int i, Vec3 place) { Template::CreateAt(kinds[i % 4], place); });
}
BENCHMARK(PlayEffects)->Unit(benchmark::kMillisecond);

static void PlayFloatingTexts(benchmark::State& state) {
    KeepPlaying(state, [](int, Vec3 place) {
        game::FloatingText::Create("+12", "FloatingTextPro_Points", place, {.drift = 1});
    });
}
BENCHMARK(PlayFloatingTexts)->Unit(benchmark::kMillisecond);
