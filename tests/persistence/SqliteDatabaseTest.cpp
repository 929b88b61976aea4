/*
 * Runs the SQLite layer against real files in a temporary folder, from the texts of its statements
 * to transactions that are cut short by a kill. The fixture sets the data folder before a database
 * is opened and describes one table, storage, that pairs a file name with a text. Tests write
 * through a SqliteDatabase and read the table back as one ordered line, so that they can compare
 * its whole state. Writes tell of a failure by returning -1, while a failed opening or commit
 * throws.
 */
#include "persistence/sqlite/SqliteDatabase.h"

#include "engine/store/Files.h"
#include "engine/store/SqliteConnection.h"
#include "persistence/sqlite/SqliteUtilities.h"
#include "tests/KillAtRandom.h"
#include "tests/TemporaryFolder.h"

#include <gtest/gtest.h>
#include <set>

namespace game {
namespace {

using engine::Value;
using Row = std::vector<SqliteField>;

// Names the column in lookups and carries no value of its own.
const SqliteField k_data{"data", SqliteFieldType::String, {}};

// With an empty value as data the table refuses the row, since the column is NOT NULL. Tests use
// this to make a write fail.
Row FileRow(const std::string& file, Value data) {
    return {{"file", SqliteFieldType::String, file}, {"data", SqliteFieldType::String, std::move(data)}};
}

struct SqliteDatabaseTest : testing::Test {
    TemporaryFolder folder;
    SqliteTable storage =
        SqliteTable("storage", "file", SqliteFieldType::String).AddField("data", SqliteFieldType::String);

    void SetUp() override { engine::Files::SetDataFolder(folder.Path()); }
    SqliteSchema Schema() const { return {SqliteDatabaseInfo::FromName("save"), {storage}}; }

    // Gives "a=1 c=3 " for two rows and nothing for an empty table. The connection must be open,
    // since a closed one gives no result to dereference.
    static std::string Contents(const SqliteDatabase& database) {
        SqliteQuery query("storage");
        query.orderByFieldName = "file";
        std::string text;
        const auto result = database.Query(query);
        for (const auto& row : result->rows)
            text += row.fields.Get({"file", SqliteFieldType::String}).ToText() + "=" +
                    row.fields.Get(k_data).ToText() + " ";
        return text;
    }
};

TEST_F(SqliteDatabaseTest, WritesTheTextsOfItsStatements) {
    EXPECT_EQ(storage.GetCreateCommand(),
              "CREATE TABLE IF NOT EXISTS 'storage' ('file' TEXT PRIMARY KEY, 'data' TEXT NOT NULL);");
    // AddField names the key column again here, and it still appears once in the statement.
    EXPECT_EQ(SqliteTable("t", "id", SqliteFieldType::Int)
                  .AddField("id", SqliteFieldType::Int)
                  .AddField("x", SqliteFieldType::Float, true)
                  .GetCreateCommand(),
              "CREATE TABLE IF NOT EXISTS 't' ('id' INTEGER PRIMARY KEY, 'x' REAL NULL);");
    SqliteQuery query("storage");
    EXPECT_EQ(query.GetCommandText(), "SELECT * FROM storage;");
    query.condition = "file = 'a'";
    query.orderByFieldName = "data";
    query.orderType = SqliteOrderType::Descending;
    query.limit = 3;
    EXPECT_EQ(query.GetCommandText(), "SELECT * FROM storage WHERE file = 'a' ORDER BY data DESC LIMIT 3;");
    EXPECT_EQ(SqliteDatabaseInfo::FromPath("/x/save.db").dbName, "save");
}

TEST_F(SqliteDatabaseTest, KeepsRowsOverConnections) {
    {
        // The inner block closes this connection before the next one opens, so what is read
        // afterwards comes from the file.
        SqliteDatabase database(Schema());
        EXPECT_EQ(database.ReplaceRowInTable("storage", FileRow("a", "old")), 1);
        // The same key replaces the row instead of adding one, and both the quote and the line
        // break must come back unchanged.
        EXPECT_EQ(database.ReplaceRowInTable("storage", FileRow("a", "O'Brien\n")), 1);
        EXPECT_EQ(database.ReplaceRowsInTable("storage", {FileRow("b", "2"), FileRow("c", "3")}), 2);
        EXPECT_EQ(database.DeleteRowInTable("storage", {"file", SqliteFieldType::String, "b"}), 1);
        // 0 means that no row had this key, while -1 below means that the deletion was refused for
        // want of a key value.
        EXPECT_EQ(database.DeleteRowInTable("storage", {"file", SqliteFieldType::String, "b"}), 0);
        EXPECT_EQ(database.DeleteRowInTable("storage", {"file", SqliteFieldType::String, {}}), -1);
    }
    SqliteDatabase database(Schema());
    EXPECT_EQ(Contents(database), "a=O'Brien\n c=3 ");
}

TEST_F(SqliteDatabaseTest, ReadsCellsByTheirDeclaredType) {
    const SqliteTable cells = SqliteTable("cells", "id", SqliteFieldType::Int)
                                  .AddField("size", SqliteFieldType::Float)
                                  .AddField("note", SqliteFieldType::String, true);
    SqliteDatabase database({SqliteDatabaseInfo::FromName("cells"), {cells}});
    database.ReplaceRowInTable("cells",
                               {{"id", SqliteFieldType::Int, 5}, {"size", SqliteFieldType::Float, 0.1f}});
    // COUNT(*) is an expression, for which SQLite knows no declared type, so its cell is found as
    // Undefined.
    const auto result = database.Query("SELECT *, COUNT(*) AS n FROM cells");
    const auto& fields = result->rows.at(0).fields;
    EXPECT_EQ(fields.Get({"id", SqliteFieldType::Int}), Value(std::int64_t(5)));
    // SQLite keeps a REAL in eight bytes, yet the cell has to equal the float that was written.
    EXPECT_EQ(fields.Get({"size", SqliteFieldType::Float}), Value(0.1f));
    // The row was written without a note, which the column allows, so the cell exists but is
    // empty.
    EXPECT_TRUE(fields.Get({"note", SqliteFieldType::String}).IsNone());
    EXPECT_TRUE(fields.Contains({"n", SqliteFieldType::Undefined}));
    // The type belongs to the lookup: the right name with another type finds nothing.
    EXPECT_FALSE(fields.Contains({"id", SqliteFieldType::String}));
}

TEST_F(SqliteDatabaseTest, StoresRowsThatBelongTogetherOrNone) {
    SqliteDatabase database(Schema());
    // Row b has no data and is refused, so a and c must not stay either.
    EXPECT_EQ(
        database.ReplaceRowsInTable("storage", {FileRow("a", "1"), FileRow("b", {}), FileRow("c", "3")}), -1);
    EXPECT_EQ(Contents(database), "");

    database.ReplaceRowInTable("storage", FileRow("price", "10"));
    // Swaps a price for goods in one transaction. The returned value decides whether it is
    // committed or taken back.
    const auto buy = [&](bool isPaid) {
        return database.RunInTransaction([&] {
            database.DeleteRowInTable("storage", {"file", SqliteFieldType::String, "price"});
            // Takes back its own row "lost" but leaves the surrounding transaction alive: the
            // deletion before it and the rows after it still count when the purchase is paid.
            database.ReplaceRowsInTable("storage", {FileRow("lost", "1"), FileRow("bad", {})}); // fails alone
            database.ReplaceRowsInTable("storage", {FileRow("egg", "1"), FileRow("coins", "90")});
            // A connection can't be closed while its transaction is open.
            EXPECT_FALSE(database.TryCloseConnection());
            return isPaid;
        });
    };
    EXPECT_FALSE(buy(false));
    EXPECT_EQ(Contents(database), "price=10 ");
    EXPECT_THROW(database.RunInTransaction([&]() -> bool {
        database.ReplaceRowInTable("storage", FileRow("a", "1"));
        throw std::runtime_error("shop closed");
    }),
                 std::runtime_error);
    EXPECT_EQ(Contents(database), "price=10 ");
    // The transaction is already gone when the write comes. The write has to be refused, as it
    // would otherwise be stored by itself. The lambda returns true only after such a refusal,
    // which asks for a commit, and that ends in the error.
    EXPECT_THROW(database.RunInTransaction([&] {
        database.Query("ROLLBACK"); // as SQLite does by itself when the disk is full
        return database.ReplaceRowInTable("storage", FileRow("a", "1")) == -1;
    }),
                 SqliteError);
    EXPECT_EQ(Contents(database), "price=10 ");
    EXPECT_TRUE(buy(true));
    EXPECT_EQ(Contents(database), "coins=90 egg=1 ");
}

TEST_F(SqliteDatabaseTest, AnswersWhileItIsClosed) {
    SqliteDatabase database(Schema());
    EXPECT_TRUE(database.TryCloseConnection());
    // The second call finds nothing left to close.
    EXPECT_FALSE(database.TryCloseConnection());
    EXPECT_EQ(database.ReplaceRowsInTable("storage", {FileRow("a", "1")}), -1);
    EXPECT_EQ(database.Query("SELECT * FROM storage"), std::nullopt);
    SqliteUtilities::DeleteDatabaseFile("save");
    // An empty folder shows that no journal or other side file was left beside the database.
    EXPECT_TRUE(engine::Files::List(folder.Path()).empty());

    database.OpenConnection();
    // Opening creates the file and its table anew, or there would be no table to read.
    EXPECT_EQ(Contents(database), "");
    // SQLite creates a missing file but not a missing folder.
    EXPECT_THROW(SqliteDatabase({SqliteDatabaseInfo::FromPath(folder.Path() / "none/x.db"), {}}),
                 SqliteError);
}

TEST_F(SqliteDatabaseTest, ValidatesFieldsWhenAsked) {
    SqliteDatabase database(Schema());
    // The switch is static, so it also governs databases that are already open, like this one.
    SqliteDatabase::EnableSchemaValidation = true;
    EXPECT_EQ(database.ReplaceRowInTable("storage", FileRow("a", "1")), 1);
    Row row = FileRow("a", 2);
    // Value and type agree with each other here, but not with the String that the table declares.
    row[1].type = SqliteFieldType::Int;
    EXPECT_EQ(database.ReplaceRowInTable("storage", row), -1);
    EXPECT_EQ(storage.ValidateSchema(row),
              "[SQLITE] type Int for field data in table storage does not match expected type String");
    // A row is deleted by its key field. Any other field is refused here, and the row stays.
    EXPECT_EQ(database.DeleteRowInTable("storage", {"data", SqliteFieldType::String, "1"}), -1);
    EXPECT_EQ(Contents(database), "a=1 ");
}

TEST_F(SqliteDatabaseTest, AKillLeavesTheOldOrTheNewStateOfEachTransaction) {
    // Makes a transaction write some 60 kB, which gives a kill the chance to fall into the middle
    // of it.
    const std::string filling(20'000, 'x');
    // Collects the different round numbers at the start of the rows: one after whole transactions,
    // several if rows of two rounds were mixed, none before the first write.
    const auto stateOf = [](const SqliteDatabase& database) {
        std::set<std::string> rounds;
        const auto result = database.Query("SELECT * FROM storage");
        for (const auto& row : result->rows)
            rounds.insert(row.fields.Get(k_data).As<std::string>().substr(0, 8));
        return rounds;
    };
    std::string lastRound;
    KillAtRandom(
        100, std::chrono::milliseconds(20),
        [&] {
            // Static, so that repeated calls in one process go on with the same connection.
            static SqliteDatabase database(Schema());
            // Goes on from the number found on the disk, so that rounds keep rising after a kill.
            static int round = [&] {
                const auto state = stateOf(database);
                return state.empty() ? 0 : std::stoi(*state.begin());
            }();
            // Eight digits with leading zeros make the order of texts that of numbers: "00000009"
            // comes before "00000010".
            const std::string data = fmt::format("{:08}", ++round) + filling;
            database.ReplaceRowsInTable("storage",
                                        {FileRow("a", data), FileRow("b", data), FileRow("c", data)});
        },
        [&] {
            const SqliteDatabase database(Schema());
            const auto state = stateOf(database);
            ASSERT_LE(state.size(), 1u) << "rows of different transactions";
            const std::string round = state.empty() ? "" : *state.begin();
            // What was seen after one kill was committed, so a later kill may not bring back an
            // earlier round.
            ASSERT_GE(round, lastRound);
            lastRound = round;
            EXPECT_EQ(database.Query("PRAGMA integrity_check")->rows.at(0).fields.begin()->second.ToText(),
                      "ok");
        });
    // Without at least eleven rounds the kills would have met too few writes to prove anything.
    EXPECT_GT(lastRound, "00000010") << "most kills came before a write";
}

} // namespace
} // namespace game
