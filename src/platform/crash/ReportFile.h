#pragma once

#include <nlohmann/json_fwd.hpp>

namespace platform {

// Adds a line to "crash_reports.jsonl" in the data folder, with the time. From a megabyte on, a new file is
// begun; the one before is kept.
void AddToReportFile(const nlohmann::ordered_json& report);
void KeepReports(bool isAllowed); // by the player; else nothing is added

} // namespace platform
