#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/Random.h"
#include "engine/base/Value.h"

#include <string>
#include <vector>

namespace game {

namespace ObjectExtensions {

// The value as exactly a T. Throws for none and for other kinds.
template <class T> const T& ConvertTo(const engine::Value& value) {
    if (value.IsNone()) throw engine::NullReference("Can't convert!");
    return value.As<T>();
}

// Those of the values that are a T.
template <class T> std::vector<T> As(const engine::ValueList& values) {
    std::vector<T> found;
    for (const engine::Value& value : values)
        if (value.Is<T>()) found.push_back(value.As<T>());
    return found;
}

} // namespace ObjectExtensions

namespace DictionaryExtensions {

// The fallback also stands in for a stored 0, false or empty value.
template <class T> T Get(const engine::OrderedMap<std::string, T>& map, const std::string& key, T fallback) {
    const T* value = map.Find(key);
    return value && !(*value == T{}) ? *value : fallback;
}

} // namespace DictionaryExtensions

namespace ArrayExtensions {

template <class T> void Shuffle(std::vector<T>& array) {
    engine::Random(std::random_device{}()).Shuffle(array);
}

} // namespace ArrayExtensions
} // namespace game
