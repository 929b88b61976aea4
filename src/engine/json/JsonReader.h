#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Errors.h"
#include "engine/base/Value.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Reads JSON piece by piece, without building a document, and says exactly where it stopped. For documents
// and records use Json.h and JsonMapping.h.
//
//   JsonReader reader(text);
//   if (reader.ReadObjectStart())
//       while (auto key = reader.ReadKey())
//           if (*key == "price") price = *reader.ReadInt(); else reader.IgnoreObject();
//
// Commas between members may be missing, numbers are doubles. All positions and lengths count UTF-16 units.
namespace engine {

// Flags: a place may accept several.
ENUM(JsonToken, std::uint16_t, Undefined = 0, Whitespace = 1, Null = 2, True = 4, False = 8, String = 16,
     Number = 32, ObjectBegin = 64, ObjectEnd = 128, ArrayBegin = 256, ArrayEnd = 512, Colon = 1024,
     Comma = 2048)
constexpr JsonToken operator|(JsonToken a, JsonToken b) {
    return JsonToken(std::uint16_t(a) | std::uint16_t(b));
}
std::string ToText(JsonToken tokens); // "Null, String"

struct TextLocation {
    std::u16string_view text;
    int position = 0;
    int line = 0, column = 0; // from 0
    std::string context;      // what stands around, with ^ at the position

    static TextLocation Create(std::u16string_view text, int offset, int position, int contextSize);
    std::string ToText() const; // "(column,line) context"
};

struct ParseException : Error {
    ParseException(const std::string& message, TextLocation location, std::string lastToken)
        : Error("ParseException", message), location(std::move(location)), lastToken(std::move(lastToken)) {
        this->location.text = {}; // the text may be gone when this is caught
    }
    TextLocation location;
    std::string lastToken;
};

// A string as it stands in the source. Its escapes are decoded, and checked, when it is asked for: then a bad
// one throws ArgumentError.
class JsonString {
public:
    explicit JsonString(std::string_view text);
    JsonString(std::shared_ptr<const std::u16string> base, int offset, int escapedLength)
        : m_base(std::move(base)), m_offset(offset), m_escapedLength(escapedLength) {}

    int Length() const { return int(Decode().size()); }
    int EscapedLength() const { return m_escapedLength; }
    bool IsEmpty() const { return m_escapedLength == 0; }
    std::string ToText() const;
    std::int32_t Hash() const;

    // Two of them are equal when they are written alike; with a text, when they say the same.
    bool operator==(const JsonString& other) const { return Raw() == other.Raw(); }
    bool operator==(std::string_view text) const;

private:
    std::u16string_view Raw() const { return std::u16string_view(*m_base).substr(m_offset, m_escapedLength); }
    std::u16string Decode() const;
    char16_t ReadCharAt(std::size_t& index) const;

    std::shared_ptr<const std::u16string> m_base;
    int m_offset = 0, m_escapedLength = 0;
};

class JsonReader {
public:
    explicit JsonReader(std::string_view text, int offset = 0);
    // A copy goes on from the same place: for looking ahead.
    JsonReader(const JsonReader&) = default;

    // Starts are false after a null. ReadKey gives nothing at the object's end.
    bool ReadObjectStart();
    std::optional<JsonString> ReadKey();
    bool ReadArrayStart();
    bool ReadArrayInitial(); // is there a first element?
    bool ReadArrayNext();    // is there another?

    void ReadNull();
    // Nothing for null.
    std::optional<std::int32_t> ReadInt();
    std::optional<std::int64_t> ReadLong();
    std::optional<float> ReadFloat();
    std::optional<double> ReadDouble();
    std::optional<bool> ReadBool();
    std::optional<JsonString> ReadString();
    Value ReadDictionary();
    Value ReadList();
    Value ReadObject(); // any value, with all that is in it

    void IgnoreObject();
    JsonToken Peek() const;

private:
    char16_t At(std::size_t index) const { return index < m_text->size() ? (*m_text)[index] : u'\0'; }
    JsonToken Next();
    void Expect(JsonToken actual, JsonToken expected) const;
    JsonString ParseString();
    bool ParseBool();
    void ParseNull();
    double ParseNumber();
    std::optional<double> ReadNumberOrNull();
    bool TakeWord(std::u16string_view word);
    void Enter();
    void Leave() { --m_depth; }
    [[noreturn]] void ThrowError(const std::string& message) const;

    std::shared_ptr<const std::u16string> m_text;
    std::size_t m_position, m_tokenPosition;
    int m_depth = 0;
};

namespace JsonReaderUtils {

// Reads each element with the function given; nothing for null.
template <class Read> auto ParseList(JsonReader& reader, Read read) {
    std::optional<std::vector<decltype(read(reader))>> list;
    if (!reader.ReadArrayStart()) return list;
    list.emplace();
    for (bool more = reader.ReadArrayInitial(); more; more = reader.ReadArrayNext())
        list->push_back(read(reader));
    return list;
}

template <class Read> auto ParseDictionary(JsonReader& reader, Read read) {
    std::optional<OrderedMap<std::string, decltype(read(reader))>> map;
    if (!reader.ReadObjectStart()) return map;
    map.emplace();
    while (const auto key = reader.ReadKey()) {
        auto value = read(reader);
        (*map)[key->ToText()] = std::move(value);
    }
    return map;
}

} // namespace JsonReaderUtils
} // namespace engine
