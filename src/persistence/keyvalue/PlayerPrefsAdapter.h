#pragma once

#include "engine/base/OrderedMap.h"
#include "framework/logging/Logger.h"
#include "persistence/keyvalue/IDataStoreAdapter.h"

namespace game {

// Keeps the store's data in the engine's preferences, and beside them one list of keys for each kind of
// value:
//
//   "database_int_Keys": "coins||level"     "coins": 5
//
// Flags are kept as 1 and 0, long numbers as texts that name their type.
class PlayerPrefsAdapter : public IDataStoreAdapter {
public:
    explicit PlayerPrefsAdapter(std::string prefix = {});

    engine::Value GetItem(const std::string& key, const engine::Value& def = {}) override;
    bool HasKey(const std::string& key) override;
    std::vector<std::string> GetKeys() override;
    void Remove(const std::string& key) override;
    void DeleteAll() override; // all preferences, whoever wrote them
    void PersistData() override;

private:
    void Write(const std::string& key, const engine::Value& value, bool flush) override;
    void ReadKeys();
    void WriteKeys();

    Logger& m_logger;
    std::string m_prefix; // before every name in the preferences
    engine::OrderedMap<std::string, DataType> m_keys;
};

} // namespace game
