/*
 * Checks the key-value store that keeps its entries in a SQLite file: what it gives back on a new
 * connection, how it converts texts, how it takes over another store and what it answers when its
 * file is no database. The last test puts it on trial inside a PersistencyService, which goes on
 * giving the right values and reports where SQLite differs. Several tests open a second adapter or
 * a plain SqliteDatabase on the same file in order to see or change what is stored there.
 */
#include "persistence/keyvalue/SqlitePrefsAdapter.h"

#include "engine/base/Clock.h"
#include "engine/store/Files.h"
#include "persistence/keyvalue/PersistencyService.h"
#include "persistence/sqlite/SqliteDatabase.h"
#include "tests/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace game {
namespace {

using engine::Value;

struct SqlitePrefsAdapterTest : testing::Test {
    TemporaryFolder folder;
    void SetUp() override { engine::Files::SetDataFolder(folder.Path()); }
};

// A store in memory that an adapter can take over.
struct Source : IDataStoreAdapter {
    // Open to the tests, which can thus put in a value of a kind that the SQLite store refuses.
    engine::ValueMap values;
    Value GetItem(const std::string& key, const Value& def) override { return values.GetOr(key, def); }
    bool HasKey(const std::string& key) override { return values.Contains(key); }
    std::vector<std::string> GetKeys() override {
        std::vector<std::string> keys;
        for (const auto& [key, value] : values) keys.push_back(key);
        return keys;
    }
    void Remove(const std::string& key) override { values.Erase(key); }
    void DeleteAll() override { values.Clear(); }
    void PersistData() override {}
    void Write(const std::string& key, const Value& value, bool) override { values.Set(key, value); }
};

TEST_F(SqlitePrefsAdapterTest, KeepsEveryKind) {
    engine::Clock::Set(engine::DateTime::FromUnixSeconds(5'000'000'000)); // past what 32 bits hold
    {
        SqlitePrefsAdapter store;
        store.SetInt("O'Brien", 5);
        store.SetString("O'Brien", "text"); // replaces the number
        store.SetLong("long", INT64_MIN);
        store.SetFloat("float", 0.1f);
        store.SetBool("bool", true);
        // The key is stored without a text. HasKey still finds it below, which tells it from a key
        // that was removed.
        store.SetString("absent", std::nullopt);
        store.SetInt("gone", 1);
        store.Remove("gone");
    }
    SqlitePrefsAdapter store;
    EXPECT_EQ(store.GetString("O'Brien"), "text");
    EXPECT_EQ(store.GetLong("long"), INT64_MIN);
    EXPECT_EQ(store.GetFloat("float"), 0.1f);
    EXPECT_EQ(store.GetItem("bool"), Value(true));
    EXPECT_EQ(store.GetString("absent", std::nullopt), std::nullopt);
    EXPECT_TRUE(store.HasKey("absent"));
    EXPECT_FALSE(store.HasKey("gone"));

    // Reads the adapter's file directly. No tables are passed, since the adapter has already
    // created them.
    const SqliteDatabase database({SqliteDatabaseInfo::FromName("_PlayerPrefs"), {}});
    const auto result = database.Query("SELECT * FROM KeyValuePair WHERE key = 'O''Brien'");
    const auto& row = result->rows.at(0).fields;
    EXPECT_EQ(row.Get({"type", SqliteFieldType::Int}), Value(std::int64_t(2)));
    // The text took the place of the number 5, whose column has to be empty again.
    EXPECT_TRUE(row.Get({"intValue", SqliteFieldType::Int}).IsNone());
    // The time comes from the clock set above and must not be cut to 32 bits, which end at
    // 4,294,967,295.
    EXPECT_EQ(row.Get({"updatedAt", SqliteFieldType::Int}), Value(std::int64_t(5'000'000'000)));
}

TEST_F(SqlitePrefsAdapterTest, ReadsTextsAsWhatTheySpell) {
    SqlitePrefsAdapter store("p_");
    // Each text is stored under itself as key.
    for (const char* text : {"42", "0x1F", "abc", "TRUE", "3000000000"}) store.SetString(text, text);
    store.SetLong("long", 7);
    EXPECT_EQ(store.GetInt("42"), 42);
    // Hexadecimal is understood as well: 1 * 16 + 15 = 31.
    EXPECT_EQ(store.GetInt("0x1F"), 31);
    EXPECT_EQ(store.GetInt("abc", -1), -1);
    // Above 2,147,483,647 a number doesn't fit an int, so the default is given instead of a cut
    // value.
    EXPECT_EQ(store.GetInt("3000000000", -1), -1);
    EXPECT_TRUE(store.GetBool("TRUE"));
    EXPECT_EQ(store.GetInt("long", -1), -1) << "only texts are converted";
    // The prefix is simply put before the key, so a store without one sees the entry under its
    // full name.
    EXPECT_TRUE(SqlitePrefsAdapter().HasKey("p_long"));
}

TEST_F(SqlitePrefsAdapterTest, TakesOverAllKeysOrNone) {
    Source source;
    source.values = {{"a", 1}, {"b", "text"}, {"bad", 2.5}}; // doubles can't be stored
    SqlitePrefsAdapter store;
    store.MigrateFrom(source);
    // Although "a" and "b" could be stored, the one bad value keeps them out too.
    EXPECT_TRUE(store.GetKeys().empty());
    // A finished migration leaves a mark in the source, which would be a fourth entry. Without it
    // the next attempt starts afresh.
    EXPECT_EQ(source.values.Size(), 3u) << "not marked as migrated";

    source.Remove("bad");
    store.MigrateFrom(source);
    EXPECT_EQ(store.GetInt("a"), 1);
    // Changed after the migration, so that the next two calls show whether the source is read
    // again.
    source.SetInt("a", 2);
    store.MigrateFrom(source);
    EXPECT_EQ(store.GetInt("a"), 1) << "once is enough";
    // The second argument takes the source over again in spite of the mark and replaces what was
    // there.
    store.MigrateFrom(source, true);
    EXPECT_EQ(store.GetInt("a"), 2);
}

TEST_F(SqlitePrefsAdapterTest, AnswersWithoutADatabase) {
    // These bytes lack the header of a SQLite file, so it can't be used as a database.
    engine::Files::Write(folder.Path() / "_PlayerPrefs.db", std::string(5000, 'x'));
    SqlitePrefsAdapter store;
    store.SetInt("a", 1);
    // The write before was dropped without an exception, and the reader gets the default.
    EXPECT_EQ(store.GetInt("a", 9), 9);
    EXPECT_TRUE(store.GetKeys().empty());
}

TEST_F(SqlitePrefsAdapterTest, OnTrialItsMistakesAreReportedOnceAndWithoutValues) {
    PersistencyService db(std::make_shared<SqlitePrefsAdapterFuture>());
    std::vector<engine::ValueMap> reports;
    db.OnAdapterFailed += [&](const AdapterFailedEventArgs& failure) { reports.push_back(failure.Payload); };
    db.SetString("id", "secret");
    db.SetInt("level", 3);
    EXPECT_EQ(db.GetString("id"), "secret");
    EXPECT_TRUE(reports.empty());

    // Written past the service, so that SQLite now holds another text than the one the service
    // must answer with.
    SqlitePrefsAdapter().SetString("id", "other");
    EXPECT_EQ(db.GetString("id"), "secret");
    EXPECT_EQ(db.GetString("id"), "secret");
    EXPECT_EQ(db.GetInt("level"), 3);
    // Two reads of the differing key give one report, and the matching "level" gives none.
    ASSERT_EQ(reports.size(), 1u);
    // Only lengths and types are told: 6 for "secret", the right text, and 5 for "other", which
    // SQLite held.
    EXPECT_EQ(reports[0], (engine::ValueMap{{"adapter", "Sqlite"},
                                            {"storage_key", "id"},
                                            {"actual_data_length", 6},
                                            {"actual_data_type", "System.String"},
                                            {"data_length", 5},
                                            {"data_type", "System.String"},
                                            {"sqlite_field_name", "stringValue"},
                                            {"sqlite_field_type", "String"},
                                            {"data_revision", "1"}}));
}

} // namespace
} // namespace game
