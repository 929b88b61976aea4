/*
 * Holds what the stores share: the mapping from values to storable kinds, and the checks in
 * SetItem that the typed setters pass through before the store's own Write.
 */
#include "persistence/keyvalue/IDataStore.h"

#include "engine/base/Text.h"

namespace game {

DataType DataTypeOf(const engine::Value& value) {
    if (value.Is<std::int32_t>()) return DataType::Int;
    if (value.Is<float>()) return DataType::Float;
    if (value.Is<bool>()) return DataType::Bool;
    if (value.Is<std::int64_t>()) return DataType::Long;
    if (value.Is<std::string>() || value.IsNone()) return DataType::String;
    throw engine::InvalidOperation("A value of type " + value.KindName() + " can't be stored");
}

std::string DataTypeName(DataType type) {
    static constexpr const char* names[] = {"System.Int32", "System.Single", "System.String",
                                            "System.Boolean", "System.Int64"};
    // The kind's number is the index, so the names must keep the order of DataType: Long is 4,
    // "System.Int64".
    return names[static_cast<int>(type)];
}

std::size_t ValueLength(const engine::Value& value) {
    // Counted in UTF-16 units: an emoji beyond the basic plane counts as 2.
    return engine::Utf16Length(value.ToText());
}

void IDataStore::SetItem(const std::string& key, const engine::Value& value, bool flush) {
    // The list of all keys is one text, with || between them.
    if (key.empty() || key.front() == '|' || key.back() == '|' || key.find("||") != std::string::npos)
        throw engine::ArgumentError("'" + key + "' can't be a key");
    // Called only for its exception, so that a value of another kind never reaches Write. The key
    // was checked before: "a|b" passes, but "a|" followed by "||" and "b" could also be split into
    // "a" and "|b".
    DataTypeOf(value);
    Write(key, value, flush);
}

} // namespace game
