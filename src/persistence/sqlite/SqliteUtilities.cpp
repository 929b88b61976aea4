#include "persistence/sqlite/SqliteUtilities.h"

#include "engine/base/Log.h"
#include "engine/store/Files.h"
#include "persistence/sqlite/SqliteSchema.h"

#include <sqlite3.h>

namespace game::SqliteUtilities {

using engine::Log::Info;
using engine::Log::Warning;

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
    for (const char* ending : {"-journal", "-wal", "-shm"}) engine::Files::Delete(info.dbPath + ending);
    Warning("[SQLITE] deleted database file: " + info.dbPath);
}

} // namespace game::SqliteUtilities
