/*
 * Checks digests, text encodings, AES-CBC, gzip and GUIDs against known results and against their
 * own inverses. Fixed values tie the output to the standards, and round trips cover lengths around
 * group and block borders. Malformed input has to throw the error type of its area: FormatError,
 * CipherError or GzipError. The tests share no state and can run in any order.
 */
#include "engine/crypto/AesCbc.h"
#include "engine/crypto/Digest.h"
#include "engine/crypto/Encoding.h"
#include "engine/crypto/Gzip.h"
#include "engine/crypto/RandomBytes.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

TEST(Digest, GivesThePublishedValues) {
    const std::string data = "what do ya want for nothing?"; // from RFC 2202 and RFC 4231
    EXPECT_EQ(ToHex(Md5("abc")), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(ToUpperHex(Sha1("abc")), "A9993E364706816ABA3E25717850C26C9CD0D89D");
    EXPECT_EQ(ToHex(Sha256("abc")), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    EXPECT_EQ(ToHex(HmacSha1("Jefe", data)), "effcdf6ae5eb2fa2d27416d5f184df9c259a7c79");
    EXPECT_EQ(ToHex(HmacSha256("Jefe", data)),
              "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
    EXPECT_EQ(Crc32("123456789"), 0xCBF43926u);
}

TEST(Encoding, ReadsOnlyWhatItWrites) {
    // The explicit length is needed because a plain C string would end at the leading zero byte.
    const std::string bytes("\0\xFF\x10z", 4);
    // The sizes go through each Base64 remainder: 1 byte needs two padding signs, 2 bytes need one
    // and 3 need none.
    for (std::size_t size = 0; size <= bytes.size(); ++size) {
        EXPECT_EQ(FromBase64(ToBase64(bytes.substr(0, size))), bytes.substr(0, size));
        EXPECT_EQ(FromHex(ToUpperHex(bytes.substr(0, size))), bytes.substr(0, size));
    }
    EXPECT_EQ(ToBase64("ab"), "YWI=");
    // In turn: padding missing, a foreign character, padding in the middle, nothing but padding,
    // and a trailing line break.
    for (const char* bad : {"YWI", "YWI*", "Y=I=", "====", "YWI=\n"})
        EXPECT_THROW(FromBase64(bad), FormatError) << bad;
    // In UTF-8 é is two bytes, so it becomes two escapes; the tilde needs none.
    EXPECT_EQ(EscapeUrl("a b&é~"), "a%20b%26%C3%A9~");
    EXPECT_THROW(FromHex("abc"), FormatError);
    EXPECT_THROW(FromHex("0g"), FormatError);
}

TEST(AesCbc, DeciphersWhatItEnciphered) {
    // The first block of NIST SP 800-38A, F.2.1
    const AesCbc published(FromHex("2b7e151628aed2a6abf7158809cf4f3c"),
                           FromHex("000102030405060708090a0b0c0d0e0f"), AesCbc::Padding::None);
    EXPECT_EQ(ToHex(published.Encrypt(FromHex("6bc1bee22e409f96e93d7e117393172a"))),
              "7649abac8119b246cee98e9b12e9197d");
    // Without padding the text has to fill whole blocks of 16 bytes, and 5 bytes don't.
    EXPECT_THROW(published.Encrypt("short"), CipherError);

    const std::string key(32, 'k'), vector(16, 'v');
    for (const auto padding : {AesCbc::Padding::Pkcs7, AesCbc::Padding::Iso10126}) {
        const AesCbc cipher(key, vector, padding);
        for (const std::string data : {"", "a line", "sixteen bytes ok"}) {
            const std::string secret = cipher.Encrypt(data);
            // Both schemes add 1 to 16 bytes: texts of 0 and 6 bytes become 16, and a full block
            // of 16 becomes 32.
            EXPECT_EQ(secret.size(), data.size() / 16 * 16 + 16);
            EXPECT_EQ(cipher.Decrypt(secret), data);
        }
        EXPECT_THROW(cipher.Decrypt(""), CipherError);
        EXPECT_THROW(cipher.Decrypt("odd length"), CipherError);
    }
    const AesCbc random(key, vector, AesCbc::Padding::Iso10126);
    // ISO 10126 pads with random bytes, so the same key, vector and text give different results.
    EXPECT_NE(random.Encrypt("a line"), random.Encrypt("a line"));
}

TEST(Gzip, UnpacksWithinItsLimit) {
    const std::string data(200'000, 'x');
    const std::string packed = Gzip(data);
    EXPECT_TRUE(IsGzip(packed));
    // The limit is inclusive: 200,000 bytes fit a limit of 200,000, and a limit one lower throws.
    EXPECT_EQ(Gunzip(packed, data.size()), data);
    EXPECT_EQ(Gunzip(Gzip("")), "");
    EXPECT_THROW(Gunzip(packed, data.size() - 1), GzipError);
    // The missing byte belongs to the gzip trailer, so even complete data is refused without its
    // full checksum and length.
    EXPECT_THROW(Gunzip(packed.substr(0, packed.size() - 1)), GzipError);
    EXPECT_THROW(Gunzip("plain text"), GzipError);
}

TEST(Guid, IsALowerCaseTextOfItsOwn) {
    // The fixed 4 and the digit from 8 to b are the version and variant of a random UUID.
    EXPECT_THAT(NewGuid(),
                testing::MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}"));
    EXPECT_NE(NewGuid(), NewGuid());
}

} // namespace
} // namespace engine
