#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

// Declares an enumeration whose members can be written and read by name:
//
//   ENUM(CurrencyID, int, None = 0, Coins, Gems = 7)
//
// Values may be whole numbers, shifts (1 << 3) and earlier members. ENUM_IN_CLASS does the same inside a
// class. The tables are never destroyed, for workers may still read an answer while the program ends.
#define ENUM(Name, Underlying, ...)                                                                          \
    enum class Name : Underlying { __VA_ARGS__ };                                                            \
    inline const ::engine::EnumTable& EnumTableOf(Name) {                                                    \
        static const ::engine::EnumTable& table = *new ::engine::EnumTable(#Name, #__VA_ARGS__);             \
        return table;                                                                                        \
    }

#define ENUM_IN_CLASS(Name, Underlying, ...)                                                                 \
    enum class Name : Underlying { __VA_ARGS__ };                                                            \
    friend const ::engine::EnumTable& EnumTableOf(Name) {                                                    \
        static const ::engine::EnumTable& table = *new ::engine::EnumTable(#Name, #__VA_ARGS__);             \
        return table;                                                                                        \
    }

namespace engine {

// The names and values of one enumeration, parsed from the text of its declaration.
class EnumTable {
public:
    EnumTable(const char* name, std::string_view declaration);

    const std::string& TypeName() const { return m_typeName; }
    const std::vector<std::pair<std::string, std::int64_t>>& Members() const { return m_members; }

    // The first name declared for the value, or null.
    const std::string* NameOf(std::int64_t value) const;
    std::optional<std::int64_t> ValueOf(std::string_view name, bool ignoreCase = false) const;

private:
    std::string m_typeName;
    std::vector<std::pair<std::string, std::int64_t>> m_members; // in order of declaration
    std::vector<std::pair<std::int64_t, int>> m_byValue;         // sorted
};

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) {
    { EnumTableOf(e) } -> std::same_as<const EnumTable&>;
};

// The member's name; the number where the value has none.
template <NamedEnum E> std::string EnumName(E value) {
    const std::string* name = EnumTableOf(E{}).NameOf(static_cast<std::int64_t>(value));
    return name ? *name : std::to_string(static_cast<std::int64_t>(value));
}

// Reads an exact member name or a decimal number.
template <NamedEnum E> std::optional<E> EnumParse(std::string_view text) {
    const auto value = EnumTableOf(E{}).ValueOf(text);
    return value ? std::optional(static_cast<E>(*value)) : std::nullopt;
}

template <NamedEnum E> std::optional<E> EnumParseIgnoreCase(std::string_view text) {
    const auto value = EnumTableOf(E{}).ValueOf(text, true);
    return value ? std::optional(static_cast<E>(*value)) : std::nullopt;
}

template <NamedEnum E> bool EnumIsDefined(E value) {
    return EnumTableOf(E{}).NameOf(static_cast<std::int64_t>(value)) != nullptr;
}

// All members in order of declaration.
template <NamedEnum E> const std::vector<E>& EnumValues() {
    static const std::vector<E> values = [] {
        std::vector<E> all;
        for (const auto& [name, value] : EnumTableOf(E{}).Members()) all.push_back(static_cast<E>(value));
        return all;
    }();
    return values;
}

} // namespace engine
