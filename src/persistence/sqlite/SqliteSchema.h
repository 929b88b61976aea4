#pragma once

#include "persistence/sqlite/SqliteField.h"

#include <string>
#include <vector>

namespace game {

struct SqliteTable {
    SqliteTable(std::string name, std::string primaryKeyName, SqliteFieldType primaryKeyType);

    SqliteTable& AddField(std::string fieldName, SqliteFieldType fieldType, bool isNullable = false);
    const SqliteField* GetField(const std::string& fieldName) const;
    std::string GetCreateCommand() const;

    // What is wrong with a row, or with the key of a row to delete; "" when they fit the table.
    std::string ValidateSchema(const std::vector<SqliteField>& row) const;
    std::string ValidatePrimaryKey(const SqliteField& index) const;

    std::string name;
    std::vector<SqliteField> fields;    // the primary key first
    std::vector<std::string> nullables; // all others are NOT NULL
};

struct SqliteDatabaseInfo {
    std::string dbPath;
    std::string dbName; // the file's name without folder and ending

    static SqliteDatabaseInfo FromPath(const std::string& path);
    static SqliteDatabaseInfo FromName(const std::string& name); // in the data folder
};

// Where a database lies and which tables it has.
struct SqliteSchema {
    SqliteDatabaseInfo info;
    std::vector<SqliteTable> tables;

    const SqliteTable* GetTable(const std::string& tableName) const;
};

} // namespace game
