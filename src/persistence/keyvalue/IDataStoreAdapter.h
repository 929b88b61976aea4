#pragma once

#include "persistence/keyvalue/IDataStore.h"

namespace game {

// A place where the key-value store keeps its data.
class IDataStoreAdapter : public IDataStore {
public:
    engine::Value Read(const std::string& key, DataType wanted, const engine::Value& def) override {
        const engine::Value value = GetItem(key, def);
        return DataTypeOf(value) == wanted ? value : def;
    }
};

// One that is on trial: it gets every write, and what it reads back is only compared.
class IDataStoreAdapterFuture {
public:
    virtual ~IDataStoreAdapterFuture() = default;
    virtual std::string Name() const = 0;
    // Adds what the adapter knows of a key for which it disagreed.
    virtual void FillPayloadForKey(const std::string& key, engine::ValueMap& payload) = 0;
};

// One that can take over what another holds.
class IDataStoreAdapterMigration {
public:
    virtual ~IDataStoreAdapterMigration() = default;
    // Once for each source, unless forced.
    virtual void MigrateFrom(IDataStoreAdapter& source, bool force = false) = 0;
};

} // namespace game
