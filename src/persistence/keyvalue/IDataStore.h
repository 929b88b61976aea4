#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Value.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace game {

// The kinds of values that stores keep apart. The numbers are stored.
ENUM(DataType, int, Int = 0, Float, String, Bool, Long)

// None is a text that is absent. Throws InvalidOperation for other kinds, which can't be stored.
DataType DataTypeOf(const engine::Value& value);
// "System.Int32" and so on, as reports name them.
std::string DataTypeName(DataType type);
// What logs and reports may say of a value; its content may be private.
std::size_t ValueLength(const engine::Value& value);

// The typed face of a key-value store. A key holds one value, of one kind; writing replaces it. Without
// `flush`, a change is durable after the next PersistData.
class IDataStore {
public:
    virtual ~IDataStore() = default;

    void SetInt(const std::string& key, std::int32_t value, bool flush = false) {
        SetItem(key, value, flush);
    }
    void SetLong(const std::string& key, std::int64_t value, bool flush = false) {
        SetItem(key, value, flush);
    }
    void SetFloat(const std::string& key, float value, bool flush = false) { SetItem(key, value, flush); }
    void SetBool(const std::string& key, bool value, bool flush = false) { SetItem(key, value, flush); }
    // Nothing is kept apart from "".
    void SetString(const std::string& key, const std::optional<std::string>& value, bool flush = false) {
        SetItem(key, value ? engine::Value(*value) : engine::Value(), flush);
    }
    // Of any of the kinds. Throws for other ones, and for a key that holds "||", which parts keys on the
    // disk.
    void SetItem(const std::string& key, const engine::Value& value, bool flush = false);

    // The fallback where the key is missing or holds another kind.
    std::int32_t GetInt(const std::string& key, std::int32_t def = 0) {
        return Read(key, DataType::Int, def).As<std::int32_t>();
    }
    std::int64_t GetLong(const std::string& key, std::int64_t def = 0) {
        return Read(key, DataType::Long, def).As<std::int64_t>();
    }
    float GetFloat(const std::string& key, float def = 0) {
        return Read(key, DataType::Float, def).As<float>();
    }
    bool GetBool(const std::string& key, bool def = false) {
        return Read(key, DataType::Bool, def).As<bool>();
    }
    std::string GetString(const std::string& key, const std::string& def = {}) {
        return Read(key, DataType::String, def).AsOr<std::string>("");
    }
    // Nothing for an absent text too.
    std::optional<std::string> GetString(const std::string& key, std::nullopt_t) {
        const engine::Value value = Read(key, DataType::String, {});
        return value ? std::optional(value.As<std::string>()) : std::nullopt;
    }
    virtual engine::Value GetItem(const std::string& key, const engine::Value& def = {}) = 0;

    virtual bool HasKey(const std::string& key) = 0;
    virtual std::vector<std::string> GetKeys() = 0;
    virtual void Remove(const std::string& key) = 0;
    virtual void DeleteAll() = 0;
    virtual void PersistData() = 0;

    // What the typed operations stand on.
    virtual engine::Value Read(const std::string& key, DataType wanted, const engine::Value& def) = 0;

protected:
    virtual void Write(const std::string& key, const engine::Value& value, bool flush) = 0;
};

} // namespace game
