#pragma once

namespace game {

// A square of the grid.
struct IntCoordinate2D {
    int X = 0, Y = 0;
    bool operator==(const IntCoordinate2D&) const = default;
};

} // namespace game
