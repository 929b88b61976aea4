/*
 * Passes the reports of bundle loading to a logger that can be exchanged. Callers talk to the one
 * AssetBundleLoggerWrapper, which puts the time before errors and warnings and hands each call to
 * m_logger. FallbackLogger writes to the engine's log. AssetBundleLogger derives from it and sends
 * to ErrorReporting and VGAnalyticsHelper, but leaves LogError and the log line about a download
 * to the base.
 */
#include "assets/AssetBundleLogger.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/base/Time.h"

#include <fmt/format.h>

namespace game {

void FallbackLogger::LogException(const std::string& exceptionName, const std::string& message,
                                  const ReportKeys& keys) {
    std::string text = exceptionName + " : " + message;
    // Each key gets a line of its own: "X" and "failed" with a key a of 1 give "X : failed" and
    // below it "a=1".
    for (const auto& [key, value] : keys) text += "\n" + key + "=" + value;
    engine::Log::Error(text);
}
void FallbackLogger::LogError(const std::string& message) {
    engine::Log::Error(message);
}
void FallbackLogger::LogWarning(const std::string& message) {
    engine::Log::Warning(message);
}
void FallbackLogger::RecordKey(const std::string& keyName, const std::string& keyValue) {
    engine::Log::Info(keyName + " : " + keyValue);
}
void FallbackLogger::SendAnalyticsEvent(const std::string& bundle, const std::string& source, bool success,
                                        int numTries) {
    engine::Log::Info(fmt::format("bundle={}, source={}, success={}, numTries={}", bundle, source,
                                  engine::ToText(success), numTries));
}

void AssetBundleLogger::LogException(const std::string& exceptionName, const std::string& message,
                                     const ReportKeys& keys) {
    // Doesn't call the base, so nothing is written to the log here.
    ErrorReporting::RecordException(exceptionName, message, keys);
}
void AssetBundleLogger::SendErrorEvent(const std::string& name, const std::string& message,
                                       const ReportKeys& keys) {
    VGAnalyticsHelper::SendErrorEvent(name, message, {}, keys);
}
void AssetBundleLogger::LogWarning(const std::string& message) {
    ErrorReporting::RecordLog(message);
}
void AssetBundleLogger::RecordKey(const std::string& keyName, const std::string& keyValue) {
    ErrorReporting::RecordKey(keyName, keyValue);
}
void AssetBundleLogger::SendAnalyticsEvent(const std::string& bundle, const std::string& source, bool success,
                                           int numTries) {
    // The base writes the log line. The event below carries the same four values, all as text: 3
    // tries go out as "3".
    FallbackLogger::SendAnalyticsEvent(bundle, source, success, numTries);
    VGAnalyticsHelper::SendPlainEvent("asset_bundle_download", {{"bundle_id", bundle},
                                                                {"source", source},
                                                                {"success", success ? "true" : "false"},
                                                                {"num_tries", std::to_string(numTries)}});
}

AssetBundleLoggerWrapper& AssetBundleLoggerWrapper::Instance() {
    // Built on the first call, with the fallback inside, so logging works before SetLogger. That
    // must not be given null, as calls go through m_logger without a check.
    static AssetBundleLoggerWrapper wrapper;
    return wrapper;
}

void AssetBundleLoggerWrapper::LogException(const std::string& exceptionName, const std::string& message,
                                            const ReportKeys& keys) {
    m_logger->LogException(exceptionName, message, keys);
    // An exception is also sent as an error event, so callers needn't send the same one
    // themselves. With the fallback this does nothing, as its SendErrorEvent is empty.
    m_logger->SendErrorEvent(exceptionName, message, keys);
}

// The tag is the same for all who log through the wrapper, the asset map included.
static std::string WithTime(const std::string& message) {
    return fmt::format("({}) [AssetBundleService] {}", engine::ToText(float(engine::Time::RealNow())),
                       message);
}
void AssetBundleLoggerWrapper::LogError(const std::string& message) {
    m_logger->LogError(WithTime(message));
}
void AssetBundleLoggerWrapper::LogWarning(const std::string& message) {
    m_logger->LogWarning(WithTime(message));
}
void AssetBundleLoggerWrapper::SendErrorEvent(const std::string& name, const std::string& message,
                                              const ReportKeys& keys) {
    // Goes out as given, without the time, so equal errors keep equal texts.
    m_logger->SendErrorEvent(name, message, keys);
}

} // namespace game
