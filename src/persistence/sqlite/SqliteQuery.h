#pragma once

#include "engine/base/OrderedMap.h"
#include "persistence/sqlite/SqliteField.h"

#include <string>
#include <vector>

namespace game {

class ISqliteCommandBuilder {
public:
    virtual ~ISqliteCommandBuilder() = default;
    virtual std::string GetCommandText() const = 0;
};

ENUM(SqliteOrderType, int, Ascending = 0, Descending)

// All columns of one table. For more, see SqliteQueryBuilder.
struct SqliteQuery : ISqliteCommandBuilder {
    explicit SqliteQuery(std::string tableName) : tableName(std::move(tableName)) {}

    std::string tableName;
    std::string orderByFieldName; // "" for no order
    SqliteOrderType orderType = SqliteOrderType::Ascending;
    int limit = 0;         // 0 or less for no limit
    std::string condition; // SQL; values in it go through Helper::ApplyLiteral

    std::string GetCommandText() const override;
};

struct SqliteQueryResultRow {
    // By column, without a value: row.fields.Find({"data", SqliteFieldType::String}). A cell that is NULL
    // holds none.
    engine::OrderedMap<SqliteField, engine::Value> fields;
};

struct SqliteQueryResult {
    std::vector<SqliteQueryResultRow> rows;
};

} // namespace game
