#pragma once

#include "engine/base/Errors.h"
#include "engine/base/TypeName.h"
#include "framework/logging/ovlogger/Config.h"
#include "framework/logging/ovlogger/PrintUtil.h"

#include <array>
#include <atomic>
#include <functional>

namespace OvLogger {

// A value for a place in a message; turned into text only when the message is written.
struct Substitution {
    std::function<std::string()> toText;
    const std::exception* exception = nullptr;

    Substitution(const std::exception& error)
        : toText([&error] { return engine::ErrorDetails(error); }), exception(&error) {}
    // A function is called for its text.
    template <class T>
        requires(!std::derived_from<T, std::exception>)
    Substitution(const T& value)
        : toText([&value] {
              if constexpr (std::invocable<const T&>)
                  return PrintUtil::ConvertToString(value());
              else
                  return PrintUtil::ConvertToString(value);
          }) {}
};

// Sends its messages to the appenders that the configuration gives it. Each level takes
//   (message, values...), (error, message, values...) or (message, error, values...).
class Logger {
public:
    explicit Logger(std::string name);
    Logger(const Logger&) = delete;
    Logger& operator=(const Logger&) = delete;

    template <class... A> void Trace(const A&... a) { Log(LogLevel::Trace, a...); }
    template <class... A> void Debug(const A&... a) { Log(LogLevel::Debug, a...); }
    template <class... A> void Info(const A&... a) { Log(LogLevel::Info, a...); }
    template <class... A> void Warn(const A&... a) { Log(LogLevel::Warn, a...); }
    template <class... A> void Error(const A&... a) { Log(LogLevel::Error, a...); }

    template <class... A> void Log(LogLevel level, std::string_view message, const A&... values) {
        if (IsEnabled(level)) Write(level, nullptr, message, {Substitution(values)...});
    }
    template <class... A>
    void Log(LogLevel level, const std::exception& error, std::string_view message, const A&... values) {
        if (IsEnabled(level)) Write(level, &error, message, {Substitution(values)...});
    }
    template <std::derived_from<std::exception> E, class... A>
    void Log(LogLevel level, std::string_view message, const E& error, const A&... values) {
        Log(level, error, message, values...);
    }

    bool IsEnabled(LogLevel level) const { // an unknown one never is
        return std::size_t(level) < m_appenders.size() && m_appenders[std::size_t(level)] != 0;
    }

private:
    void ConfigureAppenders();
    void Write(LogLevel level, const std::exception* error, std::string_view message,
               const std::vector<Substitution>& values) const;

    std::string m_name;
    std::array<std::atomic<std::uint32_t>, 5> m_appenders{}; // for each level, a bit for each appender
    std::array<std::atomic<bool>, 5> m_usesStackTrace{};
};

// The logger of a class: Log<Shop>::Warn("No price for {0}", item).
template <class T> class Log {
public:
    static Logger& Instance() {
        static Logger& log = *new Logger(engine::TypeName<T>());
        return log;
    }
    template <class... A> static void Trace(const A&... a) { Instance().Trace(a...); }
    template <class... A> static void Debug(const A&... a) { Instance().Debug(a...); }
    template <class... A> static void Info(const A&... a) { Instance().Info(a...); }
    template <class... A> static void Warn(const A&... a) { Instance().Warn(a...); }
    template <class... A> static void Error(const A&... a) { Instance().Error(a...); }
};

} // namespace OvLogger
