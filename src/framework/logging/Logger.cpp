#include "framework/logging/Logger.h"

#include "engine/base/Clock.h"
#include "engine/base/Errors.h"
#include "framework/logging/Appender.h"

#include <list>

namespace game {

Logger& Logger::Global() {
    static Logger& global = *new Logger("Global", nullptr); // never destroyed: others log until the very end
    return global;
}

Logger::Logger(std::string category, Logger* parent) : m_parent(parent), m_category(std::move(category)) {
    const bool isTopCategory = !parent || parent == &Global();
    m_fullCategoryName = isTopCategory ? m_category : parent->FullCategoryName() + "." + m_category;
    if (parent) return;
    m_level = LogLevel::Warn;
    m_appender = std::make_shared<EngineAppender>();
}

Logger& Logger::Factory::Create(std::string_view name, Logger& parent) {
    const std::size_t dot = name.starts_with('.') ? name.npos : name.find('.');
    const std::string category(name.substr(0, dot));
    Logger* logger;
    {
        const std::lock_guard lock(parent.m_childrenMutex);
        auto& child = parent.m_children[category];
        if (!child) child.reset(new Logger(category, &parent));
        logger = child.get();
    }
    if (dot == std::string_view::npos) return *logger;
    const std::string_view rest = name.substr(dot + 1);
    if (rest.empty()) throw engine::ArgumentError("Invalid category. Sub category cannot be empty.");
    return Create(rest, *logger);
}

std::unique_ptr<Logger> Logger::Factory::Detached(std::string name) {
    return std::unique_ptr<Logger>(new Logger(std::move(name), nullptr));
}

std::vector<Logger*> Logger::Children() const {
    const std::lock_guard lock(m_childrenMutex);
    std::vector<Logger*> children;
    for (const auto& [name, child] : m_children) children.push_back(child.get());
    return children;
}

LogLevel Logger::Level() const {
    return m_level || !m_parent ? m_level.value_or(LogLevel::Warn) : m_parent->Level();
}

IAppender* Logger::Appender() const {
    return m_appender || !m_parent ? m_appender.get() : m_parent->Appender();
}

bool Logger::IsLoggable(LogLevel level) const {
    return level != LogLevel::Off && level != LogLevel::All && level <= Level();
}

void Logger::Write(LogLevel level, std::string_view message, const std::vector<LogArgument>& arguments) {
    IAppender* appender = Appender();
    if (!appender) return;

    std::list<std::string> errors; // as texts
    std::vector<engine::TextArgument> places;
    for (const auto& [value, error] : arguments)
        places.push_back(value ? *value
                               : errors.emplace_back(engine::ErrorTypeName(*error) + ": " + error->what()));
    // Without arguments braces mean nothing.
    const bool hasOnlyError =
        arguments.size() == 1 && arguments.back().error && message.find("{0") == std::string_view::npos;
    std::string text =
        places.empty() || hasOnlyError ? std::string(message) : engine::FormatTextWith(message, places);
    const std::exception* error = arguments.empty() ? nullptr : arguments.back().error;
    appender->Write(
        {level, std::move(text), engine::Clock::LocalNow(), m_category, m_fullCategoryName, error});
}

} // namespace game
