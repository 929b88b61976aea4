#pragma once

#include "engine/draw/SortingLayer.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Component.h"

namespace engine {

class Painter;

// Renderers that are visible only inside masks show where the sprite is at least half opaque. A mask in a
// sorting group works for that group only; one outside also for the groups that it covers.
class SpriteMask final : public Component {
    COMPONENT(SpriteMask, Component)
public:
    SpritePtr sprite; // null: a plain rectangle
    Vec2 size;        // zero: the sprite's own
    // With a range, it works only for what sorts from the back to the front, both included.
    bool hasRange = false;
    SortingLayer frontLayer, backLayer;
    int frontOrder = 0, backOrder = 0;
    FIELDS(SpriteMask, sprite, size, hasRange, frontLayer, frontOrder, backLayer, backOrder)

    bool Covers(SortingLayer layer, int order) const;
    void Draw(Painter& painter) const;
    void OnEnabled() override;
    void OnDisabled() override;
};

} // namespace engine
