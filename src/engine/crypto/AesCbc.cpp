/*
 * Enciphers and deciphers with AES-CBC through OpenSSL, but does the padding itself, since it
 * offers kinds that OpenSSL's own padding doesn't cover. Encrypt pads and then calls Run; Decrypt
 * calls Run and then checks and removes the padding. Each call starts from the same vector, so no
 * call continues the chain of an earlier one.
 */
#include "engine/crypto/AesCbc.h"

#include "engine/crypto/RandomBytes.h"

#include <memory>
#include <openssl/evp.h>

namespace engine {
namespace {

constexpr std::size_t k_block = 16;

} // namespace

AesCbc::AesCbc(std::string key, std::string vector, Padding padding)
    : m_key(std::move(key)), m_vector(std::move(vector)), m_padding(padding) {
    // The length of the key chooses AES-128, AES-192 or AES-256 in Run, which relies on this
    // check.
    if (m_key.size() != 16 && m_key.size() != 24 && m_key.size() != 32)
        throw ArgumentError("An AES key has 16, 24 or 32 bytes.");
    if (m_vector.size() != k_block) throw ArgumentError("An AES initialisation vector has 16 bytes.");
}

std::string AesCbc::Run(std::string_view data, bool encrypt) const {
    const EVP_CIPHER* kind = m_key.size() == 16   ? EVP_aes_128_cbc()
                             : m_key.size() == 24 ? EVP_aes_192_cbc()
                                                  : EVP_aes_256_cbc();
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  EVP_CIPHER_CTX_free);
    const auto bytes = [](auto& text) { return reinterpret_cast<const unsigned char*>(text.data()); };
    // OpenSSL may ask for up to a block more room than the input has; the string is cut to the
    // written size below.
    std::string result(data.size() + k_block, '\0');
    auto* out = reinterpret_cast<unsigned char*>(result.data());
    int size = 0, last = 0;
    const bool done =
        EVP_CipherInit_ex(context.get(), kind, nullptr, bytes(m_key), bytes(m_vector), encrypt) &&
        EVP_CIPHER_CTX_set_padding(context.get(), 0) &&
        EVP_CipherUpdate(context.get(), out, &size, bytes(data), data.size()) &&
        EVP_CipherFinal_ex(context.get(), out + size, &last);
    if (!done) throw CipherError("The data aren't whole blocks of 16 bytes.");
    result.resize(size + last);
    return result;
}

std::string AesCbc::Encrypt(std::string_view data) const {
    if (m_padding == Padding::None) return Run(data, true);
    // Between 1 and 16, never 0: 20 bytes get 12 more, and 16 bytes get a whole block, so that
    // Decrypt always finds a count.
    const std::size_t added = k_block - data.size() % k_block;
    std::string padded(data);
    padded += m_padding == Padding::Pkcs7 ? std::string(added, static_cast<char>(added)) : RandomBytes(added);
    // Needed for Iso10126, where the last byte is random until now; for Pkcs7 it already holds the
    // count.
    padded.back() = static_cast<char>(added);
    return Run(padded, true);
}

std::string AesCbc::Decrypt(std::string_view data) const {
    std::string plain = Run(data, false);
    if (m_padding == Padding::None) return plain;
    // Read as unsigned, so bytes above 127 don't turn negative. Empty data give 0, which is
    // refused below.
    const std::size_t added = plain.empty() ? 0 : static_cast<unsigned char>(plain.back());
    const auto isWrong = [&](char c) { return static_cast<unsigned char>(c) != added; };
    // The range is checked first, because the iterator plain.end() - added depends on it. For
    // Iso10126 the count is all that can be checked, as the other added bytes are random.
    if (added < 1 || added > k_block ||
        (m_padding == Padding::Pkcs7 && std::any_of(plain.end() - added, plain.end(), isWrong)))
        throw CipherError("The data don't decipher with this key.");
    plain.resize(plain.size() - added);
    return plain;
}

} // namespace engine
