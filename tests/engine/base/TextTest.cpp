#include "engine/base/Text.h"
#include "engine/base/Errors.h"
#include "engine/base/TextFormat.h"
#include "engine/base/Value.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

ENUM(Metal, int, Iron = 1, Gold)

TEST(TextFormat, FillsPlaces) {
    struct Case {
        std::string filled, expected;
    } cases[] = {
        {FormatText("{0} of {1}", 3, "five"), "3 of five"},
        {FormatText("{0,5}|{0,-5}|", 42), "   42|42   |"},
        {FormatText("{{{0}}}", 1), "{1}"},
        {FormatText("{0:n0}", 1234567), "1,234,567"},
        {FormatText("{0:n0}", -999), "-999"},
        {FormatText("{0:n0}", 0.4f), "0"},
        {FormatText("{0:n}", 1234.567), "1,234.57"},
        {FormatText("{0:0.0}%", 12.25), "12.3%"},
        {FormatText("{0:0.0}", -0.04), "0.0"},
        {FormatText("{0:0.00}", 2.675), "2.68"},
        {FormatText("{0:0.00}", 9.999f), "10.00"},
        {FormatText("{0:#.00}", 0), ".00"},
        {FormatText("{0:#.00}", 12.5), "12.50"},
        {FormatText("{0:# ##0}", 1234), "1 234"},
        {FormatText("{0:#.##0}", 1234), "1234.000"},
        {FormatText("{0:#,##0.##}", 1234567.5), "1,234,567.5"},
        {FormatText("{0:0%}", 0.256), "26%"},
        {FormatText("{0:X4}", 255), "00FF"},
        {FormatText("{0:x}", -1), "ffffffff"},
        {FormatText("{0:D3}", -7), "-007"},
        {FormatText("{0:f6}", 0.5f), "0.500000"},
        {FormatText("{0} {1} {2}", true, Metal::Gold, Value(2.5f)), "True Gold 2.5"},
        {FormatText("{0}", std::optional<int>()), ""},
        // What doesn't fit stays as it is.
        {FormatText("{0} {1} {NAME} {", 7), "7 {1} {NAME} {"},
        {FormatText("100%s {0:q}", 7), "100%s {0:q}"},
    };
    for (const Case& c : cases) EXPECT_EQ(c.filled, c.expected);
    EXPECT_THROW(FormatTextStrictly("{1}", 7), FormatError);
    EXPECT_THROW(FormatTextStrictly("{", 7), FormatError);
}

TEST(NumberText, WritesTheShortForm) {
    struct Case {
        std::string text, expected;
    } cases[] = {
        {ToText(100.f), "100"},
        {ToText(0.1f), "0.1"},
        {ToText(-2.50f), "-2.5"},
        {ToText(0.0001f), "0.0001"},
        {ToText(0.00001f), "1E-05"},
        {ToText(1234567.f), "1234567"},
        {ToText(16777216.f), "1.677722E+07"},
        {ToText(1.0 / 3), "0.333333333333333"},
        {ToText(1e15), "1E+15"},
        {ToText(-0.0), "0"},
        {ToExactText(16777216.f), "16777216"},
        {ToExactText(0.1), "0.1"},
        {ToExactText(0.1 + 0.2), "0.30000000000000004"},
    };
    for (const Case& c : cases) EXPECT_EQ(c.text, c.expected);
}

TEST(NumberText, ReadsOnlyWholeNumbersThatFit) {
    EXPECT_EQ(ParseNumber<int>(" +12 "), 12);
    EXPECT_EQ(ParseNumber<int>("2147483648"), std::nullopt);
    EXPECT_EQ(ParseNumber<int>("5.0"), std::nullopt);
    EXPECT_EQ(ParseNumber<int>(""), std::nullopt);
    EXPECT_EQ(ParseNumber<std::int64_t>("-9223372036854775808"), INT64_MIN);
    EXPECT_EQ(ParseNumber<float>("1E-05"), 1e-5f);
    EXPECT_EQ(ParseNumber<float>("1,5"), std::nullopt);
    EXPECT_EQ(ParseBool("TRUE"), true);
    EXPECT_EQ(ParseBool("1"), std::nullopt);
    EXPECT_EQ(RoundHalfToEven(2.5f), 2);
    EXPECT_EQ(RoundHalfToEven(-3.5), -4);
}

TEST(Text, CountsAndCutsInUtf16Units) {
    const std::string text = "aé😀b";
    EXPECT_EQ(Utf16Length(text), 5u);
    EXPECT_EQ(CutToUtf16Length(text, 3), "aé");
    EXPECT_EQ(CutToUtf16Length(text, 4), "aé😀");
    EXPECT_EQ(FromCodePoints(ToCodePoints(text)), text);
    EXPECT_EQ(ToCodePoints("a\xC3"), U"a\uFFFD");
}

TEST(Text, FoldsCaseBeyondAscii) {
    EXPECT_EQ(ToUpper("déjà vu ж"), "DÉJÀ VU Ж");
    EXPECT_TRUE(EqualsIgnoringCase("ÉTÉ", "été"));
}

} // namespace
} // namespace engine
