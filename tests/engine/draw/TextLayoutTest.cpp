/*
 * Lays out text without drawing it and checks line breaks, shrinking, markup and links by the
 * sizes, letters and pen positions that result. Most boxes are a share of the text's own measured
 * width, so a test first lays the text out on one line and then again with less room. The last
 * test asks the markup parser directly which marks count.
 */
#include "engine/draw/text/TextLayout.h"
#include "engine/base/Text.h"
#include "engine/draw/gpu/GlContext.h"
#include "engine/draw/text/RichText.h"
#include "tests/GameTest.h"

using namespace engine;

using TextLayoutTest = GameTest;

TEST_F(TextLayoutTest, WrapsAtWordsAndShrinksToFit) {
    TextStyle style{.size = 20, .align = TextAlign::Left, .anchor = TextAnchor::Top};
    const TextLayout oneLine("Three eggs alike hatch a dragon", style);
    EXPECT_EQ(oneLine.LineCount(), 1);
    const float width = oneLine.Size().x;

    const Vec2 box{width * 0.6f, 200};
    const TextLayout wrapped("Three eggs alike hatch a dragon", style, box);
    EXPECT_EQ(wrapped.LineCount(), 2);
    EXPECT_LE(wrapped.Size().x, box.x);
    EXPECT_EQ(wrapped.Area().Top(), box.y);
    EXPECT_EQ(wrapped.Letters().front().pen.x, 0);

    // With a minimum set, the layout may choose a font size between 5 and 20. The box is one line
    // high and has 0.4 of the needed width, so the text can't fit at full size.
    style.minSize = 5;
    const Vec2 small{width * 0.4f, oneLine.Size().y};
    const TextLayout shrunk("Three eggs alike hatch a dragon", style, small);
    EXPECT_LT(shrunk.FontSize(), 20);
    EXPECT_LE(shrunk.Size().x, small.x + 0.1f);
    EXPECT_LE(shrunk.Size().y, small.y + 0.1f);
    // A line break at the end opens an empty third line.
    EXPECT_EQ(TextLayout("a\nb\n", style).LineCount(), 3);
    EXPECT_EQ(TextLayout("", style).Size(), Vec2{});
    EXPECT_FALSE(GlContext::Exists());
}

TEST_F(TextLayoutTest, LinesAreOfOneLengthUnlessAPlayerWritesThem) {
    const std::string text = "Merging sets life free. Life heals grey land.";
    TextStyle style{.size = 20};
    const float width = TextLayout(text, style).Size().x;
    const Vec2 box{width * 0.9f, 0};
    const TextLayout balanced(text, style, box);
    EXPECT_EQ(balanced.LineCount(), 2);
    // Filling the first line as far as it goes would take it close to 0.9 of the width; balanced
    // lines take about half each.
    EXPECT_LT(balanced.Size().x, width * 0.6f);
    style.rich = false;
    // With rich text off, lines are filled one after the other, so the first one uses most of the
    // box.
    EXPECT_GT(TextLayout(text, style, box).Size().x, width * 0.8f) << "words would jump while he writes";
}

TEST_F(TextLayoutTest, LinesEndWithAPhrase) {
    // The Japanese and Chinese texts have no spaces, so the break has to be found between phrases.
    // The room is chosen so that two lines result, and the second has to start with the given
    // letters.
    const struct {
        const char* text;
        float room; // of the whole width
        const char32_t* second;
    } cases[] = {
        {"おかえり！ここでかえったドラゴンはずっといっしょです。", 0.7f, U"ドラゴン"},
        {"島の中心にあるドラゴンの卵を三つ合わせよう。", 0.6f, U"卵を"},
        {"Verschmelze 20-mal auf totem Land.", 0.6f, U"auf"},
        {"干净啦！有几只跑到营地去了。", 0.8f, U"有几只"},
    };
    for (const auto& [text, room, second] : cases) {
        const TextStyle style{.size = 20};
        const TextLayout layout(text, style, {TextLayout(text, style).Size().x * room, 0});
        ASSERT_EQ(layout.LineCount(), 2) << text;
        std::u32string line;
        // Pen y falls from line to line, so a letter lower than the first one belongs to the
        // second line.
        for (const TextLayout::Letter& letter : layout.Letters())
            if (letter.pen.y < layout.Letters().front().pen.y) line += letter.letter;
        EXPECT_TRUE(line.starts_with(second)) << text << " breaks before " << FromCodePoints(line);
    }
}

TEST_F(TextLayoutTest, MarksChangeLookAndFindLinks) {
    const TextStyle style{.size = 20, .color = {0, 0, 0, 1}};
    const TextLayout text("a<color=#ff0000>b</color>[00ff00]c[-]d <link=shop>go</link> <size=50%>e</size>",
                          style);
    std::string colors;
    // Spaces have no entry among the letters, so the seven signs stand for a, b, c, d, g, o and e.
    // That is also why index 4 below is the g.
    for (const TextLayout::Letter& letter : text.Letters())
        colors += letter.color.r > 0 ? 'r' : letter.color.g > 0 ? 'g' : '.';
    EXPECT_EQ(colors, ".rg....");
    EXPECT_EQ(text.Letters().back().size, 10);

    const TextLayout::Letter& link = text.Letters()[4];
    ASSERT_EQ(link.letter, U'g');
    // The pen is at the letter's lower left, so a small step right and up lands inside it.
    const int index = text.LinkAt(link.pen + Vec2{2, 2});
    ASSERT_EQ(index, 0);
    EXPECT_EQ(text.LinkId(index), "shop");
    EXPECT_EQ(text.LinkAt(text.Letters()[0].pen + Vec2{2, 2}), -1);
}

TEST_F(TextLayoutTest, OnlyRealMarksAreMarks) {
    // Text that only resembles a mark has to come through unchanged: an unknown name, a colour
    // with two digits, a mark that is never closed. What noparse encloses stays as written too.
    const struct {
        const char *text, *plain;
    } cases[] = {
        {"1 < 2 > 0 [x] <bogus>", "1 < 2 > 0 [x] <bogus>"},
        {"<b>bold</b> [A804FF]old[-]", "bold old"},
        {"<color=#12>x</color>", "<color=#12>x</color>"},
        {"<noparse><b></noparse>", "<b>"},
        {"line<br>break", "line\nbreak"},
        {"[c][851205]name[-][/c]", "name"},
        {"open <b", "open <b"},
    };
    for (const auto& [text, plain] : cases) EXPECT_EQ(RichText::Strip(text), plain) << text;

    const std::string name = "<size=500>[ff0000]Bob";
    const RichText::Parsed escaped = RichText::Parse(RichText::Escape(name));
    ASSERT_EQ(escaped.runs.size(), 1u) << "a player's name never acts as a mark";
    // A size or colour that took effect would show up here as a look other than the default.
    EXPECT_EQ(escaped.runs[0].look, RichText::Look{});
}
