#include "platform/server/ServerDatabase.h"

#include <map>

using engine::Value;

namespace platform {

// By name, so that they are made in the same order everywhere.
static std::map<std::string, const ServerTables*>& AllServerTables() {
    static std::map<std::string, const ServerTables*> all;
    return all;
}

ServerTables::ServerTables(const char* name, std::vector<const char*> all)
    : module(name), steps(std::move(all)) {
    AllServerTables()[module] = this;
}

ServerDatabase::ServerDatabase(const std::string& path) : m_connection(path) {
    Write("PRAGMA synchronous = FULL"); // what was answered outlives a power cut
    Write("PRAGMA foreign_keys = ON");
    InOneStep([this] {
        Write("CREATE TABLE IF NOT EXISTS modules (name TEXT PRIMARY KEY, steps INTEGER NOT NULL) STRICT");
        for (const auto& [name, tables] : AllServerTables()) BringUpToDate(*tables);
        return true;
    });
}

void ServerDatabase::BringUpToDate(const ServerTables& tables) {
    const std::string name = tables.module;
    const auto known = Read("SELECT steps FROM modules WHERE name = ?", name);
    const auto done = std::size_t(known.empty() ? 0 : known[0][0].As<std::int64_t>());
    if (done > tables.steps.size())
        throw engine::SqliteError("The server's data are of a newer version of the game (" + name + ")");
    for (std::size_t step = done; step < tables.steps.size(); ++step) Write(tables.steps[step]);
    Write("INSERT OR REPLACE INTO modules VALUES (?, ?)", name, std::int64_t(tables.steps.size()));
}

std::vector<const Value*> ServerDatabase::Pointers(const std::vector<Value>& values) {
    std::vector<const Value*> pointers;
    for (const Value& value : values) pointers.push_back(&value);
    return pointers;
}

} // namespace platform
