#include "engine/base/Enum.h"

#include "engine/base/Text.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <stdexcept>

namespace engine {
namespace {

std::optional<std::int64_t> ParseMember(std::string_view text) {
    int base = 10;
    const bool negative = text.starts_with('-');
    if (negative) text.remove_prefix(1);
    if (text.starts_with("0x") || text.starts_with("0X")) {
        base = 16;
        text.remove_prefix(2);
    }
    while (text.ends_with('u') || text.ends_with('U') || text.ends_with('L')) text.remove_suffix(1);
    std::uint64_t value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, base);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return negative ? -static_cast<std::int64_t>(value) : static_cast<std::int64_t>(value);
}

std::optional<std::int64_t> ParseShift(std::string_view text, std::size_t sign) { // "1 << 4"
    const auto left = ParseMember(Trim(text.substr(0, sign))),
               right = ParseMember(Trim(text.substr(sign + 2)));
    return left && right ? std::optional(*left << *right) : std::nullopt;
}

bool EqualIgnoringCase(std::string_view a, std::string_view b) {
    return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                      [](unsigned char x, unsigned char y) { return std::tolower(x) == std::tolower(y); });
}

} // namespace

EnumTable::EnumTable(const char* name, std::string_view declaration) : m_typeName(name) {
    std::int64_t next = 0;
    while (!declaration.empty()) {
        const std::size_t comma = declaration.find(',');
        const std::string_view item = Trim(declaration.substr(0, comma));
        declaration = comma == std::string_view::npos ? "" : declaration.substr(comma + 1);
        if (item.empty()) continue;

        const std::size_t equals = item.find('=');
        if (equals != std::string_view::npos) {
            const std::string_view text = Trim(item.substr(equals + 1));
            const std::size_t shift = text.find("<<");
            const auto value = shift == std::string_view::npos ? ValueOf(text) : ParseShift(text, shift);
            if (!value)
                throw std::logic_error(m_typeName + ": can't read the value in '" + std::string(item) + "'");
            next = *value;
        }
        m_members.emplace_back(Trim(item.substr(0, equals)), next++);
    }
    for (std::size_t i = 0; i < m_members.size(); ++i) m_byValue.emplace_back(m_members[i].second, i);
    std::sort(m_byValue.begin(), m_byValue.end());
}

const std::string* EnumTable::NameOf(std::int64_t value) const {
    const auto found = std::lower_bound(m_byValue.begin(), m_byValue.end(), std::pair(value, 0));
    return found != m_byValue.end() && found->first == value ? &m_members[found->second].first : nullptr;
}

std::optional<std::int64_t> EnumTable::ValueOf(std::string_view name, bool ignoreCase) const {
    for (const auto& [member, value] : m_members)
        if (member == name || (ignoreCase && EqualIgnoringCase(member, name))) return value;
    return ParseMember(name);
}

} // namespace engine
