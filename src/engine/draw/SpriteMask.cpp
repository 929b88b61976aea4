#include "engine/draw/SpriteMask.h"

#include "engine/draw/DrawOrder.h"
#include "engine/draw/Painter.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

#include <tuple>

namespace engine {

REGISTER_COMPONENT(SpriteMask)

bool SpriteMask::Covers(SortingLayer layer, int order) const {
    return !hasRange || (std::tie(backLayer, backOrder) <= std::tie(layer, order) &&
                         std::tie(layer, order) <= std::tie(frontLayer, frontOrder));
}

void SpriteMask::Draw(Painter& painter) const {
    const Vec2 pivot = sprite ? sprite->pivot : Vec2{0.5f, 0.5f};
    const Rect area{-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
    if (!sprite)
        painter.Fill(area, Owner()->World(), {});
    else if (size == Vec2{})
        painter.Draw(*sprite, Owner()->World());
    else
        painter.Draw(*sprite, area, Owner()->World(), {}, 1 / sprite->pixelsPerUnit);
}

void SpriteMask::OnEnabled() {
    DrawOrder::Instance().Add(*this);
}
void SpriteMask::OnDisabled() {
    DrawOrder::Instance().Remove(*this);
}

} // namespace engine
