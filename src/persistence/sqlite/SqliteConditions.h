#pragma once

#include "persistence/sqlite/Helper.h"

#include <functional>
#include <string>
#include <vector>

// The conditions of WHERE, HAVING and JOIN, written as a chain that begins at a SqliteQueryBuilder. Every
// scope hands its text to the one around it with End, which goes on there; so write a scope in one statement.
namespace game {

template <class Parent> class SqliteSubQueryBuilder;

// One comparison of a field. Each comparing operation hands its text to the scope and goes on there.
template <class Scope> class ConditionalExpr {
public:
    ConditionalExpr(Scope& scope, std::string field, std::string function = {})
        : m_scope(scope), m_field(std::move(field)), m_function(std::move(function)) {}

    ConditionalExpr& Not() {
        m_not = true;
        return *this;
    }
    ConditionalExpr& EqualsOr() {
        m_equalsOr = true;
        return *this;
    }

    template <class T> Scope& Equals(const T& value) {
        return Compare(m_not ? "!=" : "=", Helper::ApplyLiteral(value));
    }
    template <class T> Scope& GreaterThan(const T& value) {
        return Compare(Greater(), Helper::ApplyLiteral(value));
    }
    template <class T> Scope& LowerThan(const T& value) {
        return Compare(Lower(), Helper::ApplyLiteral(value));
    }
    // With another field.
    Scope& Equals(std::string_view alias, std::string_view field) {
        return Compare(m_not ? "!=" : "=", Helper::ApplyFieldAlias(field, alias));
    }
    Scope& GreaterThan(std::string_view alias, std::string_view field) {
        return Compare(Greater(), Helper::ApplyFieldAlias(field, alias));
    }
    Scope& LowerThan(std::string_view alias, std::string_view field) {
        return Compare(Lower(), Helper::ApplyFieldAlias(field, alias));
    }

    // This and the sub-query of In look at the field itself, also after Count and the like.
    Scope& EqualsToNull() {
        m_scope.AddCondition(m_field + (m_not ? " IS NOT NULL" : " IS NULL"));
        return m_scope;
    }

    // These don't look at Not and EqualsOr.
    template <class T> Scope& In(const std::vector<T>& values) {
        return Compare("IN", "(" + Helper::Join(Helper::ApplyLiteralList(values), ", ") + ")");
    }
    SqliteSubQueryBuilder<Scope> In() { return {m_scope, m_field + " IN"}; }
    Scope& Like(std::string_view wildcard) { return Compare("LIKE", Helper::ApplyLiteral(wildcard)); }
    Scope& Glob(std::string_view unixWildcard) { return Compare("GLOB", Helper::ApplyLiteral(unixWildcard)); }
    template <class T> Scope& Between(const T& from, const T& to) {
        return Compare("BETWEEN", Helper::ApplyLiteral(from) + " AND " + Helper::ApplyLiteral(to));
    }

private:
    const char* Greater() const { return m_not ? (m_equalsOr ? "<" : "<=") : (m_equalsOr ? ">=" : ">"); }
    const char* Lower() const { return m_not ? (m_equalsOr ? ">" : ">=") : (m_equalsOr ? "<=" : "<"); }

    Scope& Compare(const std::string& comparison, const std::string& with) {
        const std::string compared = m_function.empty() ? m_field : m_function + "(" + m_field + ")";
        m_scope.AddCondition(compared + " " + comparison + " " + with);
        return m_scope;
    }

    Scope& m_scope;
    std::string m_field, m_function;
    bool m_not = false, m_equalsOr = false;
};

// Conditions joined by one connective. They get no brackets of their own: use Batch for that.
template <class Parent> class ConditionalExprInnerScope {
public:
    ConditionalExprInnerScope(Parent& parent, std::string connective)
        : m_parent(parent), m_connective(std::move(connective)) {}

    ConditionalExpr<ConditionalExprInnerScope> Expr(std::string_view field) { return Expr({}, field); }
    ConditionalExpr<ConditionalExprInnerScope> Expr(std::string_view alias, std::string_view field) {
        return {*this, Helper::ApplyFieldAlias(field, alias)};
    }
    void AddCondition(std::string text) { m_conditions.push_back(std::move(text)); }

    Parent& End() {
        m_parent.Add(m_connective + " " + Helper::Join(m_conditions, " " + m_connective + " "));
        return m_parent;
    }

private:
    Parent& m_parent;
    std::string m_connective;
    std::vector<std::string> m_conditions;
};

// A list of conditions. Each is stored with the connective before it; whoever takes the text drops the first
// one.
template <class Parent> class ConditionalExprScope {
public:
    using Receiver = std::function<void(std::string)>;
    ConditionalExprScope(Parent& parent, Receiver receiver)
        : m_parent(parent), m_receiver(std::move(receiver)) {}

    ConditionalExpr<ConditionalExprScope> Expr(std::string_view field) { return Expr({}, field); }
    ConditionalExpr<ConditionalExprScope> Expr(std::string_view alias, std::string_view field) {
        return {*this, Helper::ApplyFieldAlias(field, alias)};
    }

    // For HAVING: the same for a function of the field, which may come with its alias before it.
    template <class... Names> auto Count(const Names&... names) { return Function("COUNT", names...); }
    template <class... Names> auto Sum(const Names&... names) { return Function("SUM", names...); }
    template <class... Names> auto Avg(const Names&... names) { return Function("AVG", names...); }
    template <class... Names> auto Max(const Names&... names) { return Function("MAX", names...); }
    template <class... Names> auto Min(const Names&... names) { return Function("MIN", names...); }

    ConditionalExprScope& And(const std::vector<std::string>& expressions) {
        return Add("AND " + Helper::Join(expressions, " AND "));
    }
    ConditionalExprScope& Or(const std::vector<std::string>& expressions) {
        return Add("OR " + Helper::Join(expressions, " OR "));
    }
    ConditionalExprInnerScope<ConditionalExprScope> And() { return {*this, "AND"}; }
    ConditionalExprInnerScope<ConditionalExprScope> Or() { return {*this, "OR"}; }

    // Conditions between brackets.
    ConditionalExprScope<ConditionalExprScope> Batch() {
        return {*this,
                [this](std::string text) { AddCondition("(" + Helper::LeftLogicalOprTrim(text) + ")"); }};
    }
    SqliteSubQueryBuilder<ConditionalExprScope> Exists() { return {*this, "EXISTS"}; }

    void AddCondition(const std::string& text) { Add("AND " + text); }
    ConditionalExprScope& Add(std::string textWithConnective) {
        m_conditions.push_back(std::move(textWithConnective));
        return *this;
    }

    Parent& End() {
        m_receiver(Helper::Join(m_conditions, " "));
        return m_parent;
    }

private:
    ConditionalExpr<ConditionalExprScope> Function(const std::string& name, std::string_view field) {
        return Function(name, {}, field);
    }
    ConditionalExpr<ConditionalExprScope> Function(const std::string& name, std::string_view alias,
                                                   std::string_view field) {
        return {*this, Helper::ApplyFieldAlias(field, alias), name};
    }

    Parent& m_parent;
    Receiver m_receiver;
    std::vector<std::string> m_conditions;
};

} // namespace game
