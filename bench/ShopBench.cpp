// A frame while the shelf of the shop glides past 300 things in a camp, without drawing. Aim: the shop opens
// within 50 ms, and no frame takes more than 4 ms.

#include "assembly/StartUp.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "engine/object/Frame.h"
#include "engine/store/Files.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/Game.h"
#include "shop/catalogue/ShopMenu_ItemDefinition.h"
#include "shop/window/Component_UGUI_ModalShopV2.h"
#include "tests/TemporaryFolder.h"
#include "ui/popups/PopupManager.h"

#include <benchmark/benchmark.h>

#include <chrono>

namespace game {
namespace {

// Goes by the wall clock, so time spent waiting counts too.
double MillisecondsOf(const std::function<void()>& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

// Adds copies of the things already sold under the tag "home", taking them in turn. The catalogue
// must hold at least one, as the remainder is taken by their number. Each copy gets its own
// SaveID, needs no stars and is shown among the chests.
void FillShop(int count) {
    const auto sold = ShopMenu_ItemDefinition::WithTag("home");
    for (int i = 0; i < count; ++i) {
        ShopMenu_ItemDefinition entry = *sold[std::size_t(i) % sold.size()];
        entry.SaveID = "bench_" + std::to_string(i);
        entry.StarsToUnlock = 0;
        entry.ShowInShopMenu_Chest = true;
        ShopMenu_ItemDefinition::TryAddToCatalog(std::move(entry));
    }
}

void ScrollThroughTheShop(benchmark::State& state) {
    const TemporaryFolder folder;
    engine::Log::SetPrinted(false);
    // The folder and the server setting come before the content is opened.
    engine::Files::SetDataFolder(folder.Path()); // not the player's own
    setenv("HALCYRA_SERVER", "none", 1);
    engine::App::OpenContent();
    Game::TutorialOn = false;
    StartUp("Level_Home");
    // Lets the level's start run its course, so that it doesn't weigh on the opening time.
    for (int i = 0; i < 60; ++i) engine::Frame::Step();
    // Needs the catalogue that the start has loaded, and must come before the shop opens to be
    // part of its shelf.
    FillShop(300);
    // The opening counts together with the frame that follows it. It's measured once for each run
    // of this function, outside the loop.
    const double opening = MillisecondsOf([] {
        ShopV2Manager::OpenShopV2(ShopV2Manager::ShopV2_Tab_Behavior::Treasure, false);
        engine::Frame::Step();
    });
    // Null if no dialog is open or another kind is.
    auto* shop = dynamic_cast<Component_UGUI_ModalShopV2*>(PopupManager::CurrentDialog());
    if (!shop) return state.SkipWithError("the shop isn't open");
    double slowest = 0;
    for (auto _ : state) {
        // Back to the start at the end of the shelf, so things keep gliding past however many
        // passes the library asks for.
        if (shop->List->IsAtEnd(0.01f)) shop->List->JumpToStart();
        shop->List->Get<engine::ScrollView>()->Shift({-30, 0});
        // Covers the frame alone, while the library's own figure includes the shift and the jump.
        slowest = std::max(slowest, MillisecondsOf([] { engine::Frame::Step(); }));
    }
    state.counters["opening_ms"] = opening;
    state.counters["slowest_ms"] = slowest;
    // Shows how long the shelf was for these results.
    state.counters["things"] = double(shop->List->Data().size());
}
BENCHMARK(ScrollThroughTheShop)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace game
