/*
 * Finds the cell under a world point and the canvas that holds in-world UI.
 */
#include "board/grid/Board.h"

#include "board/grid/Cell.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/Canvas.h"
#include "ui/GuiManager.h"

#include <cmath>

namespace game {

REGISTER_COMPONENT(Board)

Cell* Board::GetCell(engine::Vec2 world) const {
    const engine::Vec2 grid = MapWorldToGrid(world);
    // Rounding down matters left of the grid: -0.3 becomes -1 and is out of bounds, where a plain
    // cast would give column 0.
    return GetCell(int(std::floor(grid.x)), int(std::floor(grid.y)));
}

engine::Object* Board::InWorldUIRoot() {
    static engine::Ref<engine::Canvas> canvas;
    // Searched again only while the kept reference is empty.
    if (!canvas && Exists()) canvas = Instance()->Owner()->GetInChildren<engine::Canvas>();
    if (canvas) return canvas->Owner();
    GuiManager::ErrorMessage(
        "Could not find a game object on the Board instance that has a UI Panel for drawing "
        "in-world UI.");
    return nullptr;
}

} // namespace game
