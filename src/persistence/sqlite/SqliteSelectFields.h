#pragma once

#include "engine/base/Errors.h"
#include "persistence/sqlite/Helper.h"

#include <string>
#include <vector>

// The select list of a SqliteQueryBuilder, written as a chain: fields, SQL functions and CASE.
namespace game {

// An SQL function that waits for its argument. What sets it goes on at the select list.
template <class Parent> class SqliteFunctionParams {
public:
    SqliteFunctionParams(Parent& parent, std::string before, std::string after)
        : m_parent(parent), m_before(std::move(before)), m_after(std::move(after)) {}

    Parent& SetField(std::string_view field, std::string_view asAlias) { return Set(field, asAlias); }
    Parent& SetField(std::string_view alias, std::string_view field, std::string_view asAlias) {
        return Set(Helper::ApplyFieldAlias(field, alias), asAlias);
    }
    template <class T> Parent& SetExpr(const T& value, std::string_view asAlias) {
        return Set(Helper::ApplyLiteral(value), asAlias);
    }

    // The argument is itself a function of this field and of what is set next; after that, End goes on at the
    // list.
    using Inner = SqliteFunctionParams<SqliteFunctionParams>;
    Inner IfNull(std::string_view field) { return IfNull({}, field); }
    Inner IfNull(std::string_view alias, std::string_view field) {
        return {*this, "IFNULL(" + Helper::ApplyFieldAlias(field, alias) + ", ", ")"};
    }
    Inner NullIf(std::string_view field) { return NullIf({}, field); }
    Inner NullIf(std::string_view alias, std::string_view field) {
        return {*this, "NULLIF(" + Helper::ApplyFieldAlias(field, alias) + ", ", ")"};
    }
    Parent& End() { return m_parent; }

    void Add(std::string_view argument, std::string_view asAlias) {
        if (m_isUsed) throw engine::InvalidOperation("This method is already used.");
        m_parent.Add(m_before + std::string(argument) + m_after, asAlias);
        m_isUsed = true;
    }

private:
    Parent& Set(std::string_view argument, std::string_view asAlias) {
        Add(argument, asAlias);
        return m_parent;
    }

    Parent& m_parent;
    std::string m_before, m_after;
    bool m_isUsed = false;
};

// CASE field WHEN .. THEN .. ELSE .. END
template <class Parent> class SelectCaseWhenThen {
public:
    SelectCaseWhenThen(Parent& parent, std::string field, std::string_view asAlias)
        : m_parent(parent), m_text("CASE " + std::move(field)), m_asAlias(asAlias) {}

    template <class T> SelectCaseWhenThen& When(const T& value, const T& thenValue) {
        m_text += " WHEN " + Helper::ApplyLiteral(value) + " THEN " + Helper::ApplyLiteral(thenValue);
        return *this;
    }
    template <class T> Parent& Else(const T& value) {
        m_text += " ELSE " + Helper::ApplyLiteral(value);
        return End();
    }
    Parent& End() {
        m_parent.Add(m_text + " END", m_asAlias);
        return m_parent;
    }

private:
    Parent& m_parent;
    std::string m_text, m_asAlias;
};

template <class Parent> class SelectFields {
public:
    explicit SelectFields(Parent& parent) : m_parent(parent) {}

    SelectFields& Field(std::string_view field, std::string_view asAlias) { return Add(field, asAlias); }
    SelectFields& Field(std::string_view alias, std::string_view field, std::string_view asAlias) {
        return Add(Helper::ApplyFieldAlias(field, alias), asAlias);
    }
    SelectFields& Batch(std::string_view alias, const std::vector<std::string>& fields) {
        for (const std::string& field : fields) Field(alias, field, {});
        return *this;
    }

    // Each of these takes (field, asAlias) or (alias, field, asAlias), or nothing to have its argument set
    // next.
    template <class... Names> decltype(auto) Count(Names... names) { return Aggregate("COUNT", names...); }
    template <class... Names> decltype(auto) Sum(Names... names) { return Aggregate("SUM", names...); }
    template <class... Names> decltype(auto) Distinct(Names... names) {
        return Aggregate("DISTINCT", names...);
    }
    template <class... Names> decltype(auto) Avg(Names... names) { return Aggregate("AVG", names...); }
    template <class... Names> decltype(auto) Max(Names... names) { return Aggregate("MAX", names...); }
    template <class... Names> decltype(auto) Min(Names... names) { return Aggregate("MIN", names...); }

    SelectFields& GroupConcat(std::string_view field, std::string_view separator, std::string_view asAlias) {
        const std::string second = separator.empty() ? "" : ", " + Helper::ApplyLiteral(separator);
        return Add("GROUP_CONCAT(" + std::string(field) + second + ")", asAlias);
    }
    SelectFields& GroupConcat(std::string_view alias, std::string_view field, std::string_view separator,
                              std::string_view asAlias) {
        return GroupConcat(Helper::ApplyFieldAlias(field, alias), separator, asAlias);
    }
    SelectFields& JulianDay(std::string_view asAlias) { return Add("JulianDay()", asAlias); }
    SelectFields& Random(std::string_view asAlias) { return Add("Random()", asAlias); }

    // Functions whose first argument is set next.
    using Function = SqliteFunctionParams<SelectFields>;
    using Texts = std::vector<std::string>;
    Function GroupConcat(std::string_view separator) { return Call("GROUP_CONCAT", separator); }
    Function Substr(int start, int length) { return Call("SUBSTR", start, length); }
    Function Trim(std::string_view chars) { return Call("TRIM", chars); }
    Function Ltrim(std::string_view chars) { return Call("LTRIM", chars); }
    Function Rtrim(std::string_view chars) { return Call("RTRIM", chars); }
    Function Length() { return Call("LENGTH"); }
    Function Replace(std::string_view pattern, std::string_view replacement) {
        return Call("REPLACE", pattern, replacement);
    }
    Function Upper() { return Call("UPPER"); }
    Function Lower() { return Call("LOWER"); }
    Function Instr(std::string_view substr) { return Call("INSTR", substr); }
    Function Coalesce(const Texts& values) { return {*this, "COALESCE(", After(values)}; }
    Function IfNull(std::string_view value) { return Call("IFNULL", value); }
    Function NullIf(std::string_view value) { return Call("NULLIF", value); }
    Function Date(const Texts& modifiers = {}) { return {*this, "DATE(", After(modifiers)}; }
    Function Time(const Texts& modifiers = {}) { return {*this, "TIME(", After(modifiers)}; }
    Function DateTime(const Texts& modifiers = {}) { return {*this, "DATETIME(", After(modifiers)}; }
    Function Strftime(std::string_view format, const Texts& modifiers = {}) {
        return {*this, "STRFTIME(" + Helper::ApplyLiteral(format) + ", ", After(modifiers)};
    }
    Function Abs() { return Call("Abs"); }
    Function Round(int precision) { return Call("Round", precision); }
    Function Expr() { return {*this, "", ""}; } // the argument alone

    SelectCaseWhenThen<SelectFields> Case(std::string_view field, std::string_view asAlias) {
        return {*this, std::string(field), asAlias};
    }
    SelectCaseWhenThen<SelectFields> Case(std::string_view alias, std::string_view field,
                                          std::string_view asAlias) {
        return {*this, Helper::ApplyFieldAlias(field, alias), asAlias};
    }

    SelectFields& Add(std::string_view expression, std::string_view asAlias) {
        m_entries.push_back(Helper::ApplyAsAlias(expression, asAlias));
        return *this;
    }
    Parent& End() { return m_parent.Fields(m_entries); }

private:
    static std::string After(const Texts& parameters) {
        std::string text;
        for (const std::string& parameter : parameters) text += ", " + Helper::ApplyLiteral(parameter);
        return text + ")";
    }
    template <class... Parameters> Function Call(const std::string& name, const Parameters&... parameters) {
        return {*this, name + "(", ((", " + Helper::ApplyLiteral(parameters)) + ... + ")")};
    }
    Function Aggregate(const std::string& name) { return Call(name); }
    SelectFields& Aggregate(const std::string& name, std::string_view field, std::string_view asAlias) {
        return Add(name + "(" + std::string(field) + ")", asAlias);
    }
    SelectFields& Aggregate(const std::string& name, std::string_view alias, std::string_view field,
                            std::string_view asAlias) {
        return Aggregate(name, Helper::ApplyFieldAlias(field, alias), asAlias);
    }

    Parent& m_parent;
    std::vector<std::string> m_entries;
};

} // namespace game
