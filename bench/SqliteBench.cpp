/*
 * Writes the same hundred rows into the same kind of table by two ways, so that the cost of the
 * database layer can be read from the difference. Both use a fresh file in a temporary folder and
 * write the rows in one transaction a pass. The first pass inserts the rows; the later ones
 * replace them, since the keys repeat. Both go by the wall clock, because writing to disk is
 * partly waiting.
 */
#include "engine/base/Log.h"
#include "persistence/sqlite/SqliteDatabase.h"
#include "tests/TemporaryFolder.h"

#include <benchmark/benchmark.h>
#include <sqlite3.h>

// Saving 100 files of 20 KB in one transaction: through our layer, and with the same statements through the
// library alone. The first may take 1.5 times as long as the second.
namespace {

constexpr int k_rows = 100;
const std::string k_text(20'000, 'x');

void SaveThroughDatabase(benchmark::State& state) {
    using namespace game;
    engine::Log::SetPrinted(false);
    const TemporaryFolder folder;
    // The counterpart of the table that the other benchmark creates in SQL, with file as its key.
    const SqliteTable storage =
        SqliteTable("storage", "file", SqliteFieldType::String).AddField("data", SqliteFieldType::String);
    SqliteDatabase database({SqliteDatabaseInfo::FromPath(folder.Path() / "save.db"), {storage}});
    for (auto _ : state) {
        // Built anew in each pass and within the measured time: handing over the rows copies 100 *
        // 20,000 characters, about 2 MB, which is part of what this way costs.
        std::vector<std::vector<SqliteField>> rows;
        for (int i = 0; i < k_rows; ++i)
            rows.push_back({{"file", SqliteFieldType::String, std::to_string(i)},
                            {"data", SqliteFieldType::String, k_text}});
        // The call returns how many rows it wrote; fewer than all of them is a failure.
        if (database.ReplaceRowsInTable("storage", rows) != k_rows) state.SkipWithError("not written");
    }
}
BENCHMARK(SaveThroughDatabase)->Unit(benchmark::kMillisecond)->UseRealTime();

void SaveThroughLibraryAlone(benchmark::State& state) {
    const TemporaryFolder folder;
    sqlite3* database = nullptr;
    sqlite3_open((folder.Path() / "save.db").c_str(), &database);
    // On failure the SQL text itself serves as the message, which tells which step went wrong.
    const auto run = [&](const char* text) {
        if (sqlite3_exec(database, text, nullptr, nullptr, nullptr) != SQLITE_OK) state.SkipWithError(text);
    };
    // With a write-ahead log and NORMAL, a commit doesn't wait for the disk to sync.
    run("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;");
    run("CREATE TABLE storage (file TEXT PRIMARY KEY, data TEXT NOT NULL)");
    for (auto _ : state) {
        // Takes the write lock at once. Without a surrounding transaction, each row would be a
        // commit of its own.
        run("BEGIN IMMEDIATE");
        for (int i = 0; i < k_rows; ++i) {
            const std::string file = std::to_string(i);
            sqlite3_stmt* statement = nullptr;
            sqlite3_prepare_v2(database, "INSERT OR REPLACE INTO storage (file, data) VALUES (@file, @data);",
                               -1, &statement, nullptr);
            // SQLITE_STATIC makes SQLite use the characters in place instead of copying them, so
            // file has to live until the statement is finalized, as it does in this pass. The
            // parameters count from 1 in the order in which they appear.
            sqlite3_bind_text(statement, 1, file.data(), file.size(), SQLITE_STATIC);
            sqlite3_bind_text(statement, 2, k_text.data(), k_text.size(), SQLITE_STATIC);
            if (sqlite3_step(statement) != SQLITE_DONE) state.SkipWithError("not written");
            sqlite3_finalize(statement);
        }
        run("COMMIT");
    }
    sqlite3_close(database);
}
BENCHMARK(SaveThroughLibraryAlone)->Unit(benchmark::kMillisecond)->UseRealTime();

} // namespace
