/*
 * Keeps a text's layout between frames and sets it into the world; a change of text, style or box
 * builds a new one, which ends references into the old.
 */
#include "engine/draw/text/TextRenderer.h"

#include "engine/draw/Painter.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace engine {

REGISTER_COMPONENT(TextRenderer)

const TextLayout& TextRenderer::Layout() const {
    if (!m_layout || m_layoutText != text || m_layoutBox != box || !(m_layout->Style() == style)) {
        m_layout.emplace(text, style, box);
        m_layoutText = text;
        m_layoutBox = box;
    }
    return *m_layout;
}

Affine TextRenderer::Place() const {
    const Vec2 size = Layout().Box();
    const float unit = 1 / pixelsPerUnit;
    // At 128 per unit, a box of 256 by 128 becomes 2 by 1 and is shifted by -1 and -0.5, so its
    // middle lies on the object.
    return Owner()->World() * Affine{{unit, 0, 0}, {0, unit, 0}, {0, 0, 1}, Vec3(size * (-unit / 2))};
}

Bounds TextRenderer::WorldBounds() const {
    return WorldBoundsOf(Layout().Area(), Place());
}
void TextRenderer::Draw(Painter& painter) {
    painter.Draw(Layout(), Place());
}

} // namespace engine
