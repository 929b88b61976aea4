#pragma once

#include "engine/base/Errors.h"
#include "engine/base/Value.h"

#include <string>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace engine {

struct SqliteError : Error {
    explicit SqliteError(const std::string& message) : Error("SqliteError", message) {}
};
// Nothing will ever read this file.
struct SqliteDamage : SqliteError {
    using SqliteError::SqliteError;
};

// An open database file. Whatever fails throws SqliteError.
class SqliteConnection {
public:
    explicit SqliteConnection(const std::string& path); // creates a missing file
    ~SqliteConnection();
    SqliteConnection(const SqliteConnection&) = delete;
    SqliteConnection& operator=(const SqliteConnection&) = delete;

    // Runs a statement that returns no rows. The values take the places of its parameters, in order. Gives
    // the number of rows changed.
    int Execute(const std::string& text, const std::vector<const Value*>& parameters = {});

    struct Column {
        std::string name, declaredType; // the type is "" for an expression
    };
    struct Rows {
        std::vector<Column> columns;
        std::vector<std::vector<Value>> cells; // NULL reads as none, a REAL column as float
    };
    Rows Read(const std::string& text, const std::vector<const Value*>& parameters = {});

    bool IsInTransaction() const;

private:
    class Statement;
    sqlite3* m_database = nullptr;
};

} // namespace engine
