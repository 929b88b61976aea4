/*
 * Computes digests, keyed digests and password keys with OpenSSL. The public functions only choose
 * the algorithm, while two helpers do the work and turn a failure into InvalidOperation.
 */
#include "engine/crypto/Digest.h"

#include "engine/base/Errors.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

namespace engine {
namespace {

std::string Digest(const EVP_MD* kind, std::string_view data) {
    // Large enough for any digest of OpenSSL; the call sets size to the bytes really written.
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int size = 0;
    if (!EVP_Digest(data.data(), data.size(), digest, &size, kind, nullptr))
        throw InvalidOperation("This digest isn't available.");
    // The size is given because raw digests may contain zero bytes, at which a plain C string
    // would end. MD5 fills 16 bytes, SHA-1 20 and SHA-256 32.
    return {reinterpret_cast<char*>(digest), size};
}

std::string Hmac(const EVP_MD* kind, std::string_view key, std::string_view data) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int size = 0;
    // HMAC returns null on failure, otherwise a pointer to the given buffer.
    if (!HMAC(kind, key.data(), key.size(), reinterpret_cast<const unsigned char*>(data.data()), data.size(),
              digest, &size))
        throw InvalidOperation("This digest isn't available.");
    return {reinterpret_cast<char*>(digest), size};
}

} // namespace

std::string Md5(std::string_view data) {
    return Digest(EVP_md5(), data);
}
std::string Sha1(std::string_view data) {
    return Digest(EVP_sha1(), data);
}
std::string Sha256(std::string_view data) {
    return Digest(EVP_sha256(), data);
}
std::string HmacSha1(std::string_view key, std::string_view data) {
    return Hmac(EVP_sha1(), key, data);
}
std::string HmacSha256(std::string_view key, std::string_view data) {
    return Hmac(EVP_sha256(), key, data);
}

std::string Pbkdf2(std::string_view password, std::string_view salt, int rounds) {
    // The length of this string sets how many bytes are derived.
    std::string key(32, '\0');
    // The same key comes out only for the same password, salt and rounds, so whoever needs it
    // again must keep the salt and the rounds.
    if (!PKCS5_PBKDF2_HMAC(password.data(), int(password.size()),
                           reinterpret_cast<const unsigned char*>(salt.data()), int(salt.size()), rounds,
                           EVP_sha256(), int(key.size()), reinterpret_cast<unsigned char*>(key.data())))
        throw InvalidOperation("This digest isn't available.");
    return key;
}

} // namespace engine
