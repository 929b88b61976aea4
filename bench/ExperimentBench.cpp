// An answer of 1 MB arrives while the game runs. No frame may take longer than 5 ms for it: see "longest".

#include "assembly/Services.h"
#include "config/AXOManager.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/object/Frame.h"
#include "engine/store/Files.h"
#include "save/engine/VGSaveStorage.h"
#include "save/engine/VGSyncManager.h"
#include "tests/TemporaryFolder.h"

#include <benchmark/benchmark.h>

#include <chrono>
#include <thread>

namespace {

using namespace game;

// Builds a small content folder: the real texts by a link, and the large answer as a file. Must
// run before the content folder is switched, because the link's target is taken from the folder in
// use.
void WriteLargeAnswer(const std::filesystem::path& content) {
    std::filesystem::create_directories(content);
    std::filesystem::create_symlink(engine::Files::ContentFolder() / "texts", content / "texts");
    engine::Json variables = engine::Json::object();
    // Each setting comes to about 500 bytes, mostly its text of 460 characters, so 2000 of them
    // make about 1 MB.
    for (int i = 0; i < 2000; ++i)
        variables["setting_" + std::to_string(i)] = {
            {"id", i}, {"text", std::string(460, 'x')}, {"counts", {1, 2, 3}}};
    engine::Files::Write(content / "server" / "hc_settings.json",
                         engine::JsonText({{"experiment", "hc_settings"}, {"variables", variables}}));
}

// In milliseconds, how long the longest frame took until the answer was in use.
double LongestFrame(const engine::Promise<bool>& answer) {
    using Milliseconds = std::chrono::duration<double, std::milli>;
    double longest = 0;
    // The counter stands still until the answer settles, then rises by one a frame. If it settles
    // during frame 7, the loop ends after frame 36, so work that follows the answer's arrival is
    // measured too.
    for (int after = 0; after < 30; after += answer.IsSettled()) {
        const auto start = std::chrono::steady_clock::now();
        engine::Frame::Step();
        longest = std::max(longest, Milliseconds(std::chrono::steady_clock::now() - start).count());
        // Outside the measured time. It gives other threads a chance to work between frames.
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return longest;
}

void ReadLargeSettings(benchmark::State& state) {
    engine::Log::SetPrinted(false);
    static const TemporaryFolder folder; // the server uses it to the end
    engine::Files::SetDataFolder(folder.Path() / "data");
    WriteLargeAnswer(folder.Path() / "content");
    engine::Files::SetContentFolder(folder.Path() / "content");
    VGSyncManager::CreateDbOnlyInstance(VGSaveStorage::DatabaseInfo());
    // Comes after the folders and the database are in place.
    StartServices([] {});
    // A first fetch whose result is dropped, so that one-time costs don't count.
    LongestFrame(AXOManager::ReFetchAssignments());
    double longest = 0;
    for (auto _ : state) {
        const auto answer = AXOManager::ReFetchAssignments();
        longest = std::max(longest, LongestFrame(answer));
        // The value can be read here because LongestFrame returns only after the promise has
        // settled.
        if (!answer.Value()) state.SkipWithError("no answer");
    }
    // The last of the 2000 settings; if it can be read, the answer was taken in to its end.
    if (AXOManager::GetStringOrDefault("hc_settings", "setting_1999", "").empty())
        state.SkipWithError("not read");
    state.counters["longest"] = longest;
}
// A fixed count spares the trial runs with which the library otherwise looks for one. The setup
// relies on that: create_symlink throws if the link is already there.
BENCHMARK(ReadLargeSettings)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(10);

} // namespace
