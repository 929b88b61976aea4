/*
 * Judges texts by lists of blocked words and masks what it finds. A text is first brought to a
 * plain form by WithoutAccents and then Reduce; whole words are stored in that form too, so a
 * disguised spelling meets the same entry. AreIn looks for pieces inside words and for whole
 * words, while Mask cuts a message into runs of words and puts each run to AreIn and to the
 * entries of other scripts. The lists are read from two content files at the first question and
 * stay unchanged from then on.
 */
#include "platform/words/BlockedWords.h"

#include "engine/base/Text.h"
#include "engine/json/Json.h"
#include "engine/store/Files.h"

#include <algorithm>
#include <map>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

using namespace engine;

namespace platform {

// A sign becomes a letter even where it ends a sentence: "H3llo!" gives "helloi". Accents have to
// be taken off before, or é would be dropped here instead of becoming e. Text in another script
// comes out empty or as bare spaces.
std::string BlockedWords::Reduce(std::string_view text) {
    static constexpr std::string_view k_signs = "!@0123456789", k_letters = "iaoizeasgtbg";
    std::string reduced;
    for (char c : ToLower(text)) {
        if (const std::size_t sign = k_signs.find(c); sign != k_signs.npos) c = k_letters[sign];
        if ((c >= 'a' && c <= 'z') || c == ' ' || c == '-') reduced += c;
    }
    return reduced;
}

std::string BlockedWords::WithoutAccents(std::string_view text) {
    static constexpr std::pair<std::u32string_view, std::string_view> k_letters[] = {
        {U"àáâãäåāăą", "a"}, {U"çćĉċč", "c"}, {U"ďđ", "d"},   {U"èéêëēĕėęě", "e"},  {U"ĝğġģ", "g"},
        {U"ìíîïĩīĭįı", "i"}, {U"łĺļľ", "l"},  {U"ñńņň", "n"}, {U"òóôõöøōŏő", "o"},  {U"ŕŗř", "r"},
        {U"śŝşšș", "s"},     {U"ţťŧț", "t"},  {U"ß", "ss"},   {U"ùúûüũūŭůűų", "u"}, {U"ýÿ", "y"},
        {U"źżž", "z"},       {U"æ", "ae"},    {U"œ", "oe"}};
    std::string plain;
    // Goes by code points, because an accented letter takes several bytes. A replacement may be
    // longer than its letter: "Straße" becomes "strasse".
    for (const char32_t letter : ToCodePoints(ToLower(text))) {
        const auto found = std::ranges::find_if(
            k_letters, [&](const auto& entry) { return entry.first.find(letter) != entry.first.npos; });
        plain += found == std::end(k_letters) ? FromCodePoints({&letter, 1}) : std::string(found->second);
    }
    return plain;
}

namespace {
struct BlockedWordLists {
    std::unordered_set<std::string> pieces, safe;
    std::size_t longestPiece = 0;
    // By language: reduced, or of another script; and whether the word is written with accents.
    std::map<std::string, std::unordered_map<std::string, bool>> whole;
    std::size_t mostWordsOfEntry = 1;
    std::vector<std::string> piecesOfOtherScripts;

    BlockedWordLists() {
        const Json words = ReadJsonFile(Files::FindContent("data/Words.json"));
        for (const Json& word : words.at("blocked")) {
            // Pieces and safe words are stored as they are written, and later compared with
            // reduced text, so the content file must hold them in reduced form to match.
            pieces.insert(word.get<std::string>());
            longestPiece = std::max(longestPiece, word.get_ref<const std::string&>().size());
        }
        for (const Json& word : words.at("safe")) safe.insert(word.get<std::string>());
        for (const Json& ofScript : words.at("other_scripts"))
            for (const Json& word : ofScript) piecesOfOtherScripts.push_back(word.get<std::string>());
        const Json all = ReadJsonFile(Files::FindContent("data/WholeWords.json")).at("whole");
        for (const auto& [language, ofLanguage] : all.items())
            for (const Json& entry : ofLanguage) {
                const std::string word = entry.get<std::string>();
                const std::string plain = BlockedWords::Reduce(BlockedWords::WithoutAccents(word));
                // A word of another script reduces to nothing and is kept as it is;
                // HasOfOtherScript finds it by that key.
                const auto known = whole[language].try_emplace(plain.empty() ? word : plain, true).first;
                // Stays true only while each spelling behind this key has accents: "göt" alone
                // leaves "got" at true, and a plain "got" in the same language would make it
                // false.
                known->second &= BlockedWords::WithoutAccents(word) != ToLower(word);
                mostWordsOfEntry =
                    std::max(mostWordsOfEntry, std::size_t(std::ranges::count(known->first, ' ') + 1));
            }
    }
    // Looks up each stretch of 2 to longestPiece letters, so a longer list costs next to nothing,
    // and a piece of one letter is never found.
    bool HasPiece(const std::string& reduced) const {
        for (std::size_t start = 0; start < reduced.size(); ++start)
            for (std::size_t length = 2; length <= std::min(longestPiece, reduced.size() - start); ++length)
                if (pieces.contains(reduced.substr(start, length))) return true;
        return false;
    }
    bool IsWhole(const std::string& words, bool hasAccents, std::string_view language) const {
        return std::ranges::any_of(whole, [&](const auto& ofLanguage) {
            const auto found = ofLanguage.second.find(words);
            if (found == ofLanguage.second.end()) return false;
            if (ofLanguage.first == "en" || ofLanguage.first == language) return true;
            return language == "all" && (hasAccents || !found->second); // "göt" is rude, "got" is English
        });
    }
    // Some are several words. `written` is the same text with its accents.
    bool HasWhole(const std::string& text, const std::string& written, std::string_view language) const {
        // Reduce drops no spaces, and the loop relies on that: word i of one list has to be word i
        // of the other.
        const std::vector<std::string> words = Split(text, ' '), asWritten = Split(written, ' ');
        for (std::size_t start = 0; start < words.size(); ++start) {
            std::string together;
            bool hasAccents = false;
            const std::size_t end = std::min(words.size(), start + mostWordsOfEntry);
            for (std::size_t i = start; i < end; ++i) {
                together += (i == start ? "" : " ") + words[i];
                // Carries over to the longer runs from the same start, so one accented word is
                // enough for the whole run.
                hasAccents |= BlockedWords::WithoutAccents(asWritten[i]) != asWritten[i];
                if (IsWhole(together, hasAccents, language)) return true;
            }
        }
        return false;
    }
    bool HasOfOtherScript(const std::string& text, std::string_view language) const {
        const std::string lower = ToLower(text);
        return HasWhole(lower, lower, language) ||
               std::ranges::any_of(piecesOfOtherScripts,
                                   [&](const std::string& piece) { return lower.find(piece) != lower.npos; });
    }
};
// Never destroyed, for the server may still judge a text when the program ends.
const BlockedWordLists& TheBlockedWords() {
    static const auto& s_lists = *new BlockedWordLists;
    return s_lists;
}
} // namespace

bool BlockedWords::AreIn(std::string_view text, std::string_view language) {
    const BlockedWordLists& lists = TheBlockedWords();
    constexpr std::size_t k_shortest = 3;
    const std::string reduced = Reduce(WithoutAccents(text));
    // The safe list excuses only a text that equals an entry as a whole, not one that merely
    // contains it.
    return reduced.size() >= k_shortest && !lists.safe.contains(reduced) &&
           (lists.HasPiece(reduced) || lists.HasWhole(reduced, ToLower(text), language));
}

// Signs around a word may stand for letters, or just end a sentence.
static std::string WithoutSignsAround(const std::string& words) {
    constexpr char k_wordSigns[] = ".,;:!?\"'()*";
    const std::size_t first = words.find_first_not_of(k_wordSigns);
    return first == words.npos ? "" : words.substr(first, words.find_last_not_of(k_wordSigns) - first + 1);
}
static bool IsBlocked(const std::string& words, std::string_view language) {
    return BlockedWords::AreIn(words, language) || TheBlockedWords().HasOfOtherScript(words, language);
}

std::string BlockedWords::Mask(std::string_view text, std::string_view language) {
    constexpr std::size_t k_mostWords = 4; // of one entry
    std::vector<std::string> words = Split(text, ' ');
    // Short runs come first. HasPiece also looks inside joined words, so starting with four would
    // mask the innocent neighbours of a single bad word.
    for (std::size_t count = 1; count <= std::min(k_mostWords, words.size()); ++count)
        for (std::size_t start = 0; start + count <= words.size(); ++start) {
            std::string together = words[start];
            for (std::size_t i = 1; i < count; ++i) together += ' ' + words[start + i];
            // Both readings are needed: "!diot" is "idiot" only with its sign, and "idiot!" would
            // reduce to "idioti" if the sign stayed.
            if (!IsBlocked(together, language) && !IsBlocked(WithoutSignsAround(together), language))
                continue;
            for (std::size_t i = 0; i < count; ++i) words[start + i] = k_mask;
        }
    std::string masked;
    // Compares addresses and not texts, so a later word that equals the first still gets its
    // space.
    for (const std::string& word : words) masked += (&word == &words[0] ? "" : " ") + word;
    return masked;
}

} // namespace platform
