#pragma once

#include "engine/draw/Sprite.h"

namespace game {

class MapData;

// What lies around a board: sky, light, air and clouds. They follow the land to which its ground belongs, and
// their pictures are read when they show. Content brings "Sky_", "View_" and "tile_fog_" for each land.
class Landscape {
public:
    static void ShowFor(const MapData& map);
    static engine::SpritePtr Clouds(const MapData& map); // over its hidden squares; null: the common ones
};

} // namespace game
