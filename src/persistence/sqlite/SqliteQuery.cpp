/*
 * Writes the clauses in the order that SQL demands: table t, order field level and limit 5 give
 * SELECT * FROM t ORDER BY level ASC LIMIT 5;
 */
#include "persistence/sqlite/SqliteQuery.h"

namespace game {

std::string SqliteQuery::GetCommandText() const {
    std::string text = "SELECT * FROM " + tableName;
    if (!condition.empty()) text += " WHERE " + condition;
    if (!orderByFieldName.empty())
        text +=
            " ORDER BY " + orderByFieldName + (orderType == SqliteOrderType::Descending ? " DESC" : " ASC");
    if (limit > 0) text += " LIMIT " + std::to_string(limit);
    return text + ";";
}

} // namespace game
