#include "framework/logging/Appender.h"

#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

#include <cstdio>

namespace game {
namespace {

std::string_view ColorOf(LogLevel level) {
    switch (level) {
    case LogLevel::Fatal:
        return "#ff0000ff";
    case LogLevel::Warn:
        return "#ffff00ff";
    case LogLevel::Info:
        return "#00ffffff";
    case LogLevel::Debug:
        return "#00ff00ff";
    case LogLevel::Trace:
        return "#ff8c00ff";
    default:
        return "#ffffffff";
    }
}

} // namespace

std::string Formatter::Build(const LogData& data) const {
    std::string line = "[VG]";
    const auto addPart = [&](std::string_view part) { line.append(" [").append(part).append("]"); };
    if (!(options & HideLogLevel)) {
        const std::string level = engine::ToUpper(engine::EnumName(data.logLevel));
        addPart(options & ShortLogLevel ? level.substr(0, 1) : level);
    }
    if (!(options & HideTime) && !timeFormat.empty()) addPart(engine::FormatText(timeFormat, data.time));
    if (!(options & HideCategoryNames)) addPart(data.fullCategoryName);
    line += " " + data.message;
    if (data.exception && !(options & PrintExceptionDetails))
        line += " (" + engine::ErrorTypeName(*data.exception) + ":" + data.exception->what() + ")";

    const std::string_view color = colorize ? std::string_view(*colorize) : ColorOf(data.logLevel);
    if (!(options & UseColor) || color.empty()) return line;
    return "<color=" + std::string(color) + ">" + line + "</color>";
}

void EngineAppender::Write(const LogData& data) {
    const std::string line = m_formatter.Build(data);
    if (data.logLevel <= LogLevel::Error)
        engine::Log::Error(line);
    else if (data.logLevel == LogLevel::Warn)
        engine::Log::Warning(line);
    else
        engine::Log::Info(line);
    if (data.exception && (m_formatter.options & Formatter::PrintExceptionDetails))
        engine::Log::Exception(*data.exception);
}

void ConsoleAppender::Write(const LogData& data) {
    std::string text = m_formatter.Build(data) + "\n";
    if (data.exception && (m_formatter.options & Formatter::PrintExceptionDetails))
        text += engine::ErrorDetails(*data.exception) + "\n";
    std::fputs(text.c_str(), stdout);
}

} // namespace game
