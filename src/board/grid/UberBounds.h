#pragma once

#include "engine/base/Math.h"

namespace game {

// A rectangle given by its edges, which can be moved about. y grows upwards.
struct UberBounds {
    float Left = 0, Right = 0, Top = 0, Bottom = 0;

    UberBounds() = default;
    UberBounds(float left, float right, float bottom, float top)
        : Left(left), Right(right), Top(top), Bottom(bottom) {}

    float Width() const { return Right - Left; }
    float Height() const { return Top - Bottom; }
    float HalfWidth() const { return Width() * 0.5f; }
    float HalfHeight() const { return Height() * 0.5f; }
    float X() const { return Left + HalfWidth(); }
    float Y() const { return Bottom + HalfHeight(); }

    void CenterOn(float x, float y) {
        const float halfWidth = HalfWidth(), halfHeight = HalfHeight();
        *this = {x - halfWidth, x + halfWidth, y - halfHeight, y + halfHeight};
    }

    // Points on an edge are inside.
    bool ContainsX(float x) const { return Left <= x && x <= Right; }
    bool ContainsY(float y) const { return Bottom <= y && y <= Top; }
    bool Contains(engine::Vec2 point) const { return ContainsX(point.x) && ContainsY(point.y); }
};

} // namespace game
