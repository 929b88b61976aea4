/*
 * Writes floating and whole numbers as text and reads them back. A floating value is first rounded
 * to a set count of significant digits and held as decimal digits with a movable point, so later
 * rounding, grouping and percent work on digits instead of binary fractions. Whole numbers keep
 * all their digits and join that path for formats other than d, x and g. NaN and the infinities
 * must be answered before the digits are made, as they have none.
 */
#include "engine/base/NumberText.h"

#include "engine/base/Errors.h"
#include "engine/base/Text.h"

#include <algorithm>
#include <charconv>
#include <fmt/format.h>

namespace engine {
namespace {

// The float nearest 0.1 is about 0.1000000015; at seven digits that tail rounds away and 0.1 is
// left.
constexpr int k_floatDigits = 7, k_doubleDigits = 15;

// A number written out: 0.DIGITS times ten to the power of `point`. Zero has no digits.
struct Decimal {
    bool negative = false;
    std::string digits;
    int point = 0;

    // Gives '0' outside the stored digits, so callers can walk over places that Trim removed: 100
    // is stored as "1" with point 3.
    char DigitAt(int index) const {
        return index >= 0 && index < static_cast<int>(digits.size()) ? digits[index] : '0';
    }

    // When no digit stays, point and sign are reset too, which is why -0.0 and a negative number
    // that rounds to nothing lose their minus.
    void Trim() {
        digits.erase(digits.find_last_not_of('0') + 1);
        if (digits.empty()) *this = {};
    }

    // 0.996 to two decimals: digits 996, point 0, kept 2. The 6 rounds up, both nines go, and "1"
    // with point 1 is left, which reads 1.00.
    void RoundToDecimals(int decimals) {
        const int kept = point + decimals;
        if (kept >= static_cast<int>(digits.size())) return;
        // With `kept` at 0 the first digit still decides, so 0.005 to two decimals becomes 0.01.
        // Below 0 the number is under a tenth of the last place and falls to zero.
        const bool up = kept >= 0 && digits[kept] >= '5';
        digits.resize(std::max(kept, 0));
        if (up) {
            const std::size_t last = digits.find_last_not_of('9');
            if (last == std::string::npos) {
                digits = "1";
                ++point;
            } else {
                ++digits[last];
                digits.resize(last + 1);
            }
        }
        Trim();
    }
};

// 1234.5 at seven digits is printed as 1.234500e+03. The digits are joined without their point,
// and the exponent goes up by one because `point` counts from before the first digit: 12345 with
// point 4. The value must be finite, else there is no exponent to find.
Decimal ToDecimal(double value, int significantDigits) {
    const std::string text = fmt::format("{:.{}e}", std::abs(value), significantDigits - 1);
    const std::size_t exponent = text.find('e');
    Decimal decimal{std::signbit(value), text.substr(0, 1), std::atoi(text.c_str() + exponent + 1) + 1};
    if (exponent > 2) decimal.digits += text.substr(2, exponent - 2);
    decimal.Trim();
    return decimal;
}

std::optional<std::string> NotFiniteText(double value) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
    return std::nullopt;
}

// Exponents from -4 to significantDigits - 1 are written plainly: as floats, 0.0001 and 1234567
// stay so, while 0.00001 becomes 1E-05 and ten million 1E+07.
std::string GeneralText(double value, int significantDigits) {
    if (const auto text = NotFiniteText(value)) return *text;
    const Decimal decimal = ToDecimal(value, significantDigits);
    if (decimal.digits.empty()) return "0";
    std::string text = decimal.negative ? "-" : "";
    const int exponent = decimal.point - 1;
    if (exponent <= -5 || exponent >= significantDigits) {
        text += decimal.digits[0];
        if (decimal.digits.size() > 1) text += "." + decimal.digits.substr(1);
        return text + fmt::format("E{}{:02}", exponent < 0 ? '-' : '+', std::abs(exponent));
    }
    if (decimal.point <= 0) return text + "0." + std::string(-decimal.point, '0') + decimal.digits;
    for (int i = 0; i < std::max<int>(decimal.point, decimal.digits.size()); ++i) {
        if (i == decimal.point) text += '.';
        text += decimal.DigitAt(i);
    }
    return text;
}

std::string FixedText(Decimal decimal, int decimals, bool grouped) {
    decimal.RoundToDecimals(decimals);
    std::string text = decimal.negative ? "-" : "";
    if (decimal.point <= 0) text += '0';
    for (int i = 0; i < decimal.point; ++i) {
        // A comma goes where a multiple of three digits is still to come: 1234567 has point 7, so
        // before i = 1 and i = 4.
        if (grouped && i > 0 && (decimal.point - i) % 3 == 0) text += ',';
        text += decimal.DigitAt(i);
    }
    if (decimals > 0) text += '.';
    for (int i = 0; i < decimals; ++i) text += decimal.DigitAt(decimal.point + i);
    return text;
}

bool IsPlace(char c) {
    return c == '0' || c == '#';
}

// What a picture such as "#,##0.0" asks for. A '0' is always written, and so is all between it and the point.
struct PicturePlaces {
    int whole = 0, leastWhole = 0, decimals = 0, leastDecimals = 0;

    // "#,##0.0" gives whole 4, leastWhole 1, decimals 1 and leastDecimals 1.
    PicturePlaces(std::string_view picture, std::size_t pointAt) {
        for (std::size_t i = 0; i < picture.size(); ++i) {
            if (!IsPlace(picture[i])) continue;
            if (i < pointAt) {
                ++whole;
                if (picture[i] == '0' || leastWhole > 0) ++leastWhole;
            } else {
                ++decimals;
                if (picture[i] == '0') leastDecimals = decimals;
            }
        }
    }
};

// The places are filled from the point outwards, all else is copied.
std::string PictureText(Decimal decimal, std::string_view picture) {
    const std::size_t pointAt = picture.find('.');
    const PicturePlaces places(picture, pointAt);
    const bool grouped = picture.substr(0, pointAt).find(',') != std::string_view::npos;
    // Must come before rounding, so that 0.256 in "0%" becomes 26%. Zero keeps point 0, or it
    // would seem to have whole digits.
    if (!decimal.digits.empty()) decimal.point += 2 * int(std::ranges::count(picture, '%'));
    decimal.RoundToDecimals(places.decimals);

    std::string text = decimal.negative ? "-" : "";
    const int wholeDigits = std::max(decimal.point, places.leastWhole);
    const auto writeWhole = [&](int left) { // the digit that has so many whole digits to its right
        text += decimal.DigitAt(decimal.point - 1 - left);
        if (grouped && left > 0 && left % 3 == 0) text += ',';
    };
    int place = places.whole, nextDecimal = 0;
    for (std::size_t i = 0; i < picture.size(); ++i) {
        if (i == pointAt) {
            // The point shows when a 0 stands after it or rounding left decimals: 2 in "0.#" is
            // just 2.
            if (std::max<int>(places.leastDecimals, decimal.digits.size() - decimal.point) > 0) text += '.';
        } else if (!IsPlace(picture[i])) {
            if (picture[i] != ',' || i > pointAt) text += picture[i];
        } else if (i < pointAt) {
            // 1234 in the picture "0" has one place for four digits: the loop writes 1, 2 and 3,
            // then the place itself writes 4.
            if (place == places.whole) // the first one also takes what has no place of its own
                for (int left = wholeDigits - 1; left >= places.whole; --left) writeWhole(left);
            if (--place < wholeDigits) writeWhole(place);
        } else {
            const int digit = decimal.point + nextDecimal++;
            if (nextDecimal <= places.leastDecimals || digit < static_cast<int>(decimal.digits.size()))
                text += decimal.DigitAt(digit);
        }
    }
    return text;
}

// `format` must not be empty. A first letter names a kind, anything else starts a picture.
std::string FormatDecimal(Decimal decimal, std::string_view format) {
    if (!std::isalpha(static_cast<unsigned char>(format[0]))) return PictureText(std::move(decimal), format);
    int decimals = 2;
    if (format.size() > 1) {
        const auto given = ParseNumber<std::int32_t>(format.substr(1));
        if (!given || *given < 0 || *given > 99) throw FormatError();
        decimals = *given;
    }
    switch (std::tolower(format[0])) {
    case 'f':
        return FixedText(std::move(decimal), decimals, false);
    case 'n':
        return FixedText(std::move(decimal), decimals, true);
    case 'p':
        if (!decimal.digits.empty()) decimal.point += 2;
        return FixedText(std::move(decimal), decimals, true) + " %";
    default:
        throw FormatError();
    }
}

// Rounding happens twice, here to significant digits and later to decimals. The double 1.005 lies
// slightly below that, yet "f2" gives 1.01, since fifteen digits restore the 5.
std::string FormatFloating(double value, int significantDigits, std::string_view format) {
    if (format.empty() || format == "g" || format == "G") return GeneralText(value, significantDigits);
    if (const auto text = NotFiniteText(value)) return *text;
    return FormatDecimal(ToDecimal(value, significantDigits), format);
}

template <class T> std::optional<T> Parse(std::string_view text) {
    text = Trim(text);
    // from_chars takes no plus sign, so one is dropped; "+-5" keeps its plus and is therefore
    // refused.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return value;
}

} // namespace

std::string ToText(float value) {
    return GeneralText(value, k_floatDigits);
}
std::string ToText(double value) {
    return GeneralText(value, k_doubleDigits);
}

std::string ToExactText(float value) {
    const std::string text = ToText(value);
    return Parse<float>(text) == value ? text : GeneralText(value, 9);
}

// Seventeen digits tell any two doubles apart, as nine do for floats. 0.1 + 0.2 shows as 0.3 at
// fifteen digits, which reads back as another number, so 0.30000000000000004 is written. A reading
// that fails compares unequal and leads to the longer text too.
std::string ToExactText(double value) {
    const std::string text = ToText(value);
    return Parse<double>(text) == value ? text : GeneralText(value, 17);
}

std::string FormatNumber(float value, std::string_view format) {
    return FormatFloating(value, k_floatDigits, format);
}
std::string FormatNumber(double value, std::string_view format) {
    return FormatFloating(value, k_doubleDigits, format);
}

// `bits` is the two's complement pattern at the number's own width, so a 32-bit -1 in "x" is
// ffffffff.
std::string FormatWholeNumber(bool negative, std::uint64_t magnitude, std::uint64_t bits,
                              std::string_view format) {
    const std::string digits = std::to_string(magnitude);
    const char kind = format.empty() ? 'd' : std::tolower(format[0]);
    if (kind != 'd' && kind != 'x' && kind != 'g') {
        // The point is taken from the full length before Trim cuts zeros: 1200 becomes 12 with
        // point 4.
        Decimal decimal{negative, digits, static_cast<int>(digits.size())};
        decimal.Trim();
        return FormatDecimal(std::move(decimal), format);
    }
    const auto width = format.size() > 1 ? ParseNumber<std::int32_t>(format.substr(1)) : 0;
    if (!width || *width < 0 || *width > 99) throw FormatError();
    if (kind == 'x')
        return format[0] == 'X' ? fmt::format("{:0{}X}", bits, *width) : fmt::format("{:0{}x}", bits, *width);
    // Zeros pad the digits and the sign comes on top: -42 in "d5" is -00042.
    return (negative ? "-" : "") + (kind == 'd' ? fmt::format("{:0>{}}", digits, *width) : digits);
}

template <> std::optional<std::int32_t> ParseNumber(std::string_view text) {
    return Parse<std::int32_t>(text);
}
template <> std::optional<std::int64_t> ParseNumber(std::string_view text) {
    return Parse<std::int64_t>(text);
}
template <> std::optional<std::uint32_t> ParseNumber(std::string_view text) {
    return Parse<std::uint32_t>(text);
}
template <> std::optional<std::uint64_t> ParseNumber(std::string_view text) {
    return Parse<std::uint64_t>(text);
}
template <> std::optional<float> ParseNumber(std::string_view text) {
    return Parse<float>(text);
}
template <> std::optional<double> ParseNumber(std::string_view text) {
    return Parse<double>(text);
}

std::optional<bool> ParseBool(std::string_view text) {
    text = Trim(text);
    if (EqualsIgnoringCase(text, "true")) return true;
    if (EqualsIgnoringCase(text, "false")) return false;
    return std::nullopt;
}

} // namespace engine
