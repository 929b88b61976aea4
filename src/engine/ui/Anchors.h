#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Math.h"

#include <nlohmann/json_fwd.hpp>

namespace engine {

// Row by row, then the ones that stretch with the parent.
ENUM(AnchorPreset, int, TopLeft = 0, TopCenter, TopRight, MiddleLeft, MiddleCenter, MiddleRight, BottomLeft,
     BottomCenter, BottomRight, StretchTop, StretchMiddle, StretchBottom, StretchLeft, StretchCenter,
     StretchRight, Stretch)

// Two points of the parent's rectangle, as shares from its lower left, between which a rectangle is
// stretched.
struct Anchors {
    Vec2 min{0.5f, 0.5f}, max{0.5f, 0.5f};

    constexpr Anchors() = default;
    constexpr Anchors(Vec2 min, Vec2 max) : min(min), max(max) {}
    Anchors(AnchorPreset preset);
    bool operator==(const Anchors&) const = default;

    // Corner anchors hold a rectangle by that corner, edges by their middle.
    Vec2 NaturalPivot() const { return {min.x == max.x ? min.x : 0.5f, min.y == max.y ? min.y : 0.5f}; }
};

// In templates a preset's name, or [left, bottom, right, top].
void FromTemplate(const nlohmann::ordered_json& json, Anchors& anchors);

} // namespace engine
