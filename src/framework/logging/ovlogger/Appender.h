#pragma once

#include "engine/base/DateTime.h"
#include "engine/base/Enum.h"

#include <exception>
#include <string>

// The parent company's logging library. It shares nothing with the framework's own logger, not even the order
// of its levels.
namespace OvLogger {

// Higher is more severe.
ENUM(LogLevel, int, Trace = 0, Debug, Info, Warn, Error)

struct LogMessage {
    LogLevel level;
    std::string name; // of the logger
    std::string message;
    const std::exception* exception; // or null; valid during the call
    std::string stackTrace;          // only where an appender asked for it
    engine::DateTime timeOccurred;   // UTC
};

// Where messages go.
class IAppender {
public:
    virtual ~IAppender() = default;
    virtual void WriteMessage(const LogMessage& message) = 0;
    virtual bool UsesStackTraceForLevel(LogLevel) const { return false; }
};

// To the standard output.
class ConsoleAppender : public IAppender {
public:
    void WriteMessage(const LogMessage& message) override;
};

} // namespace OvLogger
