/*
 * Converts bytes to and from hexadecimal, Base64 and the percent form used in addresses. The
 * percent form is built on the hexadecimal functions, while Base64 goes through OpenSSL with
 * stricter checks before it.
 */
#include "engine/crypto/Encoding.h"

#include "engine/base/Errors.h"

#include <openssl/evp.h>

namespace engine {
namespace {

std::string WriteHex(std::string_view bytes, const char* digits) {
    std::string text;
    text.reserve(bytes.size() * 2);
    // Read as unsigned, so that the shift gives an index from 0 to 15: the byte 0xAF gives the
    // digits 10 and 15.
    for (const unsigned char byte : bytes) {
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

int DigitValue(char c) {
    if (c >= '0' && c <= '9') return c - '0';
    if (c >= 'a' && c <= 'f') return c - 'a' + 10;
    if (c >= 'A' && c <= 'F') return c - 'A' + 10;
    throw FormatError("Not a hexadecimal digit.");
}

} // namespace

std::string ToHex(std::string_view bytes) {
    return WriteHex(bytes, "0123456789abcdef");
}
std::string ToUpperHex(std::string_view bytes) {
    return WriteHex(bytes, "0123456789ABCDEF");
}

std::string FromHex(std::string_view text) {
    if (text.size() % 2 != 0) throw FormatError("A hexadecimal text needs two digits for each byte.");
    std::string bytes;
    // The first digit is the high half: "4a" gives 4 << 4 | 10, which is 74.
    for (std::size_t i = 0; i < text.size(); i += 2)
        bytes += static_cast<char>(DigitValue(text[i]) << 4 | DigitValue(text[i + 1]));
    return bytes;
}

std::string ToBase64(std::string_view bytes) {
    // Every 3 bytes begun take 4 characters: 4 bytes give 2 * 4 + 1 = 9 here, of which 8 are kept.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0'); // OpenSSL ends it with a zero
    const int size = EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                                     reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    text.resize(size);
    return text;
}

std::string FromBase64(std::string_view text) {
    const std::size_t end = text.find('=');
    // Counts everything from the first "=" on; whether it is all padding is checked below.
    const std::size_t padding = end == std::string_view::npos ? 0 : text.size() - end;
    // OpenSSL also takes line ends and padding in odd places.
    const bool isClean = text.find_first_of(" \t\r\n-") == std::string_view::npos;
    // Without any "=", end is npos and the search finds nothing, so an unpadded text passes.
    const bool isPadded = padding <= 2 && text.find_first_not_of('=', end) == std::string_view::npos;
    std::string bytes(text.size() / 4 * 3, '\0');
    // The decoder is reached only with whole groups of 4 characters; an empty text passes and
    // gives no bytes.
    const int size = isClean && isPadded && text.size() % 4 == 0
                         ? EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                                           reinterpret_cast<const unsigned char*>(text.data()), text.size())
                         : -1;
    if (size < 0) throw FormatError("Not a Base64 text.");
    // OpenSSL counts padding as decoded zero bytes. "TQ==" gives 3 bytes, and taking off the
    // padding of 2 leaves the single "M".
    bytes.resize(size - padding);
    return bytes;
}

std::string EscapeUrl(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        const auto byte = static_cast<unsigned char>(c);
        // The limit comes first because isalnum may accept higher bytes in some locales. Bytes of
        // a longer UTF-8 character are therefore escaped one by one: "é" becomes "%C3%A9".
        if (byte < 0x80 && (std::isalnum(byte) || std::string_view("-_.~").find(c) != std::string_view::npos))
            escaped += c;
        else
            escaped += "%" + ToUpperHex({&c, 1});
    }
    return escaped;
}

std::string UnescapeUrl(std::string_view text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // Near the end this holds fewer than two characters, so the "%" of "100%" or "%4" is
        // copied as it is.
        const std::string_view digits = text.substr(std::min(i + 1, text.size()), 2);
        const bool isEscaped = text[i] == '%' && digits.size() == 2 &&
                               std::isxdigit((unsigned char)digits[0]) &&
                               std::isxdigit((unsigned char)digits[1]);
        plain += isEscaped ? FromHex(digits) : std::string(1, text[i]);
        // Skips the two digits; the loop itself steps over the "%". What was decoded isn't looked
        // at again, so "%2541" gives "%41".
        if (isEscaped) i += 2;
    }
    return plain;
}

} // namespace engine
