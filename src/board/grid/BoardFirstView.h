#pragma once

#include "engine/base/Math.h"

namespace game {

class Board;
class CameraManager;

// How far the land can rise before any of it, also below clouds, leaves the screen, or a gate or keyhole lies
// behind buttons.
float RoomAboveLand(const Board& board, const CameraManager& camera);
// Open is what no clouds hide.
float ZoomForOpenLand(const Board& board, const CameraManager& camera); // the nearest that shows all of it
// The nearest view with as much open land as the zoom allows.
engine::Vec2 ViewOverOpenLand(const Board& board, const CameraManager& camera, engine::Vec2 view);
// All of it, and that view.
void ShowOpenLand(const Board& board, CameraManager& camera, engine::Vec2 view);

} // namespace game
