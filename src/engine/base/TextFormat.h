#pragma once

#include "engine/base/NumberText.h"

#include <span>

// Texts with numbered places: "{0}", "{1,8}" (padded to a width; negative: on the right), "{0:n0}" (formatted
// by its value), "{{" and "}}" for braces.
namespace engine {

class Value;

// How a value is written into a place. Types of their own bring a FormatValue beside them.
std::string FormatValue(const Value& value, std::string_view format);
std::string FormatValue(const std::convertible_to<std::string_view> auto& value, std::string_view) {
    return std::string(std::string_view(value));
}
inline std::string FormatValue(std::same_as<bool> auto value, std::string_view) {
    return ToText(value);
}
template <class T>
    requires WholeNumber<T> || std::floating_point<T>
std::string FormatValue(T value, std::string_view format) {
    return FormatNumber(value, format);
}
template <NamedEnum E> std::string FormatValue(E value, std::string_view format) {
    const auto number = static_cast<std::underlying_type_t<E>>(value);
    return format.empty() || format == "G" ? EnumName(value) : FormatNumber(number, format);
}
template <class T> std::string FormatValue(const std::optional<T>& value, std::string_view format) {
    return value ? FormatValue(*value, format) : "";
}

// One value for a text with places. Refers to the value, so use it only inside the call.
class TextArgument {
public:
    template <class T>
        requires(!std::same_as<T, TextArgument>)
    TextArgument(const T& value)
        : m_value(&value), m_write([](const void* value, std::string_view format) {
              return FormatValue(*static_cast<const T*>(value), format);
          }) {}

    std::string Write(std::string_view format) const { return m_write(m_value, format); }

private:
    const void* m_value;
    std::string (*m_write)(const void*, std::string_view);
};

// For texts that come from content: a place that doesn't fit the arguments is left as it stands.
std::string FormatTextWith(std::string_view text, std::span<const TextArgument> arguments);
// Throws FormatError instead.
std::string FormatTextStrictlyWith(std::string_view text, std::span<const TextArgument> arguments);

template <class... Args> std::string FormatText(std::string_view text, const Args&... arguments) {
    return FormatTextWith(text, std::initializer_list<TextArgument>{TextArgument(arguments)...});
}
template <class... Args> std::string FormatTextStrictly(std::string_view text, const Args&... arguments) {
    return FormatTextStrictlyWith(text, std::initializer_list<TextArgument>{TextArgument(arguments)...});
}

} // namespace engine
