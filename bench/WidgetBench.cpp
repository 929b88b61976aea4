// A frame while a list over 10,000 rows glides at 3,000 units a second, without drawing. Aim: no frame above
// 1 ms.

#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "engine/object/Frame.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "tests/ui/ListFixture.h"
#include "ui/UIPanelManager.h"
#include "ui/hud/HudFrame.h"
#include "ui/popups/PopupManager.h"

#include <benchmark/benchmark.h>

#include <chrono>

namespace game {
namespace {

// A row that writes the number from its data into a label. It reads the data as NumberData, so it
// belongs only in lists filled with that type.
class BenchRow : public VGScrollViewElement {
    COMPONENT(BenchRow, VGScrollViewElement)
public:
    engine::Ref<engine::Label> Text;
    FIELDS(BenchRow, Text)
    void Render() override { Text->SetText("Row number " + std::to_string(DataAs<NumberData>()->number)); }
};
REGISTER_COMPONENT(BenchRow)

void ScrollThroughTenThousandRows(benchmark::State& state) {
    engine::Log::SetPrinted(false);
    engine::App::OpenContent();
    // Builds on the shared list row and adds the component, whose Text field is tied to the child
    // of the same name. Has to be defined before the list is told to use it.
    engine::Template::Define(
        "BenchRow", {{"template", "widgets/ListRow"}, {"components", {{"BenchRow", {{"Text", "Text"}}}}}});
    UIPanelManager::CreateIfNotExists();
    engine::Object* object = engine::Template::Create(
        "widgets/VGScrollView", UIPanelManager::GetRootTransform(UIPanelType::UGUI_Modal));
    auto* list = object->Get<VGScrollView>();
    list->Initialize("BenchRow");
    Fill(*list, 10'000);
    // The first layout of the filled list stays out of the measuring.
    engine::Frame::Step();

    double slowest = 0;
    for (auto _ : state) {
        // Starts over at the end, so the list never comes to rest during the measuring.
        if (list->IsAtEnd(0.01f)) list->JumpToStart();
        // 50 units a frame are 3,000 a second at 60 frames.
        list->Get<engine::ScrollView>()->Shift({0, 50});
        const auto start = std::chrono::steady_clock::now();
        engine::Frame::Step();
        // Only the frame is timed here; the shift before it is left to the library's figure.
        slowest = std::max(
            slowest,
            std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    state.counters["slowest_ms"] = slowest;
    // How many rows have a view at the end, to set against the 10,000 in the data.
    state.counters["views"] = double(list->GetVisibleElements().size());
    engine::DestroyNow(object);
}
BENCHMARK(ScrollThroughTenThousandRows)->Unit(benchmark::kMillisecond);

// Measures frames in which nobody touches anything: the display alone for argument 0, with the
// settings window over it for 1.
void RestingDisplay(benchmark::State& state) {
    setenv("HALCYRA_SERVER", "none", 1); // its threads would outlive the program's end
    engine::Log::SetPrinted(false);
    engine::App::OpenContent();
    UIPanelManager::CreateIfNotExists();
    engine::Object* frame = engine::Template::Create("hud/Frame");
    HudFrame::ShowFor(UIPanelManager::State::InNormalLevel);
    if (state.range(0)) PopupManager::Show("ModalSettings");
    // Gives the display and the window a second's worth of frames to finish appearing, so that the
    // loop sees them at rest.
    for (int i = 0; i < 60; ++i) engine::Frame::Step();
    for (auto _ : state) engine::Frame::Step();
    // Leaves no window open for the next run, which may be the one without.
    PopupManager::CloseAll();
    engine::DestroyNow(frame);
}
BENCHMARK(RestingDisplay)->ArgName("settings")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

// Rows that a mask hides cost next to nothing.
void RestingListOfPlayers(benchmark::State& state) {
    engine::Log::SetPrinted(false);
    engine::App::OpenContent();
    UIPanelManager::CreateIfNotExists();
    engine::Object* list = engine::Template::Create(
        "widgets/ListView", UIPanelManager::GetRootTransform(UIPanelType::UGUI_Modal));
    // The rows go straight under the scrolled content, so each of the 300 is a full object and
    // none is reused for another place.
    engine::Object* rows = list->Get<engine::ScrollView>()->content->Owner();
    for (int i = 0; i < int(state.range(0)); ++i) engine::Template::Create("widgets/PlayerRow", rows);
    for (int i = 0; i < 10; ++i) engine::Frame::Step();
    for (auto _ : state) engine::Frame::Step();
    engine::DestroyNow(list);
}
// 5 rows against 300: the closer the two results, the less the hidden rows cost.
BENCHMARK(RestingListOfPlayers)->ArgName("rows")->Arg(5)->Arg(300)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace game
