#pragma once

#include "engine/base/Event.h"
#include "framework/logging/ovlogger/Appender.h"

#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <regex>
#include <set>
#include <string>
#include <vector>

namespace OvLogger {

ENUM(OvLoggerLoadError, int, None = 1, Unknown = -1, NotFound = -2, InvalidFormat = -3)

// A rule: which appenders get, or no longer get, the messages of some loggers.
struct LogConfig {
    using Names = std::set<std::string>;

    // Throws for a pattern that is no regular expression. In safe mode that is logged, and the rule does
    // nothing.
    LogConfig(bool enable, LogLevel level, const std::string& pattern, const Names& appenders,
              Names playerIds = {}, bool safeMode = false);

    bool Enable; // for this level and all above, or disable for this one and all below
    LogLevel Level;
    std::regex Pattern; // matches anywhere in the logger's name
    Names Appenders;    // lower case
    Names PlayerIds;    // only for these players; empty: for all
};

struct LoadConfigResult;

// A list of rules, of which later ones override earlier ones. Without another, everything from Info up goes
// to the console. Also keeps the appenders that rules name.
class Config {
public:
    static constexpr std::size_t MaxAppenders = 31;
    using Rule = std::shared_ptr<LogConfig>;

    explicit Config(std::vector<Rule> rules) : m_rules(std::move(rules)) {}
    // One rule a line, whose first character parts the fields:
    // "|enable|Info|.*|console,file|player1,player2". Throws for an unknown level or a bad pattern; lines
    // that are too short are skipped.
    explicit Config(const std::vector<std::string>& lines);

    static LoadConfigResult Load(const std::vector<std::string>& lines);
    static LoadConfigResult LoadFromFile(const std::filesystem::path& file);

    static std::shared_ptr<Config> Current();               // never null
    static void SetCurrent(std::shared_ptr<Config> config); // null brings the default back
    static void SetPlayerId(std::optional<std::string> id);
    static engine::Event<>& OnConfigChanged();

    // An appender of the same key is replaced. False when there are too many.
    static bool RegisterAppender(const std::string& key, std::shared_ptr<IAppender> appender);
    static std::shared_ptr<IAppender> GetAppender(std::size_t index); // null when there is none
    static void ClearAppenders();

    // A bit for each appender, by its index, that gets this logger's messages of the level.
    std::uint32_t GetAppenders(const std::string& name, LogLevel level) const;
    std::vector<Rule> LogConfigs() const;
    bool AddLogConfig(const Rule& rule); // false when it is there already
    bool RemoveLogConfig(const Rule& rule);

private:
    std::vector<Rule> m_rules;
};

struct LoadConfigResult {
    OvLoggerLoadError Error = OvLoggerLoadError::None;
    std::shared_ptr<OvLogger::Config> Config; // null after an error
    bool IsSuccessful() const { return Error == OvLoggerLoadError::None; }
};

} // namespace OvLogger
