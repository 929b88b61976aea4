/*
 * Translates between field types and the type names of SQLite by searching one small table in
 * either direction, so a new type needs a single entry there.
 */
#include "persistence/sqlite/SqliteField.h"

#include "engine/base/Log.h"

namespace game {
namespace {

constexpr std::pair<SqliteFieldType, std::string_view> k_nativeTypes[] = {
    {SqliteFieldType::Int, "INTEGER"}, {SqliteFieldType::Float, "REAL"}, {SqliteFieldType::String, "TEXT"}};

void LogUndefined(std::string_view type) {
    engine::Log::Error("[SQLITE] Tried to get undefined SQLite field type=" + std::string(type));
}

} // namespace

std::string SqliteField::GetNativeTypeFromFieldType(SqliteFieldType type) {
    for (const auto& [known, nativeType] : k_nativeTypes)
        if (known == type) return std::string(nativeType);
    LogUndefined(engine::EnumName(type));
    return "UNDEFINED";
}

// The comparison is exact: INTEGER gives Int, while integer or INT is logged and gives Undefined.
SqliteFieldType SqliteField::GetFieldTypeFromNativeType(std::string_view nativeType) {
    for (const auto& [type, known] : k_nativeTypes)
        if (known == nativeType) return type;
    LogUndefined(nativeType);
    return SqliteFieldType::Undefined;
}

} // namespace game
