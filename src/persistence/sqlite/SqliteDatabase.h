#pragma once

#include "engine/store/SqliteConnection.h"
#include "persistence/sqlite/SqliteQuery.h"
#include "persistence/sqlite/SqliteSchema.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {

using engine::SqliteConnection;
using engine::SqliteError;

// One database file with its tables. Writes and deletes never throw for what SQLite refuses: they log it and
// answer -1. One thread at a time.
class SqliteDatabase {
public:
    // For developers: writes and deletes first check their fields against the schema.
    static inline bool EnableSchemaValidation = false;

    // Opens the connection.
    explicit SqliteDatabase(SqliteSchema schema);
    ~SqliteDatabase();

    bool IsConnectionOpen() const { return m_connection != nullptr; }
    // Anew when it was open. Makes the file and its tables where they are missing; throws SqliteError when it
    // can't.
    void OpenConnection();
    // False when it isn't open, or a transaction runs.
    bool TryCloseConnection();

    // Inserts the row, or replaces the one with the same key. 1, or -1.
    int ReplaceRowInTable(const std::string& tableName, const std::vector<SqliteField>& row);
    // All rows or none. Their number, or -1.
    int ReplaceRowsInTable(const std::string& tableName, const std::vector<std::vector<SqliteField>>& rows);
    // The index names the key column and carries the key. The number of rows deleted, 0 or 1; or -1.
    int DeleteRowInTable(const std::string& tableName, const SqliteField& index);

    // Runs work that writes and deletes several rows, of any tables, which belong together: all of it is
    // stored, or nothing. Nothing when the work answers false or throws; what it throws goes on to the
    // caller. May be nested.
    bool RunInTransaction(const std::function<bool()>& work);

    // Waits until all that was written is on the disk, so that not even a power cut undoes it. Throws
    // SqliteError.
    void Flush() const;

    // None when the connection is closed. Throws SqliteError for a text that can't be run.
    std::optional<SqliteQueryResult> Query(const std::string& text) const;
    std::optional<SqliteQueryResult> Query(const ISqliteCommandBuilder& query) const;

private:
    int Write(const std::string& text, const std::vector<const engine::Value*>& parameters,
              const char* complaint);
    void RollBack(const std::string& text);

    SqliteSchema m_schema;
    std::unique_ptr<SqliteConnection> m_connection;
    int m_openTransactions = 0; // one inside the other
};

} // namespace game
