// A camp's frame without drawing: 2,000 objects of which 100 move. Aim 0.05 ms, limit 0.2 ms. And the making
// and destroying of 1,000 template copies.

#include "engine/anim/Tween.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/object/Frame.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"

#include <benchmark/benchmark.h>

namespace engine {
namespace {

// Moves its owner along x by speed units a second, one frame's share in each Tick. Reading the
// world position afterwards makes the frame pay for working it out through the parents, and
// DoNotOptimize keeps the unused result from being dropped.
struct Walker : Component {
    COMPONENT(Walker, Component)
    float speed = 1;
    // Tick doesn't use it; it makes each copy of the template resolve a reference to a child by
    // its path.
    Ref<Object> shadow;
    FIELDS(Walker, speed, shadow)

    void Tick() override {
        const Vec3 place = Owner()->LocalPosition();
        Owner()->SetLocalPosition({place.x + speed * Frame::k_seconds, place.y, place.z});
        benchmark::DoNotOptimize(Owner()->Position());
    }
};
REGISTER_COMPONENT(Walker)

void DefineItem() {
    // One item is four objects: itself, Picture, Shadow and the inactive Icon. The walker starts
    // disabled, so an item stands still until someone enables it.
    Template::Define("Item", ParseJson(R"({"components": {"Walker": {"speed": 2, "shadow": "Picture/Shadow",
        "enabled": false}}, "children": [{"name": "Picture", "position": [0, 0.5], "children": [{"name": "Shadow"}]},
        {"name": "Icon", "active": false}]})"));
}

void MoveByComponents(benchmark::State& state) {
    DefineItem();
    Object* camp = Object::Create("Camp");
    // Enables every twentieth walker, 100 of 2000.
    for (int i = 0; i < 2000; ++i) Template::Create("Item", camp)->Get<Walker>()->SetEnabled(i % 20 == 0);
    // The first frame after the making stays outside the measured loop.
    Frame::Step();
    for (auto _ : state) Frame::Step();
    DestroyNow(camp);
}
BENCHMARK(MoveByComponents)->Unit(benchmark::kMillisecond);

void MoveByTweens(benchmark::State& state) {
    DefineItem();
    Object* camp = Object::Create("Camp");
    for (int i = 0; i < 2000; ++i) {
        Object* item = Template::Create("Item", camp);
        // The walkers stay disabled here, so the tweens alone move the same share of items, 100 of
        // 2000.
        if (i % 20 == 0) Tween::MoveBy(item, {0, 0.2f}, 2).Loops(TweenLoop::PingPong);
    }
    Frame::Step();
    for (auto _ : state) Frame::Step();
    DestroyNow(camp);
    // One more frame after the items are gone, so that what their tweens leave behind is dealt
    // with here and not in the next benchmark's time.
    Frame::Step();
}
BENCHMARK(MoveByTweens)->Unit(benchmark::kMillisecond);

void MakeAndDestroyCopies(benchmark::State& state) {
    DefineItem();
    for (auto _ : state) {
        Object* camp = Object::Create("Camp");
        // With four objects to an item, a pass makes and destroys 4000 of them, besides the camp.
        for (int i = 0; i < 1000; ++i) Template::Create("Item", camp);
        DestroyNow(camp);
    }
}
BENCHMARK(MakeAndDestroyCopies)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace engine
