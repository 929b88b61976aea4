#pragma once

#include "engine/base/DateTime.h"
#include "engine/base/NumberText.h"
#include "engine/base/Value.h"

#include <concepts>
#include <string>
#include <string_view>
#include <vector>

// How values, aliases and conditions are written into SQL.
namespace game::Helper {

std::string ApplyLiteral(std::string_view value); // quoted
std::string ApplyLiteral(const engine::DateTime& value);
std::string ApplyLiteral(const engine::Value& value); // by the kind that it holds
std::string ApplyLiteral(std::same_as<bool> auto value) {
    return value ? "1" : "0";
}
template <class T>
    requires engine::WholeNumber<T> || std::floating_point<T>
std::string ApplyLiteral(T value) {
    return engine::ToText(value);
}
inline std::string ApplyLiteral(const char* value) {
    return ApplyLiteral(std::string_view(value));
}
inline std::string ApplyLiteral(const std::string& value) {
    return ApplyLiteral(std::string_view(value));
}

template <class Values> std::vector<std::string> ApplyLiteralList(const Values& values) {
    std::vector<std::string> literals;
    for (const auto& value : values) literals.push_back(ApplyLiteral(value));
    return literals;
}

// Each gives the name alone when there is no alias.
std::string ApplyAsAlias(std::string_view expression, std::string_view alias); // expression AS alias
std::string ApplyFieldAlias(std::string_view field, std::string_view alias);   // alias.field
std::string ApplyTableAlias(std::string_view table, std::string_view alias);   // table alias

// Without white space around it and without the AND or OR in front.
std::string LeftLogicalOprTrim(std::string_view condition);

std::string Join(const std::vector<std::string>& parts, std::string_view separator);

} // namespace game::Helper
