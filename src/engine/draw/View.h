#pragma once

#include "engine/base/Math.h"

#include <optional>

namespace engine {

class RenderTarget;

struct PixelArea {
    int left = 0, bottom = 0, right = 0, top = 0;
    bool operator==(const PixelArea&) const = default;
};

// What a camera sees, and where it lands. Pixels count from the target's lower left.
struct View {
    Vec2 center;
    Vec2 halfSize{1, 1};
    float degrees = 0;
    RenderTarget* target = nullptr; // null: the window
    int targetWidth = 1, targetHeight = 1;
    Rect viewport{0, 0, 1, 1};       // share of the target
    std::optional<Color> background; // fills the viewport first

    Vec2 TargetSize() const { return {float(targetWidth), float(targetHeight)}; }
    PixelArea Pixels() const; // of the viewport
    Vec2 ToPixel(Vec2 world) const;
    Vec2 Turned(Vec2 fromCenter) const; // as it stands on the screen
    Affine FromPixels() const;          // to the world, for a view that isn't turned
};

} // namespace engine
