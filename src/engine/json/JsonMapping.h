#pragma once

#include "engine/base/Concepts.h"
#include "engine/base/Enum.h"
#include "engine/base/Fields.h"
#include "engine/base/NumberText.h"
#include "engine/json/Json.h"

#include <array>
#include <limits>
#include <memory>
#include <optional>

// JSON to and from C++ values: numbers, flags, texts, enumerations made with ENUM, records with FIELDS,
// lists, sets, maps (keys may be numbers and enumerations), optionals, pointers to records, dates, vectors,
// dynamic values.
//
//   Json json = ToJson(reward);
//   Reward reward = FromJson<Reward>(json);   // throws JsonError, which says where and what
//   FillFromJson(json, reward);               // members that the JSON lacks, or has as null, keep their
//   value
//
// Reading is lenient as servers need it: unknown members are ignored, numbers and flags may come as texts,
// enumerations by name or number, and in place of an object or list a text holding its JSON.
//
// A type with a form of its own brings beside it
//   void WriteJson(Json&, const T&);   void ReadJson(const Json&, T&);
namespace engine {

class DateTime;
class TimeSpan;
class Value;
struct Vec2;
struct Vec3;

struct JsonRules {
    bool ignoreCase = false; // reading: member names match whatever their case
    bool enumNames = false;  // writing: enumerations as names, not numbers
};

template <class T> Json ToJson(const T& value, JsonRules rules = {});
template <class T> void FillFromJson(const Json& json, T& value, JsonRules rules = {});
template <class T> T FromJson(const Json& json, JsonRules rules = {}) {
    T value{};
    FillFromJson(json, value, rules);
    return value;
}

void WriteJson(Json& json, const DateTime& value); // ISO 8601
void ReadJson(const Json& json, DateTime& value);
void WriteJson(Json& json, const TimeSpan& value);
void ReadJson(const Json& json, TimeSpan& value);
void WriteJson(Json& json, const Value& value);
void ReadJson(const Json& json, Value& value); // whole numbers as int64, others as double
void WriteJson(Json& json, const Vec2& value); // {"x": 1, "y": 2}
void ReadJson(const Json& json, Vec2& value);
void WriteJson(Json& json, const Vec3& value);
void ReadJson(const Json& json, Vec3& value);

namespace detail {

// The smallest building blocks. Each throws JsonError when the JSON holds another kind.
bool ReadJsonBool(const Json& json);
std::int64_t ReadJsonInteger(const Json& json, std::int64_t least, std::uint64_t most);
double ReadJsonNumber(const Json& json);
std::string ReadJsonText(const Json& json);
Json FloatToJson(float value); // 0.1, not 0.10000000149011612
// The object or list itself, or the one whose JSON the text holds.
Json OpenJsonText(const Json& json);
const Json* FindJsonMember(const Json& object, const char* key, bool ignoreCase);
[[noreturn]] void ThrowUnexpectedJson(const char* expected, const Json& found);

template <class T>
concept OwnJson = requires(Json& json, T& value) {
    WriteJson(json, value);
    ReadJson(json, value);
};
template <class T> inline constexpr bool k_isArray = false;
template <class T, std::size_t N> inline constexpr bool k_isArray<std::array<T, N>> = true;

// Tells an error in an inner value where it happened.
template <class F> void AtJsonPlace(const std::string& place, F read) {
    try {
        read();
    } catch (const JsonError& error) {
        const bool joins = error.place.empty() || error.place.front() == '[';
        throw JsonError(error.problem, place + (joins ? "" : ".") + error.place);
    }
}

template <class K> std::string JsonKey(const K& key) {
    if constexpr (std::is_convertible_v<K, std::string>)
        return key;
    else
        return ToText(key);
}

template <class K> K FromJsonKey(const std::string& text) {
    if constexpr (std::is_same_v<K, std::string>)
        return text;
    else {
        const auto key = [&] {
            if constexpr (std::is_enum_v<K>)
                return EnumParse<K>(text);
            else
                return ParseNumber<K>(text);
        }();
        if (!key) throw JsonError("\"" + text + "\" can't be a key here");
        return *key;
    }
}

template <class T> void ReadJsonList(const Json& json, T& list, JsonRules rules) {
    const Json opened = json.is_array() ? Json() : OpenJsonText(json);
    const Json& elements = json.is_array() ? json : opened;
    if (!elements.is_array()) ThrowUnexpectedJson("a list", json);
    if constexpr (k_isArray<T>) {
        if (elements.size() > list.size()) ThrowUnexpectedJson("a shorter list", json);
        for (std::size_t i = 0; i < elements.size(); ++i)
            AtJsonPlace("[" + std::to_string(i) + "]", [&] { FillFromJson(elements[i], list[i], rules); });
    } else {
        T read;
        for (std::size_t i = 0; i < elements.size(); ++i)
            AtJsonPlace("[" + std::to_string(i) + "]", [&] {
                auto element = FromJson<typename T::value_type>(elements[i], rules);
                if constexpr (requires { read.Add(element); })
                    read.Add(std::move(element));
                else
                    read.insert(read.end(), std::move(element));
            });
        list = std::move(read);
    }
}

template <class T> void ReadJsonMap(const Json& json, T& map, JsonRules rules) {
    const Json opened = json.is_object() ? Json() : OpenJsonText(json);
    const Json& members = json.is_object() ? json : opened;
    if (!members.is_object()) ThrowUnexpectedJson("an object", json);
    T read;
    for (const auto& [key, member] : members.items())
        AtJsonPlace(key, [&] { FillFromJson(member, read[FromJsonKey<typename T::key_type>(key)], rules); });
    map = std::move(read);
}

template <class T> void ReadJsonRecord(const Json& json, T& record, JsonRules rules) {
    const Json opened = json.is_object() ? Json() : OpenJsonText(json);
    const Json& members = json.is_object() ? json : opened;
    if (!members.is_object()) ThrowUnexpectedJson("an object", json);
    VisitFields(record, [&](const char* key, auto& field) {
        if (const Json* member = FindJsonMember(members, key, rules.ignoreCase))
            AtJsonPlace(key, [&] { FillFromJson(*member, field, rules); });
    });
}

} // namespace detail

template <class T> Json ToJson(const T& value, JsonRules rules) {
    if constexpr (std::is_same_v<T, Json>)
        return value;
    else if constexpr (detail::OwnJson<T>) {
        Json json;
        WriteJson(json, value);
        return json;
    } else if constexpr (std::is_same_v<T, float>)
        return detail::FloatToJson(value);
    else if constexpr (NamedEnum<T>) {
        if (rules.enumNames) return EnumName(value);
        return static_cast<std::underlying_type_t<T>>(value);
    } else if constexpr (std::is_arithmetic_v<T> || std::is_convertible_v<T, std::string>)
        return value;
    else if constexpr (PointerLike<T>)
        return value ? ToJson(*value, rules) : Json();
    else if constexpr (MapLike<T>) {
        Json json = Json::object();
        for (const auto& [key, member] : value) json[detail::JsonKey(key)] = ToJson(member, rules);
        return json;
    } else if constexpr (ListLike<T>) {
        Json json = Json::array();
        for (const typename T::value_type& element : value) json.push_back(ToJson(element, rules));
        return json;
    } else {
        static_assert(HasFields<T>, "this type needs FIELDS, or a WriteJson and ReadJson of its own");
        Json json = Json::object();
        VisitFields(value, [&](const char* key, const auto& field) { json[key] = ToJson(field, rules); });
        return json;
    }
}

template <class T> void FillFromJson(const Json& json, T& value, JsonRules rules) {
    if constexpr (std::is_same_v<T, Json>)
        value = json;
    else if constexpr (PointerLike<T>) {
        if (json.is_null()) return value.reset();
        if constexpr (k_isOptional<T>)
            value = FromJson<typename T::value_type>(json, rules);
        else
            value = T(new typename T::element_type(FromJson<typename T::element_type>(json, rules)));
    } else if constexpr (std::is_same_v<T, Value>)
        ReadJson(json, value);
    else if (json.is_null())
        return;
    else if constexpr (detail::OwnJson<T>)
        ReadJson(json, value);
    else if constexpr (std::is_same_v<T, bool>)
        value = detail::ReadJsonBool(json);
    else if constexpr (std::is_integral_v<T>)
        value = static_cast<T>(
            detail::ReadJsonInteger(json, std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
    else if constexpr (std::is_floating_point_v<T>)
        value = static_cast<T>(detail::ReadJsonNumber(json));
    else if constexpr (std::is_same_v<T, std::string>)
        value = detail::ReadJsonText(json);
    else if constexpr (NamedEnum<T>) {
        const std::string text = detail::ReadJsonText(json);
        auto member = EnumParse<T>(text);
        if (!member) member = EnumParseIgnoreCase<T>(text);
        if (!member) throw JsonError("\"" + text + "\" is no " + EnumTableOf(T{}).TypeName());
        value = *member;
    } else if constexpr (MapLike<T>)
        detail::ReadJsonMap(json, value, rules);
    else if constexpr (ListLike<T>)
        detail::ReadJsonList(json, value, rules);
    else {
        static_assert(HasFields<T>, "this type needs FIELDS, or a WriteJson and ReadJson of its own");
        detail::ReadJsonRecord(json, value, rules);
    }
}

} // namespace engine
