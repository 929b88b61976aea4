/*
 * Turns values and names into pieces of SQL text. Texts and dates are quoted here, while names and
 * expressions are put in as given.
 */
#include "persistence/sqlite/Helper.h"

#include "engine/base/Text.h"

namespace game::Helper {

// Quotes inside the text are doubled, as SQL asks: it's becomes 'it''s'.
std::string ApplyLiteral(std::string_view value) {
    return "'" + engine::ReplaceAll(std::string(value), "'", "''") + "'";
}

std::string ApplyLiteral(const engine::DateTime& value) {
    return "'" + value.Format("yyyy-MM-dd HH:mm:ss") + "'";
}

std::string ApplyLiteral(const engine::Value& value) {
    // Without quotes, NULL is the SQL keyword and not a text.
    if (value.IsNone()) return "NULL";
    if (value.Is<std::string>()) return ApplyLiteral(value.As<std::string>());
    if (value.Is<engine::DateTime>()) return ApplyLiteral(value.As<engine::DateTime>());
    return value.Is<bool>() ? ApplyLiteral(value.As<bool>()) : value.ToText();
}

std::string ApplyAsAlias(std::string_view expression, std::string_view alias) {
    return std::string(expression) + (alias.empty() ? "" : " AS ") + std::string(alias);
}

std::string ApplyFieldAlias(std::string_view field, std::string_view alias) {
    return std::string(alias) + (alias.empty() ? "" : ".") + std::string(field);
}

std::string ApplyTableAlias(std::string_view table, std::string_view alias) {
    return std::string(table) + (alias.empty() ? "" : " ") + std::string(alias);
}

std::string LeftLogicalOprTrim(std::string_view condition) {
    condition = engine::Trim(condition);
    for (const std::string_view connective : {"AND", "OR"}) {
        if (!condition.starts_with(connective)) continue;
        const std::string_view rest = condition.substr(connective.size());
        // The connective is cut off if a blank follows: "AND a = 1" becomes "a = 1", while "ORDER
        // = 1" stays whole. The condition is already trimmed at both ends, so a shorter rest means
        // a leading blank.
        if (const std::string_view trimmed = engine::Trim(rest); trimmed.size() < rest.size())
            return std::string(trimmed);
    }
    return std::string(condition);
}

std::string Join(const std::vector<std::string>& parts, std::string_view separator) {
    std::string joined;
    for (const std::string& part : parts) {
        // Addresses are compared, not texts, so a later part equal to the first still gets its
        // separator.
        if (&part != &parts.front()) joined += separator;
        joined += part;
    }
    return joined;
}

} // namespace game::Helper
