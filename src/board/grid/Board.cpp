#include "board/grid/Board.h"

#include "board/grid/Cell.h"
#include "engine/object/Register.h"
#include "ui/GuiManager.h"

#include <fmt/format.h>

#include <cmath>

namespace game {

REGISTER_COMPONENT(Board)

Cell* Board::GetCell(engine::Vec2 world) const {
    const engine::Vec2 grid = MapWorldToGrid(world);
    return GetCell(int(std::floor(grid.x)), int(std::floor(grid.y)));
}

} // namespace game
