/*
 * Puts the collected clauses into the fixed order of SQL, whatever the order of the calls that
 * filled them. A combined statement writes itself after its keyword, and so on down the chain.
 */
#include "persistence/sqlite/SqliteQueryBuilder.h"

namespace game {

using Helper::Join;
using Helper::LeftLogicalOprTrim;

std::string SqliteSelect::GetCommandText() const {
    std::string text = "SELECT " + (m_fields.empty() ? "* " : Join(m_fields, ", ")) + "\nFROM " + m_table;
    for (const std::string& join : m_joins) text += "\n" + join + " ";
    // The entries AND a = 1 and AND b = 2 become a = 1 AND b = 2, as only the foremost connective
    // is dropped.
    if (!m_where.empty()) text += "\nWHERE \n\t" + LeftLogicalOprTrim(Join(m_where, "\n\t")) + " ";
    if (!m_groupBy.empty()) text += "\nGROUP BY \n\t" + Join(m_groupBy, ", ") + "\n ";
    if (!m_having.empty()) text += "\nHAVING \n\t" + LeftLogicalOprTrim(Join(m_having, "\n\t")) + " ";
    if (!m_orderBy.empty()) text += "\nORDER BY \n\t" + Join(m_orderBy, ", ") + " ";
    if (!m_limit.empty()) text += "\nLIMIT " + m_limit;
    text += "\n";
    if (m_combined) text += m_combineKeyword + "\n" + m_combined->GetCommandText();
    return text + "\n";
}

void SqliteSelect::Combine(std::string keyword, std::unique_ptr<SqliteSelect> statement) {
    // Replacing the statement would destroy one to which a caller may still hold a reference.
    if (m_combined) throw engine::InvalidOperation("Cannot use combined Query second time.");
    m_combineKeyword = std::move(keyword);
    m_combined = std::move(statement);
}

} // namespace game
