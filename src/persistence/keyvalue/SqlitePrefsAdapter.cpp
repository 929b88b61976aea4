/*
 * Stores typed values as rows of one SQLite table, with the kind as a number beside the value.
 * Values go in through Store and come out through Load, and both run inside Try, which turns a
 * missing database or an exception into a log entry and a fallback. Read builds on Load and adds
 * conversion from text; MigrateFrom runs Store for many keys within one transaction. Store,
 * GetItem and Read also leave a note in m_stats, from which the adapter on trial describes a
 * disagreement.
 */
#include "persistence/keyvalue/SqlitePrefsAdapter.h"

#include "engine/base/Clock.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "persistence/sqlite/SqliteDatabase.h"
#include "persistence/sqlite/SqliteQueryBuilder.h"

#include <algorithm>
#include <charconv>

namespace game {

using engine::Value;

namespace {

constexpr const char* k_tableName = "KeyValuePair";
// Written to the source of a migration, not to this database.
constexpr const char* k_migrationCompletedKey = "_migration_completed";
constexpr int k_revision = 1;

// Where a value of each kind stands; the other columns of its row are NULL.
const SqliteField& ColumnOf(DataType type) {
    // The kind's number is the index, so the entries must follow the order of DataType, and a new
    // kind needs an entry here. Two kinds share intValue; the type column tells them apart.
    static const SqliteField columns[] = {{"intValue", SqliteFieldType::Int, {}},
                                          {"floatValue", SqliteFieldType::Float, {}},
                                          {"stringValue", SqliteFieldType::String, {}},
                                          {"boolValue", SqliteFieldType::Int, {}},
                                          {"intValue", SqliteFieldType::Int, {}}};
    return columns[static_cast<int>(type)];
}

SqliteSchema Schema() {
    SqliteTable table(k_tableName, "key", SqliteFieldType::String);
    table.AddField("type", SqliteFieldType::Int)
        .AddField("stringValue", SqliteFieldType::String, true)
        .AddField("intValue", SqliteFieldType::Int, true)
        .AddField("boolValue", SqliteFieldType::Int, true)
        .AddField("floatValue", SqliteFieldType::Float, true)
        .AddField("updatedAt", SqliteFieldType::Int)
        .AddField("revision", SqliteFieldType::Int);
    return {SqliteDatabaseInfo::FromName("_PlayerPrefs"), {table}};
}

// Whole numbers come out of the table with 64 bits, so Int is narrowed and Bool is true for any
// number but 0; other kinds pass unchanged.
Value FromCell(const Value& cell, DataType type) {
    switch (type) {
    case DataType::Int:
        return static_cast<std::int32_t>(cell.As<std::int64_t>());
    case DataType::Bool:
        return cell.As<std::int64_t>() != 0;
    default:
        return cell;
    }
}

// Understands marked hexadecimal, so "0x1F", "#1F" and "&h1F" give 31. The digits must reach the
// end of the text: "0x1G" gives none, as does a number too large for 64 bits.
std::optional<std::int64_t> ParseWholeNumber(std::string_view text) {
    text = engine::Trim(text);
    for (const std::string_view mark : {"#", "0x", "0X", "&h", "&H"}) {
        if (!text.starts_with(mark)) continue;
        std::int64_t value = 0;
        const auto [end, error] =
            std::from_chars(text.data() + mark.size(), text.data() + text.size(), value, 16);
        return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
    }
    return engine::ParseNumber<std::int64_t>(text);
}

// The number or flag that a text spells; none when it spells none.
Value Convert(const std::string& text, DataType wanted) {
    if (wanted == DataType::Bool) {
        const auto flag = engine::ParseBool(text);
        return flag ? Value(*flag) : Value();
    }
    if (wanted == DataType::Float) {
        const auto number = engine::ParseNumber<float>(text);
        return number ? Value(*number) : Value();
    }
    const auto number = ParseWholeNumber(text);
    if (!number) return {};
    if (wanted == DataType::Long) return *number;
    // The cast must give the same number back. 5000000000 turns into 705032704, which differs, so
    // the result is none instead of a wrong Int.
    const auto small = static_cast<std::int32_t>(*number);
    return small == *number ? Value(small) : Value();
}

} // namespace

SqlitePrefsAdapter::SqlitePrefsAdapter(std::string prefix)
    : m_logger(Logger::Factory::Create<SqlitePrefsAdapter>()), m_prefix(std::move(prefix)) {
    try {
        m_database = std::make_unique<SqliteDatabase>(Schema());
    } catch (const std::exception& error) {
        m_logger.Error("Initializing of SQLite Database is failed with following error", error);
    }
}

// Stands here because the header just declares SqliteDatabase, and unique_ptr needs the full type
// to delete it.
SqlitePrefsAdapter::~SqlitePrefsAdapter() = default;

// The type of the fallback sets the type of the result, so the action must return something that
// converts to it.
template <class Result, class Action>
Result SqlitePrefsAdapter::Try(const char* complaint, Result fallback, Action action) {
    if (!m_database) {
        m_logger.Error(
            "Cannot use Set, Get nor Delete APIs from SQLitePrefsAdapter because SQLDatabase couldn't "
            "initialized.");
        return fallback;
    }
    try {
        return action();
    } catch (const std::exception& error) {
        m_logger.Error(complaint, error);
        return fallback;
    }
}

void SqlitePrefsAdapter::Write(const std::string& key, const Value& value, bool) {
    Store(key, value);
}

// True if exactly one row was written. A failure gives false instead of an exception, and
// MigrateFrom relies on that answer.
bool SqlitePrefsAdapter::Store(const std::string& key, const Value& value) {
    return Try("Writing value to SQLite is failed with following error", false, [&] {
        const DataType type = DataTypeOf(value);
        SqliteField cell = ColumnOf(type);
        cell.value = value;
        // Noted before the write and without the prefix, so the note is there even if the write
        // fails.
        m_stats.SetValue(key, value);
        return m_database->ReplaceRowInTable(
                   k_tableName, {{"key", SqliteFieldType::String, m_prefix + key},
                                 {"type", SqliteFieldType::Int, static_cast<int>(type)},
                                 cell,
                                 {"updatedAt", SqliteFieldType::Int, engine::Clock::UnixSeconds()},
                                 {"revision", SqliteFieldType::Int, k_revision}}) == 1;
    });
}

// None stands for a missing row as well as for a failure, so callers cannot tell the two apart.
std::optional<Value> SqlitePrefsAdapter::Load(const std::string& key) {
    return Try("Getting value from SQLite is failed with following error.", std::optional<Value>(), [&] {
        SqliteQueryBuilder query;
        query.Select(k_tableName).Where().Expr("key").Equals(m_prefix + key).End();
        const auto result = m_database->Query(query);
        if (!result || result->rows.empty()) return std::optional<Value>();
        const auto& cells = result->rows.front().fields;
        const auto type =
            static_cast<DataType>(cells.Get({"type", SqliteFieldType::Int, {}}).As<std::int64_t>());
        // Must come before ColumnOf, which uses the number as an index. Try catches the exception,
        // so such a row is logged and reads as missing.
        if (!engine::EnumIsDefined(type)) throw engine::OutOfRange("The row has an unknown type");
        return std::optional(FromCell(cells.Get(ColumnOf(type)), type));
    });
}

Value SqlitePrefsAdapter::GetItem(const std::string& key, const Value& def) {
    const Value value = Load(key).value_or(def);
    m_stats.GetValue(key, std::nullopt, value);
    return value;
}

// A stored text "12" read as Int gives 12, while a stored Int read as Float is logged and gives
// the fallback. A conversion leaves the row as it was.
Value SqlitePrefsAdapter::Read(const std::string& key, DataType wanted, const Value& def) {
    Value result = def;
    if (const std::optional<Value> stored = Load(key)) {
        if (DataTypeOf(*stored) == wanted)
            result = *stored;
        else if (!stored->Is<std::string>())
            m_logger.Error("Prefs key '{0}' cannot be converted from {1} to {2}.", key,
                           DataTypeName(DataTypeOf(*stored)), DataTypeName(wanted));
        else if (const Value converted = Convert(stored->As<std::string>(), wanted))
            result = converted;
        else
            m_logger.Error("Converter failed.");
    }
    m_stats.GetValue(key, wanted, result);
    return result;
}

bool SqlitePrefsAdapter::HasKey(const std::string& key) {
    return Load(key).has_value();
}

std::vector<std::string> SqlitePrefsAdapter::GetKeys() {
    return Try("Querying data from SQLite is failed with following error.", std::vector<std::string>(), [&] {
        std::vector<std::string> keys;
        const auto result = m_database->Query(SqliteQueryBuilder().Select(k_tableName).Fields({"key"}));
        // value() throws when the query gave no result, and Try turns that into an empty list.
        for (const SqliteQueryResultRow& row : result.value().rows) {
            const std::string& key = row.fields.begin()->second.As<std::string>();
            // The prefix is cut off because Load and Store put it in front again.
            keys.push_back(key.starts_with(m_prefix) ? key.substr(m_prefix.size()) : key);
            m_logger.Debug("Getting Key Name: {0}", keys.back());
        }
        return keys;
    });
}

void SqlitePrefsAdapter::Remove(const std::string& key) {
    Try("Removing value from SQLite is failed with following error.", 0, [&] {
        return m_database->DeleteRowInTable(k_tableName, {"key", SqliteFieldType::String, m_prefix + key});
    });
}

void SqlitePrefsAdapter::DeleteAll() {
    // Empties the whole table, rows with other prefixes too.
    Try("Deleting all data from SQLite is failed with following error.", false,
        [&] { return m_database->Query(std::string("DELETE FROM ") + k_tableName).has_value(); });
}

void SqlitePrefsAdapter::MigrateFrom(IDataStoreAdapter& source, bool force) {
    const std::string sourceName = engine::TypeName(typeid(source));
    if (source.HasKey(k_migrationCompletedKey) && !force)
        return m_logger.Warn("Adapter {0} already migrated", sourceName);
    const std::vector<std::string> keys = source.GetKeys();
    // A source without keys isn't marked, so a later call looks at it again.
    if (keys.empty()) return m_logger.Warn("There is no data to migrate from {0}", sourceName);

    m_logger.Debug("Starting migration process for adapter {0}", sourceName);
    const bool isComplete = Try("Migrating to SQLite is failed with following error.", false, [&] {
        return m_database->RunInTransaction([&] {
            // Stops at the first key that isn't stored; the false is handed to RunInTransaction as
            // the action's answer.
            return std::ranges::all_of(
                keys, [&](const std::string& key) { return Store(key, source.GetItem(key)); });
        });
    });
    if (!isComplete) return; // the next migration starts again
    m_logger.Debug("Marking adapter as migrated.");
    // Marked after the transaction and flushed: a mark set earlier would make the next call skip a
    // migration that had failed.
    source.SetBool(k_migrationCompletedKey, true, true);
}

void SqlitePrefsAdapterFuture::FillPayloadForKey(const std::string& key, engine::ValueMap& payload) {
    // Read leaves its note before the store compares the result, so the note is there when a
    // disagreement is reported.
    const DataCollection* known = m_stats.GetDataCollection(key);
    if (!known) {
        payload.Set("data", "N/A");
        return;
    }
    const SqliteField& column = ColumnOf(known->dataType);
    payload.Set("data_length", static_cast<int>(ValueLength(known->value)));
    payload.Set("data_type", DataTypeName(known->dataType));
    payload.Set("sqlite_field_name", column.name);
    payload.Set("sqlite_field_type", engine::EnumName(column.type));
    payload.Set("data_revision", std::to_string(k_revision));
}

} // namespace game
