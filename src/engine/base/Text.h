#pragma once

#include <string>
#include <string_view>
#include <vector>

// Helpers for UTF-8 texts. They never depend on the device's language.
namespace engine {

std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);

// Without white space at both ends.
std::string_view Trim(std::string_view text);
// Always one part more than there are separators; "" gives one empty part.
std::vector<std::string> Split(std::string_view text, std::string_view separator);
inline std::vector<std::string> Split(std::string_view text, char separator) {
    return Split(text, {&separator, 1});
}
std::string ReplaceAll(std::string text, std::string_view from, std::string_view to);
// How many letters must be added, removed, replaced or swapped with their neighbour to make one from the
// other.
int EditDistance(std::string_view a, std::string_view b);

// Lengths that other systems count are UTF-16 units: a character beyond U+FFFF counts as two.
std::size_t Utf16Length(std::string_view text);
// The start of the text, at most so many units long; never cuts a character in half.
std::string CutToUtf16Length(std::string_view text, std::size_t units);

// One item for each character; a byte that isn't UTF-8 becomes U+FFFD.
std::u32string ToCodePoints(std::string_view text);
std::string FromCodePoints(std::u32string_view codePoints);
std::u16string ToUtf16(std::string_view text);
std::string FromUtf16(std::u16string_view units); // half a pair becomes U+FFFD

} // namespace engine
