/*
 * Lays out and draws a text in a style from the theme, translated if the game has set a
 * translator. FullStyle merges the theme's style with the label's own settings, and Measure turns
 * text, style and box into a layout that is kept until one of them changes. Drawing, the wanted
 * sizes and the search for links go through it. Translation remembers the original term and its
 * last result, to tell its own text from what the game wrote.
 */
#include "engine/ui/widgets/Label.h"

#include "engine/base/Text.h"
#include "engine/draw/Painter.h"
#include "engine/draw/text/RichText.h"
#include "engine/object/Register.h"
#include "engine/object/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Theme.h"
#include "engine/ui/VGGradient.h"
#include "engine/ui/widgets/Translated.h"

namespace engine {

REGISTER_COMPONENT(Label)

// Set before main, so it can't wait for this file's own statics.
static Label::Translator& TheTranslator() {
    static Label::Translator translator;
    return translator;
}

void Label::SetTranslator(Translator translator) {
    TheTranslator() = std::move(translator);
}

std::string Translated(const std::string& term) {
    // Without a translator the term itself is the text.
    return TheTranslator() ? TheTranslator()(term) : term;
}

void Label::TranslateAll() {
    for (Object* root : Scene::Roots())
        for (Label* label : root->GetAllInChildren<Label>(true)) label->Translate();
}

void Label::SetUpOnCreate() {
    Graphic::SetUpOnCreate();
    // Both start as the template's text, so a translator that is set later still finds the label
    // untouched.
    m_term = m_translated = text;
    Translate();
}

void Label::Translate() {
    // If "Play" became "Spielen" and the text is still that, a new language may replace it; once
    // the game wrote "3/5", it stays.
    if (!TheTranslator() || m_term.empty() || text != m_translated)
        return; // the game has written something else
    text = m_translated = TheTranslator()(m_term);
}

std::string Label::PlainText() const {
    return rich ? RichText::Strip(text) : text;
}

Color Label::NaturalColor() const {
    return Theme::Current().Text(style).color;
}

TextStyle Label::FullStyle() const {
    TextStyle full = Theme::Current().Text(style);
    // Alpha is applied while drawing, so that fading measures nothing anew.
    full.color = GetColor().WithAlpha(1);
    full.size = size.value_or(full.size);
    full.align = align.value_or(full.align);
    full.anchor = anchor.value_or(full.anchor);
    full.outline = outline.value_or(full.outline);
    if (isOnGrey && full.outline.a > 0) full.outline = Theme::Current().GetColor("OutlineOnGrey");
    full.wrap = wrap.value_or(full.wrap);
    full.rich = rich;
    if (!shrinks) full.minSize = 0;
    // Comes last, so it also holds for a label that otherwise doesn't shrink: size 20 may go down
    // to 17 before letters are cut.
    if (cuts) full.minSize = full.size * 0.85f;
    return full;
}

static TextLayout CutToFit(const std::string& text, const TextStyle& style, Vec2 box) {
    TextLayout whole(text, style, box);
    // A box without a width has no limit.
    const auto fits = [&](const TextLayout& layout) { return box.x <= 0 || layout.Size().x <= box.x; };
    const std::u32string letters = ToCodePoints(text);
    std::size_t kept = 0, tooMany = letters.size();
    const auto cut = [&](std::size_t count) {
        return TextLayout(FromCodePoints(letters.substr(0, count)) + "…", style, box);
    };
    if (fits(whole)) return whole;
    // Halves the range between a count that fits and one that doesn't. Of 10 letters with room for
    // 6 it tries 5, 7 and 6 and keeps 6. If not even one fits, the dots stand alone.
    while (kept + 1 < tooMany) {
        const std::size_t middle = (kept + tooMany) / 2;
        (fits(cut(middle)) ? kept : tooMany) = middle;
    }
    return cut(kept);
}

const TextLayout& Label::Measure(std::unique_ptr<Measured>& kept, Vec2 box) const {
    TextStyle full = FullStyle();
    // The reference that is returned holds until the next call with the same store and something
    // changed. Each use has its own store, so that asking for a width doesn't throw away the
    // layout that is drawn.
    if (!kept || kept->box != box || kept->text != text || kept->style != full)
        kept = std::make_unique<Measured>(text, full, box,
                                          cuts ? CutToFit(text, full, box) : TextLayout(text, full, box));
    return kept->layout;
}

const TextLayout& Label::GetLayout() const {
    return Measure(m_shown, GetRect().Size());
}

float Label::WantedWidth() const {
    // Rounded up, so that a box of this width isn't a fraction too narrow for the text.
    return std::ceil(Measure(m_line, {}).Size().x);
}
float Label::WantedHeight(float width) const {
    return std::ceil(Measure(m_column, {width, 0}).Size().y);
}

void Label::Draw(Painter& painter) {
    const Rect area = GetRect().Area();
    if (text.empty() || area.width <= 0 || area.height <= 0) return;
    Affine corner = Owner()->World();
    // A layout counts from the lower left corner of the area, so the origin moves there; LinkAt
    // subtracts the same corner.
    corner.origin = corner.Point({area.x, area.y});
    painter.SetMaterial(material.get());
    Painter::LetterChange change;
    if (const auto* gradient = Get<VGGradient>())
        change = [gradient](Geometry& letter, const Rect& whole) { gradient->ModifyMesh(letter, whole); };
    // The style is opaque, so the label's alpha comes in here.
    painter.Draw(GetLayout(), corner, {1, 1, 1, Alpha()}, change);
}

std::pair<std::string, int> Label::LinkAt(Vec2 pixel) const {
    const Canvas* canvas = Owner()->GetInParents<Canvas>();
    const Camera* camera = canvas ? canvas->GetCamera() : nullptr;
    // Without a camera the answer is the same as for no link: an empty id and -1.
    if (!camera) return {"", -1};
    const Rect area = GetRect().Area();
    const Vec2 point = Owner()->ToLocal(camera->ScreenToWorld(pixel)).XY() - Vec2{area.x, area.y};
    const int link = GetLayout().LinkAt(point);
    return {link < 0 ? "" : GetLayout().LinkId(link), link};
}

} // namespace engine
