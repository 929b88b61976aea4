/*
 * Times two kinds of drawing work on surfaces that no window shows. One draws and presents a scene
 * of many sprites that share a single texture, over and over. The other makes textures from eight
 * atlas files in each pass and binds them, singly or in one call, as the benchmark's argument
 * says. Both go by the wall clock, so time spent waiting or on other threads counts as well.
 */
#include "engine/base/Random.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/gpu/BindTogether.h"
#include "engine/draw/gpu/Surface.h"
#include "engine/object/Object.h"
#include "engine/store/Files.h"

#include <benchmark/benchmark.h>

using namespace engine;

// 2,000 sprites of 48 pixels, spread over 1280 x 720: a busy camp.
static void DrawSprites(benchmark::State& state) {
    Random random(1);
    // A disc of radius 46 around the middle of the image. All four bytes of a pixel get 255 - y,
    // so the disc fades from 253 in row 2 to 162 in row 93.
    Image disc(96, 96);
    for (int y = 0; y < 96; ++y)
        for (int x = 0; x < 96; ++x)
            if (std::hypot(x - 47.5f, y - 47.5f) < 46) std::fill_n(disc.At(x, y), 4, std::uint8_t(255 - y));
    // At a scale of 2, the 96 pixels of the image cover 48 on the surface.
    const SpritePtr sprite = Sprite::From(std::make_shared<Texture>(std::move(disc)), 2);

    const auto surface = Surface::Offscreen(1280, 720);
    Object* scene = Object::Create("Scene");
    auto* camera = Object::Create("Camera", scene)->Add<Camera>();
    // Half the surface's height of 720, so one unit of the scene is one pixel and the positions
    // below span the whole picture.
    camera->orthographicSize = 360;
    camera->clears = true;
    for (int i = 0; i < 2000; ++i) {
        auto* renderer = Object::Create("Sprite", scene)->Add<SpriteRenderer>();
        renderer->sprite = sprite;
        renderer->Owner()->SetPosition(
            {random.Float(-640, 640), random.Float(-360, 360), random.Float(0, 10)});
    }
    for (auto _ : state) {
        surface->DrawScene();
        surface->Present();
    }
    DestroyNow(scene);
}
BENCHMARK(DrawSprites)->Unit(benchmark::kMillisecond)->UseRealTime();

// The pictures that the shop needs when it first opens, read one after the other or together. Together the
// main thread works a quarter as long ("CPU").
static void ShowNewPictures(benchmark::State& state) {
    const auto surface = Surface::Offscreen(64, 64);
    for (auto _ : state) {
        // Owns the textures for one pass, while the plain pointers in the second list only borrow
        // them. They stay valid when this vector grows, because only the shared pointers move.
        std::vector<TexturePtr> pictures;
        std::vector<Texture*> wanted;
        for (const char* atlas : {"shop", "ui", "icons", "camp", "camp_2", "camp_3", "board", "board_2"}) {
            const auto file = Files::ContentFolder() / "atlases" / (std::string(atlas) + ".png");
            wanted.push_back(pictures.emplace_back(Texture::FromFile(file)).get());
        }
        // 0 binds one after the other, 1 all in one call.
        if (state.range(0))
            BindTogether(wanted);
        else
            for (Texture* picture : wanted) picture->Bind();
    }
}
BENCHMARK(ShowNewPictures)->ArgName("together")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->UseRealTime();
