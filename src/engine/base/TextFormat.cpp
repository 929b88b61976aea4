/*
 * Fills numbered places in a text, such as {0}, {1,8} or {0:0.0}, with arguments. One scanner
 * copies plain text, turns doubled braces into single ones and hands the rest to a function that
 * parses the place and writes its argument. A place that can't be filled is either kept as written
 * or raises FormatError, depending on the entry point.
 */
#include "engine/base/TextFormat.h"

#include "engine/base/Errors.h"
#include "engine/base/Text.h"
#include "engine/base/Value.h"

namespace engine {
namespace {

// The text between a pair of braces, filled; nothing when it doesn't fit the arguments.
std::optional<std::string> FillPlace(std::string_view place, std::span<const TextArgument> arguments) {
    const std::size_t colon = place.find(':');
    const std::string_view format = colon == std::string_view::npos ? "" : place.substr(colon + 1);
    // The format is cut off before the comma is sought, else the comma in {0:#,##0} would be taken
    // for the start of a width.
    place = place.substr(0, colon);
    const std::size_t comma = place.find(',');
    const auto index = ParseNumber<std::uint32_t>(place.substr(0, comma));
    const auto width =
        comma == std::string_view::npos ? 0 : ParseNumber<std::int32_t>(place.substr(comma + 1));
    // An empty or named place such as {} or {name} has no index and ends here too.
    if (!index || *index >= arguments.size() || !width || std::abs(*width) > 1000) return std::nullopt;

    std::string text;
    try {
        text = arguments[*index].Write(format);
    } catch (const FormatError&) {
        return std::nullopt;
    }
    // The width counts UTF-16 units. A positive one pads on the left, a negative one on the right:
    // 42 in {0,5} gets three spaces before it. Longer text is never cut.
    const int missing = std::abs(*width) - static_cast<int>(Utf16Length(text));
    if (missing > 0) text.insert(*width > 0 ? 0 : text.size(), missing, ' ');
    return text;
}

std::string Fill(std::string_view text, std::span<const TextArgument> arguments, bool strict) {
    std::string filled;
    for (std::size_t at = 0; at < text.size();) {
        const char c = text[at];
        if (c != '{' && c != '}') {
            const std::size_t next = std::min(text.find_first_of("{}", at), text.size());
            filled += text.substr(at, next - at);
            at = next;
            continue;
        }
        // Checked before places, so "{{0}}" comes out as "{0}".
        if (at + 1 < text.size() && text[at + 1] == c) {
            filled += c;
            at += 2;
            continue;
        }
        const std::size_t end = c == '{' ? text.find('}', at) : std::string_view::npos;
        const auto place = end == std::string_view::npos
                               ? std::nullopt
                               : FillPlace(text.substr(at + 1, end - at - 1), arguments);
        if (!place && strict) throw FormatError();
        // When not strict, just the brace is kept and scanning goes on behind it, so a later place
        // still gets filled: "{x} {0}" with 7 gives "{x} 7". Text that was filled in isn't scanned
        // again, so its braces stay.
        filled += place ? *place : std::string(1, c);
        at = place ? end + 1 : at + 1;
    }
    return filled;
}

} // namespace

// The format counts only for these four number types; other values ignore it.
std::string FormatValue(const Value& value, std::string_view format) {
    if (value.Is<std::int32_t>()) return FormatNumber(value.As<std::int32_t>(), format);
    if (value.Is<std::int64_t>()) return FormatNumber(value.As<std::int64_t>(), format);
    if (value.Is<float>()) return FormatNumber(value.As<float>(), format);
    if (value.Is<double>()) return FormatNumber(value.As<double>(), format);
    return value.ToText();
}

std::string FormatTextWith(std::string_view text, std::span<const TextArgument> arguments) {
    return Fill(text, arguments, false);
}

std::string FormatTextStrictlyWith(std::string_view text, std::span<const TextArgument> arguments) {
    return Fill(text, arguments, true);
}

} // namespace engine
