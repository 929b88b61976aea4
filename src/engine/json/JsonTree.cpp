/*
 * Parses JSON text into a dynamic value by recursive descent, and writes values back as JSON
 * without recursion. TreeParser moves one position, m_at, over a UTF-16 copy of the text:
 * NextToken names the token ahead, and the method chosen by it reads on from there. Writing keeps
 * a stack of open objects and lists, and WriteNext puts out one member, element or closing bracket
 * of the innermost. JsonTree's writers run this to the end in one call, while Work stops when its
 * time is up.
 */
#include "engine/json/JsonTree.h"

#include "engine/base/Errors.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "engine/json/Json.h"

#include <chrono>

namespace engine {
namespace {

constexpr int k_deepestTree = 500; // reading recurses

class TreeParser {
public:
    explicit TreeParser(std::string_view text, bool isStrict = false)
        : m_text(ToUtf16(text)), m_isStrict(isStrict) {}

    Value Parse() { return ParseValue(NextToken()); }

private:
    // Its first character stands for each kind of token: 0 for a number, x for none.
    char16_t NextToken() {
        // Only a comma, a closing bracket or a bare word is consumed here. For a quote, an opening
        // bracket, a colon or a number m_at stays on the character, so ParseObject, ParseArray and
        // ParseString begin by stepping over it.
        m_at = std::min(m_text.find_first_not_of(u" \t\r\n", m_at), m_text.size());
        if (m_at == m_text.size()) {
            if (m_isStrict && m_depth > 0) throw FormatError("The text ends too early.");
            return u'x';
        }
        const char16_t c = m_text[m_at];
        if (c == u',' || c == u']' || c == u'}') ++m_at;
        if (std::u16string_view(u"\",:[]{}").find(c) != std::u16string_view::npos) return c;
        if (c == u'-' || (c >= u'0' && c <= u'9')) return u'0';
        const std::string word = NextWord();
        // null gives n, which ParseValue turns into an empty value, so [null] is a list of one.
        // Any other word gives x, and [nul] yields no list at all.
        return word == "true" || word == "false" || word == "null" ? char16_t(word[0]) : u'x';
    }

    std::string NextWord() {
        const std::size_t end = std::min(m_text.find_first_of(u" \t\r\n{}[],:\"", m_at), m_text.size());
        const std::size_t begin = std::exchange(m_at, end);
        return FromUtf16(std::u16string_view(m_text).substr(begin, end - begin));
    }

    Value ParseValue(char16_t token) {
        switch (token) {
        case u'{':
        case u'[': {
            if (++m_depth > k_deepestTree) throw FormatError("Too many values inside each other.");
            Value value = token == u'{' ? ParseObject() : ParseArray();
            --m_depth;
            return value;
        }
        case u'"':
            if (auto text = ParseString()) return std::move(*text);
            return {};
        case u'0':
            return ParseNumber();
        case u't':
        case u'f':
            return token == u't';
        default:
            return {};
        }
    }

    Value ParseObject() {
        ValueMap map;
        ++m_at;
        while (true) {
            const char16_t token = NextToken();
            if (token == u',') continue;
            if (token == u'}') return map;
            if (token == u'x') return {};
            const auto key = ParseString();
            if (!key || NextToken() != u':') return {};
            ++m_at;
            map[*key] = Parse();
        }
    }

    Value ParseArray() {
        ValueList list;
        ++m_at;
        while (true) {
            const char16_t token = NextToken();
            if (token == u']') return list;
            if (token == u'x' || token == u':') return {};
            // Commas are skipped wherever they stand, so [1 2,,3] has three elements.
            if (token != u',') list.push_back(ParseValue(token));
        }
    }

    std::optional<std::string> ParseString() {
        std::u16string text;
        for (++m_at; m_at < m_text.size(); ++m_at) {
            const char16_t c = m_text[m_at];
            if (c == u'"') {
                ++m_at;
                return FromUtf16(text);
            }
            if (c != u'\\')
                text += c;
            else if (++m_at < m_text.size())
                AppendEscaped(text);
        }
        return std::nullopt;
    }

    void AppendEscaped(std::u16string& text) {
        constexpr std::u16string_view k_letters = u"\"\\/bfnrt", k_meanings = u"\"\\/\b\f\n\r\t";
        const char16_t letter = m_text[m_at];
        if (const std::size_t known = k_letters.find(letter); known != k_letters.npos)
            text += k_meanings[known];
        if (letter != u'u') return; // others are dropped
        const std::string digits = FromUtf16(std::u16string_view(m_text).substr(m_at + 1, 4));
        // Checked before std::stoi, which would also take a sign, leading blanks or an 0x.
        if (digits.size() < 4 || digits.find_first_not_of("0123456789abcdefABCDEF") != digits.npos)
            throw FormatError();
        text += char16_t(std::stoi(digits, nullptr, 16));
        m_at += 4;
    }

    Value ParseNumber() {
        const std::string word = NextWord();
        // Strict reading looks for a point only: 1e3 is then tried as an integer and refused,
        // while 2.5e3 is still a double. Otherwise 1e3 is the double 1000.
        if (word.find_first_of(m_isStrict ? "." : ".eE") == word.npos) {
            if (const auto number = engine::ParseNumber<std::int64_t>(word)) return *number;
        } else if (const auto number = engine::ParseNumber<double>(word))
            return *number;
        throw FormatError("\"" + word + "\" is no number that can be read.");
    }

    std::u16string m_text;
    bool m_isStrict;
    std::size_t m_at = 0;
    int m_depth = 0;
};

std::string AsciiJson(const std::string& text) {
    return Json(text).dump(-1, ' ', true, Json::error_handler_t::replace);
}

std::string ScalarJson(const Value& value) {
    if (value.IsNone()) return "null";
    if (value.Is<bool>()) return value.As<bool>() ? "true" : "false";
    const bool isNumber =
        value.Is<std::int32_t>() || value.Is<std::int64_t>() || value.Is<float>() || value.Is<double>();
    return isNumber ? value.ToText() : AsciiJson(value.ToText());
}

} // namespace

Value JsonTree::Deserialize(std::string_view text) {
    // What follows the first value isn't read: 1 2 gives 1.
    return TreeParser(text).Parse();
}

std::string JsonTree::Serialize(const Value& value) {
    JsonResumable json(value);
    json.Finish();
    return json.Text();
}

std::string JsonTree::SerializeHumanReadable(const Value& value) {
    JsonResumable json(value, true);
    json.Finish();
    return json.Text();
}

Value JsonResumable::Deserialize(std::string_view text) {
    return TreeParser(text, true).Parse();
}

void JsonResumable::NewLine(std::size_t indent) {
    if (m_isHumanReadable) m_text += '\n' + std::string(indent, '\t');
}

// The group points into the value, which must therefore stay in place and unchanged until all is
// written.
void JsonResumable::Begin(const Value& value) {
    if (value.Is<ValueMap>()) {
        const ValueMap& map = value.As<ValueMap>();
        m_groups.push_back({&map, nullptr, map.begin()});
        ++m_depth;
        m_text += '{';
        if (map.IsEmpty()) NewLine(0);
    } else if (value.Is<ValueList>()) {
        m_groups.push_back({nullptr, &value.As<ValueList>(), {}});
        m_text += '[';
    } else
        m_text += ScalarJson(value);
}

// One member or element, or the end of the innermost group.
bool JsonResumable::WriteNext() {
    // A lone scalar has opened no group: Begin wrote it whole in the constructor.
    if (m_groups.empty()) return false;
    Group& group = m_groups.back();
    const bool isOver = group.map ? group.member == group.map->end() : group.written == group.list->size();
    if (isOver) {
        if (group.map) NewLine(--m_depth);
        m_text += group.map ? '}' : ']';
        m_groups.pop_back();
        return !m_groups.empty();
    }
    // written and member both move on before Begin is called, for Begin may push to m_groups and
    // leave group dangling. So the index below is one less: the first element has written at 1 and
    // index 0.
    if (group.written++ > 0) m_text += ',';
    if (group.list) {
        Begin((*group.list)[group.written - 1]);
        return true;
    }
    const auto& [key, value] = *group.member++;
    NewLine(m_depth);
    m_text += AsciiJson(key) + (m_isHumanReadable ? " : " : ":");
    Begin(value);
    return true;
}

bool JsonResumable::Work(double seconds) {
    using Clock = std::chrono::steady_clock;
    const auto end = Clock::now() + std::chrono::duration<double>(seconds);
    while (WriteNext())
        if (Clock::now() >= end) return true;
    return false;
}

} // namespace engine
