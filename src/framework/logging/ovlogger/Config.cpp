/*
 * Decides which appenders get a logger's messages, and keeps the state that the whole process
 * shares: the appenders, the current rules and the player. Text lines become rules, and
 * GetAppenders runs through these to make a mask whose bits are positions in the appender list. A
 * new config, player, rule or appender key raises an event, on which loggers ask for their masks
 * again. One recursive lock covers the appenders, the current config, the player and the rules.
 */
#include "framework/logging/ovlogger/Config.h"

#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/store/Files.h"

#include <algorithm>
#include <mutex>

namespace OvLogger {
namespace {

struct Shared {
    std::recursive_mutex mutex; // listeners of a change read the configuration again
    // The position is the appender's bit in the masks, so an entry keeps its place until all are
    // cleared.
    std::vector<std::pair<std::string, std::shared_ptr<IAppender>>> appenders;
    // Null until the first use and after a reset; Current then builds the default.
    std::shared_ptr<Config> current;
    std::optional<std::string> playerId;
    engine::Event<> onConfigChanged;
};
Shared& State() {
    static Shared& shared = *new Shared; // loggers use it until the very end
    return shared;
}

void AnnounceChange() {
    try {
        State().onConfigChanged();
    } catch (const std::exception&) { // the change stands, whatever a listener makes of it
    }
}

std::string Key(std::string_view text) {
    return engine::ToLower(engine::Trim(text));
}

LogConfig::Names SplitNames(const std::string& list) {
    LogConfig::Names names;
    for (const std::string& name : engine::Split(list, ',')) names.emplace(engine::Trim(name));
    return names;
}

// Reads "|enable|Info|.*|console" as four fields; a fifth names players. Since the first character
// parts the fields, a pattern with | in it needs another one, as in
// ";enable;Info;Shop|Bank;console". Any first word other than enable makes a disabling rule.
Config::Rule ParseRule(const std::string& line) {
    constexpr std::size_t k_fewestFields = 4;
    if (line.size() <= 1) return nullptr;
    const std::vector<std::string> fields = engine::Split(line.substr(1), line[0]);
    if (fields.size() < k_fewestFields) return nullptr;
    const auto level = engine::EnumParseIgnoreCase<LogLevel>(fields[1]);
    if (!level) throw engine::FormatError("Unknown log level " + fields[1]);
    return std::make_shared<LogConfig>(
        engine::ToLower(fields[0]) == "enable", *level, fields[2], SplitNames(fields[3]),
        fields.size() > k_fewestFields ? SplitNames(fields[4]) : LogConfig::Names());
}

} // namespace

LogConfig::LogConfig(bool enable, LogLevel level, const std::string& pattern, const Names& appenders,
                     Names playerIds, bool safeMode)
    : Enable(enable), Level(level), PlayerIds(std::move(playerIds)) {
    for (const std::string& appender : appenders) Appenders.insert(Key(appender));
    try {
        Pattern = pattern;
    } catch (const std::regex_error& error) {
        if (!safeMode) throw;
        engine::Log::Error(std::string("Error while creating LogConfig instance: ") + error.what() +
                           " Default empty log config was created.");
        // Without names the rule can't touch a bit in GetAppenders.
        Appenders.clear();
    }
}

Config::Config(const std::vector<std::string>& lines) {
    for (const std::string& line : lines)
        if (const Rule rule = ParseRule(line)) m_rules.push_back(rule);
}

LoadConfigResult Config::Load(const std::vector<std::string>& lines) {
    // One bad line rejects the whole list, as the constructor throws for it.
    try {
        return {.Config = std::make_shared<Config>(lines)};
    } catch (const std::exception&) {
        return {OvLoggerLoadError::InvalidFormat, nullptr};
    }
}

LoadConfigResult Config::LoadFromFile(const std::filesystem::path& file) {
    if (!engine::Files::Exists(file)) return {OvLoggerLoadError::NotFound, nullptr};
    try {
        return Load(engine::Files::ReadLines(file));
    } catch (const engine::FileError&) {
        return {OvLoggerLoadError::Unknown, nullptr};
    }
}

std::shared_ptr<Config> Config::Current() {
    const std::lock_guard lock(State().mutex);
    if (!State().current) {
        const auto rule =
            std::make_shared<LogConfig>(true, LogLevel::Info, ".*", LogConfig::Names{"console"});
        // Set before the appender is registered: that raises the event, and a listener that calls
        // Current again must find a config here, or it would build defaults without end.
        State().current = std::make_shared<Config>(std::vector{rule});
        RegisterAppender("console", std::make_shared<ConsoleAppender>());
    }
    return State().current;
}

void Config::SetCurrent(std::shared_ptr<Config> config) {
    {
        const std::lock_guard lock(State().mutex);
        State().current = std::move(config);
        // A config set before the first call of Current would otherwise have no console to write
        // to.
        if (State().appenders.empty()) RegisterAppender("console", std::make_shared<ConsoleAppender>());
    }
    AnnounceChange();
}

void Config::SetPlayerId(std::optional<std::string> id) {
    {
        const std::lock_guard lock(State().mutex);
        State().playerId = std::move(id);
    }
    // Rules may be tied to players, so the masks can change with the player.
    AnnounceChange();
}

engine::Event<>& Config::OnConfigChanged() {
    return State().onConfigChanged;
}

bool Config::RegisterAppender(const std::string& key, std::shared_ptr<IAppender> appender) {
    const std::lock_guard lock(State().mutex);
    auto& appenders = State().appenders;
    if (!appender || appenders.size() == MaxAppenders) return false;
    const auto known = std::ranges::find(appenders, Key(key), [](const auto& entry) { return entry.first; });
    if (known != appenders.end()) {
        // Keeps the position, so masks made earlier lead to the new appender and no change is
        // announced.
        known->second = std::move(appender);
    } else {
        appenders.emplace_back(Key(key), std::move(appender));
        AnnounceChange();
    }
    return true;
}

std::shared_ptr<IAppender> Config::GetAppender(std::size_t index) {
    const std::lock_guard lock(State().mutex);
    // The shared pointer keeps the appender alive for the caller even if it is replaced meanwhile.
    return index < State().appenders.size() ? State().appenders[index].second : nullptr;
}

void Config::ClearAppenders() {
    const std::lock_guard lock(State().mutex);
    // Raises no event; masks made earlier keep their bits, for which GetAppender then gives null.
    State().appenders.clear();
}

std::uint32_t Config::GetAppenders(const std::string& name, LogLevel level) const {
    if (name.empty()) return 0;
    const std::lock_guard lock(State().mutex);
    const auto& [mutex, appenders, current, playerId, changed] = State();
    std::uint32_t mask = 0;
    // Later rules win, bit by bit. Say console is bit 0 and file is bit 1, and the message is
    // Info: a rule that enables Info for both gives 3, then one that disables Warn for console
    // clears bit 0 and leaves 2. An Error message lies above Warn, so it skips the second rule and
    // keeps 3.
    for (const Rule& rule : m_rules) {
        if (!rule->PlayerIds.empty() && !(playerId && rule->PlayerIds.contains(*playerId))) continue;
        if (rule->Enable ? level < rule->Level : level > rule->Level) continue;
        if (!std::regex_search(name, rule->Pattern)) continue;
        for (std::size_t i = 0; i < appenders.size(); ++i) {
            if (!rule->Appenders.contains(appenders[i].first)) continue;
            // There are at most 31 appenders, so the shift stays within 32 bits.
            const std::uint32_t bit = 1u << i;
            mask = rule->Enable ? mask | bit : mask & ~bit;
        }
    }
    return mask;
}

std::vector<Config::Rule> Config::LogConfigs() const {
    const std::lock_guard lock(State().mutex);
    return m_rules;
}

bool Config::AddLogConfig(const Rule& rule) {
    {
        const std::lock_guard lock(State().mutex);
        // Compares pointers: a rule with the same contents in another object counts as new.
        if (!rule || std::ranges::count(m_rules, rule)) return false;
        m_rules.push_back(rule);
    }
    AnnounceChange();
    return true;
}
bool Config::RemoveLogConfig(const Rule& rule) {
    {
        const std::lock_guard lock(State().mutex);
        if (std::erase(m_rules, rule) == 0) return false;
    }
    AnnounceChange();
    return true;
}

} // namespace OvLogger
