#pragma once

#include "engine/base/Enum.h"
#include "engine/draw/gpu/Geometry.h"
#include "engine/ui/CanvasPart.h"

#include <vector>

namespace engine {

// Lays a course of colours over the picture or the text on its object. They multiply what is there.
class VGGradient final : public CanvasPart {
    COMPONENT(VGGradient, CanvasPart)
public:
    ENUM_IN_CLASS(Type, int, Horizontal = 0, Vertical,
                  Diagonal) // from the left, from the top, from the corner of both

    struct Key {
        float time = 0; // from 0 to 1
        Color color;
        FIELDS(Key, time, color)
    };

    Type type = Type::Horizontal;
    bool modifyVertices = true;                                  // sharp steps stay sharp
    float offset = 0;                                            // moves the colours towards the far edge
    float zoom = 1;                                              // 2: only the middle half of them shows
    std::vector<Key> keys{{0, {0, 0, 0, 1}}, {1, {1, 1, 1, 1}}}; // in the order of their times
    FIELDS(VGGradient, type, modifyVertices, offset, zoom, keys)

    void ModifyMesh(Geometry& shape) const;
    void ModifyMesh(Geometry& part, const Rect& whole) const; // of something that is drawn in parts

private:
    Color ColorAt(float time) const;
};

} // namespace engine
