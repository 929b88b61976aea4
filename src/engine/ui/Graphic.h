#pragma once

#include "engine/base/Math.h"
#include "engine/draw/Material.h"
#include "engine/ui/CanvasPart.h"

#include <optional>

namespace engine {

// Something to be seen on a canvas.
class Graphic : public CanvasPart {
    COMPONENT(Graphic, CanvasPart)
    FIELDS_NAMED(Graphic, (m_color, "color"), (touchable, "touchable"), (material, "material"))
public:
    bool touchable = false; // touches end here instead of going on to what is behind
    MaterialPtr material;

    Color GetColor() const { return m_color.value_or(NaturalColor()); }
    void SetColor(Color color) { m_color = color; }
    float Alpha() const { return GetColor().a; }
    void SetAlpha(float alpha) { SetColor(GetColor().WithAlpha(alpha)); }

protected:
    virtual Color NaturalColor() const { return {}; }

private:
    std::optional<Color> m_color;
};

} // namespace engine
