#pragma once

#include <string_view>

// What players may call their dragons and camps.
namespace platform::PlayerNames {

// Letters, decimal digits, punctuation and spaces of the languages that the game speaks; no symbols, loose
// accents or pictures.
bool MayHold(char32_t letter);
bool IsValidCampName(std::string_view name); // nor may it lead to the web

} // namespace platform::PlayerNames
