#pragma once

#include "engine/base/OrderedMap.h"
#include "framework/logging/Logger.h"
#include "persistence/keyvalue/IDataStore.h"

namespace game {

// What an adapter last wrote or read under a key.
struct DataCollection {
    engine::Value value;
    DataType dataType = DataType::String;
    bool isWritten = false; // and not yet read back
};

// Finds out whether an adapter reads back what was written through it, and logs where it doesn't. Says
// nothing of keys that weren't written since it was made.
class DataStatsCollector {
public:
    void SetValue(const std::string& key, const engine::Value& value);
    // The result of a read; a read of any kind of value names none.
    void GetValue(const std::string& key, std::optional<DataType> requested, const engine::Value& result);
    const DataCollection* GetDataCollection(const std::string& key) const { return m_storage.Find(key); }

private:
    engine::OrderedMap<std::string, DataCollection> m_storage;
    Logger& m_logger = Logger::Factory::Create("DataStatsCollector");
};

} // namespace game
