#pragma once

#include <string>
#include <string_view>

namespace game::StringExtensions {

std::string ToBase64(std::string_view text);
// The form for addresses: "-" and "_" for "+" and "/", no padding.
std::string Base64ToUrl(std::string_view base64);

// Nothing but plain letters (and digits, and "_"); false for an empty text. One line feed at the end is
// allowed.
bool IsAlpha(std::string_view text);
bool IsAlphaNumeric(std::string_view text);
bool IsAlphaNumericWithUnderscore(std::string_view text);

} // namespace game::StringExtensions
