/*
 * Checks the offline word list directly, without a game: which names count as profane, and that
 * masking depends on the language.
 */
#include "features/social/moderation/ProfanityCheck.h"

#include "platform/words/BlockedWords.h"

#include <gtest/gtest.h>

namespace game {
namespace {

TEST(ProfanityCheckTest, FindsBlockedWordsHoweverTheyAreWritten) {
    // Digits can stand for letters, as in 5h1t, but single letters set apart by spaces are not
    // joined. Missing accents don't hide a word, yet an accent can make one: Got passes and Göt
    // does not.
    const struct {
        const char* name;
        bool isProfane;
    } cases[]{{"Hopper", false},      {"my BuLL5h1t dragon", true},
              {"foda-se", true},      {"f u c k", false},
              {"snigger", false},     {"sniggerer", true},
              {"Cuéntame", false},    {"Scheiße", true},
              {"peacock", false},     {"the cock", true},
              {"trou du cul", true},  {"\U0001F409!", false},
              {"Дракончик", false},   {"", false},
              {"We Got This", false}, {"Göt", true},
              {"yavsak", true},       {"batards", true},
              {"Amina", false}};
    for (const auto& [name, isProfane] : cases) EXPECT_EQ(ProfanityCheck::IsProfane(name), isProfane) << name;
}

TEST(ProfanityCheckTest, WordsOfALanguageCountWhereItIsSpoken) {
    // The same word passes where Russian isn't the language.
    EXPECT_EQ(platform::BlockedWords::Mask("Привет, сука!", "ru"), "Привет, ***");
    EXPECT_EQ(platform::BlockedWords::Mask("Привет, сука!", "en"), "Привет, сука!");
}

} // namespace
} // namespace game
