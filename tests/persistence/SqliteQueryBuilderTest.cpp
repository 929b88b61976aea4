/*
 * Compares the SQL texts that the query builder and its helper write, without running them on a
 * database. Small functions cut the wanted clause out of a whole statement, so that the tables of
 * cases hold just the part they are about. Most sub-builders are opened by a call on the query and
 * closed by End(), which leads back to the builder they came from. The last test and the one on
 * functions also check that a step which may be taken once throws the second time.
 */
#include "persistence/sqlite/SqliteQueryBuilder.h"

#include <gtest/gtest.h>

namespace game {
namespace {

using engine::DateTime;
using engine::Value;
using Q = SqliteQueryBuilder;

// The text after "WHERE ", or whatever the clause is.
template <class F> std::string Clause(const std::string& keyword, F write) {
    // The keyword has to hold all that stands before the wanted part, line breaks and tabs
    // included. If it isn't found, the whole statement is given, and the failed comparison shows
    // it.
    Q query;
    write(query);
    const std::string text = query.GetCommandText();
    const std::size_t at = text.find("\n" + keyword);
    return at == std::string::npos ? text : text.substr(at + 1 + keyword.size());
}
// The lambda must return the condition builder itself, as End() is called on it here. That is why
// the lambdas below return auto& and close what they opened inside.
template <class F> std::string Where(F write) {
    const std::string text = Clause("WHERE \n\t", [&](Q& q) { write(q.Where()).End(); });
    return text.substr(0, text.size() - 3); // " \n\n"
}
template <class F> std::string Field(F write) {
    Q query;
    write(query.Fields()).End();
    const std::string text = query.GetCommandText();
    // Skips the 7 characters of "SELECT " and stops at the line break before FROM, which is
    // written even though no table was selected.
    return text.substr(7, text.find("\nFROM") - 7);
}

TEST(SqlHelper, WritesLiterals) {
    EXPECT_EQ(Helper::ApplyLiteral("O'Brien"), "'O''Brien'");
    EXPECT_EQ(Helper::ApplyLiteral(true), "1");
    // A float is written with seven significant digits.
    EXPECT_EQ(Helper::ApplyLiteral(1.f / 3), "0.3333333");
    // Small numbers get a capital E and an exponent of two digits.
    EXPECT_EQ(Helper::ApplyLiteral(1e-5), "1E-05");
    EXPECT_EQ(Helper::ApplyLiteral(DateTime(2021, 1, 2, 3, 4, 5)), "'2021-01-02 03:04:05'");
    // A text that looks like a number keeps its quotes, and an empty value becomes NULL.
    EXPECT_EQ(Helper::ApplyLiteralList(std::vector<Value>{"42", 42, false, {}}),
              (std::vector<std::string>{"'42'", "42", "0", "NULL"}));
    // The first word and the outer spaces go, while the AND inside the quoted text stays.
    EXPECT_EQ(Helper::LeftLogicalOprTrim(" AND  a = 'x\nAND y' "), "a = 'x\nAND y'");
    // ORDER starts with OR, but only a whole word is cut off.
    EXPECT_EQ(Helper::LeftLogicalOprTrim("ORDER = 1"), "ORDER = 1");
    // With nothing behind it the word is left as it is.
    EXPECT_EQ(Helper::LeftLogicalOprTrim("AND"), "AND");
}

TEST(SqliteQueryBuilder, AssemblesClausesInTheirOrder) {
    EXPECT_EQ(Q().Select("user", "u").GetCommandText(), "SELECT * \nFROM user u\n\n");
    EXPECT_EQ(Q().Select("KeyValuePair").Where().Expr("key").Equals("O'Brien").End().GetCommandText(),
              "SELECT * \nFROM KeyValuePair\nWHERE \n\tkey = 'O''Brien' \n\n");
    // The clauses are given almost backwards, yet the text must have them in the order that SQL
    // asks for.
    Q query;
    // The count comes first and the offset second, whereas SQLite's short form has them the other
    // way round: LIMIT 10, 5 skips ten rows and gives five.
    query.Limit(5, 10)
        .OrderBy("u", "email", OrderType::DESC)
        .OrderBy()
        .Asc("id")
        .Random()
        .End()
        .Having({"COUNT(id) > 1", "SUM(x) < 5"})
        .Having()
        .Count("u", "id")
        .Between(1, 3)
        .End()
        .GroupBy("u", "id")
        .Where({"a = 1", "b = 2"})
        .Where()
        .Expr("c")
        .Equals(3)
        .End()
        .InnerJoin("rank", "r", "u.id = r.user_id")
        .LeftJoin("team", "t")
        .And()
        .Expr("t", "id")
        .Equals("u", "team")
        .End()
        .End()
        .Fields({"id", "email"})
        .Select("user", "u");
    // Conditions from a list and from a builder end up in one clause, joined with AND, whichever
    // came first. The same goes for the two OrderBy calls, and a join may have its condition as
    // text or from a builder.
    EXPECT_EQ(query.GetCommandText(),
              "SELECT id, email\nFROM user u"
              "\nINNER JOIN rank r ON (u.id = r.user_id) "
              "\nLEFT JOIN team t ON (t.id = u.team) "
              "\nWHERE \n\ta = 1\n\tAND b = 2\n\tAND c = 3 "
              "\nGROUP BY \n\tu.id\n "
              "\nHAVING \n\tCOUNT(id) > 1\n\tAND SUM(x) < 5\n\tAND COUNT(u.id) BETWEEN 1 AND 3 "
              "\nORDER BY \n\tu.email DESC, id ASC, RANDOM() "
              "\nLIMIT 10, 5\n\n");
}

// Not() before a comparison is written as the opposite operator: "not greater than 5" becomes <=
// 5. EqualsOr() adds equality first, so with Not() the <= of "equal or lower" turns into >.
TEST(SqliteQueryBuilder, WritesConditions) {
    struct Case {
        std::string text, expected;
    } cases[] = {
        {Where([](auto&& w) -> auto& {
             // Two conditions without a word between them are joined with AND.
             return w.Expr("u", "id").GreaterThan(3).Expr("level").Not().Equals(0);
         }),
         "u.id > 3 AND level != 0"},
        {Where([](auto&& w) -> auto& {
             // Or() opens a group whose members are all joined with OR until its End(), which is
             // why c needs no second Or().
             return w.Expr("a").Equals(1).Or().Expr("b").Equals(2).Expr("c").Equals(3).End();
         }),
         "a = 1 OR b = 2 OR c = 3"},
        {Where([](auto&& w) -> auto& {
             // Batch() puts its group into brackets, so that the OR inside can't mix with the AND
             // behind it.
             return w.Batch().Expr("b").Equals(2).Or({"c = 3"}).End().Expr("a").Equals(true);
         }),
         "(b = 2 OR c = 3) AND a = 1"},
        {Where([](auto&& w) -> auto& { return w.Expr("a").Not().GreaterThan(5); }), "a <= 5"},
        {Where([](auto&& w) -> auto& { return w.Expr("a").EqualsOr().LowerThan(5); }), "a <= 5"},
        {Where([](auto&& w) -> auto& { return w.Expr("a").Not().EqualsOr().LowerThan(5); }), "a > 5"},
        {Where([](auto&& w) -> auto& { return w.Expr("a").Not().EqualsToNull(); }), "a IS NOT NULL"},
        {Where([](auto&& w) -> auto& { return w.Count("u", "id").EqualsToNull(); }), "u.id IS NULL"},
        {Where([](auto&& w) -> auto& { return w.Expr("a").Not().Like("x%"); }), "a LIKE 'x%'"},
        {Where([](auto&& w) -> auto& { return w.Expr("a").In(std::vector<std::string>{"x", "y"}); }),
         "a IN ('x', 'y')"},
        {Where([](auto&& w) -> auto& {
             // Without a list, In() opens a whole query of its own. Its End() leads back to the
             // condition, and the line breaks that finish a statement stay before the bracket.
             return w.Expr("u", "id").In().Select("orders").Fields({"user_id"}).End();
         }),
         "u.id IN (SELECT user_id\nFROM orders\n\n)"},
        {Where([](auto&& w) -> auto& { return w.Exists().Select("t").End().And({"a = 1"}); }),
         "EXISTS (SELECT * \nFROM t\n\n)  AND a = 1"},
    };
    for (const Case& c : cases) EXPECT_EQ(c.text, c.expected);
}

// A function is opened with its own arguments, then SetField names the column and the alias:
// Substr(1, 3) on name gives SUBSTR(name, 1, 3). An empty alias leaves out AS. Functions can be
// nested, and further arguments of Coalesce are written as quoted texts, not as columns.
TEST(SqliteQueryBuilder, WritesFunctions) {
    struct Case {
        std::string text, expected;
    } cases[] = {
        {Field([](auto&& f) -> auto& { return f.Count("u", "id", "n").Field("a", ""); }),
         "COUNT(u.id) AS n, a"},
        {Field([](auto&& f) -> auto& { return f.Count().SetField("id", "n"); }), "COUNT(id) AS n"},
        {Field([](auto&& f) -> auto& { return f.Substr(1, 3).SetField("name", "short"); }),
         "SUBSTR(name, 1, 3) AS short"},
        {Field([](auto&& f) -> auto& { return f.Count().IfNull("score").SetExpr(0, "total").End(); }),
         "COUNT(IFNULL(score, 0)) AS total"},
        {Field([](auto&& f) -> auto& { return f.Expr().IfNull("r", "at").SetExpr("now", "").End(); }),
         "IFNULL(r.at, 'now')"},
        {Field([](auto&& f) -> auto& { return f.Strftime("%Y", {"localtime"}).SetField("at", "year"); }),
         "STRFTIME('%Y', at, 'localtime') AS year"},
        {Field([](auto&& f) -> auto& { return f.Coalesce({"a", "b"}).SetField("x", ""); }),
         "COALESCE(x, 'a', 'b')"},
        {Field([](auto&& f) -> auto& { return f.GroupConcat("name", "", "names"); }),
         "GROUP_CONCAT(name) AS names"},
        {Field([](auto&& f) -> auto& { return f.Case("level", "tier").When(1, 10).When(2, 20).Else(0); }),
         "CASE level WHEN 1 THEN 10 WHEN 2 THEN 20 ELSE 0 END AS tier"},
        {Field([](auto&& f) -> auto& { return f.Batch("u", {"a", "b"}); }), "u.a, u.b"},
    };
    for (const Case& c : cases) EXPECT_EQ(c.text, c.expected);

    Q query;
    auto fields = query.Fields();
    auto count = fields.Count();
    // This completes the function, so a second field has no place to go and is refused.
    count.SetField("a", "");
    EXPECT_THROW(count.SetField("b", ""), engine::InvalidOperation);
}

TEST(SqliteQueryBuilder, CombinesTwoStatementsOnce) {
    Q query;
    // Union() opens the second statement and End() returns to the first. The limit therefore
    // belongs to the first and is written before UNION.
    query.Select("a").Fields({"x"}).Union().Select("b").Fields({"x"}).End().Limit(1);
    const std::string text = "SELECT x\nFROM a\nLIMIT 1\nUNION\nSELECT x\nFROM b\n\n\n";
    EXPECT_EQ(query.GetCommandText(), text);
    // The query already has its second statement. The refused call must leave the text as it was.
    EXPECT_THROW(query.Except(), engine::InvalidOperation);
    EXPECT_EQ(query.GetCommandText(), text);
}

} // namespace
} // namespace game
