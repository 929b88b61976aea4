#pragma once

#include "engine/base/Event.h"
#include "engine/base/Value.h"
#include "framework/services/IService.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

// What an adapter told that didn't agree with the store.
struct AdapterFailedEventArgs {
    engine::ValueMap Payload;
};

// The typed key-value store of the whole game. Reading a missing key gives the fallback. With `flush`, the
// change is durable on return; else with the next PersistData.
class IPersistencyService : public IService {
public:
    using OnKeyChangedEvent = engine::Delegate<void(const std::string& key, const engine::Value& value)>;

    engine::Event<const AdapterFailedEventArgs&> OnAdapterFailed;
    virtual void AddListener(const std::string& key, OnKeyChangedEvent callback) = 0;
    virtual void RemoveListener(const std::string& key, const OnKeyChangedEvent& callback) = 0;

    virtual void SetFloat(const std::string& key, float value, bool flush = false) = 0;
    virtual void SetLong(const std::string& key, std::int64_t value, bool flush = false) = 0;
    virtual void SetInt(const std::string& key, std::int32_t value, bool flush = false) = 0;
    virtual void SetString(const std::string& key, const std::string& value, bool flush = false) = 0;
    virtual void SetBool(const std::string& key, bool value, bool flush = false) = 0;

    virtual void Remove(const std::string& key) = 0;
    virtual void DeleteAll() = 0;
    virtual std::vector<std::string> GetKeys() const = 0;
    virtual void PersistData() = 0;

    virtual bool HasKey(const std::string& key) const = 0;
    virtual float GetFloat(const std::string& key, float def = 0) = 0;
    virtual std::int64_t GetLong(const std::string& key, std::int64_t def = 0) = 0;
    virtual std::int32_t GetInt(const std::string& key, std::int32_t def = 0) = 0;
    virtual std::string GetString(const std::string& key, const std::string& def = {}) = 0;
    virtual bool GetBool(const std::string& key, bool def = false) = 0;
};

} // namespace game
