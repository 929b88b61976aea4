/*
 * Writes JSON straight into one string, and puts in the commas and line breaks itself. Three
 * pieces of state steer it: m_groups holds the closing brackets still owed, innermost last;
 * m_comma says that a value stands before; m_keyWritten that a key waits for its value.
 * BeforeValue checks and uses them, AfterValue sets the flags for what comes next. SerializedJson
 * copies ready JSON text into the same string, checks it token by token against the same m_groups,
 * and sets both flags by how the text ended, so that normal writing can go on.
 */
#include "engine/json/JsonWriter.h"

#include "engine/base/Errors.h"
#include "engine/base/Text.h"

namespace engine {
namespace {

std::string QuotedJson(std::string_view text) {
    std::string json = "\"";
    for (std::size_t i = 0; i < text.size(); ++i) {
        constexpr std::string_view k_meanings = "\b\t\n\f\r\"\\", k_letters = "btnfr\"\\";
        const unsigned char c = text[i];
        const unsigned char next = i + 1 < text.size() ? text[i + 1] : 0;
        const bool isLateControl = c == 0xC2 && next < 0xA0; // 128 to 159, two bytes each
        if (const std::size_t special = k_meanings.find(char(c)); special != k_meanings.npos)
            json += {'\\', k_letters[special]};
        else if (c < 32 || c == 127 || isLateControl) {
            json += "\\u" + FormatNumber(int(isLateControl ? next : c), "X4");
            i += isLateControl;
        } else
            json += char(c);
    }
    return json + '"';
}

char ClosingOf(char bracket) {
    return bracket == '[' ? ']' : '}';
}
const char* GroupName(char closing) {
    return closing == ']' ? "array" : "object";
}
bool IsJsonDigit(char c) {
    return c >= '0' && c <= '9';
}

} // namespace

void JsonWriter::EmitNewline() {
    if (!prettyPrint) return;
    m_text += '\n';
    // One tabString for each open group, so m_groups must be changed first: Begin pushes before it
    // calls this and End pops, which lines the closing bracket up with the line that opened it.
    for (std::size_t i = 0; i < m_groups.size(); ++i) m_text += tabString;
}

void JsonWriter::BeforeValue() {
    // Inside an object a value needs a key first. Outside all groups nothing is refused, and a
    // second value follows after a comma.
    if (!m_groups.empty() && m_groups.back() == '}' && !m_keyWritten)
        throw InvalidOperation("Attempted to write a value when an object key was expected.");
    if (m_comma) {
        m_text += ',';
        EmitNewline();
    }
    m_comma = false;
}

void JsonWriter::AfterValue() {
    m_keyWritten = false;
    m_comma = true;
}

void JsonWriter::WriteValue(std::string_view json) {
    BeforeValue();
    m_text += json;
    AfterValue();
}

void JsonWriter::Write(std::string_view text) {
    WriteValue(QuotedJson(text));
}

void JsonWriter::ObjectKey(std::string_view key) {
    // Set first, or BeforeValue would refuse the key itself. It stays set for the value, which
    // gets no comma because BeforeValue has cleared m_comma.
    m_keyWritten = true;
    BeforeValue();
    m_text += QuotedJson(key) + ':';
}

void JsonWriter::Begin(char bracket) {
    BeforeValue();
    m_text += bracket;
    m_groups += ClosingOf(bracket);
    m_keyWritten = false;
    EmitNewline();
}

// Takes the closing bracket, which is what m_groups holds.
void JsonWriter::End(char bracket) {
    const std::string name = GroupName(bracket);
    if (m_groups.empty())
        throw InvalidOperation("Attempted to end an " + name + " while not in an " + name + ".");
    const char open = m_groups.back();
    m_groups.pop_back();
    if (open != bracket)
        throw InvalidOperation("Attempted to end an " + name + " while inside an " + GroupName(open) + ".");
    EmitNewline();
    m_text += bracket;
    AfterValue();
}

// Checks a text while writing it anew.
class SerializedJson {
public:
    SerializedJson(JsonWriter& out, std::string_view text) : m_out(out), m_text(text) {}

    // Blanks between tokens are stepped over without Take, so they aren't copied. What was copied
    // before a failure stays in the writer's text.
    void Write() {
        while (m_at < m_text.size()) {
            const char c = m_text[m_at];
            if (c == '"')
                WriteString();
            else if (c == '-' || IsJsonDigit(c))
                WriteNumber();
            else if (c == 't' || c == 'f' || c == 'n')
                WriteWord(c == 't' ? "true" : c == 'f' ? "false" : "null");
            else if (!IsBlank(c))
                WriteSign(c);
            else
                ++m_at;
        }
        if (m_last == ',') Fail("Ending comma in serialized JSON string");
        m_out.m_comma = FollowsValue(); // else it ends where a value may begin
        // A text may end in the middle: after {"a": the object stays in m_groups and the writer
        // takes a value next.
        m_out.m_keyWritten = m_last == ':';
    }

private:
    static bool IsBlank(char c) { return c == ' ' || c == '\t' || c == '\n' || c == '\r'; }
    // Judges by the last character taken: e ends true and false, l ends null. Line breaks from
    // EmitNewline don't pass through Take, and so don't count.
    bool FollowsValue() const {
        return IsJsonDigit(m_last) || std::string_view("\"]}el").find(m_last) != std::string_view::npos;
    }

    [[noreturn]] void Fail(const std::string& problem) const {
        throw ArgumentError(problem + ".  String: " + std::string(m_text));
    }
    // The position given is in bytes, the one reported in UTF-16 units: in "é"x the x is at byte 4
    // and reported at index 3.
    [[noreturn]] void FailAt(const std::string& problem, std::size_t at) const {
        Fail(problem + " at index " + std::to_string(Utf16Length(m_text.substr(0, at))));
    }
    std::string CharacterAt(std::size_t at) const {
        std::size_t end = at + 1;
        while (end < m_text.size() && (m_text[end] & 0xC0) == 0x80) ++end;
        return std::string(m_text.substr(at, end - at));
    }

    // At least one character must be left, and count must not go past the end, since m_last is
    // read just before the new m_at.
    void Take(std::size_t count = 1) {
        m_out.m_text += m_text.substr(m_at, count);
        m_at += count;
        m_last = m_text[m_at - 1];
    }

    void WriteWord(std::string_view word) {
        if (FollowsValue() || m_text.substr(m_at, word.size()) != word)
            FailAt("Unexpected token in serialized JSON string", m_at);
        Take(word.size());
    }

    void WriteString() {
        if (FollowsValue()) FailAt("Unexpected string start in serialized json string", m_at);
        Take();
        while (m_at < m_text.size() && m_text[m_at] != '"') {
            const auto c = static_cast<unsigned char>(m_text[m_at]);
            if (c < 32)
                FailAt("Unescaped control character " + std::to_string(c) + " found in JSON string", m_at);
            if (c == '\\') CheckEscape();
            Take(c == '\\' ? 2 : 1);
        }
        if (m_at >= m_text.size()) Fail("String unterminated in serialized JSON string");
        Take();
    }

    void CheckEscape() const {
        if (m_at + 1 >= m_text.size()) Fail("String unterminated in serialized JSON string");
        const char letter = m_text[m_at + 1];
        if (letter == 'u') {
            for (std::size_t at = m_at + 2; at < m_at + 7; ++at) {
                if (at >= m_text.size())
                    FailAt("Unexpected end of string where hex digit is expected in serialized JSON string",
                           at);
                if (at < m_at + 6 && !std::isxdigit(static_cast<unsigned char>(m_text[at])))
                    FailAt("Unexpected character " + CharacterAt(at) +
                               " where hex digit expected in serialized JSON string",
                           at);
            }
        } else if (std::string_view("\"\\/bfnrt").find(letter) == std::string_view::npos)
            FailAt("Unexpected escape sequence \\" + CharacterAt(m_at + 1) + " in JSON string", m_at);
    }

    void WriteNumber() {
        if (FollowsValue())
            FailAt("Unexpected number start " + CharacterAt(m_at) + " in serialized json string", m_at);
        bool hasExponent = false, hasPoint = false;
        // Take runs after continue too, but not on return: the character that ends the number is
        // left to Write.
        for (Take(); m_at < m_text.size(); Take()) {
            const char c = m_text[m_at];
            if (IsBlank(c) || c == ',' || c == ']' || c == '}') return;
            if (IsJsonDigit(c)) continue;
            if (c == 'e' || c == 'E') {
                if (hasExponent) FailAt("Serialized JSON string has a number with multiple exponents", m_at);
                hasExponent = true;
            } else if (c == '+' || c == '-') {
                if (m_last != 'e' && m_last != 'E')
                    FailAt("Serialized json string has " + CharacterAt(m_at) +
                               " not at beginning or immediately after exponent",
                           m_at);
            } else if (c == '.') {
                if (hasPoint || hasExponent) FailAt("Serialized json string has an unexpected decimal", m_at);
                hasPoint = true;
            } else
                FailAt("Unexpected character " + CharacterAt(m_at) + " in serialized JSON string", m_at);
        }
    }

    void WriteSign(char c) {
        std::string& groups = m_out.m_groups;
        if (c == '[' || c == '{') {
            if (FollowsValue())
                FailAt(std::string("Unexpected ") + GroupName(ClosingOf(c)) +
                           " start in serialized JSON string",
                       m_at);
            groups += ClosingOf(c);
            Take();
            m_out.EmitNewline();
        } else if (c == ']' || c == '}') {
            // The groups are the writer's own, so the text may also close one that was opened with
            // Begin.
            if (groups.empty() || groups.back() != c || m_last == ':' || m_last == ',')
                FailAt(std::string("Serialized JSON string will unexpectedly terminate an ") + GroupName(c),
                       m_at);
            groups.pop_back();
            m_out.EmitNewline();
            Take();
        } else if (c == ',') {
            if (!FollowsValue()) FailAt("Unexpected comma in serialized JSON string", m_at);
            Take();
            m_out.EmitNewline();
        } else if (c == ':') {
            if (m_last != '"' || (!groups.empty() && groups.back() != '}'))
                FailAt("Unexpected colon not after a string terminator for an object key", m_at);
            Take();
        } else
            FailAt("Unexpected character '" + CharacterAt(m_at) + "' in serialized JSON string", m_at);
    }

    JsonWriter& m_out;
    std::string_view m_text;
    std::size_t m_at = 0;
    char m_last = ' '; // written
};

void JsonWriter::WriteSerialized(std::string_view json) {
    if (json.empty()) return;
    m_keyWritten = true; // the text may hold whole members of the open object
    // Called for the comma that may be due: after a first member, "b":2 is added as ,"b":2.
    // SerializedJson then sets both flags anew.
    BeforeValue();
    SerializedJson(*this, json).Write();
}

} // namespace engine
