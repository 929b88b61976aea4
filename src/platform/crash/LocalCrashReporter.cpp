#include "platform/crash/LocalCrashReporter.h"

#include "engine/base/MainThread.h"
#include "platform/crash/ReportFile.h"

#include <nlohmann/json.hpp>

namespace platform {
namespace {
std::unique_ptr<CrashReporter> s_reporter;
}

CrashReporter& CrashReporter::Instance() {
    if (!s_reporter) s_reporter = std::make_unique<LocalCrashReporter>();
    return *s_reporter;
}
void CrashReporter::Use(std::unique_ptr<CrashReporter> reporter) {
    s_reporter = std::move(reporter);
}

void LocalCrashReporter::CheckDependencies(std::function<void(const std::string& status)> answer) {
    engine::MainThread::Post([answer] { answer("available"); });
}

void LocalCrashReporter::Log(const std::string& message) {
    constexpr std::size_t k_mostLines = 64;
    m_log.push_back(message);
    if (m_log.size() > k_mostLines) m_log.pop_front();
}

void LocalCrashReporter::ReportHandled(const std::string& message, const std::string& stack) {
    if (!m_isCollecting) return;
    nlohmann::ordered_json keys = nlohmann::ordered_json::object();
    for (const auto& [key, value] : m_keys) keys[key] = value;
    AddToReportFile(
        {{"message", message}, {"stack", stack}, {"user", m_userId}, {"keys", keys}, {"log", m_log}});
}

} // namespace platform
