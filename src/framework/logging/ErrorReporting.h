#pragma once

#include "engine/base/OrderedMap.h"

#include <functional>
#include <optional>
#include <string>

namespace game {

using ReportKeys = engine::OrderedMap<std::string, std::string>;

// Where every feature reports its problems. No call ever fails its caller; what comes before the crash
// reporter is ready, or is switched off in the game's settings, is dropped.
class ErrorReporting {
public:
    // Starts the crash reporter. The callback hears later whether it is ready.
    static void Init(std::function<void(bool isReady)> callback = {});
    static void SetTimeout() { didInitTimeout = true; }
    static inline bool didInitTimeout = false; // the first scene stopped waiting for the reporter

    static void RecordException(const std::exception& error); // from any thread
    // Reported as "name -- message", with the caller's stack. The keys stay for later reports too.
    static void RecordException(const std::string& name, const std::string& message,
                                const ReportKeys& keys = {});
    static void RecordLog(const std::string& message);
    // None does nothing; an empty text is recorded.
    static void RecordKey(const std::string& name, const std::optional<std::string>& value);
    static void RecordUserId(const std::string& userId);
    static void SetKvd(const std::string& playerId); // the parent company's id of the player

    // These two also work before the crash reporter is ready.
    static void LeaveBreadcrumb(const std::string& message);
    static void LogErrorToAnalytics(const std::string& name, const std::string& message,
                                    const std::optional<std::string>& tag = {}, const ReportKeys& keys = {});

    // The caller's stack, one frame a line, without the frames that only report.
    static std::string GetStackTrace();

private:
    static void SetDeviceInfoKeys();
};

} // namespace game
