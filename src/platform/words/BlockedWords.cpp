#include "platform/words/BlockedWords.h"

#include "engine/base/Text.h"
#include "engine/json/Json.h"
#include "engine/store/Files.h"

#include <algorithm>
#include <string>
#include <unordered_set>

using namespace engine;

namespace platform {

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
        {U"àáâãäåāăą", "a"}, {U"çćĉċč", "c"},      {U"ďđ", "d"},    {U"èéêëēĕėęě", "e"}, {U"ĝğġģ", "g"},
        {U"ìíîïĩīĭįı", "i"}, {U"łĺļľ", "l"},       {U"ñńņň", "n"},  {U"òóôõöøōŏő", "o"}, {U"ŕŗř", "r"},
        {U"śŝşšș", "s"},     {U"ţťŧț", "t"},       {U"ß", "ss"},    {U"ùúûüũūŭůűų", "u"}, {U"ýÿ", "y"},
        {U"źżž", "z"},       {U"æ", "ae"},         {U"œ", "oe"}};
    std::string plain;
    for (const char32_t letter : ToCodePoints(ToLower(text))) {
        const auto found = std::ranges::find_if(
            k_letters, [&](const auto& entry) { return entry.first.find(letter) != entry.first.npos; });
        plain += found == std::end(k_letters) ? FromCodePoints({&letter, 1}) : std::string(found->second);
    }
    return plain;
}

namespace {
struct BlockedWordLists {
    std::unordered_set<std::string> pieces, safe, whole;
    std::size_t longestPiece = 0;

    BlockedWordLists() {
        const Json words = ReadJsonFile(Files::FindContent("data/Words.json"));
        for (const Json& word : words.at("blocked")) {
            pieces.insert(word.get<std::string>());
            longestPiece = std::max(longestPiece, word.get_ref<const std::string&>().size());
        }
        for (const Json& word : words.at("safe")) safe.insert(word.get<std::string>());
        for (const Json& ofLanguage : ReadJsonFile(Files::FindContent("data/WholeWords.json")).at("whole"))
            for (const Json& word : ofLanguage)
                if (std::string plain = BlockedWords::Reduce(BlockedWords::WithoutAccents(word.get<std::string>()));
                    !plain.empty()) // else of another script
                    whole.insert(std::move(plain));
    }
    bool HasPiece(const std::string& reduced) const {
        for (std::size_t start = 0; start < reduced.size(); ++start)
            for (std::size_t length = 2; length <= std::min(longestPiece, reduced.size() - start); ++length)
                if (pieces.contains(reduced.substr(start, length))) return true;
        return false;
    }
    bool HasWhole(const std::string& reduced) const { // some are several words
        const std::string words = ' ' + reduced + ' ';
        return std::ranges::any_of(
            whole, [&](const std::string& word) { return words.find(' ' + word + ' ') != words.npos; });
    }
};
} // namespace

bool BlockedWords::AreIn(std::string_view text) {
    static const BlockedWordLists s_lists;
    constexpr std::size_t k_shortest = 3;
    const std::string reduced = Reduce(WithoutAccents(text));
    return reduced.size() >= k_shortest && !s_lists.safe.contains(reduced) &&
           (s_lists.HasPiece(reduced) || s_lists.HasWhole(reduced));
}

} // namespace platform
