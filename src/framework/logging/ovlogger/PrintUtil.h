#pragma once

#include "engine/base/TextFormat.h"
#include "engine/base/Value.h"

#include <ranges>
#include <string>

// Values as log messages show them: "[ { 1 } { 2 } ]", "[ { a=1 }, { b=(null) } ]".
namespace OvLogger::PrintUtil {

template <class T> std::string ConvertToString(const T& value);

template <class Map> std::string MapToString(const Map& map) {
    std::string text;
    for (const auto& [key, value] : map)
        text += (text.empty() ? "{ " : ", { ") + ConvertToString(key) + "=" + ConvertToString(value) + " }";
    return "[ " + text + " ]";
}

template <class List> std::string ListToString(const List& list) {
    std::string text = "[ ";
    for (const auto& element : list) text += "{ " + ConvertToString(element) + " } ";
    return text + "]";
}

template <class T> std::string ConvertToString(const T& value) {
    if constexpr (std::same_as<T, engine::Value>) {
        if (value.IsNone()) return "(null)";
        if (value.template Is<engine::ValueMap>()) return MapToString(value.template As<engine::ValueMap>());
        if (value.template Is<engine::ValueList>())
            return ListToString(value.template As<engine::ValueList>());
        return value.ToText();
    } else if constexpr (std::convertible_to<T, std::string_view>) {
        return std::string(std::string_view(value));
    } else if constexpr (requires { typename T::mapped_type; }) {
        return MapToString(value);
    } else if constexpr (requires { value.begin(); }) {
        return ListToString(value);
    } else {
        try {
            return engine::TextArgument(value).Write({});
        } catch (const std::exception&) {
            return "(exceptionThrown)";
        }
    }
}

} // namespace OvLogger::PrintUtil
