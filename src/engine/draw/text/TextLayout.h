#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Fields.h"
#include "engine/base/Math.h"
#include "engine/draw/Sprite.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Font;
namespace RichText {
struct Look;
}

ENUM(TextAlign, int, Left = 0, Center, Right)
ENUM(TextAnchor, int, Top = 0, Middle, Bottom)

struct TextStyle {
    std::string font; // a family; empty: the default
    float size = 28;
    int weight = 500; // 400 regular, 700 bold
    Color color;
    Color outline{0, 0, 0, 0};
    float outlineWidth = 0; // 0 with an outline colour: fit for the size
    TextAlign align = TextAlign::Center;
    TextAnchor anchor = TextAnchor::Middle;
    bool wrap = true;
    float minSize = 0; // shrinks down to this to fit its box; 0: keeps its size
    float lineSpacing = 1;
    bool rich = true; // marks have an effect
    FIELDS(TextStyle, font, size, weight, color, outline, outlineWidth, align, anchor, wrap, minSize,
           lineSpacing, rich)
    bool operator==(const TextStyle&) const = default;
};

// Where each letter of a text stands. Positions are in the text's units from the lower left of its box.
class TextLayout {
public:
    // A side of the box that is 0 is as long as the text.
    TextLayout(std::string_view text, const TextStyle& style, Vec2 box = {});

    struct Letter {
        char32_t letter;
        Vec2 pen; // on the base line
        float size;
        int weight;
        Color color;
        float slant; // how far the top leans right, as a share of the height
    };
    struct Picture {
        SpritePtr sprite;
        Rect area;
        Color color;
    };
    struct Bar { // strike-through, underline, mark
        Rect area;
        Color color;
        bool behind;
    };

    Vec2 Size() const { return m_area.Size(); } // of the text itself
    const Rect& Area() const { return m_area; } // inside the box
    Vec2 Box() const { return m_wholeBox; }
    float FontSize() const { return m_fontSize; } // after shrinking
    int LineCount() const { return m_lineCount; }

    // Where the letter begins, on the base line; one more than there are letters is the end. And back: the
    // gap between letters that is nearest to a point.
    Vec2 PenAt(int letter) const;
    int GapAt(Vec2 point) const;

    // The id and index of the link at a point of the box; index -1 when there is none.
    int LinkAt(Vec2 point) const;
    const std::string& LinkId(int index) const { return m_links.at(index); }

    Font& GetFont() const { return *m_font; }
    const TextStyle& Style() const { return m_style; }
    const std::vector<Letter>& Letters() const { return m_letters; }
    const std::vector<Picture>& Pictures() const { return m_pictures; }
    const std::vector<Bar>& Bars() const { return m_bars; }
    float OutlineWidth() const; // in em; 0: none

    // How it was last drawn, for the painter: letters at rest fall on whole pixels, those in motion keep the
    // pictures that they have.
    struct Drawn {
        Vec2 corner; // in pixels
        float scale = 0, pictureScale = 0;
    };
    mutable Drawn drawn;

private:
    struct Item;
    struct Line {
        std::size_t begin = 0, end = 0; // items
        float width = 0, size = 0, indent = 0;
    };
    bool Arrange(std::vector<Item>& items, float size); // false when it doesn't fit its box
    void Measure(std::vector<Item>& items, float size) const;
    std::vector<Line> BreakIntoLines(const std::vector<Item>& items, bool& fits) const;
    void Balance(const std::vector<Item>& items, std::vector<Line>& lines);
    Vec2 PlaceLine(const std::vector<Item>& items, const Line& line, Vec2 pen); // where it ends
    int WeightOf(const RichText::Look& look) const;

    TextStyle m_style;
    Font* m_font;
    Vec2 m_box, m_wholeBox; // as asked; as long as the text where nothing was asked
    Rect m_area;
    float m_fontSize = 0;
    int m_lineCount = 0;
    std::vector<Letter> m_letters;
    std::vector<Vec2> m_pens; // blanks too
    std::vector<Picture> m_pictures;
    std::vector<Bar> m_bars;
    std::vector<std::pair<Rect, int>> m_linkAreas;
    std::vector<std::string> m_links;
};

} // namespace engine
