// The JSON text of save documents. Its floats, escapes and number kinds differ from what a general library
// writes and reads.
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "save/engine/VGSyncObject.h"

#include <charconv>
#include <unordered_map>

namespace game {
namespace {

// --- Writing ---

void WriteTree(std::string& text, const VGSyncObject& tree);

// The longest number, -2147483648, has eleven characters, so to_chars can't run out of room. It
// writes no terminator, so the end pointer it gives bounds the append.
void WriteInt(std::string& text, std::int32_t number) {
    char digits[12];
    text.append(digits, std::to_chars(std::begin(digits), std::end(digits), number).ptr);
}

// A whole number below ten million in size is written without a point, so 3.0f becomes "3" and
// reads back as an int32, not a float. The size is tested before the cast because casting a float
// that doesn't fit an int is undefined. NaN and large numbers leave 0 here, which doesn't equal
// them, and so go to ToExactText.
void WriteFloat(std::string& text, float number) {
    // Most are whole, and take the short way.
    const int whole = std::abs(number) < 1e7f ? static_cast<int>(number) : 0;
    if (static_cast<float>(whole) == number)
        WriteInt(text, whole);
    else
        text += engine::ToExactText(number);
}

void WriteEscaped(std::string& text, std::uint32_t unit) {
    constexpr char hex[] = "0123456789abcdef";
    text += "\\u";
    for (int shift = 12; shift >= 0; shift -= 4) text += hex[unit >> shift & 15];
}

// The output is pure ASCII, whatever the characters are. Text that needs no escape is copied in
// one go; other text is decoded, so that a character of several bytes becomes one escape and not
// one for each byte.
void WriteText(std::string& text, std::string_view characters) {
    text += '"';
    const auto isPlain = [](char c) { return c >= ' ' && c <= '~' && c != '"' && c != '\\'; };
    if (std::ranges::all_of(characters, isPlain)) {
        text += characters;
    } else {
        // The two strings run in step: the character at a position in the first is written as a
        // backslash and the letter at the same position in the second.
        constexpr std::string_view special = "\"\\\b\f\n\r\t", letters = "\"\\bfnrt";
        for (const char32_t c : engine::ToCodePoints(characters)) {
            // Without the test against 128 the cast could fold a larger code point onto a special
            // one: U+0122 would become 0x22, the quote.
            if (c < 128 && special.find(static_cast<char>(c)) != special.npos)
                (text += '\\') += letters[special.find(static_cast<char>(c))];
            else if (c >= 0x10000) { // one for each half
                WriteEscaped(text, 0xD800 + ((c - 0x10000) >> 10));
                WriteEscaped(text, 0xDC00 + ((c - 0x10000) & 0x3FF));
            } else if (c < ' ' || c > '~')
                WriteEscaped(text, c);
            else
                text += static_cast<char>(c);
        }
    }
    text += '"';
}

// Get is asked for one kind after another until one gives a pointer. A value of none of these
// kinds is written as null, which the reader turns back into an empty value.
void WriteValue(std::string& text, const SyncValue& value) {
    if (const auto* tree = value.Get<VGSyncObject>())
        WriteTree(text, *tree);
    else if (const auto* number = value.Get<std::int32_t>())
        WriteInt(text, *number);
    else if (const auto* flag = value.Get<bool>())
        text += *flag ? "true" : "false";
    else if (const auto* real = value.Get<float>())
        WriteFloat(text, *real);
    else if (const auto* characters = value.Get<std::string>())
        WriteText(text, *characters);
    else if (const auto* list = value.Get<SyncValue::List>()) {
        text += '[';
        for (const SyncValue& element : *list) {
            // The first element is told by its address, which works because the loop goes by
            // reference over the list's own storage.
            if (&element != list->data()) text += ',';
            WriteValue(text, element);
        }
        text += ']';
    } else
        text += "null";
}

// Members are written in the order in which the tree holds them, without blanks.
void WriteTree(std::string& text, const VGSyncObject& tree) {
    text += '{';
    for (const auto& member : tree.Members()) {
        if (&member != tree.Members().data()) text += ',';
        WriteText(text, member.key);
        text += ':';
        WriteValue(text, member.value);
    }
    text += '}';
}

// --- Reading ---

// The text may be damaged, or come from another player.
class Reader {
public:
    // Only a view is kept, so the text must outlive the reader.
    explicit Reader(std::string_view text) : m_text(text) {}

    // The top level must be an object. Next doesn't consume the brace, so ReadTree still finds it.
    // After the closing brace only blanks may follow.
    VGSyncObject ReadDocument() {
        if (Next() != '{') Fail();
        VGSyncObject tree = ReadTree();
        if (Next() != k_end) Fail();
        return tree;
    }

private:
    static constexpr char k_end = '\0';
    static constexpr int k_deepest = 1000; // loot in loot takes four levels each

    // The message names m_at, so whoever fails must first leave m_at where the damage is.
    [[noreturn]] void Fail() const {
        throw SaveError(m_at < m_text.size() ? "it is damaged at byte " + std::to_string(m_at)
                                             : "it breaks off at its end");
    }

    static bool IsBlank(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }
    static bool EndsWord(char c) {
        return c == ',' || c == '}' || c == ']' || c == ':' || c == '{' || c == '[' || c == '"' || IsBlank(c);
    }

    // The next character that isn't blank.
    char Next() {
        while (m_at < m_text.size() && IsBlank(m_text[m_at])) ++m_at;
        return m_at < m_text.size() ? m_text[m_at] : k_end;
    }
    // On a mismatch the character stays for the next caller, though the blanks before it are
    // skipped.
    bool Take(char c) {
        if (Next() != c) return false;
        ++m_at;
        return true;
    }
    void Expect(char c) {
        if (!Take(c)) Fail();
    }

    // Members are appended as they come, repeated keys included, and those are sorted out once the
    // object is closed.
    VGSyncObject ReadTree() {
        VGSyncObject tree;
        ReadEnclosed('{', '}', [&] {
            std::string key = ReadText();
            Expect(':');
            tree.Append(std::move(key), ReadValue());
        });
        return WithoutRepeatedKeys(std::move(tree));
    }

    // Objects and lists share this and nest through ReadValue, so the depth count bounds the
    // recursion and keeps hostile nesting from using up the stack. After a comma another element
    // must follow, so [1,] fails. The depth isn't restored on a throw, as the whole reading ends
    // there.
    template <class ReadElement> void ReadEnclosed(char first, char last, ReadElement readElement) {
        if (++m_depth > k_deepest) Fail();
        Expect(first);
        if (!Take(last)) {
            do readElement();
            while (Take(','));
            Expect(last);
        }
        --m_depth;
    }

    // The later value holds.
    static VGSyncObject WithoutRepeatedKeys(VGSyncObject tree) {
        // Nearly always the keys rise, so that none can repeat.
        const auto rises = [](const auto& a, const auto& b) {
            // A shorter key comes before a longer one, so "9" rises to "10", which plain text
            // order would turn round. Equal keys don't rise, so a list that rises throughout holds
            // no key twice.
            return a.key.size() != b.key.size() ? a.key.size() < b.key.size() : a.key < b.key;
        };
        const auto& members = tree.Members();
        if (std::ranges::adjacent_find(members, std::not_fn(rises)) == members.end()) return tree;
        // Both the keys and the pointers refer into the tree's own members, so the tree must stay
        // unchanged while this map is in use.
        std::unordered_map<std::string_view, const SyncValue*> latest;
        // Assigning through the index overwrites, so the last value of a key stays.
        for (const auto& member : members) latest[member.key] = &member.value;
        if (latest.size() == members.size()) return tree;
        VGSyncObject unique;
        // A key keeps the place of its first appearance but gets its last value: a:1, b:2, a:3
        // becomes a:3, b:2. Erasing the key once it is written makes the loop pass over its
        // repeats.
        for (const auto& member : members)
            if (const auto found = latest.find(member.key); found != latest.end()) {
                unique.Append(member.key, *found->second);
                latest.erase(found);
            }
        return unique;
    }

    // The first character decides between object, text and list. Anything else is taken as a word
    // up to the next separator and must be a known word or begin like a number.
    SyncValue ReadValue() {
        const char first = Next();
        if (first == '{') return ReadTree();
        if (first == '"') return ReadText();
        if (first == '[') {
            SyncValue::List list;
            ReadEnclosed('[', ']', [&] { list.push_back(ReadValue()); });
            return list;
        }
        const std::size_t start = m_at;
        while (m_at < m_text.size() && !EndsWord(m_text[m_at])) ++m_at;
        const std::string_view word = m_text.substr(start, m_at - start);
        if (word == "true") return true;
        if (word == "false") return false;
        // These numbers have no JSON form. They count as empty values, so that one of them doesn't
        // cost the whole document.
        if (word == "null" || word == "NaN" || word == "Infinity" || word == "-Infinity") return {};
        if (first != '-' && (first < '0' || first > '9')) {
            // Goes back so that the message names the start of the bad word and not its end.
            m_at = start;
            Fail();
        }
        // The spelling decides the kind: 5 is an int32, while 5.0 and 1e3 are floats.
        if (word.find_first_of(".eE") != word.npos) return ReadNumber<float>(word);
        return ReadNumber<std::int32_t>(word);
    }

    // A number that doesn't fit or has something behind it becomes 0 and doesn't fail the
    // document: 3000000000 as an int32 gives 0, and so does 12x.
    template <class T> static T ReadNumber(std::string_view word) {
        T number{};
        const auto [end, error] = std::from_chars(word.begin(), word.end(), number);
        return error == std::errc() && end == word.end() ? number : T{};
    }

    // The part before the first quote or backslash is copied at once, which is the whole of a text
    // without escapes. The rest goes piece by piece, and raw bytes are taken as they are.
    std::string ReadText() {
        Expect('"');
        const std::size_t end = m_text.find_first_of("\"\\", m_at);
        if (end == m_text.npos) FailAtEnd();
        std::string text(m_text.substr(m_at, end - m_at));
        m_at = end;
        while (m_text[m_at] != '"') {
            if (m_text[m_at] == '\\')
                text += ReadEscaped();
            else
                text += m_text[m_at++];
            // Tested after each step, because the loop's condition reads m_text[m_at] next.
            if (m_at >= m_text.size()) Fail();
        }
        ++m_at;
        return text;
    }
    [[noreturn]] void FailAtEnd() {
        m_at = m_text.size();
        Fail();
    }

    // Starts on the backslash and ends behind the escape. The two strings run in step, as in
    // WriteText, with the slash added.
    std::string ReadEscaped() {
        constexpr std::string_view letters = "\"\\/bfnrt", meanings = "\"\\/\b\f\n\r\t";
        if (++m_at >= m_text.size()) Fail();
        if (m_text[m_at] == 'u') {
            ++m_at;
            char32_t c = ReadHalf();
            // An upper half followed by another escape is joined with it: d83d and de00 give
            // 0x10000 + 0xF400 + 0x200, which is U+1F600. If the second isn't a lower half, both
            // together become one U+FFFD.
            if (c >= 0xD800 && c < 0xDC00 && m_text.substr(m_at, 2) == "\\u") {
                m_at += 2;
                const char32_t second = ReadHalf();
                c = second >= 0xDC00 && second < 0xE000 ? 0x10000 + ((c - 0xD800) << 10) + (second - 0xDC00)
                                                        : U'\uFFFD';
            }
            return engine::FromCodePoints({&c, 1});
        }
        const std::size_t letter = letters.find(m_text[m_at]);
        if (letter == letters.npos) Fail();
        ++m_at;
        return std::string(1, meanings[letter]);
    }
    // All four digits must be there and be hex; from_chars stops early at anything else, and the
    // length shows it.
    char32_t ReadHalf() {
        const std::string_view digits = m_text.substr(std::min(m_at, m_text.size()), 4);
        std::uint32_t half = 0;
        const char* end = std::from_chars(digits.begin(), digits.end(), half, 16).ptr;
        if (end - digits.begin() != 4) Fail();
        m_at += 4;
        return half;
    }

    std::string_view m_text;
    std::size_t m_at = 0;
    int m_depth = 0;
};

} // namespace

std::string VGSyncObject::ToString() const {
    std::string text;
    WriteTree(text, *this);
    return text;
}

std::string SyncValue::ToJson() const {
    std::string text;
    WriteValue(text, *this);
    return text;
}

// Gives a whole document or throws SaveError, never a part of one.
VGSyncObject VGSyncObject::FromJson(std::string_view text) {
    return Reader(text).ReadDocument();
}

} // namespace game
