/*
 * Converts single JSON values for the templates in JsonMapping.h, which choose by C++ type and
 * call these functions. The building blocks in detail read flags, numbers and texts leniently; the
 * WriteJson and ReadJson pairs give dates, vectors and dynamic values a form of their own. Errors
 * start here without a place, and AtJsonPlace adds the member or index at each level on the way
 * out.
 */
#include "engine/json/JsonMapping.h"

#include "engine/base/DateTime.h"
#include "engine/base/Math.h"
#include "engine/base/Text.h"
#include "engine/base/Value.h"

namespace engine {
namespace detail {

void ThrowUnexpectedJson(const char* expected, const Json& found) {
    throw JsonError(std::string("expected ") + expected + ", not " + CutToUtf16Length(JsonText(found), 80));
}

bool ReadJsonBool(const Json& json) {
    if (json.is_boolean()) return json.get<bool>();
    // Whole numbers count as flags, so 2 is true and 0 is false, but 1.0 isn't whole and throws.
    if (json.is_number_integer()) return json.get<std::int64_t>() != 0;
    const auto value = json.is_string() ? ParseBool(json.get_ref<const std::string&>()) : std::nullopt;
    if (!value) ThrowUnexpectedJson("true or false", json);
    return *value;
}

// The limits differ in type so that one function serves both int64 and uint64. For uint8_t they
// are 0 and 255: 300 parses but is over the most, so it throws.
std::int64_t ReadJsonInteger(const Json& json, std::int64_t least, std::uint64_t most) {
    const bool isText = json.is_string();
    if (!isText && !json.is_number_integer()) ThrowUnexpectedJson("a whole number", json);
    const std::string text = isText ? json.get<std::string>() : json.dump();
    if (const auto value = ParseNumber<std::int64_t>(text)) {
        // A negative value must not reach the cast, where -1 would become 18446744073709551615 and
        // seem over the most.
        if (*value >= least && (*value < 0 || static_cast<std::uint64_t>(*value) <= most)) return *value;
    } else if (const auto large = ParseNumber<std::uint64_t>(text); large && *large <= most) {
        // Above the int64 range the bits are kept in a negative result: 18446744073709551615
        // returns as -1, and the caller's cast to uint64 restores it.
        return static_cast<std::int64_t>(*large);
    }
    ThrowUnexpectedJson("a whole number in range", json);
}

double ReadJsonNumber(const Json& json) {
    if (json.is_number()) return json.get<double>();
    const auto value =
        json.is_string() ? ParseNumber<double>(json.get_ref<const std::string&>()) : std::nullopt;
    if (!value) ThrowUnexpectedJson("a number", json);
    return *value;
}

// Enumerations are read through here too, so a member given as the number 2 arrives as "2" for
// EnumParse.
std::string ReadJsonText(const Json& json) {
    if (json.is_string()) return json.get<std::string>();
    if (json.is_boolean()) return ToText(json.get<bool>());
    if (!json.is_number()) ThrowUnexpectedJson("a text", json);
    return json.dump();
}

Json FloatToJson(float value) {
    // JSON has no NaN or infinity; the null written instead leaves a float unchanged when it is
    // read back.
    if (!std::isfinite(value)) return nullptr;
    return *ParseNumber<double>(ToExactText(value));
}

Json OpenJsonText(const Json& json) {
    if (!json.is_string()) return json;
    try {
        return ParseJson(json.get_ref<const std::string&>());
    } catch (const JsonError&) {
        // The caller then finds neither list nor object and reports the original text as
        // unexpected.
        return json;
    }
}

const Json* FindJsonMember(const Json& object, const char* key, bool ignoreCase) {
    // An exact name wins even if one that differs only in case comes earlier.
    if (const auto found = object.find(key); found != object.end()) return &*found;
    if (ignoreCase)
        for (const auto& [name, member] : object.items())
            if (EqualsIgnoringCase(name, key)) return &member;
    return nullptr;
}

} // namespace detail

namespace {

template <class T> void ReadParsed(const Json& json, T& value, const char* expected) {
    const auto parsed = json.is_string() ? T::Parse(json.get_ref<const std::string&>()) : std::nullopt;
    if (!parsed) detail::ThrowUnexpectedJson(expected, json);
    value = *parsed;
}

void ReadAxis(const Json& json, const char* axis, float& value) {
    if (!json.is_object()) detail::ThrowUnexpectedJson("an object with x and y", json);
    if (const auto found = json.find(axis); found != json.end()) FillFromJson(*found, value);
}

} // namespace

void WriteJson(Json& json, const DateTime& value) {
    json = value.ToIsoText();
}
void ReadJson(const Json& json, DateTime& value) {
    ReadParsed(json, value, "a date");
}
void WriteJson(Json& json, const TimeSpan& value) {
    json = value.ToText();
}
void ReadJson(const Json& json, TimeSpan& value) {
    ReadParsed(json, value, "a time span");
}

void WriteJson(Json& json, const Vec2& value) {
    json = {{"x", detail::FloatToJson(value.x)}, {"y", detail::FloatToJson(value.y)}};
}
void ReadJson(const Json& json, Vec2& value) {
    ReadAxis(json, "x", value.x);
    ReadAxis(json, "y", value.y);
}
void WriteJson(Json& json, const Vec3& value) {
    WriteJson(json, value.XY());
    json["z"] = detail::FloatToJson(value.z);
}
void ReadJson(const Json& json, Vec3& value) {
    ReadAxis(json, "x", value.x);
    ReadAxis(json, "y", value.y);
    ReadAxis(json, "z", value.z);
}

void WriteJson(Json& json, const Value& value) {
    if (value.IsNone())
        json = nullptr;
    else if (value.Is<bool>())
        json = value.As<bool>();
    else if (value.Is<std::int32_t>())
        json = value.As<std::int32_t>();
    else if (value.Is<std::int64_t>())
        json = value.As<std::int64_t>();
    else if (value.Is<float>())
        json = detail::FloatToJson(value.As<float>());
    else if (value.Is<double>())
        json = value.As<double>();
    else if (value.Is<ValueList>())
        json = ToJson(value.As<ValueList>());
    else if (value.Is<ValueMap>())
        json = ToJson(value.As<ValueMap>());
    else
        json = value.ToText();
}

void ReadJson(const Json& json, Value& value) {
    switch (json.type()) {
    case Json::value_t::boolean:
        value = json.get<bool>();
        break;
    case Json::value_t::number_unsigned:
        // The parser stores whole numbers without a minus as unsigned. 5 becomes int64, but
        // 9223372036854775808 is one too large for it and becomes double.
        if (const auto number = json.get<std::uint64_t>(); std::in_range<std::int64_t>(number))
            value = std::int64_t(number);
        else
            value = double(number);
        break;
    case Json::value_t::number_integer:
        value = json.get<std::int64_t>();
        break;
    case Json::value_t::number_float:
        value = json.get<double>();
        break;
    case Json::value_t::string:
        value = json.get<std::string>();
        break;
    case Json::value_t::array:
        value = FromJson<ValueList>(json);
        break;
    case Json::value_t::object:
        value = FromJson<ValueMap>(json);
        break;
    // Null lands here and empties the value, as FillFromJson calls this before its rule that null
    // changes nothing.
    default:
        value = {};
    }
}

} // namespace engine
