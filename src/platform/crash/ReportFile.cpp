#include "platform/crash/ReportFile.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/store/Files.h"

#include <nlohmann/json.hpp>

#include <fstream>

namespace platform {

static bool s_keepsReports = true;
void KeepReports(bool isAllowed) {
    s_keepsReports = isAllowed;
}

void AddToReportFile(const nlohmann::ordered_json& report) {
    if (!s_keepsReports) return;
    constexpr std::uintmax_t k_mostBytes = 1 << 20;
    const std::filesystem::path file = engine::Files::DataFolder() / "crash_reports.jsonl";
    std::error_code ignored;
    if (std::filesystem::file_size(file, ignored) > k_mostBytes && !ignored)
        std::filesystem::rename(file, engine::Files::DataFolder() / "crash_reports_old.jsonl", ignored);

    nlohmann::ordered_json line = {{"time", engine::Clock::UtcNow().ToIsoText()}};
    line.update(report);
    std::ofstream out(file, std::ios::app);
    out << line.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace) << "\n" << std::flush;
    if (!out) engine::Log::Warning("Can't write " + file.string());
}

} // namespace platform
