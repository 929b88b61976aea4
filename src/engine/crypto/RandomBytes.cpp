/*
 * Fills strings with bytes from OpenSSL's generator, throwing when it reports failure, and shapes
 * sixteen of them into the text of a version 4 GUID.
 */
#include "engine/crypto/RandomBytes.h"

#include "engine/base/Errors.h"
#include "engine/crypto/Encoding.h"

#include <openssl/rand.h>

namespace engine {

std::string RandomBytes(std::size_t count) {
    std::string bytes(count, '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), count) != 1)
        throw InvalidOperation("The system has no random bytes.");
    return bytes;
}

std::string NewGuid() {
    std::string bytes = RandomBytes(16);
    bytes[6] = static_cast<char>((bytes[6] & 0x0F) | 0x40); // version 4: random
    bytes[8] = static_cast<char>((bytes[8] & 0x3F) | 0x80);
    std::string text = ToHex(bytes);
    // From the back, so that a dash doesn't shift the places still to come.
    for (const int at : {20, 16, 12, 8}) text.insert(at, "-");
    return text;
}

} // namespace engine
