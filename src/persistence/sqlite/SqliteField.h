#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Value.h"

#include <string>
#include <string_view>

namespace game {

ENUM(SqliteFieldType, int, Undefined = 0, Int, Float, String)

// A column, and in a row to write or a key to delete its value as well.
struct SqliteField {
    std::string name;
    SqliteFieldType type = SqliteFieldType::Undefined;
    engine::Value value;

    bool operator==(const SqliteField&) const = default;

    // "INTEGER", "REAL" or "TEXT"; no other spelling is known. Others are logged.
    static std::string GetNativeTypeFromFieldType(SqliteFieldType type);
    static SqliteFieldType GetFieldTypeFromNativeType(std::string_view nativeType);
};

} // namespace game

template <> struct std::hash<game::SqliteField> {
    std::size_t operator()(const game::SqliteField& field) const {
        return std::hash<std::string>()(field.name) * 31 + static_cast<std::size_t>(field.type);
    }
};
