#pragma once

#include "engine/draw/Sprite.h"

#include <string>
#include <vector>

namespace game {

// A shop of rare things that opens for some days.
class VGBoutiqueManager {
public:
    static bool IsActive();
    static std::vector<std::string> ShopTags(); // of its goods
    static double SecondsLeft();
    static engine::SpritePtr IconSprite(); // null until it has come
};

} // namespace game
