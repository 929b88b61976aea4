#pragma once

#include "engine/base/OrderedMap.h"
#include "platform/crash/CrashReporter.h"

#include <deque>

namespace platform {

// Keeps the reports on this machine: each is added to "crash_reports.log" in the data folder.
class LocalCrashReporter : public CrashReporter {
public:
    void CheckDependencies(std::function<void(const std::string& status)> answer) override;
    void SetCollectionEnabled(bool enabled) override { m_isCollecting = enabled; }
    void SetCustomKey(const std::string& key, const std::string& value) override { m_keys.Set(key, value); }
    void SetUserId(const std::string& userId) override { m_userId = userId; }
    void Log(const std::string& message) override;
    void ReportHandled(const std::string& message, const std::string& stack) override;

private:
    bool m_isCollecting = true;
    std::string m_userId;
    engine::OrderedMap<std::string, std::string> m_keys;
    std::deque<std::string> m_log;
};

} // namespace platform
