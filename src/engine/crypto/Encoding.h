#pragma once

#include <string>
#include <string_view>

// Bytes written as text. Reading throws FormatError.
namespace engine {

std::string ToHex(std::string_view bytes); // lower case
std::string ToUpperHex(std::string_view bytes);
std::string FromHex(std::string_view text); // either case

std::string ToBase64(std::string_view bytes); // with padding
std::string FromBase64(std::string_view text);

// For a value inside an address: all but letters, digits and "-_.~" as %20 and the like.
std::string EscapeUrl(std::string_view text);
std::string UnescapeUrl(std::string_view text); // what isn't escaped rightly stays as it is

} // namespace engine
