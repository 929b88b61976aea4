/*
 * Collects the pieces of a SELECT in lists of text that GetCommandText puts together at the end.
 * The operations live in one template that knows the final kind of statement, so a chain keeps its
 * type and can reach the End of a combined or inner statement. Helpers for conditions, grouping
 * and order hold references to the statement or its lists; the statement must therefore stay alive
 * and in place while they are used. A combined statement is owned by the first one, whereas a
 * sub-query hands over its finished text.
 */
#pragma once

#include "persistence/sqlite/SqliteConditions.h"
#include "persistence/sqlite/SqliteQuery.h"
#include "persistence/sqlite/SqliteSelectFields.h"

#include <memory>

// Writes SELECT statements as a chain of calls, in any order:
//
//   SqliteQueryBuilder query;
//   query.Select("dragons", "d")
//       .Fields({"d.name", "d.level"})
//       .Where().Expr("d", "level").EqualsOr().GreaterThan(3).Expr("d", "name").Not().Like("Egg%").End()
//       .OrderBy("d", "level", OrderType::DESC)
//       .Limit(10);
//   database.Query(query);
//
// Values become literals; names, aliases and ready expressions are taken as they are. An alias may be "".
namespace game {

ENUM(OrderType, int, ASC = 0, DESC)

template <class Parent> class SqliteCombineQueryBuilder;

// The clauses of a statement, and its text.
class SqliteSelect : public ISqliteCommandBuilder {
public:
    std::string GetCommandText() const override;

protected:
    using Texts = std::vector<std::string>;

    // Attaches a second statement; throws when there is one.
    void Combine(std::string keyword, std::unique_ptr<SqliteSelect> statement);

    // Includes the alias, if there is one.
    std::string m_table;
    Texts m_fields, m_joins, m_groupBy, m_orderBy;
    Texts m_where, m_having; // each with the connective before it
    std::string m_limit;

private:
    std::string m_combineKeyword;
    // Owned here, so the second statement lives as long as this one; it may own a further one in
    // turn.
    std::unique_ptr<SqliteSelect> m_combined;
};

// Writes straight into the statement's list, so an entry counts at once and End only leads back to
// the statement.
template <class Parent> class SelectGroupBy {
public:
    SelectGroupBy(Parent& parent, std::vector<std::string>& entries) : m_parent(parent), m_entries(entries) {}

    SelectGroupBy& SetField(std::string_view field) { return SetField({}, field); }
    SelectGroupBy& SetField(std::string_view alias, std::string_view field) {
        m_entries.push_back(Helper::ApplyFieldAlias(field, alias));
        return *this;
    }
    Parent& End() { return m_parent; }

private:
    Parent& m_parent;
    std::vector<std::string>& m_entries;
};

// Entries sort in the order of the calls: Desc("level").Asc("name") compares names only where
// levels are equal. Like grouping, it writes to the statement's list at once.
template <class Parent> class SelectOrderBy {
public:
    SelectOrderBy(Parent& parent, std::vector<std::string>& entries) : m_parent(parent), m_entries(entries) {}

    SelectOrderBy& Asc(std::string_view field) { return Asc({}, field); }
    SelectOrderBy& Asc(std::string_view alias, std::string_view field) {
        return Add(Helper::ApplyFieldAlias(field, alias) + " ASC");
    }
    SelectOrderBy& Desc(std::string_view field) { return Desc({}, field); }
    SelectOrderBy& Desc(std::string_view alias, std::string_view field) {
        return Add(Helper::ApplyFieldAlias(field, alias) + " DESC");
    }
    SelectOrderBy& Random() { return Add("RANDOM()"); }
    Parent& End() { return m_parent; }

private:
    SelectOrderBy& Add(std::string entry) {
        m_entries.push_back(std::move(entry));
        return *this;
    }

    Parent& m_parent;
    std::vector<std::string>& m_entries;
};

// The operations of all kinds of statements; Self is the kind, which each of them gives back.
template <class Self> class SelectOperations : public SqliteSelect {
public:
    using Scope = ConditionalExprScope<Self>;

    // A second call replaces the table, while fields, joins, conditions, groups and orders add up.
    Self& Select(std::string_view table, std::string_view asAlias = {}) {
        m_table = Helper::ApplyTableAlias(table, asAlias);
        return This();
    }
    Self& Fields(const Texts& fields) { return Add(m_fields, "", fields); }
    SelectFields<Self> Fields() { return SelectFields<Self>(This()); }

    // With a ready condition, or with one that is written next.
    Self& LeftJoin(std::string_view table, std::string_view alias, std::string_view on) {
        return Join("LEFT JOIN", table, alias, on);
    }
    // The join is added when End is called on the scope, not here; until then the statement
    // doesn't contain it.
    Scope LeftJoin(std::string_view table, std::string_view alias) { return Join("LEFT JOIN", table, alias); }
    Self& RightJoin(std::string_view table, std::string_view alias, std::string_view on) {
        return Join("RIGHT JOIN", table, alias, on);
    }
    Scope RightJoin(std::string_view table, std::string_view alias) {
        return Join("RIGHT JOIN", table, alias);
    }
    Self& InnerJoin(std::string_view table, std::string_view alias, std::string_view on) {
        return Join("INNER JOIN", table, alias, on);
    }
    Scope InnerJoin(std::string_view table, std::string_view alias) {
        return Join("INNER JOIN", table, alias);
    }
    Self& CrossJoin(std::string_view table, std::string_view alias, std::string_view on) {
        return Join("CROSS JOIN", table, alias, on);
    }
    Scope CrossJoin(std::string_view table, std::string_view alias) {
        return Join("CROSS JOIN", table, alias);
    }
    Self& FullOuterJoin(std::string_view table, std::string_view alias, std::string_view on) {
        return Join("FULL OUTER JOIN", table, alias, on);
    }
    Scope FullOuterJoin(std::string_view table, std::string_view alias) {
        return Join("FULL OUTER JOIN", table, alias);
    }

    // Each expression gets its own AND, so these conditions and those of further calls of Where
    // must all hold. An expression with an OR in it needs its own brackets, as none are added.
    Self& Where(const Texts& expressions) { return Add(m_where, "AND ", expressions); }
    Scope Where() { return Conditions(m_where); }
    Self& Having(const Texts& expressions) { return Add(m_having, "AND ", expressions); }
    // Has its own list, apart from that of Where, so both scopes can be used in one statement.
    Scope Having() { return Conditions(m_having); }

    Self& GroupBy(std::string_view field) { return GroupBy().SetField(field).End(); }
    Self& GroupBy(std::string_view alias, std::string_view field) {
        return GroupBy().SetField(alias, field).End();
    }
    SelectGroupBy<Self> GroupBy() { return {This(), m_groupBy}; }

    // Repeated calls add further sort keys behind the earlier ones.
    Self& OrderBy(std::string_view field, OrderType order) { return OrderBy({}, field, order); }
    Self& OrderBy(std::string_view alias, std::string_view field, OrderType order) {
        return order == OrderType::ASC ? OrderBy().Asc(alias, field).End()
                                       : OrderBy().Desc(alias, field).End();
    }
    SelectOrderBy<Self> OrderBy() { return {This(), m_orderBy}; }

    // At most `first` rows, after leaving out `skip`.
    Self& Limit(int first, int skip = 0) {
        // SQLite reads the number to skip first: Limit(10, 20) gives 20, 10 and so rows 21 to 30.
        // A skip of 0 or less is left out. Limit(0) does write LIMIT 0 and yields no rows, unlike
        // a limit of 0 in SqliteQuery. A later call replaces an earlier one.
        m_limit = (skip > 0 ? std::to_string(skip) + ", " : "") + std::to_string(first);
        return This();
    }

    // A second statement, once. Its End goes on at this one.
    SqliteCombineQueryBuilder<Self>& Union() { return CombineWith("UNION"); }
    SqliteCombineQueryBuilder<Self>& UnionAll() { return CombineWith("UNION ALL"); }
    SqliteCombineQueryBuilder<Self>& Except() { return CombineWith("EXCEPT"); }
    SqliteCombineQueryBuilder<Self>& Intercept() { return CombineWith("INTERSECT"); }

private:
    // The cast holds because each kind derives from SelectOperations of itself; a class that
    // passes another type as Self would break it.
    Self& This() { return static_cast<Self&>(*this); }

    Self& Add(Texts& list, const std::string& before, const Texts& entries) {
        for (const std::string& entry : entries) list.push_back(before + entry);
        return This();
    }
    Self& Join(const std::string& kind, std::string_view table, std::string_view alias, std::string_view on) {
        return Add(m_joins, kind + " ",
                   {Helper::ApplyTableAlias(table, alias) + " ON (" + std::string(on) + ")"});
    }
    // LeftJoin("eggs", "e").Expr("e", "id").Equals("d", "id").End() arrives here as AND e.id =
    // d.id and is stored as LEFT JOIN eggs e ON (e.id = d.id).
    Scope Join(const std::string& kind, std::string_view table, std::string_view alias) {
        // The names are copied into the receiver, since it runs only at End and a view could have
        // lost its text by then.
        return {This(),
                [this, kind, table = std::string(table), alias = std::string(alias)](const std::string& on) {
                    Join(kind, table, alias, Helper::LeftLogicalOprTrim(on));
                }};
    }
    // The whole text of a scope becomes one entry, still with its first connective, which joins it
    // to the entries before it. The list is captured by reference and belongs to this statement.
    Scope Conditions(Texts& list) {
        return {This(), [&list](std::string text) { list.push_back(std::move(text)); }};
    }
    SqliteCombineQueryBuilder<Self>& CombineWith(const char* keyword) {
        auto statement = std::make_unique<SqliteCombineQueryBuilder<Self>>(This());
        // Taken before the pointer is moved away; the object itself stays where it is on the heap,
        // so the reference remains good. When Combine throws, the new statement is destroyed and
        // the earlier one is kept.
        auto& combined = *statement;
        Combine(keyword, std::move(statement));
        return combined;
    }
};

// Adds nothing of its own; it is the outermost kind and so has no End.
class SqliteQueryBuilder : public SelectOperations<SqliteQueryBuilder> {};

// The second statement of a UNION and the like.
template <class Parent>
class SqliteCombineQueryBuilder : public SelectOperations<SqliteCombineQueryBuilder<Parent>> {
public:
    explicit SqliteCombineQueryBuilder(Parent& parent) : m_parent(parent) {}
    Parent& End() { return m_parent; }

private:
    // Refers back to the statement that owns this one, which must not be moved while the chain
    // still needs End.
    Parent& m_parent;
};

// A statement inside a condition.
template <class Scope> class SqliteSubQueryBuilder : public SelectOperations<SqliteSubQueryBuilder<Scope>> {
public:
    SqliteSubQueryBuilder(Scope& scope, std::string before) : m_scope(scope), m_before(std::move(before)) {}
    Scope& End() {
        // Only here does the outer condition receive the text, so clauses set after End have no
        // effect on it. Expr("id").In().Select("eggs").Fields({"dragon"}).End() adds id IN (SELECT
        // dragon FROM eggs), apart from white space.
        m_scope.AddCondition(m_before + " (" + this->GetCommandText() + ") ");
        return m_scope;
    }

private:
    Scope& m_scope;
    // What stands before the bracket, such as EXISTS or a field with IN.
    std::string m_before;
};

} // namespace game
