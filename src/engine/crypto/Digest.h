#pragma once

#include <string>
#include <string_view>

// Digests as raw bytes; see Encoding.h for their text forms.
namespace engine {

std::string Md5(std::string_view data);
std::string Sha1(std::string_view data);
std::string Sha256(std::string_view data);
std::string HmacSha1(std::string_view key, std::string_view data);
std::string HmacSha256(std::string_view key, std::string_view data);
// For passwords, which are easy to guess: each try costs so many rounds of HMAC-SHA256. 32 bytes.
std::string Pbkdf2(std::string_view password, std::string_view salt, int rounds);

} // namespace engine
