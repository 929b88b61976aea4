/*
 * Decides which characters and camp names are allowed. IsValidCampName puts each code point to
 * MayHold, then refuses the usual marks of a web address; an empty name fails at once.
 */
#include "platform/words/PlayerNames.h"

#include "engine/base/Text.h"

#include <algorithm>
#include <cwctype>
#include <locale.h>

namespace platform {

bool PlayerNames::MayHold(char32_t letter) {
    static constexpr std::pair<char32_t, char32_t> k_symbols[] = {
        {U'$', U'$'},     {U'+', U'+'},     {U'<', U'>'},     {U'^', U'^'},     {U'`', U'`'},
        {U'|', U'|'},     {U'~', U'~'},     {0xA2, 0xA6},     {0xA8, 0xA9},     {0xAC, 0xAC},
        {0xAE, 0xB4},     {0xB8, 0xB9},     {0xBC, 0xBE},     {0xD7, 0xD7},     {0xF7, 0xF7},
        {0x300, 0x36F},   {0x1AB0, 0x1AFF}, {0x1DC0, 0x1DFF}, {0x2044, 0x2044}, {0x2052, 0x2052},
        {0x2070, 0x209F}, {0x20A0, 0x20FF}, {0x2100, 0x2BFF}, {0xFE00, 0xFE2F}, {0x10000, 0x10FFFF}};
    // A locale of its own, made once, keeps the answer independent of the language that the
    // program runs in.
    static const locale_t s_anyLanguage = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    const auto c = wint_t(letter);
    // The table is asked first because the character classes are too generous: '$' counts as
    // punctuation for iswpunct_l, and only its entry here keeps it out.
    return std::ranges::none_of(
               k_symbols,
               [&](const auto& range) { return range.first <= letter && letter <= range.second; }) &&
           (iswalnum_l(c, s_anyLanguage) || iswpunct_l(c, s_anyLanguage) || iswspace_l(c, s_anyLanguage));
}

bool PlayerNames::IsValidCampName(std::string_view name) {
    return !name.empty() && std::ranges::all_of(engine::ToCodePoints(name), MayHold) &&
           !name.starts_with("www.") && !name.ends_with(".com") && name.find("://") == name.npos;
}

} // namespace platform
