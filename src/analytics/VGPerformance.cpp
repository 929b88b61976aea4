/*
 * Writes session, marker and launch lines to the engine's log, each with a time and the tag
 * [GameBench] in front. The one marker that runs is kept in s_performanceMarker, where an empty
 * string means none. The debug commands at the end call the same functions by hand.
 */
#include "analytics/VGPerformance.h"

#include "config/switches/DebugCommand.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"

#include <fmt/format.h>

namespace game {

static std::string s_performanceMarker;

// A message logged at 12.3456 seconds begins with "[12.346] [GameBench]".
static std::string WithTime(const std::string& message) {
    return fmt::format("[{:.3f}] [GameBench] {}", engine::Time::RealNow(), message);
}
void VGPerformance::Log(const std::string& message) {
    engine::Log::Info(WithTime(message));
}
void VGPerformance::LogWarning(const std::string& message) {
    engine::Log::Warning(WithTime(message));
}
void VGPerformance::LogError(const std::string& message) {
    engine::Log::Error(WithTime(message));
}

void VGPerformance::StartSession() {
    Log("Session begins");
}
void VGPerformance::EndSession() {
    Log("Session ends");
}

void VGPerformance::MarkStart(const std::string& marker) {
    // MarkStop has to come before the new name is stored, as it logs and clears the old one. With
    // "a" running, MarkStart("b") logs "Stop: a" and then "Start: b".
    if (!s_performanceMarker.empty()) MarkStop();
    s_performanceMarker = marker;
    Log("Start: " + marker);
}
std::string VGPerformance::MarkStop() {
    if (s_performanceMarker.empty())
        LogWarning("MarkStop called without an active marker.");
    else
        Log("Stop: " + s_performanceMarker);
    return std::exchange(s_performanceMarker, "");
}

void VGPerformance::MarkLaunchComplete() {
    static bool s_isLaunchComplete = false;
    // The exchange sets the flag and tells its old value, so a second call logs an error instead
    // of a second launch.
    if (std::exchange(s_isLaunchComplete, true))
        LogError("MarkLaunchComplete called more than once.");
    else
        Log("Launch complete");
}

static const DebugCommand s_startSession("VGPerformance: StartSession",
                                         [](const std::string&) { VGPerformance::StartSession(); });
static const DebugCommand s_endSession("VGPerformance: EndSession",
                                       [](const std::string&) { VGPerformance::EndSession(); });
static const DebugCommand s_markStart("VGPerformance: MarkStart", VGPerformance::MarkStart);
static const DebugCommand s_markStop("VGPerformance: MarkStop",
                                     [](const std::string&) { VGPerformance::MarkStop(); });

} // namespace game
