#pragma once

#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/TextFormat.h"
#include "engine/base/TypeName.h"

#include <concepts>
#include <exception>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

class IAppender;

// Smaller is more severe. Off and All are thresholds, never the level of a message.
ENUM(LogLevel, int, Off = 0, Fatal = 10, Error = 20, Warn = 30, Info = 40, Debug = 50, Trace = 60,
     Custom = 70, All = 100)

// A value for a place in a message, or an error. Refers to it, so use it only inside the call.
struct LogArgument {
    std::optional<engine::TextArgument> value; // none for an error
    const std::exception* error = nullptr;

    LogArgument(const std::exception& error) : error(&error) {}
    template <class T>
        requires(!std::derived_from<T, std::exception>)
    LogArgument(const T& value) : value(value) {}
};

// A category in a tree that mirrors the namespaces. What a logger doesn't set itself, its level and where its
// messages go, it takes from the nearest category above. Loggers live as long as the process.
//
//   static Logger& s_logger = Logger::Factory::Create<Shop>();
//   s_logger.Warn("No price for {0}", item, error);
//
// An error as the last argument needs no place in the message.
class Logger {
public:
    static Logger& Global();

    struct Factory {
        // The same name always gives the same logger. Dots part the categories.
        static Logger& Create(std::string_view name, Logger& parent = Global());
        template <class T> static Logger& Create() { return Create(engine::TypeName<T>()); }
        // Stands outside the tree.
        static std::unique_ptr<Logger> Detached(std::string name);
    };

    const std::string& Category() const { return m_category; }
    const std::string& FullCategoryName() const { return m_fullCategoryName; }
    Logger* Parent() const { return m_parent; }
    std::vector<Logger*> Children() const;

    LogLevel Level() const;
    void SetLevel(LogLevel level) { m_level = level; }
    IAppender* Appender() const;
    void SetAppender(std::shared_ptr<IAppender> appender) { m_appender = std::move(appender); }
    bool IsLoggable(LogLevel level) const;

    template <class... A> void Log(LogLevel level, std::string_view message, const A&... arguments) {
        if (IsLoggable(level)) Write(level, message, {LogArgument(arguments)...});
    }
    template <class... A> void Fatal(std::string_view message, const A&... a) {
        Log(LogLevel::Fatal, message, a...);
    }
    template <class... A> void Error(std::string_view message, const A&... a) {
        Log(LogLevel::Error, message, a...);
    }
    template <class... A> void Warn(std::string_view message, const A&... a) {
        Log(LogLevel::Warn, message, a...);
    }
    template <class... A> void Info(std::string_view message, const A&... a) {
        Log(LogLevel::Info, message, a...);
    }
    template <class... A> void Debug(std::string_view message, const A&... a) {
        Log(LogLevel::Debug, message, a...);
    }
    template <class... A> void Trace(std::string_view message, const A&... a) {
        Log(LogLevel::Trace, message, a...);
    }
    template <class... A> void Custom(std::string_view message, const A&... a) {
        Log(LogLevel::Custom, message, a...);
    }

private:
    Logger(std::string category, Logger* parent);
    void Write(LogLevel level, std::string_view message, const std::vector<LogArgument>& arguments);

    Logger* m_parent;
    std::string m_category, m_fullCategoryName;
    std::optional<LogLevel> m_level;
    std::shared_ptr<IAppender> m_appender;
    mutable std::mutex m_childrenMutex; // worker threads make loggers too
    engine::OrderedMap<std::string, std::unique_ptr<Logger>> m_children;
};

} // namespace game
