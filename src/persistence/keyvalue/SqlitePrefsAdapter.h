#pragma once

#include "framework/logging/Logger.h"
#include "persistence/keyvalue/DataStatsCollector.h"
#include "persistence/keyvalue/IDataStoreAdapter.h"

#include <memory>

namespace game {

class SqliteDatabase;

// Keeps the store's data in a database of their own, one row for each key. Every write is durable at once.
// Without a database, which is logged, reads give their fallback.
class SqlitePrefsAdapter : public IDataStoreAdapter, public IDataStoreAdapterMigration {
public:
    explicit SqlitePrefsAdapter(std::string prefix = {});
    ~SqlitePrefsAdapter() override;

    // A text also reads as the number or flag that it spells.
    engine::Value Read(const std::string& key, DataType wanted, const engine::Value& def) override;
    engine::Value GetItem(const std::string& key, const engine::Value& def = {}) override;
    bool HasKey(const std::string& key) override;
    std::vector<std::string> GetKeys() override;
    void Remove(const std::string& key) override;
    void DeleteAll() override;
    void PersistData() override {}

    // All keys or none. The source remembers that it was migrated.
    void MigrateFrom(IDataStoreAdapter& source, bool force = false) override;

protected:
    DataStatsCollector m_stats;

private:
    void Write(const std::string& key, const engine::Value& value, bool flush) override;
    bool Store(const std::string& key, const engine::Value& value);
    std::optional<engine::Value> Load(const std::string& key);
    // Gives the fallback, and logs why, when there is no database or the action fails.
    template <class Result, class Action> Result Try(const char* complaint, Result fallback, Action action);

    Logger& m_logger;
    std::string m_prefix; // before every key in the table
    std::unique_ptr<SqliteDatabase> m_database;
};

// The same on trial: the key-value store compares what it reads.
class SqlitePrefsAdapterFuture : public SqlitePrefsAdapter, public IDataStoreAdapterFuture {
public:
    std::string Name() const override { return "Sqlite"; }
    void FillPayloadForKey(const std::string& key, engine::ValueMap& payload) override;
};

} // namespace game
