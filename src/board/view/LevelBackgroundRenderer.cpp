/*
 * Swaps the picture, material and colour behind the board through static calls that reach the
 * component created last. Setup remembers what the scene came with, and the default calls put that
 * back. The static calls go through Present and do nothing when it gives null.
 */
#include "board/view/LevelBackgroundRenderer.h"

#include "engine/base/ColorText.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(LevelBackgroundRenderer)

static engine::Ref<LevelBackgroundRenderer> s_background;

LevelBackgroundRenderer* LevelBackgroundRenderer::Present() {
    // A component without its sprite renderer counts as missing, so callers can use
    // _backgroundRenderer without another check.
    return s_background && s_background->_backgroundRenderer ? s_background.Get() : nullptr;
}

void LevelBackgroundRenderer::SetUpOnCreate() {
    s_background = this;
    if (!_backgroundRenderer) return;
    m_originalBackgroundSprite = _backgroundRenderer->sprite;
    m_originalBackgroundMaterial = _backgroundRenderer->material;
    m_originalBackgroundColor = _backgroundRenderer->color;
}

void LevelBackgroundRenderer::SetSprite(engine::SpritePtr picture) {
    if (auto* background = Present()) background->_backgroundRenderer->sprite = std::move(picture);
}
void LevelBackgroundRenderer::SetDefaultSprite() {
    if (auto* background = Present()) SetSprite(background->m_originalBackgroundSprite);
}
void LevelBackgroundRenderer::SetDefaultSprite(engine::SpritePtr picture) {
    // The remembered sprite is replaced first, since the call below shows whatever is remembered.
    if (auto* background = Present()) background->m_originalBackgroundSprite = std::move(picture);
    SetDefaultSprite();
}

void LevelBackgroundRenderer::SetColor(const std::string& backdropShade) {
    auto* background = Present();
    if (!background) return;
    const auto shade = engine::ParseColor(backdropShade);
    // The material stays for later colours, until SetDefaultColor puts back both it and the
    // colour.
    if (shade) background->_backgroundRenderer->material = engine::Material::Named("Custom/Color to HSV");
    background->_backgroundRenderer->color = shade.value_or(engine::Color{});
}
void LevelBackgroundRenderer::SetDefaultColor() {
    auto* background = Present();
    if (!background) return;
    background->_backgroundRenderer->material = background->m_originalBackgroundMaterial;
    background->_backgroundRenderer->color = background->m_originalBackgroundColor;
}

} // namespace game
