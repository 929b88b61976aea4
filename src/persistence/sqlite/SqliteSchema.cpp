#include "persistence/sqlite/SqliteSchema.h"

#include "engine/base/TextFormat.h"
#include "persistence/sqlite/SqliteUtilities.h"

#include <algorithm>
#include <filesystem>

namespace game {

using engine::FormatText;

SqliteTable::SqliteTable(std::string name, std::string primaryKeyName, SqliteFieldType primaryKeyType)
    : name(std::move(name)), fields{{std::move(primaryKeyName), primaryKeyType, {}}} {}

SqliteTable& SqliteTable::AddField(std::string fieldName, SqliteFieldType fieldType, bool isNullable) {
    if (isNullable) nullables.push_back(fieldName);
    fields.push_back({std::move(fieldName), fieldType, {}});
    return *this;
}

const SqliteField* SqliteTable::GetField(const std::string& fieldName) const {
    const auto found = std::ranges::find(fields, fieldName, &SqliteField::name);
    return found == fields.end() ? nullptr : &*found;
}

std::string SqliteTable::GetCreateCommand() const {
    const SqliteField& key = fields.front();
    std::string text = FormatText("CREATE TABLE IF NOT EXISTS '{0}' ('{1}' {2} PRIMARY KEY", name, key.name,
                                  SqliteField::GetNativeTypeFromFieldType(key.type));
    for (const SqliteField& field : fields) {
        if (field.name == key.name) continue;
        const bool isNullable = std::ranges::find(nullables, field.name) != nullables.end();
        text += FormatText(", '{0}' {1} {2}", field.name, SqliteField::GetNativeTypeFromFieldType(field.type),
                           isNullable ? "NULL" : "NOT NULL");
    }
    return text + ");";
}

std::string SqliteTable::ValidateSchema(const std::vector<SqliteField>& row) const {
    for (const SqliteField& field : row) {
        const SqliteField* column = GetField(field.name);
        if (!column)
            return FormatText("[SQLITE] schema validation failed in table {0}: field {1} not found", name,
                              field.name);
        if (column->type != field.type)
            return FormatText("[SQLITE] type {0} for field {1} in table {2} does not match expected type {3}",
                              field.type, field.name, name, column->type);
    }
    return {};
}

std::string SqliteTable::ValidatePrimaryKey(const SqliteField& index) const {
    const SqliteField& key = fields.front();
    if (index.name != key.name)
        return FormatText(
            "[SQLITE] schema validation failed in table {0}: index {1} does not match primary key {2}", name,
            index.name, key.name);
    if (index.type != key.type)
        return FormatText("[SQLITE] schema validation failed in table {0}: index type {1} does not match "
                          "primary key type {2}",
                          name, index.type, key.type);
    return {};
}

SqliteDatabaseInfo SqliteDatabaseInfo::FromPath(const std::string& path) {
    return {path, std::filesystem::path(path).stem().string()};
}

SqliteDatabaseInfo SqliteDatabaseInfo::FromName(const std::string& name) {
    return {SqliteUtilities::GetPathToDatabaseFile(name), name};
}

const SqliteTable* SqliteSchema::GetTable(const std::string& tableName) const {
    const auto found = std::ranges::find(tables, tableName, &SqliteTable::name);
    return found == tables.end() ? nullptr : &*found;
}

} // namespace game
