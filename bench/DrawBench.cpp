#include "engine/base/Random.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/gpu/Surface.h"
#include "engine/object/Object.h"

#include <benchmark/benchmark.h>

using namespace engine;

// 2,000 sprites of 48 pixels, spread over 1280 x 720: a busy camp.
static void DrawSprites(benchmark::State& state) {
    Random random(1);
    Image disc(96, 96);
    for (int y = 0; y < 96; ++y)
        for (int x = 0; x < 96; ++x)
            if (std::hypot(x - 47.5f, y - 47.5f) < 46) std::fill_n(disc.At(x, y), 4, std::uint8_t(255 - y));
    const SpritePtr sprite = Sprite::From(std::make_shared<Texture>(std::move(disc)), 2);

    const auto surface = Surface::Offscreen(1280, 720);
    Object* scene = Object::Create("Scene");
    auto* camera = Object::Create("Camera", scene)->Add<Camera>();
    camera->orthographicSize = 360;
    camera->clears = true;
    for (int i = 0; i < 2000; ++i) {
        auto* renderer = Object::Create("Sprite", scene)->Add<SpriteRenderer>();
        renderer->sprite = sprite;
        renderer->Owner()->SetPosition({random.Float(-640, 640), random.Float(-360, 360), random.Float(0, 10)});
    }
    for (auto _ : state) {
        surface->DrawScene();
        surface->Present();
    }
    DestroyNow(scene);
}
BENCHMARK(DrawSprites)->Unit(benchmark::kMillisecond)->UseRealTime();
