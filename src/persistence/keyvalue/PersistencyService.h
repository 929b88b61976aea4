/*
 * Declares a key-value store that holds its values in a map and mirrors them into a list of
 * adapters. Awake and Destroy run the same sync, so loading and saving take one path. Between them
 * GetItem, HasKey, GetKeys and Read answer from the map, while writes and removals reach the
 * adapters too.
 */
#pragma once

#include "framework/services/AbstractService.h"
#include "persistence/keyvalue/IDataStoreAdapter.h"
#include "persistence/keyvalue/IPersistencyService.h"

#include <concepts>
#include <memory>
#include <set>

namespace game {

// Keeps everything in memory, where reads are answered, and hands each write on to its adapters.
class PersistencyService : public AbstractService, public IPersistencyService {
public:
    // Takes any number of adapters and keeps their order; nothing is read from them before Awake.
    template <std::derived_from<IDataStoreAdapter>... Adapters>
    explicit PersistencyService(std::shared_ptr<Adapters>... adapters) : m_adapters{std::move(adapters)...} {}

    // The map is still empty here unless something was written earlier, so this sync is the one
    // that loads.
    void Awake() override { SyncDatabases(); }
    void Start() override;
    void Destroy() override { SyncDatabases(); }

    void AddListener(const std::string& key, OnKeyChangedEvent callback) override;
    void RemoveListener(const std::string& key, const OnKeyChangedEvent& callback) override;

    engine::Value GetItem(const std::string& key, const engine::Value& def = {}) override;
    bool HasKey(const std::string& key) override { return m_values.Contains(key); }
    std::vector<std::string> GetKeys() override;
    void Remove(const std::string& key) override;
    void DeleteAll() override;
    void PersistData() override;

    void AddDatabase(std::shared_ptr<IDataStoreAdapter> adapter);
    void RemoveDatabase(const std::shared_ptr<IDataStoreAdapter>& adapter);
    // Writes everything to all adapters, then takes over what they hold; the later ones win.
    void SyncDatabases();

    engine::Value Read(const std::string& key, DataType wanted, const engine::Value& def) override;

private:
    void Write(const std::string& key, const engine::Value& value, bool flush) override;
    template <class Action> void ForEachAdapter(Action action);
    void CompareWithFutureAdapters(const std::string& key, DataType type, const engine::Value& def,
                                   const engine::Value& value);
    void SendAdapterFailureEvent(const std::string& key, DataType type, const engine::Value& value,
                                 IDataStoreAdapterFuture& adapter);

    engine::ValueMap m_values;
    // The order counts: writes and syncs visit the adapters from first to last.
    std::vector<std::shared_ptr<IDataStoreAdapter>> m_adapters;
    // Kept apart from the values, so a listener may wait for a key not yet written and stays after
    // the key is removed.
    engine::OrderedMap<std::string, engine::Event<const std::string&, const engine::Value&>> m_listeners;
    std::set<std::string> m_reportedKeys; // each is reported once
};

} // namespace game
