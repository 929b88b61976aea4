#include "platform/server/ServerDatabase.h"

#include "engine/base/Log.h"
#include "engine/store/Files.h"

#include <fcntl.h>
#include <fstream>
#include <map>
#include <unistd.h>

using engine::Value;
namespace Files = engine::Files;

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

static constexpr const char* k_filesBesideIt[] = {"-wal", "-shm"};

static bool IsDamaged(const std::string& path) {
    if (std::filesystem::is_directory(path)) return true;
    constexpr std::string_view k_start("SQLite format 3\0", 16);
    std::string start(k_start.size(), 0);
    std::ifstream file(path, std::ios::binary);
    if (!file.read(start.data(), 1)) return false;
    if (!file.read(start.data() + 1, k_start.size() - 1) || start != k_start) return true;
    try { // reading anything fails where its end is missing
        engine::SqliteConnection(path).Read("SELECT count(*) FROM sqlite_schema");
    } catch (const engine::SqliteDamage&) {
        return true;
    } catch (const engine::SqliteError&) { // whoever opens it says why
    }
    return false;
}

// A damaged file makes room for a new one: else no service would ever answer again. Others' data aren't begun
// anew unasked.
static void MakeRoomWhenDamaged(const std::string& path, ServerDatabase::WhenDamaged whenDamaged) {
    if (!IsDamaged(path)) return;
    if (whenDamaged == ServerDatabase::WhenDamaged::Stop)
        throw engine::SqliteDamage("The server's data are damaged: " + path +
                                   ". Put a copy in its place, or move it away to begin anew");
    engine::Log::Error("The server's data are damaged; they are kept as " + Files::SetAside(path).string());
    for (const char* ending : k_filesBesideIt) Files::Delete(path + ending);
}

// Other users of the machine must not read the players' games. Files that are made beside it get its rights.
static void KeepPrivate(const std::string& path) {
    namespace fs = std::filesystem;
    const int made = open(path.c_str(), O_RDWR | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    if (made >= 0) close(made);
    for (const std::string ending : {"", k_filesBesideIt[0], k_filesBesideIt[1]}) {
        std::error_code isMissing;
        fs::permissions(path + ending, fs::perms::owner_read | fs::perms::owner_write, isMissing);
    }
}

static const std::string& Prepared(const std::string& path, ServerDatabase::WhenDamaged whenDamaged) {
    MakeRoomWhenDamaged(path, whenDamaged);
    KeepPrivate(path);
    return path;
}

ServerDatabase::ServerDatabase(const std::string& path, WhenDamaged whenDamaged)
    : m_path(path), m_connection(Prepared(path, whenDamaged)) {
    Write("PRAGMA synchronous = FULL"); // what was answered outlives a power cut
    Write("PRAGMA foreign_keys = ON");
    Read("PRAGMA secure_delete = ON"); // who leaves is overwritten
    InOneStep([this] {
        Write("CREATE TABLE IF NOT EXISTS modules (name TEXT PRIMARY KEY, steps INTEGER NOT NULL) STRICT");
        SettleOrphans(); // first: a step that copies a table would stumble over them
        for (const auto& [name, tables] : AllServerTables()) BringUpToDate(*tables);
        return true;
    });
}

ServerDatabase::ServerDatabase(const std::string& path, OnlyReads) : m_path(path), m_connection(path) {
    Write("PRAGMA query_only = ON");
}
std::unique_ptr<ServerDatabase> ServerDatabase::OpenForReading() const {
    return std::unique_ptr<ServerDatabase>(new ServerDatabase(m_path, OnlyReads()));
}

// Whoever asks about what has no owner would get no answer. So happens what would have happened when he went.
void ServerDatabase::SettleOrphans() {
    for (const Row& found : Read("SELECT DISTINCT \"table\", fkid FROM pragma_foreign_key_check")) {
        const auto table = found[0].As<std::string>();
        const Row key = Read("SELECT \"from\", \"table\", \"to\", on_delete FROM pragma_foreign_key_list(?) "
                             "WHERE id = ?",
                             table, found[1].As<std::int64_t>())
                            .at(0);
        const auto owner = key[0].As<std::string>(), owners = key[1].As<std::string>();
        engine::Log::Error("The server's data have lost some " + owners + " that " + table + " name");
        Write((key[3].As<std::string>() == "SET NULL" ? "UPDATE " + table + " SET " + owner + " = NULL"
                                                      : "DELETE FROM " + table) +
              " WHERE " + owner + " NOT IN (SELECT " + key[2].As<std::string>() + " FROM " + owners + ")");
    }
}

// Where the versions are gone, what is there says that a step was taken.
static bool WasTaken(const engine::SqliteError& error) {
    const std::string_view problem = error.what();
    return problem.find("already exists") != problem.npos || problem.find("duplicate column") != problem.npos;
}

void ServerDatabase::BringUpToDate(const ServerTables& tables) {
    const std::string name = tables.module;
    const auto known = Read("SELECT steps FROM modules WHERE name = ?", name);
    const auto done = std::size_t(known.empty() ? 0 : known[0][0].As<std::int64_t>());
    if (done > tables.steps.size())
        throw engine::SqliteError("The server's data are of a newer version of the game (" + name + ")");
    for (std::size_t step = done; step < tables.steps.size(); ++step) try {
            Write(tables.steps[step]);
        } catch (const engine::SqliteError& error) {
            if (!known.empty() || !WasTaken(error)) throw;
        }
    Write("INSERT OR REPLACE INTO modules VALUES (?, ?)", name, std::int64_t(tables.steps.size()));
}

void ServerDatabase::WipeDeleted() {
    const std::lock_guard lock(m_mutex);
    const std::int64_t patience = Number("PRAGMA busy_timeout");
    Read("PRAGMA busy_timeout = 0"); // others want their steps
    m_hasToWipe = true;
    try {
        m_hasToWipe = Number("PRAGMA wal_checkpoint(TRUNCATE)") != 0;
    } catch (const engine::SqliteError&) { // the disk is full; what was deleted stays so
    }
    Read("PRAGMA busy_timeout = " + std::to_string(patience));
}

bool ServerDatabase::HasRoom() {
    constexpr std::uintmax_t k_leastOnDisk = 256 << 20;
    const auto used = Read("SELECT (page_count - freelist_count) * page_size "
                           "FROM pragma_page_count, pragma_freelist_count, pragma_page_size");
    std::error_code isUnknown;
    const auto disk = std::filesystem::space(std::filesystem::path(m_path).parent_path(), isUnknown);
    return std::uintmax_t(used[0][0].As<std::int64_t>()) < MostBytes &&
           (isUnknown || disk.available > k_leastOnDisk);
}

std::vector<const Value*> ServerDatabase::Pointers(const std::vector<Value>& values) {
    std::vector<const Value*> pointers;
    for (const Value& value : values) pointers.push_back(&value);
    return pointers;
}

} // namespace platform
