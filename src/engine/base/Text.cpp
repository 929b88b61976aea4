/*
 * Decodes, encodes and edits UTF-8 text. Reading goes through one decoder that takes a character
 * off the front of a view, and callers loop until the view is empty; writing goes through one
 * encoder. Bytes that don't decode come out as U+FFFD, one at a time, so each loop moves on
 * whatever the input. Case changes, lengths and UTF-16 conversion are built on these two, while
 * trimming, splitting and replacing work on the bytes directly.
 */
#include "engine/base/Text.h"

#include <algorithm>
#include <clocale>
#include <cwctype>

namespace engine {
namespace {

constexpr char32_t k_replacement = 0xFFFD;

// Reads the character at the start and drops it from the text.
char32_t TakeCodePoint(std::string_view& text) {
    // The text must not be empty. The lead byte is dropped at once and the following ones only
    // after all checks, so a broken sequence costs one byte and reading resumes right behind it:
    // E2 82 alone gives two U+FFFD.
    const auto lead = static_cast<unsigned char>(text.front());
    text.remove_prefix(1);
    if (lead < 0x80) return lead;
    const int more = lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : 1;
    if (lead < 0xC2 || lead > 0xF4 || text.size() < static_cast<std::size_t>(more)) return k_replacement;
    // The mask keeps the payload of the lead byte: five, four or three bits for one, two or three
    // bytes more. E2 82 AC gives 2, then 0x82, then 0x20AC.
    char32_t codePoint = lead & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        const auto next = static_cast<unsigned char>(text[i]);
        if ((next & 0xC0) != 0x80) return k_replacement;
        codePoint = codePoint << 6 | (next & 0x3F);
    }
    // Refuses characters written with more bytes than they need, such as E0 80 80 for zero, which
    // would give one character several spellings.
    constexpr char32_t k_smallest[] = {0, 0x80, 0x800, 0x10000};
    const bool isSurrogate = codePoint >= 0xD800 && codePoint <= 0xDFFF;
    if (codePoint < k_smallest[more] || codePoint > 0x10FFFF || isSurrogate) return k_replacement;
    text.remove_prefix(more);
    return codePoint;
}

void Append(std::string& text, char32_t codePoint) {
    if (codePoint < 0x80) {
        text += static_cast<char>(codePoint);
        return;
    }
    const int more = codePoint >= 0x10000 ? 3 : codePoint >= 0x800 ? 2 : 1;
    // The shift makes the lead marker: C0, E0 or F0 for one, two or three bytes that follow.
    text += static_cast<char>((0xFF00 >> (more + 1) & 0xFF) | codePoint >> (6 * more));
    for (int i = more - 1; i >= 0; --i) text += static_cast<char>(0x80 | (codePoint >> (6 * i) & 0x3F));
}

template <class Change> std::string ChangeCase(std::string_view text, Change change) {
    // Made once and kept for the whole run. Where it can't be made, the text comes back unchanged.
    static const locale_t unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    std::string changed;
    changed.reserve(text.size());
    while (!text.empty()) {
        const std::string_view before = text;
        const char32_t codePoint = TakeCodePoint(text);
        const auto other = static_cast<char32_t>(unicode ? change(codePoint, unicode) : codePoint);
        // Copies the original bytes where nothing changes, so a byte that isn't UTF-8 stays as it
        // is instead of turning into U+FFFD.
        if (other == codePoint || codePoint == k_replacement)
            changed += before.substr(0, before.size() - text.size());
        else
            Append(changed, other);
    }
    return changed;
}

} // namespace

std::string ToLower(std::string_view text) {
    return ChangeCase(text, [](wint_t c, locale_t locale) { return towlower_l(c, locale); });
}

std::string ToUpper(std::string_view text) {
    return ChangeCase(text, [](wint_t c, locale_t locale) { return towupper_l(c, locale); });
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b) {
    return a == b || ToLower(a) == ToLower(b);
}

// Knows just these six ASCII characters; a no-break space stays. The result points into the
// caller's text and must not outlive it.
std::string_view Trim(std::string_view text) {
    constexpr std::string_view k_whiteSpace = " \t\n\v\f\r";
    const std::size_t first = text.find_first_not_of(k_whiteSpace);
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(k_whiteSpace) - first + 1);
}

// "a,,b" gives "a", "" and "b"; a separator at the end gives a last empty part.
std::vector<std::string> Split(std::string_view text, std::string_view separator) {
    std::vector<std::string> parts;
    for (std::size_t end; (end = text.find(separator)) != std::string_view::npos;
         text.remove_prefix(end + separator.size()))
        parts.emplace_back(text.substr(0, end));
    parts.emplace_back(text);
    return parts;
}

std::string ReplaceAll(std::string text, std::string_view from, std::string_view to) {
    if (from.empty()) return text;
    // Moves on past what was just put in, so replacing "a" with "aa" comes to an end. Matches are
    // taken from the left: "aaa" with "aa" to "b" is "ba".
    for (std::size_t at = 0; (at = text.find(from, at)) != std::string::npos; at += to.size())
        text.replace(at, from.size(), to);
    return text;
}

// steps[i][j] is the cost of turning the first i units into the first j, so the last cell is the
// answer. It counts UTF-16 units: a character beyond U+FFFF can cost two. Time and memory grow
// with the product of both lengths.
int EditDistance(std::string_view a, std::string_view b) {
    const std::u16string from = ToUtf16(a), to = ToUtf16(b);
    std::vector<std::vector<int>> steps(from.size() + 1, std::vector<int>(to.size() + 1));
    for (std::size_t i = 0; i <= from.size(); ++i) {
        for (std::size_t j = 0; j <= to.size(); ++j) {
            if (i == 0 || j == 0) {
                steps[i][j] = int(i + j);
                continue;
            }
            const int replaced = steps[i - 1][j - 1] + (from[i - 1] != to[j - 1]);
            steps[i][j] = std::min({steps[i - 1][j] + 1, steps[i][j - 1] + 1, replaced});
            // "ab" to "ba" costs 2 by the other ways, but steps[0][0] + 1 = 1 by a swap. A swapped
            // pair isn't edited further, so "ca" to "abc" costs 3.
            if (i > 1 && j > 1 && from[i - 1] == to[j - 2] && from[i - 2] == to[j - 1])
                steps[i][j] = std::min(steps[i][j], steps[i - 2][j - 2] + 1);
        }
    }
    return steps.back().back();
}

std::size_t Utf16Length(std::string_view text) {
    std::size_t units = 0;
    while (!text.empty()) units += TakeCodePoint(text) > 0xFFFF ? 2 : 1;
    return units;
}

std::string CutToUtf16Length(std::string_view text, std::size_t units) {
    std::string_view rest = text;
    while (!rest.empty()) {
        // Reads ahead on a copy, so `rest` moves only when the character fits: a letter and an
        // emoji cut to 2 units leave just the letter.
        std::string_view next = rest;
        const std::size_t size = TakeCodePoint(next) > 0xFFFF ? 2 : 1;
        if (size > units) break;
        units -= size;
        rest = next;
    }
    return std::string(text.substr(0, text.size() - rest.size()));
}

std::u32string ToCodePoints(std::string_view text) {
    std::u32string codePoints;
    while (!text.empty()) codePoints += TakeCodePoint(text);
    return codePoints;
}

std::string FromCodePoints(std::u32string_view codePoints) {
    std::string text;
    for (const char32_t codePoint : codePoints) Append(text, codePoint);
    return text;
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    units.reserve(text.size());
    while (!text.empty()) {
        const char32_t codePoint = TakeCodePoint(text);
        // 0xD7C0 is 0xD800 less the 0x40 that 0x10000 >> 10 would add. U+1F600 gives D83D, then
        // DE00.
        if (codePoint > 0xFFFF) units += static_cast<char16_t>(0xD7C0 + (codePoint >> 10));
        units += static_cast<char16_t>(codePoint > 0xFFFF ? 0xDC00 | (codePoint & 0x3FF) : codePoint);
    }
    return units;
}

std::string FromUtf16(std::u16string_view units) {
    const auto isHalf = [&](std::size_t i, char16_t first) {
        return i < units.size() && (units[i] & 0xFC00) == first;
    };
    std::string text;
    text.reserve(units.size());
    for (std::size_t i = 0; i < units.size(); ++i) {
        // Only a first half directly followed by a second makes a pair, and both are used up: D83D
        // DE00 gives 0x10000 + 0xF400 + 0x200 = U+1F600.
        if (isHalf(i, 0xD800) && isHalf(i + 1, 0xDC00)) {
            Append(text, 0x10000 + ((units[i] & 0x3FF) << 10) + (units[i + 1] & 0x3FF));
            ++i;
        } else
            Append(text, (units[i] & 0xF800) == 0xD800 ? k_replacement : units[i]);
    }
    return text;
}

} // namespace engine
