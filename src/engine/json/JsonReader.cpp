/*
 * Reads JSON step by step from a shared UTF-16 copy of the text. Next skips blanks, takes just the
 * first character of a token and marks where it began; the Parse methods then finish that token,
 * so they must follow a Next that found its kind. Callers walk an object with ReadObjectStart and
 * then ReadKey until it gives nothing, a list with ReadArrayStart, ReadArrayInitial and
 * ReadArrayNext, reading one value in between. ReadObject builds whole values that way and
 * IgnoreObject skips them. Strings come out as JsonString, a stretch of the same text that is
 * decoded when asked.
 */
#include "engine/json/JsonReader.h"

#include "engine/base/NumberText.h"
#include "engine/base/Text.h"

#include <cmath>
#include <limits>

namespace engine {
namespace {

constexpr int k_deepest = 500; // reading recurses

// Wider than JSON's own four blanks: also vertical tab, form feed, next line (133) and no-break
// space (160).
bool IsJsonBlank(char16_t c) {
    return (c >= 9 && c <= 13) || c == ' ' || c == 133 || c == 160;
}

// A token is known by its first character.
JsonToken TokenOf(char16_t c) {
    if (IsJsonBlank(c)) return JsonToken::Whitespace;
    switch (c) {
    case u'"':
        return JsonToken::String;
    case u',':
        return JsonToken::Comma;
    case u':':
        return JsonToken::Colon;
    case u'[':
        return JsonToken::ArrayBegin;
    case u']':
        return JsonToken::ArrayEnd;
    case u'{':
        return JsonToken::ObjectBegin;
    case u'}':
        return JsonToken::ObjectEnd;
    case u't':
        return JsonToken::True;
    case u'f':
        return JsonToken::False;
    case u'n':
        return JsonToken::Null;
    default:
        return c == u'-' || (c >= u'0' && c <= u'9') ? JsonToken::Number : JsonToken::Undefined;
    }
}

bool EndsNumber(char16_t c) {
    return IsJsonBlank(c) || std::u16string_view(u"{}[],:\"").find(c) != std::u16string_view::npos;
}

bool IsJsonDigit(char16_t c) {
    return c >= u'0' && c <= u'9';
}

// Cuts toward zero and holds to the limits, because casting a double outside the range of T is
// undefined: for int32, -2.9 gives -2 and 3e9 gives 2147483647.
template <class T> T Truncated(double value) {
    if (std::isnan(value)) return 0;
    constexpr double k_limit = -double(std::numeric_limits<T>::min()); // a power of two, so exact
    if (value >= k_limit) return std::numeric_limits<T>::max();
    return value < -k_limit ? std::numeric_limits<T>::min() : static_cast<T>(value);
}

} // namespace

std::string ToText(JsonToken tokens) {
    if (tokens == JsonToken::Undefined) return "Undefined";
    std::string text;
    for (const auto& [name, value] : EnumTableOf(tokens).Members())
        if (value & std::int64_t(tokens)) text += (text.empty() ? "" : ", ") + name;
    return text;
}

// Counts lines and columns from offset up to position; the column is 0 again after each newline.
// The context is the text up to contextSize on both sides, put on one line.
TextLocation TextLocation::Create(std::u16string_view text, int offset, int position, int contextSize) {
    TextLocation location{text, position};
    for (int i = offset; i < position; ++i) {
        ++location.column;
        if (text[i] != u'\n') continue;
        ++location.line;
        location.column = 0;
    }
    const int from = std::max(position - contextSize, offset);
    const int to = std::min(position + contextSize, int(text.size()));
    std::u16string around(text.substr(from, to - from));
    std::replace_if(around.begin(), around.end(), [](char16_t c) { return c == u'\n' || c == u'\t'; }, u' ');
    if (position < to) around.insert(position - from, u"^");
    location.context = FromUtf16(around);
    return location;
}

std::string TextLocation::ToText() const {
    return "(" + std::to_string(column) + "," + std::to_string(line) + ") " + context;
}

JsonString::JsonString(std::string_view text)
    : m_base(std::make_shared<std::u16string>(ToUtf16(text))), m_escapedLength(int(m_base->size())) {}

char16_t JsonString::ReadCharAt(std::size_t& index) const {
    const std::u16string_view raw = Raw();
    const auto fail = [&](const std::string& problem, std::size_t at) {
        throw ArgumentError(problem + std::to_string(m_offset + at) + ".  String: " + FromUtf16(*m_base));
    };
    const char16_t c = raw[index++];
    if (c != u'\\') return c;
    // Past the end it reads as 0, which is no known letter, so a lone backslash at the end throws
    // instead of reading on.
    const char16_t letter = index < raw.size() ? raw[index] : u'\0';
    if (letter == u'u') {
        int unit = 0;
        for (int i = 0; i < 4; ++i) {
            ++index;
            const char16_t digit = index < raw.size() ? raw[index] : u'\0';
            // isxdigit is defined only for values of an unsigned char, so larger ones are refused
            // first.
            if (digit >= 0x80 || !std::isxdigit(digit)) fail("Invalid hex character at position ", index);
            unit = unit * 16 + (IsJsonDigit(digit) ? digit - u'0' : (digit | 32) - u'a' + 10);
        }
        ++index;
        return char16_t(unit);
    }
    // Both texts run in parallel: n is at place 5 in the first, the newline at place 5 in the
    // second.
    constexpr std::u16string_view k_letters = u"\"/\\bfnrt", k_meanings = u"\"/\\\b\f\n\r\t";
    const std::size_t known = k_letters.find(letter);
    if (known == k_letters.npos)
        fail("Invalid escape sequence '" + FromUtf16({&letter, 1}) + "' at pos ", index);
    ++index;
    return k_meanings[known];
}

std::u16string JsonString::Decode() const {
    std::u16string decoded;
    for (std::size_t i = 0; i < Raw().size();) decoded += ReadCharAt(i);
    return decoded;
}

std::string JsonString::ToText() const {
    return FromUtf16(Decode());
}

std::int32_t JsonString::Hash() const {
    std::uint32_t hash = 1;
    for (const char16_t c : Decode()) hash = hash * 33 + c;
    return hash ? std::int32_t(hash) : 1;
}

bool JsonString::operator==(std::string_view text) const {
    return Decode() == ToUtf16(text);
}

// The offset counts UTF-16 units, not bytes of the UTF-8 text passed in.
JsonReader::JsonReader(std::string_view text, int offset)
    : m_text(std::make_shared<std::u16string>(ToUtf16(text))), m_position(offset), m_tokenPosition(offset) {}

void JsonReader::ThrowError(const std::string& message) const {
    const std::u16string_view text = *m_text;
    // ParseString can step past the end after a last backslash; without this limit,
    // TextLocation::Create would read beyond the text.
    const std::size_t position = std::min(m_position, text.size());
    const std::size_t token = std::min(m_tokenPosition, position);
    throw ParseException(message, TextLocation::Create(text, 0, int(position), 32),
                         FromUtf16(text.substr(token, position - token)));
}

JsonToken JsonReader::Next() {
    while (m_position < m_text->size() && IsJsonBlank(At(m_position))) ++m_position;
    m_tokenPosition = m_position;
    if (m_position >= m_text->size()) ThrowError("Unexpected end of text");
    return TokenOf(At(m_position++));
}

// Runs on a copy, so this reader stays where it is; the text is shared, not copied.
JsonToken JsonReader::Peek() const {
    return JsonReader(*this).Next();
}

void JsonReader::Expect(JsonToken actual, JsonToken expected) const {
    if (!(std::uint16_t(actual) & std::uint16_t(expected)))
        ThrowError("Unexpected token '" + engine::ToText(actual) + "' expected '" + engine::ToText(expected) +
                   "'");
}

// False means the value was null and is fully read; ReadKey must not follow then.
bool JsonReader::ReadObjectStart() {
    const JsonToken token = Next();
    Expect(token, JsonToken::Null | JsonToken::ObjectBegin);
    if (token == JsonToken::Null) ParseNull();
    return token == JsonToken::ObjectBegin;
}

std::optional<JsonString> JsonReader::ReadKey() {
    JsonToken token = Next();
    if (token == JsonToken::ObjectEnd) return std::nullopt;
    // The first key has no comma before it. After a comma a key has to come, so {"a":1,} throws.
    if (token == JsonToken::Comma) token = Next();
    Expect(token, JsonToken::String);
    const JsonString key = ParseString();
    Expect(Next(), JsonToken::Colon);
    return key;
}

bool JsonReader::ReadArrayStart() {
    const JsonToken token = Next();
    Expect(token, JsonToken::Null | JsonToken::ArrayBegin);
    if (token == JsonToken::Null) ParseNull();
    return token == JsonToken::ArrayBegin;
}

bool JsonReader::ReadArrayInitial() {
    // The bracket of an empty list is taken, but a first element is left for the caller to read.
    if (Peek() != JsonToken::ArrayEnd) return true;
    Next();
    return false;
}

bool JsonReader::ReadArrayNext() {
    const JsonToken token = Next();
    if (token == JsonToken::ArrayEnd) return false;
    Expect(token, JsonToken::Comma);
    return true;
}

bool JsonReader::TakeWord(std::u16string_view word) {
    // TokenOf judged by the first letter alone, so the whole word is compared here, from the
    // token's beginning.
    if (m_text->compare(m_tokenPosition, word.size(), word) != 0) return false;
    m_position = m_tokenPosition + word.size();
    return true;
}

void JsonReader::ParseNull() {
    if (!TakeWord(u"null"))
        ThrowError("Unexpected string when null expected at '" + std::to_string(m_tokenPosition) + "'");
}

bool JsonReader::ParseBool() {
    if (TakeWord(u"true")) return true;
    if (!TakeWord(u"false"))
        ThrowError("Unexpected string when bool expected at '" + std::to_string(m_tokenPosition) + "'");
    return false;
}

JsonString JsonReader::ParseString() {
    const std::size_t begin = m_position;
    // An escaped character is stepped over, so \" doesn't end the string. The escapes themselves
    // are checked only on decoding.
    for (; m_position < m_text->size() && At(m_position) != u'"'; ++m_position)
        if (At(m_position) == u'\\') ++m_position;
    if (m_position >= m_text->size()) ThrowError("Unexpected end of text");
    return {m_text, int(begin), int(m_position++ - begin)};
}

// Decimals are whole numbers times a power of ten, so that 0.3 is 0.30000000000000004 for every reader of
// these documents.
double JsonReader::ParseNumber() {
    constexpr double k_enough = 1e300; // further digits change nothing, but they would make it infinite
    std::size_t at = m_tokenPosition;
    const bool isNegative = At(at) == u'-';
    at += isNegative;
    // All digits go into mantissa and exponent keeps count of the decimals: 12.5e3 gives 125 and
    // -1, then -1 + 3 = 2, so 125 * 100 = 12500.
    double mantissa = 0;
    int exponent = 0;
    const auto foldDigits = [&](bool areDecimals) {
        for (; IsJsonDigit(At(at)); ++at) {
            const bool counts = mantissa < k_enough;
            if (counts) mantissa = mantissa * 10 + (At(at) - u'0');
            // A whole digit that is dropped still makes the number ten times larger, so exponent
            // rises; a dropped decimal changes nothing (+1 - 1).
            exponent += int(!counts) - int(areDecimals);
        }
    };
    const auto endsHere = [&] { return at >= m_text->size() || EndsNumber(At(at)); };
    const auto value = [&] {
        constexpr int k_least = -300; // smaller powers lose digits, or are 0
        // Zero returns at once, as 0e999 would be 0 times infinity, which is NaN.
        if (mantissa == 0 || exponent == 0) return mantissa;
        if (exponent >= k_least) return mantissa * std::pow(10.0, exponent);
        // An exponent of -310 is applied as 1e-300 and then 1e-10.
        return mantissa * std::pow(10.0, k_least) * std::pow(10.0, exponent - k_least);
    };

    foldDigits(false);
    if (endsHere()) {
        m_position = at;
        return (isNegative ? -value() : value()) + 0.0; // a whole -0 is 0
    }
    if (At(at) == u'.') {
        ++at;
        foldDigits(true);
    }
    if (At(at) == u'e' || At(at) == u'E') {
        ++at;
        const int sign = At(at) == u'-' ? -1 : 1;
        if (At(at) == u'-' || At(at) == u'+') ++at;
        int written = 0;
        // The cap keeps int from overflowing, however long the exponent is.
        for (; IsJsonDigit(At(at)); ++at) written = std::min(written * 10 + (At(at) - u'0'), 100000);
        exponent += sign * written;
    }
    if (!endsHere()) ThrowError("Unexpected character after number");
    m_position = at;
    // Here, unlike for a whole number, -0.0 keeps its sign.
    return isNegative ? -value() : value();
}

void JsonReader::ReadNull() {
    Expect(Next(), JsonToken::Null);
    ParseNull();
}

std::optional<double> JsonReader::ReadNumberOrNull() {
    const JsonToken token = Next();
    Expect(token, JsonToken::Null | JsonToken::Number);
    if (token == JsonToken::Number) return ParseNumber();
    ParseNull();
    return std::nullopt;
}

std::optional<std::int32_t> JsonReader::ReadInt() {
    const auto number = ReadNumberOrNull();
    return number ? std::optional(Truncated<std::int32_t>(*number)) : std::nullopt;
}
std::optional<std::int64_t> JsonReader::ReadLong() {
    // Numbers pass through double, so whole ones are exact up to 2^53.
    const auto number = ReadNumberOrNull();
    return number ? std::optional(Truncated<std::int64_t>(*number)) : std::nullopt;
}
std::optional<float> JsonReader::ReadFloat() {
    const auto number = ReadNumberOrNull();
    return number ? std::optional(float(*number)) : std::nullopt;
}
std::optional<double> JsonReader::ReadDouble() {
    return ReadNumberOrNull();
}

std::optional<bool> JsonReader::ReadBool() {
    const JsonToken token = Next();
    Expect(token, JsonToken::Null | JsonToken::True | JsonToken::False);
    if (token != JsonToken::Null) return ParseBool();
    ParseNull();
    return std::nullopt;
}

std::optional<JsonString> JsonReader::ReadString() {
    const JsonToken token = Next();
    Expect(token, JsonToken::Null | JsonToken::String);
    if (token == JsonToken::String) return ParseString();
    ParseNull();
    return std::nullopt;
}

void JsonReader::Enter() {
    // 500 levels pass and the 501st throws; each container must call Leave once when it is done.
    if (++m_depth > k_deepest) ThrowError("Too many values inside each other");
}

Value JsonReader::ReadDictionary() {
    if (!ReadObjectStart()) return {};
    Enter();
    ValueMap map;
    while (const auto key = ReadKey()) {
        const std::string name = key->ToText();
        // A key that comes twice keeps its last value.
        map[name] = ReadObject();
    }
    Leave();
    return map;
}

Value JsonReader::ReadList() {
    if (!ReadArrayStart()) return {};
    Enter();
    ValueList list;
    for (bool more = ReadArrayInitial(); more; more = ReadArrayNext()) list.push_back(ReadObject());
    Leave();
    return list;
}

Value JsonReader::ReadObject() {
    // Only looks, because ReadDictionary and ReadList take their opening bracket themselves; for
    // other tokens Next follows.
    const JsonToken token = Peek();
    if (token == JsonToken::ObjectBegin) return ReadDictionary();
    if (token == JsonToken::ArrayBegin) return ReadList();
    Next();
    switch (token) {
    case JsonToken::Null:
        ParseNull();
        return {};
    case JsonToken::True:
    case JsonToken::False:
        return ParseBool();
    case JsonToken::String:
        return ParseString().ToText();
    case JsonToken::Number:
        // Whole numbers come as double too.
        return ParseNumber();
    default:
        ThrowError("Unexpected token: " + engine::ToText(token));
    }
}

void JsonReader::IgnoreObject() {
    const JsonToken token = Peek();
    if (token == JsonToken::ObjectBegin) {
        Enter();
        ReadObjectStart();
        while (ReadKey()) IgnoreObject();
        Leave();
    } else if (token == JsonToken::ArrayBegin) {
        Enter();
        ReadArrayStart();
        for (bool more = ReadArrayInitial(); more; more = ReadArrayNext()) IgnoreObject();
        Leave();
    } else if (token == JsonToken::String)
        ReadString(); // undecoded
    else
        ReadObject();
}

} // namespace engine
