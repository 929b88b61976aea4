#pragma once

#include "engine/base/Enum.h"

#include <cmath>
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// The text forms of numbers and flags. They never depend on the device's language.
namespace engine {

template <class T>
concept WholeNumber = std::integral<T> && !std::same_as<T, bool> && !std::same_as<T, char>;

std::string ToText(std::same_as<bool> auto value) {
    return value ? "True" : "False";
}
std::string ToText(WholeNumber auto value) {
    return std::to_string(value);
}
std::string ToText(float value);  // up to 7 digits: "0.1", "100", "1E-05"
std::string ToText(double value); // up to 15 digits
template <NamedEnum E> std::string ToText(E value) {
    return EnumName(value);
}

// As ToText where that reads back as the same number, else with as many digits as that takes.
std::string ToExactText(float value);
std::string ToExactText(double value);

// Formats: "n0" groups thousands ("1,234"), "f2" fixes the decimals, "d5" and "X4" the digits, "p1" writes
// percent; else a picture of 0 (digit), # (digit if there is one), a comma (groups), a point and %: "0.0",
// "#.00". Halves round away from zero. Throws FormatError.
std::string FormatNumber(float value, std::string_view format);
std::string FormatNumber(double value, std::string_view format);
std::string FormatWholeNumber(bool negative, std::uint64_t magnitude, std::uint64_t bits,
                              std::string_view format);
template <WholeNumber T> std::string FormatNumber(T value, std::string_view format) {
    const auto wide = static_cast<std::uint64_t>(value);
    return FormatWholeNumber(value < 0, value < 0 ? 0 - wide : wide, std::make_unsigned_t<T>(value), format);
}

// Reads the whole text, white space around it aside; nothing when it isn't such a number or is out of range.
template <class T> std::optional<T> ParseNumber(std::string_view text) = delete;
template <> std::optional<std::int32_t> ParseNumber(std::string_view text);
template <> std::optional<std::int64_t> ParseNumber(std::string_view text);
template <> std::optional<std::uint32_t> ParseNumber(std::string_view text);
template <> std::optional<std::uint64_t> ParseNumber(std::string_view text);
template <> std::optional<float> ParseNumber(std::string_view text);
template <> std::optional<double> ParseNumber(std::string_view text);
// "true" and "false" in any letter case.
std::optional<bool> ParseBool(std::string_view text);

// To the nearest whole number; halves go to the even one.
inline double RoundHalfToEven(double value) {
    return std::nearbyint(value);
}
inline float RoundHalfToEven(float value) {
    return std::nearbyint(value);
}

} // namespace engine
