/*
 * Runs SQL on one database file and turns SQLite's result codes into exceptions. Execute and Read
 * each build a Statement for the length of the call: it compiles the text, binds the values, and
 * is stepped until no row is left. Read also turns the cells of each row into Values, guided by
 * the declared column types.
 */
#include "engine/store/SqliteConnection.h"

#include <sqlite3.h>

namespace engine {
namespace {

constexpr int k_millisecondsToWaitForLocks = 2000;

// Must follow the failed call directly, since the code and message are those of the connection's
// latest call. Damage gets its own type, so that callers can tell it from a passing trouble such
// as a lock.
[[noreturn]] void Fail(sqlite3* database) {
    const int problem = sqlite3_errcode(database);
    if (problem == SQLITE_CORRUPT || problem == SQLITE_NOTADB) throw SqliteDamage(sqlite3_errmsg(database));
    throw SqliteError(sqlite3_errmsg(database));
}

} // namespace

// Owns one compiled statement. It can't be copied, because two owners would finalize the same
// handle.
class SqliteConnection::Statement {
public:
    Statement(sqlite3* database, const std::string& text, const std::vector<const Value*>& parameters)
        : m_database(database) {
        // Compiles only the first statement in the text: the null last argument drops the place
        // where SQLite would report the rest.
        if (sqlite3_prepare_v2(database, text.data(), text.size(), &m_statement, nullptr) != SQLITE_OK)
            Fail(database);
        // SQLite counts parameters from 1. A value too many fails with a range error, while a
        // parameter without a value stays NULL.
        for (std::size_t i = 0; i < parameters.size(); ++i) Bind(i + 1, *parameters[i]);
    }
    ~Statement() { sqlite3_finalize(m_statement); }
    Statement(const Statement&) = delete;
    Statement& operator=(const Statement&) = delete;

    // The value must live as long as the statement.
    void Bind(int index, const Value& value) {
        int result = SQLITE_OK;
        if (value.Is<std::string>()) {
            const std::string& text = value.As<std::string>();
            // SQLITE_STATIC makes SQLite keep the pointer instead of copying the text. The
            // explicit size lets text with zero bytes through whole.
            result =
                sqlite3_bind_text64(m_statement, index, text.data(), text.size(), SQLITE_STATIC, SQLITE_UTF8);
        } else if (value.Is<std::int32_t>())
            result = sqlite3_bind_int(m_statement, index, value.As<std::int32_t>());
        else if (value.Is<std::int64_t>())
            result = sqlite3_bind_int64(m_statement, index, value.As<std::int64_t>());
        else if (value.Is<bool>())
            result = sqlite3_bind_int(m_statement, index, value.As<bool>());
        else if (value.Is<float>())
            result = sqlite3_bind_double(m_statement, index, value.As<float>());
        else if (value.Is<double>())
            result = sqlite3_bind_double(m_statement, index, value.As<double>());
        else if (value.IsNone())
            result = sqlite3_bind_null(m_statement, index);
        else
            throw SqliteError("A " + value.KindName() + " can't be stored in a cell");
        if (result != SQLITE_OK) Fail(m_database);
    }

    // False at the end.
    bool Step() {
        const int result = sqlite3_step(m_statement);
        if (result != SQLITE_ROW && result != SQLITE_DONE) Fail(m_database);
        return result == SQLITE_ROW;
    }

    std::vector<Column> Columns() const {
        std::vector<Column> columns;
        for (int i = 0; i < sqlite3_column_count(m_statement); ++i) {
            const char* declared = sqlite3_column_decltype(m_statement, i); // null for expressions
            columns.push_back({sqlite3_column_name(m_statement, i), declared ? declared : ""});
        }
        return columns;
    }

    // Whole numbers come back as 64 bits whatever was bound, so a bool true is read as the integer
    // 1.
    Value Cell(int column, const std::string& declaredType) const {
        switch (sqlite3_column_type(m_statement, column)) {
        case SQLITE_NULL:
            return {};
        case SQLITE_INTEGER:
            return std::int64_t(sqlite3_column_int64(m_statement, column));
        case SQLITE_FLOAT: {
            const double value = sqlite3_column_double(m_statement, column);
            // The comparison is exact: a column declared as DOUBLE, or an expression with its
            // empty type, gives a double.
            return declaredType == "REAL" ? Value(static_cast<float>(value)) : Value(value);
        }
        default: {
            // Takes text and blobs alike. The bytes belong to SQLite only until the next step,
            // hence the copy, and an empty blob comes as a null pointer.
            const auto* bytes = static_cast<const char*>(sqlite3_column_blob(m_statement, column));
            return std::string(bytes ? bytes : "", sqlite3_column_bytes(m_statement, column));
        }
        }
    }

private:
    sqlite3* m_database;
    sqlite3_stmt* m_statement = nullptr;
};

SqliteConnection::SqliteConnection(const std::string& path) {
    if (sqlite3_open_v2(path.c_str(), &m_database, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr) !=
        SQLITE_OK) {
        // A failed open still leaves a handle that holds the message and must be closed. The text
        // is copied first, and the closing happens here because no destructor runs after a
        // throwing constructor.
        const std::string problem = sqlite3_errmsg(m_database);
        sqlite3_close(m_database);
        throw SqliteError(problem + ": " + path);
    }
    sqlite3_busy_timeout(m_database, k_millisecondsToWaitForLocks);
    // With a log that is written ahead, NORMAL never damages the database, and a killed program loses
    // nothing. Only a power cut can undo the last moments, in whole transactions. FULL would wait for the
    // disk at every commit, which costs more than all else and makes the game stutter. What must outlive a
    // power cut at once is followed by Flush.
    sqlite3_exec(m_database, "PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;", nullptr, nullptr,
                 nullptr);
}

SqliteConnection::~SqliteConnection() {
    sqlite3_close(m_database);
}

int SqliteConnection::Execute(const std::string& text, const std::vector<const Value*>& parameters) {
    Statement statement(m_database, text, parameters);
    // The running total also counts rows changed by triggers, and a statement that changes nothing
    // gives 0. With 10 before and 13 after, the result is 3.
    const int before = sqlite3_total_changes(m_database);
    while (statement.Step()) {
    }
    return sqlite3_total_changes(m_database) - before;
}

SqliteConnection::Rows SqliteConnection::Read(const std::string& text,
                                              const std::vector<const Value*>& parameters) {
    Statement statement(m_database, text, parameters);
    // Taken before the first step, so a result without rows still names its columns.
    Rows rows{statement.Columns(), {}};
    while (statement.Step()) {
        auto& cells = rows.cells.emplace_back();
        // The number of cells so far is the index of the next column: 0 for the empty row, then 1,
        // and so on.
        for (const Column& column : rows.columns)
            cells.push_back(statement.Cell(cells.size(), column.declaredType));
    }
    return rows;
}

bool SqliteConnection::IsInTransaction() const {
    // Autocommit is off between BEGIN and the end of the transaction. Asking SQLite stays right
    // even when an error made it roll back by itself.
    return !sqlite3_get_autocommit(m_database);
}

} // namespace engine
