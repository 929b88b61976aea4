#pragma once

#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"

#include <filesystem>
#include <optional>
#include <string>

namespace game {

// Copies the engine's console into "hc_runtime.log". The file of the run before becomes
// "hc_runtime_prev.log"; older ones go to the data folder, with a time in their name. Off until it is
// started.
namespace RuntimeLogger {

ENUM(LogFileOption, int, Current = 0, Previous, All)

// Throws when the files can't be moved or made. While it is on, only the folder for the next start changes.
void StartLogging(const std::filesystem::path& folder);

std::filesystem::path GetPathToLog();
std::filesystem::path GetPathToPreviousLog();
// Contents by file name: the current run's, the one before, the older ones.
engine::OrderedMap<std::string, std::string> GetLogFiles(LogFileOption option);
std::optional<std::string> GetLogFile(LogFileOption option); // the first of them
void DeleteOldLogs();

} // namespace RuntimeLogger
} // namespace game
