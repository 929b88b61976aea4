#pragma once

#include "engine/crypto/AesCbc.h"

#include <string>
#include <string_view>

namespace game {

// Enciphers single lines of text as Base64. The same line looks different each time.
class RijndaelConverter {
public:
    // The key in hexadecimal digits, the vector as 16 bytes.
    RijndaelConverter(std::string_view hexKey, std::string vector);

    // A blank line gives an empty one.
    std::string Encrypt(std::string_view text) const;
    // Throws when the text wasn't enciphered with this key.
    std::string Decrypt(std::string_view text) const;

private:
    engine::AesCbc m_aes;
};

} // namespace game
