#pragma once

#include <functional>
#include <memory>
#include <string>

namespace platform {

// Collects problem reports. What is set, logged or known of the user goes along with the next report.
class CrashReporter {
public:
    virtual ~CrashReporter() = default;

    // Answers "available", or what keeps the reporter from working, on a later frame. Nothing else may be
    // called before "available".
    virtual void CheckDependencies(std::function<void(const std::string& status)> answer) = 0;
    virtual void SetCollectionEnabled(bool enabled) = 0;
    virtual void SetCustomKey(const std::string& key, const std::string& value) = 0;
    virtual void SetUserId(const std::string& userId) = 0;
    virtual void Log(const std::string& message) = 0;
    // A problem that the game has dealt with.
    virtual void ReportHandled(const std::string& message, const std::string& stack) = 0;

    static CrashReporter& Instance();
    static void Use(std::unique_ptr<CrashReporter> reporter);
};

} // namespace platform
