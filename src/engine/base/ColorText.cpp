#include "engine/base/ColorText.h"

#include <charconv>

namespace engine {

std::optional<Color> ParseColor(std::string_view text) {
    if (text.starts_with('#')) text.remove_prefix(1);
    if (text.size() != 6 && text.size() != 8) return std::nullopt;
    std::uint32_t value = 0;
    const auto end = text.data() + text.size();
    if (std::from_chars(text.data(), end, value, 16).ptr != end) return std::nullopt;
    return text.size() == 6 ? Color::Rgb(value) : Color::Rgb(value >> 8, float(value & 255) / 255.f);
}

} // namespace engine
