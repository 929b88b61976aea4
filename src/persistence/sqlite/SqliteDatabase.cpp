/*
 * Runs SQL on one SQLite connection and turns the outcome into row counts or result rows. A write
 * checks that the connection is open, that data was given and that the fields fit the schema, then
 * builds a command with named places and hands it to Write; a refusal on the way is logged and
 * becomes -1. RunInTransaction and RollBack keep m_openTransactions, which writing, opening and
 * closing consult before they act. Queries let SqliteError through to the caller instead.
 */
#include "persistence/sqlite/SqliteDatabase.h"

#include "engine/base/Log.h"
#include "engine/base/TextFormat.h"
#include "engine/store/SqliteConnection.h"

#include <algorithm>

namespace game {

using engine::FormatText;

namespace {

// Gives back -1 so that a caller can log and return its failure in one statement.
template <class... A> int Refuse(std::string_view text, const A&... arguments) {
    engine::Log::Error(FormatText(text, arguments...));
    return -1;
}

// What `check` finds wrong with data for the table; "" unless validation is on.
template <class Check>
std::string Problem(const SqliteSchema& schema, const std::string& tableName, Check check) {
    // Decided before the lookup, so without validation an unknown table is noticed only when
    // SQLite runs the command.
    if (!SqliteDatabase::EnableSchemaValidation) return {};
    if (const SqliteTable* table = schema.GetTable(tableName)) return check(*table);
    return FormatText("[SQLITE] schema validation failed: table {0} not found in database {1}", tableName,
                      schema.info.dbName);
}

} // namespace

SqliteDatabase::SqliteDatabase(SqliteSchema schema) : m_schema(std::move(schema)) {
    OpenConnection();
}

SqliteDatabase::~SqliteDatabase() = default;

// The new connection stays in a local until each table's create command has run. When one of them
// throws, m_connection remains null and the database counts as closed, not as half set up.
void SqliteDatabase::OpenConnection() {
    if (m_openTransactions > 0) throw SqliteError("The connection can't be opened anew inside a transaction");
    m_connection = nullptr; // two connections would lock each other out
    auto connection = std::make_unique<SqliteConnection>(m_schema.info.dbPath);
    engine::Log::Info("[SQLITE] opened connection to database: URI=file:" + m_schema.info.dbPath);
    for (const SqliteTable& table : m_schema.tables) connection->Execute(table.GetCreateCommand());
    m_connection = std::move(connection);
}

// Refused during a transaction because RunInTransaction and RollBack still use m_connection when
// the work is done.
bool SqliteDatabase::TryCloseConnection() {
    if (!IsConnectionOpen() || m_openTransactions > 0) return false;
    m_connection = nullptr;
    return true;
}

// Fields id and name give (id, name) and (@id, @name). Values travel as parameters, but the table
// and column names go into the text as they are.
int SqliteDatabase::ReplaceRowInTable(const std::string& tableName, const std::vector<SqliteField>& row) {
    if (!IsConnectionOpen())
        return Refuse("[SQLITE] tried to replace row in table {0} but database connection is closed",
                      tableName);
    if (row.empty())
        return Refuse("[SQLITE] tried to replace row in table {0} but no data was provided", tableName);
    const auto validate = [&](const SqliteTable& table) { return table.ValidateSchema(row); };
    if (const std::string problem = Problem(m_schema, tableName, validate); !problem.empty())
        return Refuse("[SQLITE] INSERT OR REPLACE single row failed -- validation error: {0}", problem);

    std::string names, places;
    // Points into row, which outlives the call of Write; the order is that of the places in the
    // text.
    std::vector<const engine::Value*> values;
    for (const SqliteField& field : row) {
        // Only the first field finds the list of values empty, so the value must be pushed after
        // this test.
        const char* separator = values.empty() ? "" : ", ";
        names += separator + field.name;
        // The brackets make a std::string first; without them two plain character pointers would
        // be added, which doesn't compile.
        places += separator + ("@" + field.name);
        values.push_back(&field.value);
    }
    const int changed =
        Write("INSERT OR REPLACE INTO " + tableName + " (" + names + ") VALUES (" + places + ");", values,
              "[SQLITE] INSERT command failed, reason={0}, command={1}");
    // A negative count was logged by Write already. 1 is the expected answer, and another count,
    // such as 0 or 2, is logged here and becomes -1.
    if (changed < 0 || changed == 1) return changed;
    return Refuse("[SQLITE] Tried to update a row in table {0} but got unexpected result={1}", tableName,
                  changed);
}

int SqliteDatabase::ReplaceRowsInTable(const std::string& tableName,
                                       const std::vector<std::vector<SqliteField>>& rows) {
    if (!IsConnectionOpen())
        return Refuse("[SQLITE] tried to replace rows in table {0} but database connection is closed",
                      tableName);
    if (rows.empty())
        return Refuse("[SQLITE] tried to replace rows in table {0} but no data was provided", tableName);
    // A single statement is stored whole or not at all, so it needs no transaction around it.
    if (rows.size() == 1) return ReplaceRowInTable(tableName, rows.front());
    // All rows are checked before the transaction begins, so a bad last row is found before the
    // first one is written.
    for (const auto& row : rows) {
        const auto validate = [&](const SqliteTable& table) { return table.ValidateSchema(row); };
        if (const std::string problem = Problem(m_schema, tableName, validate); !problem.empty())
            return Refuse("[SQLITE] INSERT OR REPLACE multiple rows failed -- validation error: {0}",
                          problem);
    }
    try {
        const bool isWritten = RunInTransaction([&] {
            // Stops at the first row that fails: if the second of three does, the third isn't
            // tried, the work answers false and the first is rolled back.
            return std::ranges::all_of(
                rows, [&](const auto& row) { return ReplaceRowInTable(tableName, row) == 1; });
        });
        // Within a caller's transaction this was a savepoint, so the rows are stored for good only
        // when the outermost one commits.
        return isWritten ? static_cast<int>(rows.size()) : -1;
    } catch (const SqliteError& error) {
        engine::Log::Exception(error);
        return Refuse("[SQLITE] INSERT OR REPLACE multiple rows failed with exception: {0}", error.what());
    }
}

int SqliteDatabase::DeleteRowInTable(const std::string& tableName, const SqliteField& index) {
    if (!IsConnectionOpen())
        return Refuse("[SQLITE] tried to delete rows in table {0} but database connection is closed",
                      tableName);
    // A missing key is logged as a warning rather than an error, yet answers -1 like the other
    // refusals.
    if (index.value.IsNone()) {
        engine::Log::Warning("[SQLITE]  tried to delete rows in table " + tableName +
                             " but no data was provided");
        return -1;
    }
    const auto validate = [&](const SqliteTable& table) { return table.ValidatePrimaryKey(index); };
    if (const std::string problem = Problem(m_schema, tableName, validate); !problem.empty())
        return Refuse("[SQLITE] DELETE command failed -- validation error: {0}", problem);

    const int deleted = Write("DELETE FROM " + tableName + " WHERE " + index.name + " = @" + index.name + ";",
                              {&index.value}, "[SQLITE] DELETE command failed, reason='{0}', command={1}");
    // Lets through -1, which Write has logged, 0 when no row has the key, and 1.
    if (deleted <= 1) return deleted;
    return Refuse("[SQLITE] Tried to DELETE a row in table {0} but got unexpected result={1}", tableName,
                  deleted);
}

// The complaint takes the reason as {0} and the command as {1}. A failure becomes -1 and not an
// exception, so work inside RunInTransaction must look at the result and answer false to have
// everything rolled back.
int SqliteDatabase::Write(const std::string& text, const std::vector<const engine::Value*>& parameters,
                          const char* complaint) {
    // After a full disk and the like, SQLite ends the transaction by itself. What follows must not be stored
    // alone.
    if (m_openTransactions > 0 && !m_connection->IsInTransaction())
        return Refuse(complaint, "the transaction was rolled back", text);
    try {
        return m_connection->Execute(text, parameters);
    } catch (const SqliteError& error) {
        engine::Log::Exception(error);
        return Refuse(complaint, error.what(), text);
    }
}

// Each level lowers m_openTransactions once: here after a successful COMMIT or RELEASE, otherwise
// in RollBack. Work that throws, and a COMMIT that fails, take the same way through the catch.
bool SqliteDatabase::RunInTransaction(const std::function<bool()>& work) {
    if (!IsConnectionOpen()) throw SqliteError("The database connection is closed");
    // An inner one is a savepoint, so that it can fail alone.
    const bool isInner = m_openTransactions > 0;
    // The depth makes the name: the outermost level doesn't use it, the next one is inner1, the
    // one inside that inner2.
    const std::string name = "inner" + std::to_string(m_openTransactions);
    // IMMEDIATE takes the write lock at once, so a busy database is reported before the work
    // starts. The count goes up only afterwards, since a failed start leaves nothing to roll back.
    m_connection->Execute(isInner ? "SAVEPOINT " + name : "BEGIN IMMEDIATE");
    ++m_openTransactions;
    const auto rollBack = [&] { RollBack(isInner ? "ROLLBACK TO " + name : "ROLLBACK"); };
    try {
        if (work()) {
            m_connection->Execute(isInner ? "RELEASE " + name : "COMMIT");
            --m_openTransactions;
            return true;
        }
    } catch (...) {
        rollBack();
        throw;
    }
    rollBack();
    return false;
}

// Doesn't pass on a SqliteError from the rollback, so that the caller can rethrow what made the
// work fail. The count is lowered first and is therefore right even when the rollback fails.
void SqliteDatabase::RollBack(const std::string& text) {
    --m_openTransactions;
    engine::Log::Error("[SQLITE] Transaction failed -- rolling back");
    try {
        // SQLite has done it already after a full disk and the like.
        if (m_connection->IsInTransaction()) m_connection->Execute(text);
    } catch (const SqliteError& error) {
        engine::Log::Exception(error);
        Refuse("[SQLITE] Rollback failed with exception: {0}", error.what());
    }
}

void SqliteDatabase::Flush() const {
    if (IsConnectionOpen()) m_connection->Read("PRAGMA wal_checkpoint;");
}

std::optional<SqliteQueryResult> SqliteDatabase::Query(const std::string& text) const {
    if (!IsConnectionOpen()) return std::nullopt;
    SqliteConnection::Rows read = m_connection->Read(text);
    // One key for each column, shared by all rows, so an unknown declared type is logged once per
    // query and not once per row. The value in the key stays empty because comparing fields
    // includes it, and a lookup by name and type would fail otherwise.
    std::vector<SqliteField> columns;
    for (auto& [name, declaredType] : read.columns)
        columns.push_back({std::move(name), SqliteField::GetFieldTypeFromNativeType(declaredType), {}});

    SqliteQueryResult result;
    for (auto& cells : read.cells) {
        SqliteQueryResultRow& row = result.rows.emplace_back();
        // Cells are matched to columns by position and moved out, as the raw rows aren't needed
        // again.
        for (std::size_t i = 0; i < columns.size(); ++i) row.fields.Set(columns[i], std::move(cells[i]));
    }
    return result;
}

std::optional<SqliteQueryResult> SqliteDatabase::Query(const ISqliteCommandBuilder& query) const {
    return Query(query.GetCommandText());
}

} // namespace game
