#include "persistence/sqlite/SqliteUtilities.h"

#include "engine/base/Log.h"
#include "engine/store/Files.h"
#include "persistence/sqlite/SqliteSchema.h"

#include <sqlite3.h>

namespace game::SqliteUtilities {

using engine::Log::Info;
using engine::Log::Warning;

// Of the files in which SQLite keeps what isn't in the main one yet.
constexpr const char* k_endingsBesideIt[] = {"-journal", "-wal", "-shm"};

std::string GetSqliteVersion() {
    return sqlite3_libversion();
}

std::string GetPathToDatabaseFile(const std::string& databaseName) {
    return (engine::Files::DataFolder() / (databaseName + ".db")).string();
}

void DeleteDatabaseFile(const std::string& databaseName) {
    DeleteDatabaseFile(SqliteDatabaseInfo::FromName(databaseName));
}

void DeleteDatabaseFile(const SqliteDatabaseInfo& info) {
    if (!engine::Files::Exists(info.dbPath))
        return Info("[SQLITE] database file does not exist: " + info.dbPath);
    engine::Files::Delete(info.dbPath);
    // What an unfinished write left beside it would damage the next database of that name.
    for (const char* ending : k_endingsBesideIt) engine::Files::Delete(info.dbPath + ending);
    Warning("[SQLITE] deleted database file: " + info.dbPath);
}

void SetAsideDatabaseFile(const SqliteDatabaseInfo& info) {
    if (!engine::Files::Exists(info.dbPath)) return;
    const std::string aside = engine::Files::SetAside(info.dbPath).string();
    for (const char* ending : k_endingsBesideIt)
        if (engine::Files::Exists(info.dbPath + ending))
            engine::Files::Move(info.dbPath + ending, aside + ending);
    Warning("[SQLITE] set the database file aside as " + aside);
}

} // namespace game::SqliteUtilities
