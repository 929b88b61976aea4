/*
 * Writes engine log entries to a file and rotates the files of earlier runs. StartLogging shifts
 * the old files along, opens the new one and only then registers AppendToLog, which receives the
 * entries from there on. The remaining functions find, read or delete files by the same fixed
 * names, so they also reach what earlier runs left behind.
 */
#include "framework/logging/RuntimeLogger.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/TextFormat.h"
#include "engine/store/Files.h"
#include "platform/device/Device.h"

#include <fstream>
#include <mutex>

namespace game::RuntimeLogger {
namespace {

namespace Files = engine::Files;

constexpr char k_nameStart[] = "hc_runtime";
constexpr char k_nameEnd[] = "log";
constexpr char k_currentName[] = "hc_runtime.log";
constexpr char k_previousName[] = "hc_runtime_prev.log";

// Empty until StartLogging sets it; up to then the paths are relative to the working directory.
std::filesystem::path s_folder;
std::mutex s_mutex;                         // any thread may log
std::ofstream& s_file = *new std::ofstream; // and until the very end

std::string TimestampName(const char* start) {
    return engine::FormatText("{0}_{1:yyMMdd_HHmmss}.log", start, engine::Clock::UtcNow());
}

void AppendToLog(const engine::Log::Entry& entry) {
    if (entry.message.empty()) return;
    const bool hasStack = entry.kind != engine::LogKind::Warning && entry.kind != engine::LogKind::Log;
    // Taken before the clock is read, so that threads don't write their lines out of order.
    const std::lock_guard lock(s_mutex);
    // Flushed at once: the lines before a crash matter most.
    s_file << engine::FormatText("[{0:HH:mm:ss.ffff}] [{1}] ", engine::Clock::UtcNow(), entry.kind)
           << entry.message << "\n"
           << (hasStack ? entry.stack + "\n" : "") << std::flush;
}

std::vector<std::filesystem::path> OldLogs() {
    // Matched by the start and end of the name, so hc_runtime_prev.log is among them when the logs
    // are kept in the data folder.
    std::vector<std::filesystem::path> files = Files::List(Files::DataFolder(), k_nameStart, k_nameEnd);
    std::erase_if(files, [](const auto& file) { return file.filename() == k_currentName; });
    return files;
}

// Several starts may fall into one second.
std::filesystem::path FreeArchive() {
    // The time is that of archiving, two starts after the one that began the log. A taken name
    // ending in 030405.log becomes 030405_.log, which still begins and ends as OldLogs expects.
    std::string name = TimestampName(k_nameStart);
    while (Files::Exists(Files::DataFolder() / name)) name.insert(name.rfind('.'), "_");
    return Files::DataFolder() / name;
}

} // namespace

std::filesystem::path GetPathToLog() {
    return s_folder / k_currentName;
}
std::filesystem::path GetPathToPreviousLog() {
    return s_folder / k_previousName;
}

void StartLogging(const std::filesystem::path& folder) {
    s_folder = folder;
    if (s_file.is_open()) return;
    try {
        // The older file moves first, so that the log of the last run finds the previous name
        // free.
        if (Files::Exists(GetPathToPreviousLog())) Files::Move(GetPathToPreviousLog(), FreeArchive());
        if (Files::Exists(GetPathToLog())) Files::Move(GetPathToLog(), GetPathToPreviousLog());
        // A stream doesn't throw by default when it can't open its file; this write reports the
        // failure as a FileError, which is passed on below.
        Files::Write(GetPathToLog(), "");
    } catch (const engine::FileError& error) {
        throw engine::InvalidOperation(std::string("Failed to initialize the runtime logger: ") +
                                       error.what());
    }
    s_file.open(GetPathToLog());
    engine::Log::AddListener(&AppendToLog);
    // Comes after the listener is added, so that this line reaches the new file.
    engine::Log::Info(engine::FormatText("[HC v{0} - build:{1} - {2:yy/MM/dd}]",
                                         platform::Device::ApplicationVersion(), platform::Device::BuildId(),
                                         engine::Clock::UtcNow()));
}

engine::OrderedMap<std::string, std::string> GetLogFiles(LogFileOption option) {
    engine::OrderedMap<std::string, std::string> files;
    // A missing file is left out, and one that can't be read is logged while the others are still
    // collected.
    const auto add = [&](const std::string& name, const std::filesystem::path& file, const char* problem) {
        try {
            if (Files::Exists(file)) files.Set(name, Files::Read(file));
        } catch (const engine::FileError& error) {
            engine::Log::Error(std::string("Failed to retrieve ") + problem + ": " + error.what());
        }
    };
    // All passes both this test and the next. The names carry the time of the call, not of the
    // run.
    if (option != LogFileOption::Previous)
        add(TimestampName(k_nameStart), GetPathToLog(), "log file hc_runtime.log");
    if (option != LogFileOption::Current)
        add(TimestampName("hc_runtime_prev"), GetPathToPreviousLog(),
            "previous log file hc_runtime_prev.log");
    if (option == LogFileOption::All)
        for (const auto& file : OldLogs())
            if (file.filename() != k_previousName) add(file.filename().string(), file, "all log files");
    return files;
}

std::optional<std::string> GetLogFile(LogFileOption option) {
    const auto files = GetLogFiles(option);
    return files.IsEmpty() ? std::nullopt : std::optional(files.begin()->second);
}

void DeleteOldLogs() {
    try {
        // The first failure ends the loop and leaves the files after it in place.
        for (const auto& file : OldLogs()) Files::Delete(file);
        engine::Log::Warning("Deleted old log files!");
    } catch (const engine::FileError& error) {
        engine::Log::Error(std::string("Failed to delete old log files: ") + error.what());
    }
}

} // namespace game::RuntimeLogger
