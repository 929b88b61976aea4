#include "texts/Localization.h"
#include "texts/MarkDownToRichText.h"

#include "engine/store/Files.h"
#include "tests/GameTest.h"

#include <gmock/gmock.h>

namespace game {
namespace {

TEST_F(GameTest, TextsFollowTheLanguageAndFallBackToEnglish) {
    engine::Files::SetContentFolder(DataFolder());
    engine::Files::Write(DataFolder() / "texts/a.csv", "term,de,en\nHello,Hallo,Hello!\nBye,,Bye!\n"
                                                       "Format/Thousands,.,\",\"\n");
    engine::Files::Write(DataFolder() / "texts/b.csv", "term,en\nMore,More!\nHello,again\n");
    EXPECT_EQ(Localization::Translate("Hello"), "Hello!");
    EXPECT_THAT(LogText(),
                testing::HasSubstr("texts/b.csv, row 3, column term: \"Hello\" stands in an earlier row"));
    Localization::SetCurrentLanguageCode("de");
    Localization::SetCurrentLanguageCode("xx");
    EXPECT_EQ(Localization::Translate("Hello"), "Hallo");
    EXPECT_EQ(Localization::Translate("Bye"), "Bye!");
    EXPECT_EQ(Localization::Translate("More"), "More!");
    EXPECT_EQ(Localization::Number(1234567), "1.234.567");
    EXPECT_EQ(Localization::GetEnglish("Hello"), "Hello!");
    EXPECT_EQ(Localization::Translate("Unknown"), "Unknown");
    EXPECT_FALSE(Localization::Exists("Unknown"));
}

TEST(MarkDownTest, BecomesMarksOfLabels) {
    EXPECT_EQ(MarkDownToRichText("**Read** [this](tosLink)"),
              "<b>Read</b> <color=#1078FC><b><link=\"tosLink\">this</link></b></color>");
    EXPECT_EQ(MarkDownToRichText("# Rules\n\n- be kind\n- play"),
              "<size=150%>Rules</size>\n\n<indent=30>be kind</indent>\n<indent=30>play</indent>");
}

} // namespace
} // namespace game
