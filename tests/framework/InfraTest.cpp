/*
 * Checks the helpers for packing, enciphering and converting, either against known results or by
 * reading back what was written. Input that doesn't fit, such as a wrong length or a time out of
 * range, has to raise an error and not return wrong data.
 */
#include "engine/crypto/Encoding.h"
#include "framework/infra/CompressUtils.h"
#include "framework/infra/CryptoExtensions.h"
#include "framework/infra/DateTimeUtils.h"
#include "framework/infra/LocalFileReader.h"
#include "framework/infra/LocalFileWriter.h"
#include "framework/infra/StringExtensions.h"
#include "framework/infra/VGPDRepository.h"
#include "tests/GameTest.h"

namespace game {
namespace {

class Infra : public GameTest {};

TEST_F(Infra, PacksTextsWithTheirLength) {
    const std::string text(1000, 'x');
    const std::string block = engine::FromBase64(CompressUtils::CompressGzip(text));
    // The block starts with the length of the unpacked text in four bytes, lowest first: 1000 is
    // 0x3e8, hence e8 03 00 00. The mark of gzip, 1f 8b, follows.
    EXPECT_EQ(engine::ToHex(block.substr(0, 6)), "e80300001f8b");
    EXPECT_EQ(CompressUtils::DecompressGzip(engine::ToBase64(block)), text);
    EXPECT_EQ(CompressUtils::DecompressGzip(CompressUtils::CompressGzip("")), "");

    // Only the length is exchanged, the packed data stays. The last two stand for 999 and 1001,
    // one off the true 1000 on either side.
    for (const char* length : {"ffffffff", "e7030000", "e9030000"}) // negative, too short, too long
        EXPECT_THROW(
            CompressUtils::DecompressGzip(engine::ToBase64(engine::FromHex(length) + block.substr(4))),
            engine::Error);
}

TEST_F(Infra, AnEncipheredFileReadsBackTheSame) {
    const auto file = DataFolder() / "events";
    const std::string key = "00112233445566778899aabbccddeeff", vector(16, 'v');
    EncryptedLocalWriter writer(file, key, vector);
    for (const char* line : {"a", "", "b"}) writer.WriteLine(line);
    writer.Close();

    EncryptedLocalReader reader(file, key, vector);
    EXPECT_EQ(reader.ReadLine(), "a");
    // An empty line comes back as empty text, which differs from the nullopt that marks the end of
    // the file.
    EXPECT_EQ(reader.ReadLine(), "");
    EXPECT_EQ(reader.ReadLine(), "b");
    EXPECT_EQ(reader.ReadLine(), std::nullopt);
    // No line break follows the last line.
    EXPECT_EQ(EncryptedLocalReader(file, key, vector).ReadToEnd(), "a\n\nb");
    EXPECT_NE(LocalFileReader(file).ReadLine(), "a");
}

TEST_F(Infra, SmallHelpers) {
    EXPECT_EQ(CryptoExtensions::ToMD5("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(StringExtensions::Base64ToUrl("a+b/c=="), "a-b_c");
    // A line break at the end does not make the check fail.
    EXPECT_TRUE(StringExtensions::IsAlphaNumericWithUnderscore("a_1\n"));
    EXPECT_FALSE(StringExtensions::IsAlpha(""));
    // Half a second before the epoch is rounded down to -1, not towards zero.
    EXPECT_EQ(DateTimeExtensions::ToEpochSeconds(DateTimeUtils::FromEpochSeconds(0) -
                                                 engine::TimeSpan::FromSeconds(0.5)),
              -1);
    EXPECT_THROW(DateTimeUtils::FromEpochSeconds(1'700'000'000'000), engine::OutOfRange); // milliseconds
    // Halves go to the even second: 0.5 becomes 0 and 1.5 becomes 2.
    for (const auto& [milliseconds, seconds] : {std::pair(500, 0), std::pair(1500, 2)})
        EXPECT_EQ(DateTimeExtensions::ToUnixTime(engine::DateTime::FromUnixMilliseconds(milliseconds)),
                  seconds);
    EXPECT_TRUE(VGPDRepository::IsInstalled("Debian/SQLite3"));
}

} // namespace
} // namespace game
