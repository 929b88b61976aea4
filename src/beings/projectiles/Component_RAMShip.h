#pragma once

#include "engine/draw/Sprite.h"
#include "engine/object/Component.h"

namespace engine {
class SpriteRenderer;
}

namespace game {

// A board object that looks different once its taps are used up.
class Component_RAMShip : public engine::Component {
    COMPONENT(Component_RAMShip, engine::Component)

public:
    engine::Ref<engine::SpriteRenderer> Renderer;
    engine::SpritePtr Sprite; // without taps
    FIELDS(Component_RAMShip, Renderer, Sprite)

    void UpdateSprite();
    void BeginOnFirstFrame() override { UpdateSprite(); }
};

} // namespace game
