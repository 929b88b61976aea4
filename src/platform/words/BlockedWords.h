#pragma once

#include <string>
#include <string_view>

// Words that players may not show each other: content/data/Words.json counts inside other words too, and
// WholeWords.json (short insults that innocent words hold) only by itself.
namespace platform::BlockedWords {

// As names are compared: in lower case, signs and digits as the letters that they resemble, and nothing but
// a to z, spaces and hyphens.
std::string Reduce(std::string_view text);
std::string WithoutAccents(std::string_view text); // é as e

// Whole words count in English and in the language given ("de"); "all": in every one.
bool AreIn(std::string_view text, std::string_view language = "all");

// A message with "***" in the place of each blocked word, also of those in other scripts.
inline constexpr char k_mask[] = "***";
std::string Mask(std::string_view text, std::string_view language = "all");

} // namespace platform::BlockedWords
