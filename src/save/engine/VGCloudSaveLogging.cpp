/*
 * Gathers a trail of save operations and facts about files in two static containers, then joins
 * both with the queue of pending files into one analytics event. Breadcrumbs are taken while
 * logging is on and the cloud is active, file facts at any time. Once an event is sent both
 * containers are empty again.
 */
#include "save/engine/VGCloudSaveLogging.h"

#include "analytics/VGAnalyticsHelper.h"
#include "config/HalcyraAppConfig.h"
#include "engine/base/OrderedMap.h"
#include "save/records/SaveData_Cloud.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <vector>

namespace game {

static std::vector<std::string> s_breadcrumbs;
static engine::OrderedMap<std::string, std::string> s_files;

static bool IsOn() {
    return HalcyraAppConfig::Settings.EnableCloudLoggingEvent;
}
static bool IsCloudUsed() {
    return VGCloudSaveLogging::CloudState && VGCloudSaveLogging::CloudState->IsActive;
}

void VGCloudSaveLogging::AddBreadcrumb(const std::string& operation) {
    if (IsOn() && IsCloudUsed()) s_breadcrumbs.push_back(operation);
}

void VGCloudSaveLogging::SetFileData(const std::string& file, int length, const std::string& timestamp) {
    s_files.Set(file, fmt::format("l:{} t:{}", length, timestamp));
}

void VGCloudSaveLogging::SendEvent(const std::string& type, bool forced) {
    // File facts are collected even with logging off, so they are dropped here.
    if (!IsOn()) return Clear();
    // Nothing is cleared on this way out: what was gathered waits for a later event.
    if (!forced && !IsCloudUsed()) return;
    std::string queue, files;
    if (CloudState)
        for (const std::string& file : CloudState->PendingFiles) queue += file + "->";
    // File "a" with length 120 and timestamp 7 becomes "a l:120 t:7->".
    for (const auto& [file, facts] : s_files) files += file + " " + facts + "->";
    VGAnalyticsHelper::SendEvent("cloud_logging",
                                 {{"type", type},
                                  {"queue", queue},
                                  {"files", files},
                                  {"breadcrumbs", fmt::format("{}", fmt::join(s_breadcrumbs, "->"))}});
    Clear();
}

void VGCloudSaveLogging::Clear() {
    s_breadcrumbs.clear();
    s_files.Clear();
}

} // namespace game
