/*
 * Gives digests as text, for places that can't take raw bytes.
 */
#pragma once

#include "engine/crypto/Digest.h"
#include "engine/crypto/Encoding.h"

#include <string>
#include <string_view>

namespace game::CryptoExtensions {

// 32 lower-case hexadecimal digits.
inline std::string ToMD5(std::string_view text) {
    return engine::ToHex(engine::Md5(text));
}
// Base64 with padding: 28 characters.
inline std::string ToHMACSHA1(std::string_view input, std::string_view key) {
    // HmacSha1 takes the key first, the reverse of this function's order; swapped arguments would
    // still compile.
    return engine::ToBase64(engine::HmacSha1(key, input));
}

} // namespace game::CryptoExtensions
