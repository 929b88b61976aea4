/*
 * Answers reads from a map in memory and copies changes to a list of adapters, which give their
 * data back during a sync. A write goes to memory first, then to the adapters, then to the
 * listeners of its key. A read takes the value from memory and then asks the adapters on trial for
 * the same key, reporting a difference through an event. SyncDatabases joins both sides: memory
 * flows out to the adapters, then the keys of those not on trial flow in.
 */
#include "persistence/keyvalue/PersistencyService.h"

#include "engine/base/Math.h"
#include "engine/base/NumberText.h"

#include <algorithm>

namespace game {

using engine::Value;

namespace {

// Floats are read with the seven digits of their text form.
Value RoundedToText(const Value& value) {
    return value.Is<float>() ? Value(*engine::ParseNumber<float>(value.ToText())) : value;
}

// Floats may differ a little, since Write hands adapters the value before RoundedToText has
// shortened it; other kinds must match exactly.
bool IsSame(const Value& a, const Value& b) {
    return a.Is<float>() && b.Is<float>() ? engine::Approximately(a.As<float>(), b.As<float>()) : a == b;
}

} // namespace

void PersistencyService::Start() {
    Log().Info("Databases set up and ready!");
}

// An adapter that fails must not keep the others from their data.
template <class Action> void PersistencyService::ForEachAdapter(Action action) {
    for (const auto& kept : m_adapters) {
        auto& adapter = *kept;
        try {
            action(adapter);
        } catch (const std::exception& error) {
            Log().Warn(
                "Future adapter got exception while writing: '{0}' when execution a command. Adapter: {1}",
                error.what(), engine::TypeName(typeid(adapter)), error);
        }
    }
}

void PersistencyService::SyncDatabases() {
    Log().Info("Syncing databases!");
    ForEachAdapter([&](IDataStoreAdapter& adapter) {
        // Memory goes out before anything is taken in, so for a key on both sides the value in
        // memory stands. With coins 5 in memory and coins 3, level 2 in a new adapter, that
        // adapter first gets coins 5, then gives back coins 5 and level 2.
        for (const auto& [key, value] : m_values) adapter.SetItem(key, RoundedToText(value));
        adapter.PersistData();
    });
    for (const auto& adapter : m_adapters) {
        // An adapter on trial is written to but is no source: its data must not reach memory.
        if (dynamic_cast<IDataStoreAdapterFuture*>(adapter.get())) continue;
        for (const std::string& key : adapter->GetKeys()) {
            const Value value = adapter->GetItem(key);
            Log().Debug(
                "[MultiBackendDatabase] Reading in key from foreign DB: {0}, with a value of {1} characters",
                key, ValueLength(value));
            // SetItem also hands the value on to the adapters, so those later in the walk already
            // hold it when their turn comes.
            if (value) SetItem(key, value);
        }
    }
}

void PersistencyService::AddDatabase(std::shared_ptr<IDataStoreAdapter> adapter) {
    // Pointers are compared, so the same adapter is added once, while two adapters of one class
    // may stand side by side.
    if (std::ranges::find(m_adapters, adapter) != m_adapters.end()) return;
    m_adapters.push_back(std::move(adapter));
    SyncDatabases();
}

void PersistencyService::RemoveDatabase(const std::shared_ptr<IDataStoreAdapter>& adapter) {
    if (std::erase(m_adapters, adapter) > 0) SyncDatabases();
}

void PersistencyService::Write(const std::string& key, const Value& value, bool flush) {
    // Memory comes first, so a listener that reads the key gets the new value. Listeners are
    // called even if the value is the same as before.
    m_values.Set(key, value);
    ForEachAdapter([&](IDataStoreAdapter& adapter) { adapter.SetItem(key, value, flush); });
    if (const auto* listeners = m_listeners.Find(key)) (*listeners)(key, value);
}

Value PersistencyService::Read(const std::string& key, DataType wanted, const Value& def) {
    Value result = def;
    if (const Value* value = m_values.Find(key)) {
        if (const DataType actual = DataTypeOf(*value); actual != wanted) {
            Log().Warn("Key Type verification failed for {0}. Actual Type: {1} Wanted Type: {2}", key,
                       DataTypeName(actual), DataTypeName(wanted));
            return def;
        }
        result = RoundedToText(*value);
    }
    // For a key missing from memory the fallback is compared, so an adapter on trial that still
    // holds another value is reported.
    CompareWithFutureAdapters(key, wanted, def, result);
    return result;
}

void PersistencyService::CompareWithFutureAdapters(const std::string& key, DataType type, const Value& def,
                                                   const Value& value) {
    for (const auto& adapter : m_adapters) {
        auto* future = dynamic_cast<IDataStoreAdapterFuture*>(adapter.get());
        if (!future) continue;
        try {
            if (!IsSame(adapter->Read(key, type, def), value))
                SendAdapterFailureEvent(key, type, value, *future);
        } catch (const std::exception& error) {
            Log().Warn(
                "Future adapter got exception while reading: '{0}' when execution a command. Adapter: {1}",
                error.what(), future->Name(), error);
        }
    }
}

void PersistencyService::SendAdapterFailureEvent(const std::string& key, DataType type, const Value& value,
                                                 IDataStoreAdapterFuture& adapter) {
    // The key is noted before the event goes out, so a handler that reads it again starts no
    // second report. The set knows keys alone: once one adapter is reported for a key, no other
    // adapter is.
    if (!m_reportedKeys.insert(key).second) return;
    AdapterFailedEventArgs failure{{{"adapter", adapter.Name()},
                                    {"storage_key", key},
                                    {"actual_data_length", static_cast<int>(ValueLength(value))},
                                    {"actual_data_type", DataTypeName(type)}}};
    adapter.FillPayloadForKey(key, failure.Payload);
    OnAdapterFailed(failure);
}

Value PersistencyService::GetItem(const std::string& key, const Value& def) {
    return m_values.GetOr(key, def);
}

std::vector<std::string> PersistencyService::GetKeys() {
    std::vector<std::string> keys;
    for (const auto& [key, value] : m_values) keys.push_back(key);
    return keys;
}

void PersistencyService::Remove(const std::string& key) {
    m_values.Erase(key);
    ForEachAdapter([&](IDataStoreAdapter& adapter) { adapter.Remove(key); });
}

void PersistencyService::DeleteAll() {
    m_values.Clear();
    ForEachAdapter([](IDataStoreAdapter& adapter) { adapter.DeleteAll(); });
}

void PersistencyService::PersistData() {
    ForEachAdapter([](IDataStoreAdapter& adapter) { adapter.PersistData(); });
}

void PersistencyService::AddListener(const std::string& key, OnKeyChangedEvent callback) {
    m_listeners[key] += std::move(callback);
}

void PersistencyService::RemoveListener(const std::string& key, const OnKeyChangedEvent& callback) {
    if (auto* listeners = m_listeners.Find(key)) listeners->RemoveLatest(callback);
}

} // namespace game
