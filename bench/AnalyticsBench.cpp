// What it costs a frame to tell what happened. A busy camp tells about one event in ten frames, which should
// stay below 0.01 ms a frame: 100 us for each.

#include "analytics/VGAnalyticsHelper.h"
#include "analytics/sdk/GAnalytics.h"
#include "engine/base/Log.h"
#include "engine/store/Files.h"
#include "persistence/keyvalue/PersistencyService.h"
#include "persistence/keyvalue/PlayerPrefsAdapter.h"
#include "tests/TemporaryFolder.h"

#include <benchmark/benchmark.h>

namespace {

using namespace game;

// From the fields to the line in the file; a day offline waits in it already.
void TellAnEvent(benchmark::State& state) {
    engine::Log::SetPrinted(false);
    const TemporaryFolder folder;
    engine::Files::SetDataFolder(folder.Path());
    PersistencyService store(std::make_shared<PlayerPrefsAdapter>());
    GAConfig config;
    config.ApplicationId = "halcyraa";
    config.Endpoint = "http://127.0.0.1:1";
    GAnalytics analytics(config, store);
    VGAnalyticsHelper::EventFields fields;
    for (int i = 0; i < 25; ++i) fields.Set("field_" + std::to_string(i), "12345678");
    const auto tell = [&] {
        AnalyticsParameters parameters;
        for (const auto& [key, value] : fields) parameters.Set(key, value);
        analytics.TrackEvent("merge", parameters);
    };
    for (int i = 0; i < 10'000; ++i) tell();
    for (auto _ : state) tell();
}
BENCHMARK(TellAnEvent)->Unit(benchmark::kMicrosecond);

} // namespace
