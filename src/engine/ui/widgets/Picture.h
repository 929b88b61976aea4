#pragma once

#include "engine/base/Enum.h"
#include "engine/draw/gpu/Geometry.h"
#include "engine/ui/Graphic.h"

namespace engine {

// Where a partly filled picture begins; a round one goes clockwise from the top.
ENUM(PictureFill, int, None = 0, FromLeft, FromRight, FromBottom, FromTop, Round)

// A sprite or a texture in a widget's rectangle; without either it takes touches unseen. A sprite with a
// border is stretched in nine parts.
class Picture final : public Graphic {
    COMPONENT(Picture, Graphic)
public:
    Picture() { touchable = true; }

    SpritePtr sprite;
    TexturePtr texture;     // instead of a sprite
    SpritePtr shownInstead; // for a while: the look of a button that can't be pressed
    bool keepAspect = false;
    bool tiled = false; // repeated at its own size
    PictureFill fill = PictureFill::None;
    float fillAmount = 1; // beyond 0 to 1: empty and full
    FIELDS_WITH_BASE(Picture, Graphic, sprite, keepAspect, tiled, fill, fillAmount)

    void SetSprite(SpritePtr newSprite) { sprite = std::move(newSprite); }

    void Draw(Painter& painter) override;

private:
    const Sprite* Shown() const;
    Vec2 NativeSize() const;
    Rect PaintedArea() const;
    Geometry Shape() const;
};

} // namespace engine
