#include "analytics/VGPerformance.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "game/DebugCommand.h"

#include <fmt/format.h>

namespace game {

static std::string s_performanceMarker;

static void LogMarker(const std::string& message) {
    engine::Log::Info(fmt::format("[{:.3f}] [GameBench] {}", engine::Time::RealNow(), message));
}

void VGPerformance::MarkStart(const std::string& marker) {
    if (!s_performanceMarker.empty()) MarkStop();
    s_performanceMarker = marker;
    LogMarker("Start: " + marker);
}
std::string VGPerformance::MarkStop() {
    if (s_performanceMarker.empty())
        engine::Log::Warning("MarkStop called without an active marker.");
    else
        LogMarker("Stop: " + s_performanceMarker);
    return std::exchange(s_performanceMarker, "");
}

static const DebugCommand s_markStart("VGPerformance: MarkStart", VGPerformance::MarkStart);
static const DebugCommand s_markStop("VGPerformance: MarkStop",
                                     [](const std::string&) { VGPerformance::MarkStop(); });

} // namespace game
