#pragma once

#include "engine/base/Errors.h"

#include <string>
#include <string_view>

namespace engine {

struct CipherError : Error {
    explicit CipherError(const std::string& message) : Error("CipherError", message) {}
};

// AES in CBC mode with a fixed key and initialisation vector.
class AesCbc {
public:
    // How data are filled up to whole blocks of 16 bytes; the last byte tells how many were added.
    enum class Padding {
        None,     // the caller has done it
        Pkcs7,    // every added byte holds the count
        Iso10126, // the others are random
    };

    // A key of 16, 24 or 32 bytes and a vector of 16; else throws ArgumentError.
    AesCbc(std::string key, std::string vector, Padding padding = Padding::Pkcs7);

    std::string Encrypt(std::string_view data) const;
    // Throws CipherError when the data weren't enciphered so.
    std::string Decrypt(std::string_view data) const;

private:
    std::string Run(std::string_view data, bool encrypt) const;

    std::string m_key, m_vector;
    Padding m_padding;
};

} // namespace engine
