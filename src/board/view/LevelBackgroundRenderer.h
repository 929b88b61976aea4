#pragma once

#include "engine/base/Math.h"
#include "engine/draw/Material.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Component.h"

#include <string>

namespace engine {
class SpriteRenderer;
}

namespace game {

// The picture behind the board. Events and the dragon house put up their own. Without one in the scene, all
// of this does nothing.
class LevelBackgroundRenderer : public engine::Component {
    COMPONENT(LevelBackgroundRenderer, engine::Component)

public:
    engine::Ref<engine::SpriteRenderer> _backgroundRenderer;
    FIELDS(LevelBackgroundRenderer, _backgroundRenderer)

    static void SetSprite(engine::SpritePtr picture);
    static void SetDefaultSprite();
    static void SetDefaultSprite(engine::SpritePtr picture); // the place's own
    static void SetColor(const std::string& backdropShade);  // "#RRGGBB"
    static void SetDefaultColor();

    void SetUpOnCreate() override;

private:
    static LevelBackgroundRenderer* Present();

    engine::SpritePtr m_originalBackgroundSprite;
    engine::MaterialPtr m_originalBackgroundMaterial;
    engine::Color m_originalBackgroundColor;
};

} // namespace game
