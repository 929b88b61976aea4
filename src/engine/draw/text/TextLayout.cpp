/*
 * Works out where the letters, pictures, bars and links of a text stand. The constructor turns the
 * text into items, finds where lines may end and arranges them at the style's size; if that
 * doesn't fit and the style allows it, a smaller size is searched for. Arranging measures the
 * items, breaks them into lines, evens these out and places them from the top down, with heights
 * growing upward. It starts afresh at each size, so the last call decides what PenAt, GapAt and
 * LinkAt read.
 */
#include "engine/draw/text/TextLayout.h"

#include "engine/base/Text.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/draw/text/Font.h"
#include "engine/draw/text/RichText.h"

namespace engine {
namespace {

constexpr float k_slack = 0.01f; // rounding must not push a word into the next line
constexpr float k_slant = 0.2f;

bool IsBlank(char32_t c) {
    return c == ' ' || c == '\n' || c == 0x3000;
}
// These get no item and so no pen: PenAt and GapAt count without them. Dropping '\r' turns "\r\n"
// into a single line break.
bool IsInvisible(char32_t c) {
    return c == 0x2060 || c == 0x200B || c == 0xFEFF || c == '\r';
}
// Chinese and Japanese lines may end after any letter, Korean ones only at blanks.
bool EndsAnywhere(char32_t c) {
    return (c >= 0x2E80 && c < 0x3130) || (c >= 0x3190 && c < 0xA000) || (c >= 0xF900 && c < 0xFB00) ||
           (c >= 0xFF00 && c < 0xFFEF);
}
// ... but none begins with one of these, or ends with one of those.
bool CantBegin(char32_t c) {
    constexpr std::u32string_view closing =
        U"、。，．：；！？」』）】〉》ー々ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ”’…～,.!?:;)]}%";
    return closing.find(c) != closing.npos;
}
bool CantEnd(char32_t c) {
    constexpr std::u32string_view opening = U"「『（【〈《“‘([{";
    return opening.find(c) != opening.npos;
}
// These scripts have no blanks between words. But a phrase mostly ends after a sign, or where hiragana lead
// on to another script.
bool EndsPhrase(char32_t letter, char32_t next) {
    constexpr std::u32string_view signs = U"、。，：；！？」』）】》…";
    const auto isHiragana = [](char32_t c) { return c >= 0x3041 && c < 0x30A0; };
    const bool isPolite = letter == U'お' || letter == U'ご'; // belongs to what follows
    // In 私は学校 a phrase ends after は, where hiragana stops; in お金 none ends after お.
    return signs.find(letter) != signs.npos || CantEnd(next) ||
           (isHiragana(letter) && !isHiragana(next) && !isPolite);
}

float LetterHeight(const Font& font) { // in em
    return font.Ascent() + font.Descent();
}
float LeftOf(float width, float box, TextAlign align) {
    switch (align) {
    case TextAlign::Left:
        return 0;
    case TextAlign::Right:
        return box - width;
    default:
        return (box - width) / 2;
    }
}
// Gives the text's upper edge, counted from the bottom of the box: a height of 40 in a box of 100
// gives 100, 70 or 40 for top, middle and bottom.
float TopOf(float height, float box, TextAnchor anchor) {
    switch (anchor) {
    case TextAnchor::Top:
        return box;
    case TextAnchor::Bottom:
        return height;
    default:
        return (box + height) / 2;
    }
}

} // namespace

// One letter or picture of the text, before it has a place.
struct TextLayout::Item {
    char32_t letter = 0;
    SpritePtr sprite;
    // Points into the parsed runs, which must stay in place as long as the items are used. Equal
    // pointers mean the same run.
    const RichText::Look* look;
    float size = 0, advance = 0;
    bool mayEndLine = false; // after this one
    bool endsPhrase = false; // so a line ends better here

    static void FindLineEnds(std::vector<Item>& items);
};

// Looks at the letters on both sides of the gap after an item. The last item is treated as if a
// blank followed.
void TextLayout::Item::FindLineEnds(std::vector<Item>& items) {
    for (std::size_t i = 0; i < items.size(); ++i) {
        const char32_t letter = items[i].letter, next = i + 1 < items.size() ? items[i + 1].letter : U' ';
        // "well-known" may be split after its hyphen, "10-20" may not.
        const bool followsDigit = i > 0 && items[i - 1].letter >= '0' && items[i - 1].letter <= '9';
        const bool isBesidePicture = letter == 0 || next == 0;
        const bool isWestern = !EndsAnywhere(letter) && !EndsAnywhere(next);
        const bool isGap = IsBlank(letter) || (letter == '-' && !followsDigit) || isBesidePicture;
        // A blank is no line end either when the next letter can't begin a line.
        items[i].mayEndLine = (isGap || !isWestern) && !CantBegin(next) && !CantEnd(letter);
        items[i].endsPhrase =
            items[i].mayEndLine && (isWestern || IsBlank(letter) || EndsPhrase(letter, next));
    }
}

TextLayout::TextLayout(std::string_view text, const TextStyle& style, Vec2 box)
    : m_style(style), m_font(&Font::Named(style.font)), m_box(box) {
    RichText::Parsed parsed;
    if (style.rich)
        parsed = RichText::Parse(text);
    else
        parsed.runs.push_back({.text = std::string(text), .sprite = {}, .look = {}});
    m_links = std::move(parsed.links);

    std::vector<Item> items;
    for (const RichText::Run& run : parsed.runs) {
        if (!run.sprite.empty())
            items.push_back({.sprite = SpriteLibrary::Get(run.sprite), .look = &run.look});
        for (const char32_t letter : ToCodePoints(run.text))
            if (!IsInvisible(letter))
                items.push_back({.letter = letter, .sprite = nullptr, .look = &run.look});
    }
    Item::FindLineEnds(items);

    if (Arrange(items, style.size) || style.minSize <= 0 || style.minSize >= style.size) return;
    // Halves the span until it is half a unit or less: from 28 down to 12 takes five tries. The
    // smallest size isn't tested, so the text may still stick out there.
    float fits = style.minSize, tooLarge = style.size;
    while (tooLarge - fits > 0.5f) {
        const float middle = (fits + tooLarge) / 2;
        (Arrange(items, middle) ? fits : tooLarge) = middle;
    }
    // The last try may have been too large, so the size that was found is arranged again.
    Arrange(items, fits);
}

int TextLayout::WeightOf(const RichText::Look& look) const {
    return look.bold ? std::max(700, m_style.weight) : m_style.weight;
}

void TextLayout::Measure(std::vector<Item>& items, float size) const {
    const Item* before = nullptr;
    for (Item& item : items) {
        // A size from a mark shrinks along with the text: 56 in a style of 28 becomes 28 when
        // arranged at 14.
        item.size =
            (item.look->size > 0 ? item.look->size * size / m_style.size : size) * item.look->sizeFactor;
        if (item.sprite)
            item.advance = item.size * 1.2f * item.sprite->rect.width / item.sprite->rect.height;
        else if (item.letter == '\n')
            item.advance = 0;
        else {
            const int weight = WeightOf(*item.look);
            item.advance = m_font->Advance(item.letter, weight) * item.size;
            // Kerning goes into the advance of the letter before, and just within a run, where
            // weight and size are the same. Advances are set anew in each call, so it doesn't pile
            // up while sizes are tried.
            if (before && before->letter && before->look == item.look)
                const_cast<Item*>(before)->advance +=
                    m_font->Kerning(before->letter, item.letter, weight) * item.size;
        }
        before = &item;
    }
}

// Fills one line after another. It can turn fits to false but not back to true, so the caller must
// start with true. There is at least one line, even without items, and a text that ends in a line
// break gets an empty last one.
std::vector<TextLayout::Line> TextLayout::BreakIntoLines(const std::vector<Item>& items, bool& fits) const {
    const float room = m_style.wrap && m_box.x > 0 ? m_box.x + k_slack : std::numeric_limits<float>::max();
    std::vector<Line> lines;
    Line line;
    std::size_t lastEnd = 0; // where the line could end
    const auto finish = [&](std::size_t end) {
        line.end = end;
        lines.push_back(line);
        line = {.begin = end};
        lastEnd = end;
    };
    for (std::size_t i = 0; i < items.size(); ++i) {
        line.width += items[i].advance;
        // Blanks may stick out past the edge. The last condition leaves at least one item in a
        // line that is broken here, so the loop moves on even in a very narrow box.
        if (line.width + items[i].look->indent > room && !IsBlank(items[i].letter) && i > line.begin) {
            // A single word that is too long is cut.
            if (lastEnd == line.begin) fits = false;
            // Goes back to the last possible end and counts on from there. With advances of 10 and
            // room for 35, "ab cd" overflows at c; the second line begins with c and a width of
            // 10.
            i = lastEnd > line.begin ? lastEnd : i;
            finish(i);
            line.width = items[i].advance;
        }
        if (items[i].letter == '\n')
            finish(i + 1);
        else if (items[i].mayEndLine)
            lastEnd = i + 1;
    }
    finish(items.size());

    for (Line& each : lines) {
        each.width = 0;
        std::size_t end = each.end; // blanks at the end of a line don't count
        while (end > each.begin && IsBlank(items[end - 1].letter)) --end;
        for (std::size_t i = each.begin; i < each.end; ++i) {
            each.size = std::max(each.size, items[i].size);
            if (i < end) each.width += items[i].advance;
        }
        if (each.begin < each.end) each.indent = items[each.begin].look->indent;
        // Checked without wrapping too, so that a long single line can also make the text shrink.
        fits = fits && (m_box.x <= 0 || each.width + each.indent <= m_box.x + k_slack);
    }
    return lines;
}

// Where lines end well: a phrase stays whole where one line more has room for that, and a few lines get about
// the same length, so that no single word is left for the last one.
void TextLayout::Balance(const std::vector<Item>& items, std::vector<Line>& lines) {
    // With these, a line can end just where a phrase does. If a phrase is too long for the box,
    // areWhole turns false and the lines found before stay.
    std::vector<Item> phrases = items;
    for (Item& item : phrases) item.mayEndLine = item.endsPhrase;
    bool areWhole = true;
    std::vector<Line> tried = BreakIntoLines(phrases, areWhole);
    // The first line counts with the height of its letters, the others with the distance between
    // lines. Sizes from marks are left out.
    const float heightWithOneMore =
        m_fontSize *
        (LetterHeight(*m_font) + float(lines.size()) * m_font->LineHeight() * m_style.lineSpacing);
    const bool hasRoomForOneMore = m_box.y <= 0 || heightWithOneMore <= m_box.y + k_slack;
    areWhole =
        areWhole && (tried.size() == lines.size() || (tried.size() <= lines.size() + 1 && hasRoomForOneMore));
    if (areWhole) lines = std::move(tried);

    constexpr std::size_t k_mostLines = 4;
    constexpr float k_step = 4;
    if (!m_style.wrap || m_box.x <= 0 || lines.size() < 2 || lines.size() > k_mostLines) return;
    const float room = m_box.x;
    // BreakIntoLines takes its room from m_box, so the box is narrowed during the search and must
    // be restored afterwards. For a box of 400 the first try is 300, and six tries bring the span
    // below 4.
    float tooNarrow = room / 2, enough = room;
    while (enough - tooNarrow > k_step) {
        m_box.x = (tooNarrow + enough) / 2;
        bool fits = true;
        tried = BreakIntoLines(areWhole ? phrases : items, fits);
        const bool isEnough = fits && tried.size() == lines.size();
        (isEnough ? enough : tooNarrow) = m_box.x;
        if (isEnough) lines = std::move(tried);
    }
    m_box.x = room;
}

bool TextLayout::Arrange(std::vector<Item>& items, float size) {
    // Balance reads this size, so it is set before anything else.
    m_fontSize = size;
    Measure(items, size);
    bool fits = true;
    std::vector<Line> lines = BreakIntoLines(items, fits);
    const bool isBeingWritten = !m_style.rich; // by a player: what stands there stays while he goes on
    if (fits && lines.size() > 1 && !isBeingWritten) Balance(items, lines);

    // The spacing stands between lines, not above the first or below the last.
    const auto gapAbove = [&](const Line& line) {
        return line.size * (m_font->LineHeight() * m_style.lineSpacing - LetterHeight(*m_font));
    };
    float width = 0, height = 0;
    for (Line& line : lines) {
        // Happens to a line without items, which still needs a height.
        if (line.size == 0) line.size = size;
        width = std::max(width, line.width + line.indent);
        height += line.size * LetterHeight(*m_font);
    }
    // Two lines of size 20, with letters 1.2 em high and a line height of 1.5, take 24 + 24 + 6 =
    // 54.
    for (std::size_t i = 1; i < lines.size(); ++i) height += gapAbove(lines[i]);
    if (m_box.y > 0 && height > m_box.y + k_slack) fits = false;

    if (items.empty()) width = height = 0;
    m_lineCount = items.empty() ? 0 : int(lines.size());
    m_wholeBox = {m_box.x > 0 ? m_box.x : width, m_box.y > 0 ? m_box.y : height};
    const float top = TopOf(height, m_wholeBox.y, m_style.anchor);
    m_area = {LeftOf(width, m_wholeBox.x, m_style.align), top - height, width, height};

    // Whatever an earlier size placed must go. The link ids stay, as they don't depend on the
    // size.
    m_letters.clear();
    m_pens.clear();
    m_pictures.clear();
    m_bars.clear();
    m_linkAreas.clear();
    Vec2 pen{0, top}, end;
    for (const Line& line : lines) {
        if (&line != &lines.front()) pen.y -= gapAbove(line);
        pen.y -= line.size * m_font->Ascent();
        // The indent counts as part of the line when it is aligned; the letters begin after it.
        pen.x = LeftOf(line.width + line.indent, m_wholeBox.x, m_style.align) + line.indent;
        end = PlaceLine(items, line, pen);
        pen.y -= line.size * m_font->Descent();
    }
    // The end of the text is one pen more than there are items, so m_pens has an entry even for an
    // empty text.
    m_pens.push_back(end);
    return fits;
}

Vec2 TextLayout::PlaceLine(const std::vector<Item>& items, const Line& line, Vec2 pen) {
    for (std::size_t i = line.begin; i < line.end; ++i) {
        const Item& item = items[i];
        const RichText::Look& look = *item.look;
        m_pens.push_back(pen);
        // The style's alpha scales that of a mark's colour, so coloured letters fade along with
        // the others. Pictures keep their own colours and take over just the alpha.
        const Color color =
            look.color ? look.color->WithAlpha(look.color->a * m_style.color.a) : m_style.color;
        if (item.sprite) {
            const float height = item.size * 1.2f;
            // Centred 0.35 em above the base line, which GapAt also takes for the middle of a
            // letter. With 1.2 em of height, as in Measure, it reaches from -0.25 to 0.95 em.
            m_pictures.push_back({item.sprite,
                                  {pen.x, pen.y + item.size * 0.35f - height / 2, item.advance, height},
                                  Color{1, 1, 1, color.a}});
        } else if (!IsBlank(item.letter))
            m_letters.push_back(
                {item.letter, pen, item.size, WeightOf(look), color, look.italic ? k_slant : 0});

        // Heights are in em from the base line: at size 20 a strike-through begins 4.8 above it
        // and is 1.4 thick.
        const auto bar = [&](float from, float to, Color barColor, bool behind) {
            const Rect area{pen.x, pen.y + from * item.size, item.advance, (to - from) * item.size};
            // One long bar rather than one for each letter, so that clear ones have no seams.
            if (!m_bars.empty() && m_bars.back().color == barColor && m_bars.back().area.y == area.y &&
                std::fabs(m_bars.back().area.Right() - area.x) < k_slack)
                m_bars.back().area.width += area.width;
            else
                m_bars.push_back({area, barColor, behind});
        };
        if (look.mark) bar(-m_font->Descent(), m_font->Ascent(), *look.mark, true);
        if (look.underline) bar(-0.14f, -0.08f, color, false);
        if (look.strike) bar(0.24f, 0.31f, color, false);
        if (look.link >= 0)
            m_linkAreas.emplace_back(Rect{pen.x, pen.y - m_font->Descent() * item.size, item.advance,
                                          (m_font->Ascent() + m_font->Descent()) * item.size},
                                     look.link);
        pen.x += item.advance;
    }
    return pen;
}

Vec2 TextLayout::PenAt(int letter) const {
    return m_pens[std::size_t(std::clamp(letter, 0, int(m_pens.size()) - 1))];
}

int TextLayout::GapAt(Vec2 point) const {
    const float middle = m_fontSize * 0.35f; // of a letter, above its base line
    const auto distance = [&](Vec2 pen) {
        // Pairs are compared by their first part first, so the nearest row wins before the
        // distance sideways counts. At size 20, a point less than 10 from a row's middle belongs
        // to that row.
        const float lines = std::round(std::fabs(pen.y + middle - point.y) / m_fontSize);
        return std::pair(lines, std::fabs(pen.x - point.x));
    };
    const auto nearest = std::ranges::min_element(m_pens, {}, distance);
    return int(nearest - m_pens.begin());
}

int TextLayout::LinkAt(Vec2 point) const {
    for (const auto& [area, link] : m_linkAreas)
        if (area.Contains(point)) return link;
    return -1;
}

float TextLayout::OutlineWidth() const {
    if (m_style.outline.a <= 0) return 0;
    // Divided by the style's size, not the shrunken one, so the outline thins along with the
    // letters: 2.8 at 28 is 0.1 em.
    return m_style.outlineWidth > 0 ? m_style.outlineWidth / m_style.size : 0.12f;
}

} // namespace engine
