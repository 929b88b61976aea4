#pragma once

#include "engine/base/DateTime.h"
#include "framework/logging/Logger.h"

#include <optional>

namespace game {

// One logged message, as appenders get it.
struct LogData {
    LogLevel logLevel;
    std::string message;
    engine::DateTime time; // local
    std::string category, fullCategoryName;
    const std::exception* exception; // valid during the call
};

// Turns a message into a line: "[VG] [WARN] [2024-05-01 12:00:00] [game.Shop] No price (FormatError:...)".
struct Formatter {
    enum Options {
        None = 0,
        // The appender writes the whole error by itself, not its short form in the line.
        PrintExceptionDetails = 1,
        HideCategoryNames = 2,
        HideTime = 4,
        UseColor = 8,
        HideLogLevel = 16,
        ShortLogLevel = 32,
    };

    int options = UseColor;
    std::string timeFormat = "{0:yyyy-MM-dd HH:mm:ss}";
    std::optional<std::string> colorize; // "#ff0000ff"; without it each level has its own; "" is none

    std::string Build(const LogData& data) const;
};

// Where messages go.
class IAppender {
public:
    virtual ~IAppender() = default;
    virtual void Write(const LogData& data) = 0;
};

// To the engine's console.
class EngineAppender : public IAppender {
public:
    explicit EngineAppender(Formatter formatter = {}) : m_formatter(std::move(formatter)) {}
    void Write(const LogData& data) override;

private:
    Formatter m_formatter;
};

// To the standard output.
class ConsoleAppender : public IAppender {
public:
    explicit ConsoleAppender(Formatter formatter = {.colorize = ""}) : m_formatter(std::move(formatter)) {}
    void Write(const LogData& data) override;

private:
    Formatter m_formatter;
};

class AppenderArray : public IAppender {
public:
    explicit AppenderArray(std::vector<std::shared_ptr<IAppender>> appenders)
        : m_appenders(std::move(appenders)) {}
    void Write(const LogData& data) override {
        for (const auto& appender : m_appenders) appender->Write(data);
    }

private:
    std::vector<std::shared_ptr<IAppender>> m_appenders;
};

} // namespace game
