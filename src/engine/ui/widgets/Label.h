#pragma once

#include "engine/draw/text/TextLayout.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

#include <functional>
#include <memory>

namespace engine {

// A text. Its look comes from a style of the theme; what is set here comes before that. A text that a
// template holds may be a term, which is then translated.
class Label final : public Graphic, public SizedContent {
    COMPONENT(Label, Graphic)
public:
    std::string style = "Body";
    std::optional<float> size;
    std::optional<TextAlign> align;
    std::optional<TextAnchor> anchor;
    std::optional<Color> outline;
    std::optional<bool> wrap;
    bool rich = true;      // marks have an effect
    bool shrinks = true;   // to fit its rectangle, down to the style's least size
    bool isOnGrey = false; // its button can't be pressed
    bool cuts = false; // one line that shrinks a little and then ends in "…": for names that players chose
    FIELDS_WITH_BASE(Label, Graphic, text, style, size, align, anchor, outline, wrap, rich, shrinks, cuts)

    const std::string& Text() const { return text; }
    void SetText(std::string newText) { text = std::move(newText); }
    std::string PlainText() const; // as it is read, without marks

    using Translator = std::function<std::string(const std::string& term)>; // returns what it doesn't know
    static void SetTranslator(Translator translator);
    static void TranslateAll(); // after the language has changed

    const TextLayout& GetLayout() const; // in its rectangle
    // The id and index of the link under a point of the screen; index -1 when there is none.
    std::pair<std::string, int> LinkAt(Vec2 pixel) const;

    const SizedContent* Content() const override { return this; }
    void SetUpOnCreate() override;
    float WantedWidth() const override;
    float WantedHeight(float width) const override;
    void Draw(Painter& painter) override;

    std::string text;

protected:
    Color NaturalColor() const override;

private:
    void Translate();
    TextStyle FullStyle() const;

    std::string m_term, m_translated;

    // Laying a text out takes time, so results are kept until something changes.
    struct Measured {
        std::string text;
        TextStyle style;
        Vec2 box;
        TextLayout layout;
    };
    const TextLayout& Measure(std::unique_ptr<Measured>& kept, Vec2 box) const;
    mutable std::unique_ptr<Measured> m_shown, m_line, m_column;
};

} // namespace engine
