/*
 * Makes sprites flash by lending each renderer a material of its own. Begin swaps the materials,
 * Show sets how strong the effect is, AfterTick lets it fade, and OnDestroyed gives the old
 * materials back.
 */
#include "presentation/Flasher.h"

#include "engine/base/Time.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(Flasher)

static constexpr float k_FLASH_FAST = 0.15f; // seconds

void Flasher::FlashWhite(engine::Object* root) {
    constexpr float k_white = 10;
    Begin(root, 0, k_white);
}
void Flasher::NudgeHue(engine::Object* root, bool flashAlso) {
    Begin(root, 0.5f, flashAlso ? 0.5f : 0);
}

void Flasher::Begin(engine::Object* root, float hue, float value) {
    // A second flasher would take the lent materials for the usual ones and give those back at the
    // end.
    if (!root || root->Get<Flasher>()) return;
    auto* flasher = root->Add<Flasher>();
    flasher->m_hue = hue;
    flasher->m_value = value;
    for (engine::SpriteRenderer* renderer : root->GetAllInChildren<engine::SpriteRenderer>(true)) {
        const engine::MaterialPtr before = renderer->material;
        // A copy, because other renderers may share the material and would flash along.
        renderer->material = before ? before->Copy() : std::make_shared<engine::Material>();
        if (renderer->material->GetShader() == engine::Material::Shader::Sprite)
            renderer->material->SetShader("HSV");
        flasher->m_flashes.push_back({renderer, before, renderer->material});
    }
    flasher->Show(1);
}

void Flasher::Show(float share) {
    for (const Flash& flash : m_flashes) {
        // Reckoned from the usual look each time, so the steps don't add up.
        const engine::Material usual = flash.before ? *flash.before : engine::Material();
        flash.during->hue = usual.hue + m_hue * share;
        flash.during->value = usual.value + m_value * share;
    }
}

void Flasher::AfterTick() {
    m_secondsElapsed += engine::Time::Delta();
    // After 0.05 of the 0.15 seconds the share is 2/3, so a white flash still adds about 6.7 of
    // its 10.
    if (m_secondsElapsed < k_FLASH_FAST)
        Show(1 - m_secondsElapsed / k_FLASH_FAST);
    else
        Destroy(this);
}

void Flasher::OnDestroyed() {
    Show(0); // where something has given the renderer another look meanwhile, that stays
    for (const Flash& flash : m_flashes)
        if (flash.renderer && flash.renderer->material == flash.during)
            flash.renderer->material = flash.before;
}

} // namespace game
