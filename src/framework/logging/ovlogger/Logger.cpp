/*
 * Sends a message to the appenders that the configuration picks for its logger and level.
 * ConfigureAppenders works out a mask for each level when the logger is made and again on each
 * announced change, so that Write needs no rule matching. Write then fills in the values, builds
 * one record and passes it to the appenders in the order of their bits.
 */
#include "framework/logging/ovlogger/Logger.h"

#include "engine/base/Clock.h"

namespace OvLogger {
namespace {

// Set while a thread logs; what it logs meanwhile, from an appender or a value's text, is dropped.
thread_local bool t_isLogging = false;
// Also resets the flag when an exception passes through. It doesn't nest, as Write returns before
// it would make a second one.
struct LoggingScope {
    LoggingScope() { t_isLogging = true; }
    ~LoggingScope() { t_isLogging = false; }
};

// Puts the values into their places. An error without a place becomes the message's own; if it has one, a
// note.
std::string Format(std::string_view message, const std::vector<Substitution>& values,
                   const std::exception*& error) {
    // Without values braces are kept, so a text put together beforehand isn't read as a pattern.
    if (values.empty() || message.find('{') == message.npos) return std::string(message);

    std::string notes;
    std::vector<std::string> texts;
    for (const Substitution& value : values) {
        texts.push_back(value.toText());
        // For "No price for {0}" with an item and an error, the error is value 1; the message has
        // no {1}, so it becomes the message's error.
        const std::string place = "{" + std::to_string(texts.size() - 1) + "}";
        if (!value.exception || message.find(place) != message.npos) continue;
        if (error)
            notes += "Detected exception in incorrectly formatted log:\n" + texts.back() + "\n";
        else
            error = value.exception;
    }
    const std::vector<engine::TextArgument> arguments(texts.begin(), texts.end());
    std::string formatted(message);
    try {
        formatted = engine::FormatTextStrictlyWith(message, arguments);
    } catch (const engine::FormatError&) { // better as it stands than not at all
    }
    return notes.empty() ? formatted : formatted + "\n" + notes;
}

} // namespace

Logger::Logger(std::string name) : m_name(std::move(name)) {
    ConfigureAppenders();
    Config::OnConfigChanged() += {this, &Logger::ConfigureAppenders};
}

void Logger::ConfigureAppenders() {
    const auto config = Config::Current();
    for (const LogLevel level : engine::EnumValues<LogLevel>()) {
        const std::uint32_t mask = config->GetAppenders(m_name, level);
        // One appender that wants a stack is enough; the record that holds it goes to all
        // appenders of the level.
        bool usesStackTrace = false;
        for (std::size_t i = 0; i < Config::MaxAppenders; ++i)
            if (const auto appender = mask >> i & 1 ? Config::GetAppender(i) : nullptr)
                usesStackTrace |= appender->UsesStackTraceForLevel(level);
        m_usesStackTrace[std::size_t(level)] = usesStackTrace;
        m_appenders[std::size_t(level)] = mask;
    }
}

void Logger::Write(LogLevel level, const std::exception* error, std::string_view message,
                   const std::vector<Substitution>& values) const {
    if (t_isLogging || message.empty()) return;
    const LoggingScope scope;
    // Done before the record is built, as it may set error.
    std::string text = Format(message, values, error);
    const LogMessage record = {level,
                               m_name,
                               std::move(text),
                               error,
                               m_usesStackTrace[std::size_t(level)] ? engine::CurrentStackText(1) : "",
                               engine::Clock::UtcNow()};
    const std::uint32_t mask = m_appenders[std::size_t(level)];
    for (std::size_t i = 0; i < Config::MaxAppenders; ++i) {
        // Null when the appenders were cleared after the mask was made.
        const auto appender = mask >> i & 1 ? Config::GetAppender(i) : nullptr;
        if (!appender) continue;
        try {
            appender->WriteMessage(record);
        } catch (const std::exception&) { // the others still get it
        }
    }
}

} // namespace OvLogger
