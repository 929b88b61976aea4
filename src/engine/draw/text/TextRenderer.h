#pragma once

#include "engine/draw/Renderer.h"
#include "engine/draw/text/TextLayout.h"

#include <optional>

namespace engine {

// Text in the world, centred on its object.
class TextRenderer final : public Renderer {
    COMPONENT(TextRenderer, Renderer)
public:
    std::string text;
    TextStyle style;
    Vec2 box;                  // in text sizes; zero: as large as the text
    float pixelsPerUnit = 128; // text sizes in one unit of the world
    FIELDS_WITH_BASE(TextRenderer, Renderer, text, style, box, pixelsPerUnit)

    const TextLayout& Layout() const;
    Bounds WorldBounds() const override;
    void Draw(Painter& painter) override;

private:
    Affine Place() const; // of the box's lower left corner

    mutable std::optional<TextLayout> m_layout; // of these:
    mutable std::string m_layoutText;
    mutable Vec2 m_layoutBox;
};

} // namespace engine
