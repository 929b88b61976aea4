#pragma once

#include <string>

namespace game {

struct SqliteDatabaseInfo;

namespace SqliteUtilities {

std::string GetSqliteVersion();
std::string GetPathToDatabaseFile(const std::string& databaseName);

// Only while no connection to it is open.
void DeleteDatabaseFile(const std::string& databaseName);
void DeleteDatabaseFile(const SqliteDatabaseInfo& info);
// Renames a damaged one, so that a new one can be begun and the old one examined.
void SetAsideDatabaseFile(const SqliteDatabaseInfo& info);

} // namespace SqliteUtilities
} // namespace game
