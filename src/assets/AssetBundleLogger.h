#pragma once

#include "framework/logging/ErrorReporting.h"

#include <memory>
#include <string>

namespace game {

// Where the loading of bundles tells what goes wrong, so that it also runs without the game.
class AAssetBundleLogger {
public:
    virtual ~AAssetBundleLogger() = default;
    virtual void LogException(const std::string& exceptionName, const std::string& message,
                              const ReportKeys& keys) = 0;
    virtual void LogError(const std::string& message) = 0;
    virtual void SendErrorEvent(const std::string& name, const std::string& message,
                                const ReportKeys& keys) = 0;
    virtual void LogWarning(const std::string& message) = 0;
    virtual void RecordKey(const std::string& keyName, const std::string& keyValue) = 0;
    // A bundle came from a "file" or from "remote", or didn't.
    virtual void SendAnalyticsEvent(const std::string& bundle, const std::string& source, bool success,
                                    int numTries) = 0;
};

// Everything goes to the program's log.
class FallbackLogger : public AAssetBundleLogger {
public:
    void LogException(const std::string& exceptionName, const std::string& message,
                      const ReportKeys& keys) override;
    void LogError(const std::string& message) override;
    void SendErrorEvent(const std::string&, const std::string&, const ReportKeys&) override {}
    void LogWarning(const std::string& message) override;
    void RecordKey(const std::string& keyName, const std::string& keyValue) override;
    void SendAnalyticsEvent(const std::string& bundle, const std::string& source, bool success,
                            int numTries) override;
};

// The game's: reports go to the crash reporter and to the analytics. Errors, and where bundles came from,
// also stand in the log.
class AssetBundleLogger : public FallbackLogger {
public:
    void LogException(const std::string& exceptionName, const std::string& message,
                      const ReportKeys& keys) override;
    void SendErrorEvent(const std::string& name, const std::string& message, const ReportKeys& keys) override;
    void LogWarning(const std::string& message) override;
    void RecordKey(const std::string& keyName, const std::string& keyValue) override;
    void SendAnalyticsEvent(const std::string& bundle, const std::string& source, bool success,
                            int numTries) override;
};

// What the loading itself talks to. Until a logger is set, it is the fallback.
class AssetBundleLoggerWrapper {
public:
    static AssetBundleLoggerWrapper& Instance();
    void SetLogger(std::unique_ptr<AAssetBundleLogger> logger) { m_logger = std::move(logger); }

    void LogException(const std::string& exceptionName, const std::string& message,
                      const ReportKeys& keys = {});
    void LogError(const std::string& message); // with the time, like warnings
    void LogWarning(const std::string& message);
    void SendErrorEvent(const std::string& name, const std::string& message, const ReportKeys& keys);
    void RecordKey(const std::string& keyName, const std::string& keyValue) {
        m_logger->RecordKey(keyName, keyValue);
    }
    void SendAnalyticsEvent(const std::string& bundle, const std::string& source, bool success,
                            int numTries) {
        m_logger->SendAnalyticsEvent(bundle, source, success, numTries);
    }

private:
    std::unique_ptr<AAssetBundleLogger> m_logger = std::make_unique<FallbackLogger>();
};

} // namespace game
